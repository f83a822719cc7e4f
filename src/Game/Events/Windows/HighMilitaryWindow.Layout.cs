/*
 * Builds the purchase window for an order's second reward row and writes the rewards into it.
 * Build creates the widget tree and keeps the widgets with changing content in fields, which are
 * null until then. ShowRewards gets its bundles from Refresh, so Refresh depends on Build having
 * run. It fills both tile rows through Fill and shows the tank block only if the tokens are of use
 * to this player. Frame paints the picture behind it all.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

public sealed partial class HighMilitaryWindow
{
    /// <summary>
    /// Distance between the left edges of two neighbouring tiles. With tiles 152 wide, the rows get
    /// a gap of 174 - 152 = 22. Eight tiles take 8 * 152 + 7 * 22 = 1370, which just fits the row
    /// width of 1372 in Place, so a change to one of these numbers, or to the eight in Fill,
    /// affects the others.
    /// </summary>
    private const float TileStep = 174;

    private Label _title = null!;
    private Label _note = null!;
    private Label _atOnce = null!;
    private RowList<RewardTile> _current = null!;
    private Label _toTheEnd = null!;
    private RowList<RewardTile> _total = null!;
    private Label _tank = null!;
    private Label _tokens = null!;
    private Meter _meter = null!;
    private PriceButton _buyButton = null!;

    protected override void Build()
    {
        CoversGround = true;
        Children =
        [
            new Frame
            {
                Components = { new Backdrop() }, Size = new(1460, 840), Children =
                [
                    _title = new Label(Look.Title with { Size = 74, Weight = 900, Spacing = 0, Color = new(0xFFE27A), Shadow = new(0, 4) }) { Anchor = Anchor.TopLeft, Position = new(44, -34), Size = new(760, 90), Wraps = false },
                    _note = new Label(Look.Body with { Size = 27, Shadow = new(0, 2) }) { Anchor = Anchor.TopLeft, Position = new(48, -128), Size = new(800, 40), Wraps = false },
                    new Label(Texts.YoursAtOnce, Look.Strong with { Size = 24, Color = new(0xA4E36B), Shadow = new(0, 2) }) { Anchor = Anchor.TopLeft, Position = new(48, -184), Size = new(800, 38), Wraps = false },
                    _atOnce = new Label(Texts.AtOnce, Look.Caption with { Size = 21, Color = Look.Good }) { Anchor = Anchor.TopLeft, Position = new(44, -318) },
                    Place(_current = new RowList<RewardTile>(MakeTile, new HorizontalLayout { Spacing = TileStep - 152, Align = Anchor.Left, Stretch = false }), -358),
                    _toTheEnd = new Label(Look.Caption with { Size = 21, Color = Look.Gold }) { Anchor = Anchor.TopLeft, Position = new(44, -520) },
                    Place(_total = new RowList<RewardTile>(MakeTile, new HorizontalLayout { Spacing = TileStep - 152, Align = Anchor.Left, Stretch = false }), -556),
                    _tank = new Label(Look.Title with { Size = 24, Color = Look.AmberLight }) { Anchor = Anchor.TopRight, Position = new(-44, -320), Size = new(500, 34), Align = Anchor.Right, Wraps = false },
                    _tokens = new Label(Look.Strong with { Size = 25 }) { Anchor = Anchor.TopRight, Position = new(-44, -354), Size = new(500, 36), Align = Anchor.Right, Wraps = false },
                    _meter = new Meter { Anchor = Anchor.TopRight, Position = new(-44, -402), Size = new(300, 16) },
                    _buyButton = new PriceButton("", Look.Premium) { Anchor = Anchor.Bottom, Position = new(0, 22), Size = new(520, 90), Run = Buy },
                    new CloseButton { Clicked = Back },
                ],
            },
        ];
    }

    private static RewardTile MakeTile() => new() { Size = new(152, 142) };

    /// <summary>
    /// Returns the row it was given, so that Build can create, store and position it in one
    /// expression inside the list of children. Both rows share everything but their top.
    /// </summary>
    private static RowList<RewardTile> Place(RowList<RewardTile> tiles, float top)
    {
        (tiles.Anchor, tiles.Position, tiles.Size) = (Anchor.TopLeft, new(44, top), new(1372, 142));
        return tiles;
    }

    private void ShowRewards(LocalProfile profile, Email.Annex all, Email.Annex current, int levels)
    {
        (_title.Text, _note.Text) = _isGear ? (Texts.SeasonGear, Texts.SeasonGearNote) : (Texts.FullPay, Texts.FullPayNote);
        // Fill puts items that are not limited first, then those with the longest amount, and
        // drops what comes after the eighth.
        Fill(_current, current, RewardTile.Stage.Promised);
        Fill(_total, all, RewardTile.Stage.Offered);
        // Has to follow the Fill of _current, whose count it reads: the caption goes away while no
        // reached step brings an item.
        _atOnce.Active = _current.Count > 0;
        _toTheEnd.Text = Texts.AllLevels.GetLocalized($"{levels}");
        var tank = GameData.Current.Tanks.FirstOrDefault(static tank => tank.RequiresMilitaryToken);
        // The tokens matter only if some tank needs them, the player does not own that tank yet,
        // and the steps bring at least one token.
        var isWanted = tank != null && !profile.HasTank(tank) && all.militaryToken > 0;
        _tank.Active = _tokens.Active = _meter.Active = isWanted;
        // The hidden widgets keep their old texts. Past this point tank cannot be null, because
        // isWanted includes that check.
        if (!isWanted)
            return;
        (_tank.Text, _tokens.Text) = (tank!.Title, Texts.TokensOf.GetLocalized($"{all.militaryToken}", $"{tank.RequireMilitaryNumber}"));
        // The cast keeps the fraction: 30 tokens of 120 give 0.25. The ratio is not limited here,
        // so 150 of 120 give 1.25.
        _meter.Value = (float)all.militaryToken / tank.RequireMilitaryNumber;
    }

    /// As many as have room; the most important ones come first.
    private static void Fill(RowList<RewardTile> tiles, Email.Annex bundle, RewardTile.Stage stage) =>
        tiles.Show([.. BundleItem.Of(bundle).OrderBy(static item => item.IsLimited).ThenByDescending(static item => item.Amount.Length).Take(8)], (tile, item) =>
        {
            tile.Show(new(item.Picture, BundleFace.Describe(item, bundle.vipDays)));
            tile.State = stage;
        });

    /// The window's ground: the orders' tank in the evening light.
    private sealed class Frame : Panel
    {
        private const float PictureHeight = 400;

        private static readonly Picture _photo = new("events/full-pay");
        private static readonly PanelStyle _shade = new(Look.Steel.Fade(0), Look.Steel);

        public Frame() : base(Look.Window)
        {
        }

        protected override void Paint(Painter painter)
        {
            base.Paint(painter);
            // Y counts upwards, so the picture begins 400 below the window's top edge and, being
            // 395 high, ends 5 below that edge.
            var picture = Rect with { Y = Rect.Top - PictureHeight, Height = PictureHeight - 5 };
            painter.PictureInCut(picture, Look.CutLarge, _photo, Color.White);
            // Keeps the picture's Y and shortens only the height, so the shade lies over the
            // lowest 170 of the picture.
            painter.Panel(picture with { Height = 170 }, _shade);
        }
    }
}
