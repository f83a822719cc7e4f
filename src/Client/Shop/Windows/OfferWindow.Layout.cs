/*
 * Builds the offer window's widgets once: a stage with models, a row of contents and the actions.
 * Most start empty, and Refresh in the other half of the class sets their texts, prices and
 * visibility for the current pack. The fields keep the widgets that it changes later.
 */
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

public sealed partial class OfferWindow
{
    private OfferFrame _frame = null!;
    private ModelView _tank = null!;
    /// <summary>
    /// The gold and silver beside the main model appear only if the pack has that currency along
    /// with other contents. A pack of nothing but money hides both.
    /// </summary>
    private ModelView _gold = null!;
    private ModelView _silver = null!;
    private RowList<Image> _pictures = null!;
    private Ribbon _discount = null!;
    /// <summary>
    /// ShowContents sets the tiles' widths and counts on the row's spacing of 16. With a tank and
    /// four others, 1372 − 64 − 440 leaves 868, so 217 for each of the four.
    /// </summary>
    private RowList<GainTile> _contents = null!;
    /// <summary>
    /// Hidden when the offer is over, but only disabled when the player has used up the pack's
    /// purchases.
    /// </summary>
    private PriceButton _buy = null!;
    private PriceButton _vip = null!;
    private SmallButton _toTank = null!;
    private Label _left = null!;
    /// <summary>
    /// What the stage shows now. ShowThing compares it with the new pack and tank and keeps the
    /// model if both are the same, so a refresh doesn't rebuild it.
    /// </summary>
    private (PackItemData Pack, TankData? Tank) _shown;

    protected override void Build()
    {
        var kit = Host.Get<ModelKit>();
        Children =
        [
            _frame = new OfferFrame(this, "")
            {
                Stage =
                {
                    Children =
                    [
                        _gold = new ModelView
                        {
                            Anchor = Anchor.BottomLeft, Position = new(100, -10), Size = new(380, 190), StandsBelow = true, Pitch = 16,
                            Model = kit.MakeGold(new(1, 0.8f), 0.5f),
                        },
                        _silver = new ModelView
                        {
                            Anchor = Anchor.BottomRight, Position = new(-100, -10), Size = new(380, 190), StandsBelow = true, Pitch = 16,
                            Model = kit.MakeSilver(new(1, 0.8f), 0.45f),
                        },
                        _tank = new ModelView { Anchor = Anchor.Fill, Margins = new(260, 0), CanTurn = true, Spin = 4, Fill = 1.1f },
                        // For packs without a model.
                        _pictures = new RowList<Image>(
                            static () => new Image { Size = new(260), StopsPointer = false },
                            new HorizontalLayout { Spacing = 16 }),
                        _discount = new Ribbon(isPraise: true) { Scale = 2.2f, Angle = 6, Position = new(-30, -20) },
                    ],
                },
                Contents =
                {
                    Children =
                    [
                        _contents = new RowList<GainTile>(
                            static () => new GainTile(Icons.Get("gold"), ""),
                            new HorizontalLayout { Spacing = 16 }),
                    ],
                },
                Actions =
                {
                    Children =
                    [
                        _left = new Label(Look.Strong)
                        {
                            Anchor = Anchor.Left, Size = new(400, 60), Align = Anchor.Right, IgnoresLayout = true, Wraps = false,
                        },
                        _buy = new PriceButton("", Look.Main) { Size = new(520, 94), Run = Buy },
                        _vip = new PriceButton(Texts.VipsPay, Look.Plain)
                        {
                            Anchor = Anchor.Right, Position = new(-130, 0), Size = new(260, 94), IgnoresLayout = true,
                            Clicked = static () => Host.Current.Get<Wallet>().GetVip?.Invoke(),
                        },
                        _toTank = new SmallButton(Texts.SeeTank)
                        {
                            Anchor = Anchor.Right, Position = new(-130, 0), Size = new(260, 94), IgnoresLayout = true, Clicked = GoToTank,
                        },
                    ],
                },
            },
        ];
        // When the time runs out, a refresh marks the offer as over and hides the purchase
        // buttons.
        _frame.Time.Time.Ended = Refresh;
    }
}
