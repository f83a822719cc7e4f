/*
 * Lays out a purchase window with two rows of reward tiles, one for what the player gets at once
 * and one for the total, and handles the time after the purchase. Build creates the labels and
 * rows, so Describe and ShowRewards can only be used after it. A subclass supplies the photo, any
 * further widgets and BuyItemTask, which the buy button runs. ShowBought and End are the two ways
 * out once something is bought: the first closes quietly, the second lets the rewards fly first.
 */
using System.Collections;
using Duskroll.Crates.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Events.Windows;

/// <summary>Sells a second row of rewards: shows those available at once and the total.</summary>
public abstract class ExtraRowWindow : ProfileWindow
{
    /// <summary>
    /// Distance between the left edges of two tiles: 152 for the tile and 22 for the gap. Eight
    /// tiles take 7 * 174 + 152 = 1370, which just fits the row's width of 1372.
    /// </summary>
    private const float TileStep = 174;
    /// <summary>
    /// Includes the tile that stands for the rest, so a longer bundle shows seven rewards and that
    /// tile. A higher number needs a wider row or smaller tiles.
    /// </summary>
    private const int MaxTiles = 8;

    private Label _title = null!;
    private Label _note = null!;
    private Label _atOnce = null!;
    private RowList<RewardTile> _current = null!;
    private Label _yours = null!;
    private Label _toTheEnd = null!;
    private RowList<RewardTile> _total = null!;

    protected PriceButton BuyButton { get; } = new("", Look.Premium) { Anchor = Anchor.Bottom, Position = new(0, 22), Size = new(520, 90) };

    /// <summary>The picture at the top.</summary>
    protected abstract Picture Photo { get; }

    /// <summary>Creates additional widgets to the right of the rewards.</summary>
    protected virtual IEnumerable<Widget> MakeMore() => [];

    protected override void Build()
    {
        CoversGround = true;
        BuyButton.Run = BuyItemTask;
        Children =
        [
            new Frame(Photo)
            {
                Components = { new Backdrop() }, Size = new(1460, 840), Children =
                [
                    _title = new Label(Look.Title with { Size = 74, Weight = 900, Spacing = 0, Color = new(0xFFE27A), Shadow = new(0, 4) })
                    {
                        Anchor = Anchor.TopLeft, Position = new(44, -34), Size = new(760, 90), Wraps = false,
                    },
                    _note = new Label(Look.Strong with { Size = 27, Outline = 2, OutlineColor = Look.Night })
                    {
                        Anchor = Anchor.TopLeft, Position = new(48, -128), Size = new(800, 40), Wraps = false,
                    },
                    _yours = new Label(
                        Texts.YoursAtOnce, Look.Strong with { Size = 24, Color = new(0xA4E36B), Outline = 2, OutlineColor = Look.Night })
                    {
                        Anchor = Anchor.TopLeft, Position = new(48, -184), Size = new(800, 38), Wraps = false,
                    },
                    _atOnce = new Label(Texts.AtOnce, Look.Caption with { Size = 21, Color = Look.Good })
                    {
                        Anchor = Anchor.TopLeft, Position = new(44, -318),
                    },
                    Place(_current = new RowList<RewardTile>(
                        MakeTile, new HorizontalLayout { Spacing = TileStep - 152, Align = Anchor.Left, Stretch = false }), -358),
                    _toTheEnd = new Label(Look.Caption with { Size = 21, Color = Look.Gold })
                    {
                        Anchor = Anchor.TopLeft, Position = new(44, -520),
                    },
                    Place(_total = new RowList<RewardTile>(
                        MakeTile, new HorizontalLayout { Spacing = TileStep - 152, Align = Anchor.Left, Stretch = false }), -556),
                    .. MakeMore(), BuyButton, new CloseButton { Clicked = Back },
                ],
            },
        ];
    }

    /// <summary>Confirms the price and buys. Throws when the server refuses.</summary>
    protected abstract IEnumerator BuyItemTask();

    /// <summary>Closes the window when the purchase has gone through unseen, because its answer was lost.</summary>
    protected void ShowBought(bool isBought)
    {
        // Blocks a second purchase, and allows one again if the window is later shown for
        // something not yet bought.
        BuyButton.Interactable = !isBought;
        // While the button waits, the purchase is still in progress and its coroutine closes the
        // window through End. Withdrawing here would take away the tiles from which the rewards
        // fly.
        if (isBought && !BuyButton.IsWaiting)
            Withdraw();
    }

    protected void Describe(string title, string note, string toTheEnd) =>
        (_title.Text, _note.Text, _toTheEnd.Text) = (title, note, toTheEnd);

    protected void ShowRewards(Email.Annex all, Email.Annex current)
    {
        Fill(_current, current, RewardTile.Stage.Promised);
        Fill(_total, all, RewardTile.Stage.Offered);
        // Read after Fill, which sets the count. When nothing is available at once, both labels
        // about it disappear and the upper row stays empty.
        _atOnce.Active = _yours.Active = _current.Count > 0;
    }

    /// <summary>Closes the window after the purchase; the first rewards fly to their counters.</summary>
    protected void End()
    {
        // The purchase waits for the server, so the window may be gone or covered by the time this
        // is called. Then nothing flies and nothing is closed.
        if (!this.Exists() || App.ScreenManager?.IsOnTop(this) != true)
            return;
        foreach (var tile in _current.Rows)
        {
            // Not the last tile, when it stands for the rest.
            if (tile is { Picture: { } picture, Clicked: null })
                FlyingGain.Show(tile, picture, 1);
        }
        // Comes after the loop, because the flying pictures start from tiles of this window.
        BackIfOnTop();
    }

    /// <summary>
    /// The width of 152 is also part of the spacing of both rows, TileStep - 152, so the two have
    /// to change together.
    /// </summary>
    private static RewardTile MakeTile() => new() { Size = new(152, 142) };

    /// <summary>
    /// Returns the row, so that Build can create it, assign its field and place it within the list
    /// of children. Both rows differ only in their distance from the top.
    /// </summary>
    private static RowList<RewardTile> Place(RowList<RewardTile> tiles, float top)
    {
        (tiles.Anchor, tiles.Position, tiles.Size) = (Anchor.TopLeft, new(44, top), new(1372, 142));
        return tiles;
    }

    /// <summary>Shows the rewards of a bundle, the most important ones first. Those that don't fit are behind the last tile.</summary>
    private static void Fill(RowList<RewardTile> tiles, Email.Annex bundle, RewardTile.Stage stage)
    {
        // False sorts before true, so limited items come last. Within each group the amount with
        // more characters comes first, which puts "1000" before "50". Items that tie keep the
        // order of the bundle.
        var items = BundleItem.Of(bundle).OrderBy(static item => item.IsLimited).ThenByDescending(static item => item.Amount.Length)
            .ToList();
        // With 10 items the rest is items[7..], three rewards, and seven keep their own tile. With
        // 8 or fewer the rest is empty.
        var rest = items.Count > MaxTiles ? items[(MaxTiles - 1)..] : [];
        tiles.Show(items.SkipLast(rest.Count).ToList(), (tile, item) =>
        {
            // The click handler is set to null along with the state, because End takes a tile
            // without one for a single reward.
            tile.Show(new(item.Picture, BundleFace.Describe(item)));
            (tile.State, tile.Clicked) = (stage, null);
        });
        if (rest.Count == 0)
            return;
        // Added after the rewards, so that it is the last of the row. Its handler opens the
        // rewards that have no tile, and also keeps End from letting its icon fly.
        var more = tiles.Add();
        more.Show(new(Icons.Get("more"), $"+{rest.Count}"));
        (more.State, more.Clicked) = (stage, () => RewardShowWindow.Open(rest));
    }

    private sealed class Frame(Picture photo) : Panel(Look.Window)
    {
        private const float PictureHeight = 400;

        private static readonly PanelStyle _shade = new(Look.Steel.Fade(0), Look.Steel);

        protected override void Paint(Painter painter)
        {
            // The background has to be painted first, or it would cover the photo.
            base.Paint(painter);
            // Y grows upwards here: the photo starts 400 below the top edge and is 395 high, which
            // leaves a strip of 5 under the edge.
            var picture = Rect with { Y = Rect.Top - PictureHeight, Height = PictureHeight - 5 };
            painter.PictureInCut(picture, Look.CutLarge, photo, Color.White);
            // Keeps the Y of the photo and only changes the height, so the shade lies over the
            // photo's lowest 170.
            painter.Panel(picture with { Height = 170 }, _shade);
        }
    }
}
