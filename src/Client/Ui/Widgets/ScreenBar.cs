using Duskroll.Career;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Players;

namespace Duskroll.Ui.Widgets;

/// <summary>Top bar of a screen: back button, subject, title and currencies.</summary>
public sealed class ScreenBar : Widget
{
    private readonly Label _title;
    private readonly Button _back;
    private readonly Label _subject;
    private readonly Label _note;
    private readonly Image _flag;
    private readonly Widget _career;
    private readonly Meter _levelMeter;
    private readonly Label _level;
    private readonly Label _points;

    public ScreenBar(Window window, string title, params Widget[] purses)
    {
        (Anchor, Size) = (Anchor.TopEdge, new(0, 110));
        Children =
        [
            new TopStrip(),
            _title = new Label(title, Look.Title with { Spacing = 6, Align = Engine.Text.TextAlign.Centre })
            {
                Anchor = Anchor.Top, Position = new(0, -33), Size = new(560, 48), Wraps = false,
            },
            _back = new BackButton
            {
                Anchor = Anchor.TopLeft, Position = new(28, -14), Size = new(Look.Touch), Clicked = window.Back,
                Children = [new Image(Icons.Get("back")) { Anchor = Anchor.Fill, StopsPointer = false }],
            },
            _subject = new Label(Look.Strong with { Weight = 700 })
            {
                Anchor = Anchor.TopLeft, Position = new(104, -15), Size = new(500, 32), HasMarkup = false,
            },
            _note = new Label(Look.Small)
            {
                Anchor = Anchor.TopLeft, Position = new(104, -46), Size = new(500, 26), HasMarkup = false,
            },
            _flag = new Image
            {
                Anchor = Anchor.TopLeft, Position = new(104, -50), Size = new(27, 18), StopsPointer = false, Active = false,
            },
            _career = new Widget
            {
                Anchor = Anchor.TopLeft, Position = new(376, -20), Size = new(230, 50), Active = false, Children =
                [
                    _levelMeter = new Meter { Anchor = Anchor.TopEdge, Height = 12 },
                    _level = new Label(Look.Small with { Size = 17 }) { Anchor = Anchor.BottomEdge, Height = 26, Wraps = false },
                    _points = new Label(Look.Strong with { Size = 17 })
                    {
                        Anchor = Anchor.BottomEdge, Height = 26, Align = Anchor.Right, Wraps = false,
                    },
                ],
            },
            new HorizontalLayout { Anchor = Anchor.TopRight, Position = new(-28, -18), Spacing = 14, Children = purses },
        ];
    }

    public string Title
    {
        get => _title.Text;
        set => _title.Text = value;
    }

    /// <summary>The back button.</summary>
    public Button Back => _back;

    /// <summary>Whether the back button is visible; false while the player has to make a choice.</summary>
    public bool CanGoBack
    {
        get => _back.Active;
        set => _back.Active = value;
    }

    /// <summary>Shows what the screen is about, such as a tank's name, with a note below.</summary>
    public void ShowSubject(string subject, string note = "") => (_subject.Text, _note.Text) = (subject, note);

    /// <summary>Shows the player's name and level.</summary>
    public void ShowPlayer(Profile player)
    {
        ShowSubject(player.Nickname, player.PlayerLevel.Title);
        (_flag.Picture, _flag.Active) = (player.CountryFlag?.Sprite, player.CountryFlag != null);
        _note.Position = new(player.CountryFlag == null ? 104 : 138, -46);
    }

    /// <summary>Shows the player's name and clan, and the progress towards the next level.</summary>
    public void ShowCareer(Profile player)
    {
        ShowSubject(player.Nickname, player.PlayerClan?.Clan?.name ?? "");
        _note.Color = Look.Gold;
        // Long names shrink until they end before the level.
        _subject.Width = _note.Width = 264;
        var (battles, needed) = player.LevelBattles;
        (_career.Active, _level.Text) = (true, player.PlayerLevel.Title);
        _levelMeter.Value = (float)battles / needed;
        _points.Text = player.NextLevel == null
            ? ""
            : $"{battles * PlayerLevelData.PointsOfBattle:N0} / {needed * PlayerLevelData.PointsOfBattle:N0}";
    }

    /// <summary>Lies at the same place on each page, and promises the same: whoever wants to go back several pages needn't wait on
    /// each.</summary>
    private sealed class BackButton() : Button(Look.Icon)
    {
        protected override string? Promise => "Back";
    }
}
