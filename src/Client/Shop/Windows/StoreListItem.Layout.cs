using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

public sealed partial class StoreListItem : Panel, IPointerClick
{
    private const float Narrow = 340;
    private const float Wide = 700;

    /// <summary>Largest scale in canvas units per metre: of heaps, and of a single crate on a narrow card.</summary>
    private const float HeapMetre = 150;
    private const float CrateMetre = 122;

    private readonly Label _title;
    private readonly Label _terms;
    private readonly OldNumber _plainAmount;
    private readonly Amount _amount;
    private readonly Image _glow;
    private readonly ModelView _model;
    private readonly Image _picture;
    private readonly Label _days;
    private readonly TimeChip _again;
    private readonly TimeChip _coupon;
    private readonly RowList<Line> _lines;
    private readonly VerticalLayout _foot;
    private readonly PriceButton _buy;
    private readonly Ribbon _ribbon;

    /// <summary><paramref name="isLarge"/> is true for the largest pack of a page.</summary>
    public StoreListItem(bool isLarge = false) : base(isLarge ? Look.MarkedPlate : Look.Plate)
    {
        IsLarge = isLarge;
        var (edge, button) = isLarge ? (36, 88) : (24, 62);
        Children =
        [
            _glow = new Image(Icons.Get("glow"))
            {
                Anchor = Anchor.Fill, Color = Look.Amber.Fade(isLarge ? 0.36f : 0.22f), KeepsShape = false, StopsPointer = false,
            },
            _model = new ModelView { Anchor = Anchor.Fill, StandsBelow = true, Yaw = 204, Pitch = isLarge ? 14 : 18 },
            _picture = new Image
            {
                Anchor = Anchor.Fill, KeepsShape = true, StopsPointer = false,
                Children = [_days = new Label(Look.Heading with { Weight = 900, Color = Look.Gold })
                {
                    Anchor = Anchor.Fill, Align = Anchor.Centre, Wraps = false,
                }],
            },
            new VerticalLayout
            {
                Anchor = Anchor.TopEdge, Margins = new(edge, 0), Position = new(0, isLarge ? -32 : -18), Spacing = isLarge ? 2 : -4,
                Children =
                [
                    _title = new Label(isLarge ? Look.Heading with { Capitals = true, Spacing = 1 } : Look.Strong with { Size = 24 })
                    {
                        Wraps = false,
                    },
                    _terms = new Label(Look.Small) { Active = false },
                    new HorizontalLayout
                    {
                        Align = Anchor.Left, Stretch = false, Spacing = isLarge ? 30 : 18, Children =
                        [
                            _plainAmount = new OldNumber(Look.Value with { Weight = 600, Color = Look.Muted }),
                            _amount = new Amount(size: isLarge ? 72 : 44)
                            {
                                Align = Anchor.Left, Padding = new(isLarge ? -22 : -14, 0, 0, 0),
                            },
                        ],
                    },
                ],
            },
            _foot = new VerticalLayout
            {
                Anchor = Anchor.BottomEdge, Margins = new(edge, 0, edge, edge), Spacing = isLarge ? 30 : 12,
                Children =
                [
                    _lines = new RowList<Line>(() => new Line(isLarge ? 30 : 24), new VerticalLayout { Spacing = 4 }),
                    // Why the price is reduced, and until when.
                    _coupon = new TimeChip(isSmall: !isLarge) { Words = Texts.CouponHolds, Active = false },
                    _buy = new PriceButton("", isLarge ? Look.Main : Look.Plain) { Height = button, Run = Buy },
                ],
            },
            // Replaces the price until the pack can be bought again.
            _again = new TimeChip
            {
                Anchor = Anchor.Bottom, Position = new(0, edge + ((button - 46) / 2)), Words = Texts.Again, Active = false,
                Time = { Ended = static () => App.UserProfile?.Touch() },
            },
            _ribbon = new Ribbon(isPraise: true),
        ];
    }

    public bool IsLarge { get; }

    /// <summary>Highlights the pack that the player needs.</summary>
    public bool IsWanted
    {
        set => Style = value ? Look.ChosenPlate : IsLarge ? Look.MarkedPlate : CostsVideo ? Look.FreePlate : Look.Plate;
    }

    /// <summary>Opens details of crates and shells.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (Item.Category == PackItemData.PackCategory.Ammo && Item.Data.ClaimablesFactories.OfType<AmmoFactoryData>()
            .FirstOrDefault()?.Ammo is { } shells)
            BuyAmmoPopup.Open(shells);
        else
            ChestRewardsPopUp.Open(Item);
    }

    protected override void OnResized() => MakeRoom();

    /// <summary>Fits the 3D model between title and price.</summary>
    private void MakeRoom()
    {
        // Smaller text on a narrow card, and when the amount without bonus is shown too.
        _amount.TextSize = IsLarge ? _plainAmount.Active ? 60 : 72 : Width < Narrow ? 34 : 44;
        _plainAmount.Style = _plainAmount.Style with { Size = _amount.TextSize * (IsLarge ? 0.5f : 0.64f) };
        foreach (var line in _lines.Rows)
            line.IsNarrow = !IsLarge && Width < Narrow;
        var top = IsLarge ? _amount.Active ? 190 : 90 : _amount.Active ? 112 : _terms.Active ? 80 : 56;
        var bottom = (IsLarge ? 150 : 96) + (_lines.Count * (IsLarge ? 50 : 38)) + (_coupon.Active ? _coupon.Height + _foot.Spacing : 0);
        var isWide = !IsLarge && Width > Wide;
        // A wide card has its picture on the right.
        var (left, right) = isWide ? (Width * 0.5f, 40) : (20f, 20f);
        // Keeps the badge of a small pack smaller than that of the large one beside it, whose lines leave it less room.
        var badge = Math.Clamp(0.85f * (Height - 240 - (_lines.Count * 50)), 110, 280);
        var spare = !IsLarge && _days.Text.Length > 0 ? MathF.Max(24, (Width - left - right - badge) / 2) : 0;
        (left, right) = (left + spare, right + spare);
        _model.Margins = _picture.Margins = isWide ? new(left, 30, right, 30) : new(left, top, right, bottom);
        // Limits the scale, so that a small heap looks smaller than a large one on any card, and one crate smaller than several things.
        var heap = _shown == null ? null : PackModels.FindHeapShape(_shown);
        _model.LargestMetre = IsLarge || heap == null ? float.PositiveInfinity
            : !isWide && heap.IsOneCrate ? CrateMetre
            : HeapMetre;
        // Crates full of money look larger than a heap: they may reach up beside the amount.
        if (!isWide && !IsLarge && heap?.CratesWidth is { } shape)
        {
            Edges beside = new(MathF.Max(170, Width * 0.34f), 36, 10, bottom);
            if (Fit(beside, shape) > Fit(_model.Margins, shape))
                _model.Margins = beside;
        }
        _glow.Margins = new(
            _model.Margins.Left - 16,
            isWide && _amount.Active ? Height * 0.35f : _model.Margins.Top - 16,
            _model.Margins.Right - 16, _model.Margins.Bottom - 30);
        (_again.Anchor, _again.Position) = (isWide ? Anchor.BottomLeft : Anchor.Bottom, new(isWide ? 24 : 0, _again.Position.Y));
        _foot.Margins = _foot.Margins with { Right = isWide ? Width * 0.55f : _foot.Margins.Left };
        // Heaps are cone-shaped and may exceed their box.
        _model.Fill = _amount.Active && IsLarge ? 1.1f : 1;
        _days.Style = _days.Style with { Size = MathF.Max(24, MathF.Min(Width - left - right, Height - top - bottom) * 0.26f) };
    }

    /// <summary>Height that a model has within these margins. <paramref name="shape"/> is its width by its height.</summary>
    private float Fit(Edges margins, float shape) =>
        MathF.Min((Width - margins.Left - margins.Right) / shape, Height - margins.Top - margins.Bottom);

    /// <summary>An item in the pack.</summary>
    private sealed class Line : HorizontalLayout
    {
        private readonly Amount _number;
        private readonly Label _words;
        private Picture? _icon;

        public Line(float size)
        {
            (Spacing, Align, Stretch) = (10, Anchor.Left, false);
            Children = [_number = new Amount(size: size), _words = new Label(Look.Note with { Size = size * 0.82f }) { Wraps = false }];
        }

        /// <summary>Hides the icon.</summary>
        public bool IsNarrow
        {
            set => _number.Icon = value ? null : _icon;
        }

        public void Show(Picture? icon, string number, string words) => (_icon, _number.Text, _words.Text) = (icon, number, words);
    }
}
