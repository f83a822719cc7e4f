/*
 * Shows the equipped tank on the home screen and folds its attributes in and out. Build creates
 * the widgets once, and Refresh copies the profile into them. The fold state decides which of the
 * two lower parts can be seen: the line of the next tank or the panel of attributes. A click
 * changes that state in Fold, which then refreshes, so the contents are filled in one place.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Garage;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Shows the name of the player's tank, its rented patterns and decals and the next tank to unlock. A click on the name shows the
/// tank's attributes.</summary>
public sealed class TankPlate : ProfileWindow
{
    /// <summary>Number of battles up to which the tutorial leads the player instead of the next tank.</summary>
    private const int BattlesWithGuide = 4;

    private readonly RentedCustom _pattern = new();
    private readonly RentedCustom _decal = new();
    private Label _kind = null!;
    private Label _name = null!;
    private Image _arrow = null!;
    private Panel _values = null!;
    private NextTankLine _next = null!;
    /// <summary>
    /// Null during the first battles, when the guide leads; kept so that OpenNext opens the same
    /// tank that the line shows.
    /// </summary>
    private NextTank? _goal;
    private AttributesInfoWindow _attributes = null!;

    /// <summary>
    /// TopPlayersBarWindow reads this in its frames and makes its ranking transparent while it is
    /// true.
    /// </summary>
    public bool IsUnfolded { get; private set; }

    protected override Animator? MakeMotion() => WindowMotion.Slide(this, new(-80, 0));

    protected override void Build() => Children =
    [
        new VerticalLayout
        {
            Anchor = Anchor.TopLeft, Position = new(170, -140), Stretch = false, Spacing = 10, Children =
            [
                _kind = new Label(Look.Caption with { Size = 20, Color = Look.Ink.Fade(0.8f), Shadow = new(0, 2) }) { Wraps = false },
                new Button(new ButtonStyle(new(Color.Clear), Look.Ink))
                {
                    Clicked = () => Fold(!IsUnfolded),
                    Components = { new HorizontalLayout { Spacing = 8, Align = Anchor.Left, Stretch = false } }, Children =
                    [
                        _name = new Label(Look.Title with { Size = 60, Weight = 900, Spacing = 0, Shadow = new(0, 3) }) { Wraps = false },
                        _arrow = new Image(Icons.Get("next")) { Size = new(44), Angle = -90, StopsPointer = false },
                    ],
                },
                new HorizontalLayout { Spacing = 22, Stretch = false, Align = Anchor.Left, Children = [_pattern, _decal] },
                _next = new NextTankLine { Active = false, Clicked = OpenNext },
                _values = new Panel(Look.Plate)
                {
                    Size = new(470, 376), Active = false,
                    Children = [_attributes = new AttributesInfoWindow { Anchor = Anchor.Fill, Margins = new(20, 14) }],
                },
            ],
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        // Without an equipped tank the plate keeps its last contents.
        if (profile.EquippedTank is not { } tank)
            return;
        _kind.Text = $"{Texts.Tier.GetLocalized($"{tank.Tier}")} · {tank.Data.Kind}";
        _name.Text = tank.Title;
        _pattern.Show(profile.EquippedPattern);
        _decal.Show(profile.EquippedDecal);
        // With 3 battles there is no goal; from the 4th on NextTank chooses it.
        _goal = profile.Stats.Battles < BattlesWithGuide ? null : NextTank.Of(profile);
        // The line gives way to the attributes while they are unfolded, and returns with the next
        // refresh after folding.
        _next.Active = _goal != null && !IsUnfolded;
        if (_goal != null)
            _next.Show(_goal);
        // The attributes are only filled while they can be seen, so they may be out of date when
        // folded.
        if (IsUnfolded)
            _attributes.SetupTank(tank);
    }

    private void OpenNext() => App.ScreenManager?.OpenTanks(_goal?.Tank);

    private void Fold(bool isOpen)
    {
        // The state has to be set before the refresh below, which reads it.
        IsUnfolded = _values.Active = isOpen;
        _arrow.Angle = isOpen ? 90 : -90;
        // Fills the attributes on opening and hides or restores the line of the next tank.
        Refresh();
    }

    /// <summary>A rented pattern or decal with its time left.</summary>
    private sealed class RentedCustom : HorizontalLayout
    {
        private static readonly TextStyle _text = Look.Strong with { Size = 20, Weight = 400, Shadow = new(0, 2) };

        /// <summary>Items rented for longer than this are shown without a time.</summary>
        private static readonly TimeSpan _forever = TimeSpan.FromDays(300);

        private readonly Image _picture = new() { Size = new(38, 30), StopsPointer = false };
        private readonly Label _title = new(_text) { Wraps = false };
        private readonly Countdown _time = new(_text) { Words = "· {0}", Wraps = false };

        public RentedCustom()
        {
            (Spacing, Align, Stretch) = (7, Anchor.Left, false);
            Children = [_picture, _title, _time];
        }

        /// <summary>
        /// Called at each refresh. Null hides the whole row; its old picture and texts stay in
        /// place until the next item overwrites them.
        /// </summary>
        public void Show(TankCustomsData.Item? custom)
        {
            Active = custom != null;
            if (custom == null)
                return;
            (_picture.Picture, _title.Text, _time.Until) = (custom.Thumb, custom.Title, custom.ExpireTime);
            // With 299 days left the countdown is shown, with exactly 300 it isn't. This is only
            // decided here, so an item that passes the limit gets its time at the next refresh.
            _time.Active = custom.ExpireTime - App.ServerTime < _forever;
        }
    }
}
