/*
 * Builds the window for one crate slot: two crate models, a frame with facts, times and action
 * buttons, and an arrow on either side. Build wires the buttons to StartOpeningChest, BuyChest and
 * ClaimChest; Refresh and ShowTimes then fill the widgets and switch them on or off. The fields
 * that start as null! get their values in Build, so Refresh depends on Build having run.
 * MoveToSlot and Slide animate the two models.
 */
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Windows;

public sealed partial class ChestOpeningPopUp
{
    private const float ContentWidth = 532;

    /// <summary>Room for the crate; more only where its contents need it.</summary>
    private const float ContentHeight = 540;

    /// <summary>
    /// The resting place of a crate. Slide offsets both models from here: with way 1 the new one
    /// goes from x 55 to -345 while the old one goes from -345 to -745.
    /// </summary>
    private static readonly Vector2 _cratePlace = new(-345, -14);

    private readonly ChestOpener _crate = MakeCrate();
    /// <summary>
    /// Holds the crate that is being left during a slide. It takes over from _crate at the same
    /// place and scale, so both come from MakeCrate.
    /// </summary>
    private readonly ChestOpener _former = MakeCrate();
    private readonly CrateFacts _facts = new() { ShowsPrizes = false };
    private readonly Label _caption = new(Texts.OpensIn, Look.Caption);
    /// <summary>
    /// The left margin clears the icon, which ends at 12 + 46 = 58.
    /// </summary>
    private readonly Label _time = new(Look.Value) { Anchor = Anchor.Fill, Margins = new(66, 0, 8, 0), Align = Anchor.Left, Wraps = false };
    private readonly Label _vipTime = new(Look.Value with { Color = Look.Gold })
    {
        Anchor = Anchor.Fill, Margins = new(84, 0, 8, 0), Align = Anchor.Left, Wraps = false,
    };
    private readonly Label _otherChestOpening = new(Look.Note);
    private readonly Label _ready = new(Texts.ReadyToOpen, Look.Strong with { Color = Look.Good });
    private WindowFrame _frame = null!;
    private HorizontalLayout _times = null!;
    private Panel _plainPlate = null!;
    private Panel _vipPlate = null!;
    private WaitButton _start = null!;
    private PriceButton _openNow = null!;
    private WaitButton _open = null!;
    private Button _left = null!;
    private Button _right = null!;

    protected override void Build()
    {
        // Hidden until MoveToSlot puts the old crate in it; Slide hides it again at the end.
        _former.Active = false;
        _plainPlate = new Panel(Look.Field)
        {
            Height = 74, Grow = 1, Children =
            [
                new Image(Icons.Get("time")) { Anchor = Anchor.Left, Position = new(12, 0), Size = new(46), Color = Look.Ally },
                _time,
            ],
        };
        _vipPlate = new Panel(Look.GoldPlate)
        {
            Height = 74, Grow = 1, Children = [new Label(Texts.Vip, Look.Strong with { Color = Look.Gold, Weight = 800 })
            {
                Anchor = Anchor.Left, Position = new(20, 0), Size = new(60, 40), Wraps = false,
            }, _vipTime],
        };
        // The button stays at the bottom in all states, apart from the facts: the guide's rings need room around it.
        var facts = new VerticalLayout
        {
            Width = ContentWidth, Spacing = 12, Children =
            [
                new Widget { Grow = 1 }, _facts, _caption,
                _times = new HorizontalLayout { Height = 74, Spacing = 12, Children = [_plainPlate, _vipPlate] },
                _otherChestOpening, _ready, new Widget { Grow = 1 },
                _start = new WaitButton(Texts.StartOpening, Look.Main) { Height = 90, Run = StartOpeningChest, TakesEnter = true },
                _openNow = new PriceButton(Texts.OpenNow, Look.Premium) { Height = 90, Run = BuyChest },
                _open = new WaitButton(Texts.OpenCrate, Look.Claim) { Height = 90, Run = ClaimChest, TakesEnter = true },
            ],
        };
        // The models are children of the window, not of the frame. The empty growing widget keeps
        // space for them beside the facts, so they can slide without moving the layout.
        Children =
        [
            _frame = new WindowFrame(
                this, "", new HorizontalLayout { Children = [new Widget { Height = ContentHeight, Grow = 1 }, facts] }) { Width = 1160 },
            _former, _crate,
            _left = MakeArrow("back", -1),
            _right = MakeArrow("next", 1),
        ];
    }

    private static ChestOpener MakeCrate() =>
        new() { Anchor = Anchor.Centre, Position = _cratePlace, Size = new(860, 656), Yaw = 205, CanTurn = true };

    /// <summary>
    /// The sign of way sets both the side and the direction. An arrow's inner edge is at 728 - 33 =
    /// 695, outside the frame's half width of 580. The icon lets the pointer through to the button.
    /// </summary>
    private Button MakeArrow(string icon, int way) => new("", Look.Icon)
    {
        Anchor = Anchor.Centre, Position = new(way * 728, 0), Size = new(66, 98), Clicked = () => MoveToSlot(way),
        Children = [new Image(Icons.Get(icon)) { Anchor = Anchor.Fill, Margins = new(8), StopsPointer = false }],
    };
}
