/*
 * Shows a cup run's wins and losses as they stood before a battle, then raises one of them by one.
 * Setup reads the former counts and works out the new one, OnFrame writes it after CountTime and
 * offers the button after CloseTime, and Close hides the window and tells the owner. The player's
 * record is only read here, never changed.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Players;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry;

/// <summary>Progress of a cup run after a battle: shows the former state, then the new one.</summary>
public sealed class TournamentFeedBack : Widget
{
    private const float CountTime = 1.5f;
    private const float CloseTime = 2;

    private Label _tournamentTitle = null!;
    private Image _tournamentIcon = null!;
    private Label _tournamentProgress = null!;
    private Label _tournamentLoses = null!;
    private DynamicTournamentProgress _wins = null!;
    private DynamicTournamentProgress _loses = null!;
    private Button _closeWindow = null!;
    private bool _victory;
    /// <summary>
    /// Unscaled seconds since Setup. It stops growing once it has reached CloseTime, which also
    /// ends the work in OnFrame.
    /// </summary>
    private float _timer;
    /// <summary>
    /// The new count, with its goal in _total. Both are fixed in Setup, so the second step doesn't
    /// depend on whether the record has been updated meanwhile.
    /// </summary>
    private int _val;
    private int _total;

    /// <summary>Called when the player closes it.</summary>
    public Action? Closed { get; set; }

    /// <summary>Call this before the player's tournament record is updated with this battle.</summary>
    public void Setup(UniqueId tournamentId, bool victory)
    {
        // For an unknown tournament the window isn't opened, and so Closed isn't raised either.
        if (App.Tournaments.Get(tournamentId) is not { } data)
            return;
        // Before the first battle of a run there may be no entry, which counts as 0 wins and 0
        // losses; a victory then shows 0 first and 1 afterwards.
        var run = App.UserProfile?.Tournaments?.tournaments?.Find(entry => entry.tournamentId == tournamentId);
        var (wins, losses) = (run?.currentWins ?? 0, run?.currentLoses ?? 0);
        (_tournamentTitle.Text, _tournamentIcon.Picture) = (data.Title, data.Thumbnail);
        _wins.Init(data.WinsNeeded, [data.MinWins, data.WinsNeeded], wins);
        _loses.Init(data.MaxLoses, [data.MaxLoses], losses);
        _tournamentProgress.Text = RunTexts.Wins(wins, data.WinsNeeded);
        _tournamentLoses.Text = RunTexts.Losses(losses, data.MaxLoses);
        (_victory, _timer) = (victory, 0);
        (_val, _total) = victory ? (wins + 1, data.WinsNeeded) : (losses + 1, data.MaxLoses);
        // Hidden again for each battle, so that the player can't close the window before the new
        // count has been shown.
        _closeWindow.Active = false;
        Active = true;
    }

    protected override void Build()
    {
        (Anchor, StopsPointer, Active) = (Anchor.Fill, true, false);
        Children =
        [
            new Panel(new PanelStyle(Look.Night.Fade(0.8f))) { Anchor = Anchor.Fill, Margins = new(-400) },
            new Panel(Look.Window)
            {
                Size = new(1180, 520), Children =
                [
                    _tournamentIcon = new Image { Anchor = Anchor.TopLeft, Position = new(48, -40), Size = new(120), StopsPointer = false },
                    _tournamentTitle = new Label(Look.Title with { Size = 46, Weight = 900 })
                    {
                        Anchor = Anchor.TopLeft, Position = new(196, -72), Wraps = false,
                    },
                    Count(Texts.Wins, _tournamentProgress = new Label(Look.Value) { Wraps = false }, new(48, -186)),
                    _wins = new DynamicTournamentProgress { Anchor = Anchor.TopLeft, Position = new(48, -240), Size = new(800, 92) },
                    Count(Texts.Losses, _tournamentLoses = new Label(Look.Value) { Wraps = false }, new(880, -186)),
                    _loses = new DynamicTournamentProgress(isLosses: true)
                    {
                        Anchor = Anchor.TopLeft, Position = new(880, -240), Size = new(264, 72),
                    },
                    _closeWindow = new Button(Texts.Continue, Look.Main)
                    {
                        Anchor = Anchor.Bottom, Position = new(0, 40), Size = new(360, 96), TakesEnter = true, Clicked = Close,
                    },
                ],
            },
        ];
    }

    protected override void OnFrame()
    {
        if (_timer >= CloseTime)
            return;
        // A single long frame may pass both times at once; the count is then written and the
        // button shown in the same call.
        _timer += Clock.UnscaledDelta;
        // Holds for each frame until CloseTime. Assigning the fixed _val instead of adding one
        // keeps the repeated writes from counting further.
        if (_timer >= CountTime)
        {
            (_victory ? _wins : _loses).Value = _val;
            if (_victory)
                _tournamentProgress.Text = RunTexts.Wins(_val, _total);
            else
                _tournamentLoses.Text = RunTexts.Losses(_val, _total);
        }
        _closeWindow.Active = _timer >= CloseTime;
    }

    /// <summary>
    /// Takes a label made by the caller, so that Build can keep it in a field and change its text
    /// later.
    /// </summary>
    private static HorizontalLayout Count(string caption, Label count, Vector2 place) => new()
    {
        Anchor = Anchor.TopLeft, Position = place, Spacing = 18, Align = Anchor.Left, Stretch = false,
        Children = [new Label(caption, Look.Caption with { Align = TextAlign.Left }) { Wraps = false }, count],
    };

    private void Close()
    {
        // Hidden before the callback, so a handler that calls Setup again isn't undone by this
        // line.
        Active = false;
        Closed.Raise();
    }
}
