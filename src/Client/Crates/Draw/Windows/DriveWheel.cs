/*
 * Draws the prizes in a circle around a hub and lights one of them at a time. Show fills the prize
 * items and must come before Lit is set, because Lit indexes them. The owner moves the light by
 * setting Lit step by step and then sets IsWon on the last one, while OnFrame fades the lamps left
 * behind and zooms the lit prize. Clicks are only reported through the two callbacks.
 */
using Duskroll.Crates.Windows;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Engine.Models;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Crates.Draw.Windows;

/// <summary>The wheel of the lucky draw, as a tank's drive wheel with the prizes in its openings. A light moves around it; the wheel itself
/// stands still. The hub shows the engine, which each draw fills.</summary>
public sealed class DriveWheel : Widget, IPointerClick
{
    /// <summary>Distance of the prizes from the centre, and their size, as fractions of the wheel's width.</summary>
    private const float Reach = 0.318f;
    /// <summary>
    /// Prizes, hub and model all scale with the widget's width: at a width of 838, a prize is about
    /// 220 wide and sits about 266 from the centre.
    /// </summary>
    private const float PrizeSize = 0.262f;
    private const float HubSize = 0.326f;
    private const float WithTeeth = 1.09f;
    private const float LitZoom = 1.08f;
    private const float WonZoom = 1.24f;

    /// <summary>Speed of the light's fade-out and of the won prize's zoom, per second.</summary>
    private const float FadeSpeed = 5;
    private const float ComeSpeed = 0.8f;

    private static readonly Picture _lamp = new("draw/lit");
    private static readonly ButtonStyle _clear = new(new(Color.Clear), Look.Ink);

    /// <summary>
    /// Lets clicks through, as the light does, so that they reach the wheel itself.
    /// </summary>
    private readonly ModelView _wheel = new() { Yaw = 180, Pitch = 0, StopsPointer = false };
    private readonly Image _light = new(Icons.Get("glow")) { Color = Look.AmberLight, StopsPointer = false, Alpha = 0 };
    /// <summary>
    /// Runs parallel to the lamps: the same index is the same prize in both lists. Neither list
    /// shrinks.
    /// </summary>
    private readonly List<LotteryRewardItem> _prizes = [];
    private readonly List<Image> _lamps = [];
    private readonly Hub _hub = new();

    public DriveWheel()
    {
        StopsPointer = true;
        Children = [_wheel, _light, _hub];
    }

    /// <summary>Called by a click, which skips the animation.</summary>
    public Action? Touched { get; init; }

    /// <summary>Called by a click on a prize, with its index.</summary>
    public Action<int>? PrizeClicked { get; init; }

    public int Count { get; private set; }

    /// <summary>Index of the lit prize; -1 for none.</summary>
    public int Lit
    {
        get;
        set
        {
            (field, IsWon) = (value, false);
            // The result mark is already cleared here, so every move of the light also ends the
            // display of a won prize.
            _light.Alpha = value < 0 ? 0 : 1;
            // A lamp goes to full at once and is faded by OnFrame only after the light has moved
            // on, which leaves a trail.
            if (value >= 0)
                (_light.Position, _lamps[value].Alpha) = (_prizes[value].Position, 1);
            for (var i = 0; i < _prizes.Count; i++)
                _prizes[i].Zoom = i == value ? LitZoom : 1;
        }
    } = -1;

    /// <summary>True while the lit prize is shown as the result.</summary>
    public bool IsWon
    {
        get;
        set
        {
            field = value;
            // Needs a lit prize, since Lit is used as an index. The prize becomes the last sibling
            // so that its neighbours do not cover it when it grows.
            if (value)
                _prizes[Lit].Object.SiblingIndex = int.MaxValue;
        }
    }

    public void Show(IReadOnlyList<Email.Annex> prizes)
    {
        Count = prizes.Count;
        // Items are made only when there are more prizes than before. Surplus ones are hidden
        // below and used again later.
        while (_prizes.Count < Count)
        {
            // The index is a new variable in each pass, so each button's click handler keeps its
            // own number.
            var (item, index) = (new LotteryRewardItem(), _prizes.Count);
            var lamp = new Image(_lamp) { Anchor = Anchor.Fill, StopsPointer = false, Alpha = 0 };
            _prizes.Add(item);
            _lamps.Add(lamp);
            item.Object.AddChild(lamp.Object);
            var button = new Button(_clear) { Anchor = Anchor.Fill, Shines = false, Clicked = () => PrizeClicked?.Invoke(index) };
            item.Object.AddChild(button.Object);
            Object.AddChild(item.Object);
        }
        for (var i = 0; i < _prizes.Count; i++)
        {
            _prizes[i].Active = i < Count;
            if (i >= Count || BundleItem.Of(prizes[i]).FirstOrDefault() is not { } thing)
                continue;
            // The text is the duration if there is one, the name for a single thing, and otherwise
            // the amount: "1" shows the name, "50" shows 50.
            _prizes[i].SetUp(
                thing.Picture,
                thing.Duration.Length > 0 ? thing.Duration : thing.Amount is "1" ? thing.Name : thing.Amount,
                prizes[i].rarity);
            // The thing's own zoom counts only up to 1.2, so the icon is enlarged 1.5 times at
            // most.
            _prizes[i].ZoomUpIcon(1.25f * MathF.Min(1.2f, thing.Zoom));
        }
        // The angles depend on the number of prizes, so a new list needs a new arrangement even at
        // the same size.
        Arrange();
    }

    public void ShowEngine(int engine, int limit) => _hub.Show(engine, limit);

    public void OnPointerClick(PointerEvent pointer) => Touched?.Invoke();

    /// <summary>Fades out the lamps behind the light.</summary>
    protected override void OnFrame()
    {
        // At a speed of 5 per second a full lamp is dark after 0.2 seconds. Unscaled time keeps
        // this independent of the game's speed.
        for (var i = 0; i < _lamps.Count; i++)
        {
            if (i != Lit && _lamps[i].Alpha > 0)
                _lamps[i].Alpha = MathF.Max(0, _lamps[i].Alpha - (FadeSpeed * Clock.UnscaledDelta));
        }
        // Growing from 1.08 to 1.24 at 0.8 per second takes 0.2 seconds. Once IsWon is cleared,
        // the prize shrinks back at the same pace.
        if (Lit >= 0)
            _prizes[Lit].Zoom = Maths.MoveTowards(_prizes[Lit].Zoom, IsWon ? WonZoom : LitZoom, ComeSpeed * Clock.UnscaledDelta);
    }

    protected override void Build() => _wheel.Model = Host.Current.Get<ModelKit>().MakeDriveWheel();

    protected override void OnResized() => Arrange();

    private void Arrange()
    {
        var side = Width;
        (_wheel.Size, _hub.Size, _light.Size) = (new(side * WithTeeth), new(side * HubSize), new(side * PrizeSize * 1.7f));
        for (var i = 0; i < Count; i++)
        {
            // Index 0 is at the top and the rest follow clockwise: of 8 prizes, number 2 has an
            // angle of a quarter turn and is on the right. Without prizes the loop does not run,
            // so nothing is divided by zero.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Count);
            (_prizes[i].Size, _prizes[i].Position) = (new(side * PrizeSize), new Vector2(sin, cos) * (side * Reach));
        }
    }

    /// <summary>Shows the engine's progress as a ring.</summary>
    private sealed class Hub : Widget
    {
        private static readonly PanelStyle _disc = new(new Color(0x0D1115)) { Radius = 400 };

        private readonly Label _caption = new(Texts.Engine, Look.Caption with { Weight = 700 }) { Position = new(0, 66), Wraps = false };
        private readonly Label _number = new(Look.Value with { Size = 62, Weight = 900 }) { Position = new(0, 18), Wraps = false };
        private readonly Label _note = new(Look.Small with { Weight = 700, Color = Look.Gold })
        {
            Position = new(0, -50), Size = new(160, 56), Align = Anchor.Centre,
        };
        /// <summary>
        /// Filled part of the ring, from 0 to 1.
        /// </summary>
        private float _part;

        public Hub() => Children = [_caption, _number, _note];

        public void Show(int engine, int limit)
        {
            // A limit of 0 gives an empty ring instead of a division by zero. Clamping makes a
            // full engine exactly 1, which the comparison below relies on.
            _part = limit == 0 ? 0 : Maths.Clamp01((float)engine / limit);
            (_number.Text, _note.Text) = ($"{engine}", _part == 1 ? Texts.RareNow : Texts.RareAt.GetLocalized($"{limit}"));
            Repaint();
        }

        protected override void Paint(Painter painter)
        {
            var radius = Rect.Width / 2;
            painter.Panel(Rect, _disc);
            painter.Arc(Rect.Centre, radius * 0.92f, radius * 0.12f, 0, 360, new(0x2A241D));
            // Painted over the full dark ring: 30 of 120 gives a part of 0.25, an arc of 90
            // degrees.
            if (_part > 0)
                painter.Arc(Rect.Centre, radius * 0.92f, radius * 0.12f, 0, 360 * _part, Look.Amber);
        }
    }
}
