/*
 * Shows an attachment as a flat picture or a crate above its caption, and lets it drop in after a
 * delay given by its place in the row. SetUp prepares the tile and sets _passed; OnFrame advances
 * that time, and Move turns it into height and opacity. SetUpRest builds on SetUp to make the tile
 * for whatever found no room.
 */
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Mail.Windows;

/// <summary>An attachment of a letter with its amount.</summary>
public sealed class MailAnnexlData : Widget
{
    private const float Delay = 0.12f;
    private const float DropTime = 0.3f;
    private const float DropHeight = 320;
    private const float PlainWidth = 196;
    private const float CrateWidth = 270;

    /// <summary>Larger pictures for some icons.</summary>
    private static readonly Dictionary<string, string> _large = new() { ["icons/gold"] = "mail/gold", ["icons/fuel"] = "mail/fuel" };

    private readonly Image _icon;
    private readonly ChestOpener _crate;
    private readonly Label _amount;

    /// <summary>Opens the list of the attachments that have no room.</summary>
    private readonly Button _more = new(Look.Icon)
    {
        Anchor = Anchor.Bottom, Position = new(0, 70), Size = new(110), Active = false,
        Children = [new Image(Icons.Get("more")) { Size = new(60), StopsPointer = false }],
    };
    /// <summary>
    /// The picture as given to SetUp, not its larger replacement; FlyOff sends this one to the
    /// counter.
    /// </summary>
    private Picture? _small;
    private float _passed;

    public MailAnnexlData()
    {
        Size = new(PlainWidth, 300);
        Children =
        [
            _icon = new Image { Anchor = Anchor.Bottom, Size = new(180, 170), StopsPointer = false },
            _crate = new ChestOpener { Anchor = Anchor.Bottom, Size = new(300, 240), Yaw = 205, StopsPointer = false },
            new Panel(Look.Row)
            {
                Anchor = Anchor.BottomEdge, Height = 44, StopsPointer = false,
                Children = [_amount = new Label(Look.Strong with { Size = 22 })
                {
                    Anchor = Anchor.Fill, Margins = new(8, 0), Align = Anchor.Centre, Wraps = false,
                }],
            },
            _more,
        ];
    }

    /// <summary>
    /// LetterGifts measures the row with this before it sets up any tile, and SetUp takes its width
    /// from here too, so the two agree.
    /// </summary>
    public static float WidthOf(bool isCrate) => isCrate ? CrateWidth : PlainWidth;

    /// <summary>Cards lie slightly rotated.</summary>
    public void SetUp(Picture icon, string title, int place, ChestData? crate = null)
    {
        _small = icon;
        (_icon.Active, _crate.Active, _more.Active, Width) = (crate == null, crate != null, false, WidthOf(crate != null));
        if (crate != null)
            _crate.Show(crate);
        _icon.Angle = icon.Path.StartsWith("cards/", StringComparison.Ordinal) ? -7 : 0;
        _icon.Picture = _large.TryGetValue(icon.Path, out var large) ? new(large) : icon;
        _amount.Text = title;
        // A negative start acts as the delay: place 3 begins at -0.36, so its drop starts after
        // 0.36 seconds and ends after 0.66.
        _passed = -place * Delay;
        Move();
    }

    public void SetUpRest(IReadOnlyCollection<BundleItem> rest, int place)
    {
        // Has to run first, because it shows the icon and hides the button, both of which are
        // reversed below.
        SetUp(Icons.Get("more"), $"+{rest.Count}", place);
        (_icon.Active, _more.Active, _more.Clicked) = (false, true, () => RewardShowWindow.Open(rest));
    }

    public void FlyOff()
    {
        // The tile for the rest stands for no single attachment, so it stays. A crate's flight
        // starts from the hidden _icon, which Move keeps at the crate's position.
        if (!_more.Active)
            FlyingGain.Show(_icon, _small!);
    }

    protected override void OnFrame()
    {
        if (_passed >= DropTime)
            return;
        _passed += Clock.UnscaledDelta;
        Move();
    }

    private void Move()
    {
        var part = Maths.Clamp01(_passed / DropTime);
        // Squaring makes the fall speed up: halfway through the time the tile is still at 58 + 320
        // * 0.75 = 298, and it lands at 58.
        _icon.Position = _crate.Position = new(0, 58 + (DropHeight * (1 - (part * part))));
        // Invisible during the delay, then fully opaque after a third of the drop.
        Alpha = _passed <= 0 ? 0 : MathF.Min(1, part * 3);
    }
}
