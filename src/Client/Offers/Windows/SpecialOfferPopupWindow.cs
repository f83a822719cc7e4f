/*
 * Sells one server offer. SetUp, which must run before the window is shown, writes the texts,
 * model, contents and price, while OnFrame keeps the displayed stock falling. Buy starts the
 * payment and sets two flags: SpecialOfferController reads IsPurchasing before it removes the
 * window, and Dismiss reads _isAccepted to tell a refusal from a purchase.
 */
using Duskroll.Crates.Shops.Windows;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Offers.Windows;

/// <summary>An offer that the server has configured: the usual contents for the price, the contents now, and the remaining stock.</summary>
public sealed class SpecialOfferPopupWindow : Window
{
    private RemoteOfferData.Item _item = null!;
    /// <summary>
    /// Set when a purchase starts, whatever its result, and cleared by Append. Closing the window
    /// after an attempt therefore isn't tracked as a refusal.
    /// </summary>
    private bool _isAccepted;
    private OfferFrame _frame = null!;
    private Label _before = null!;
    private Label _now = null!;
    private Label _stock = null!;
    private Label _left = null!;
    private Ribbon _discount = null!;
    private ModelView _thing = null!;
    private RowList<GainTile> _contents = null!;
    private PriceButton _buy = null!;
    private IntegralInPop _coins = null!;

    /// <summary>True during a payment: the offer then stays, even if it has run out.</summary>
    public bool IsPurchasing { get; private set; }

    /// <summary>
    /// Gives an empty text when there is no pack or the discount isn't above 0. The home button
    /// uses the same text for its ribbon.
    /// </summary>
    public static string DescribeDiscount(RemoteOfferData.Item item) =>
        item.Pack is { } pack && SpecialOfferUtils.GetDiscountForPack(pack) is > 0 and var percent
            ? Texts.PercentOff.GetLocalized($"{percent}")
            : "";

    /// <summary>Model of the offer. A heap of money has the size of the store's heap at the same price.</summary>
    public static SceneObject? MakeThing(ModelKit kit, RemoteOfferData.Item item) =>
        PackModels.MakeOffered(
            kit,
            item.Pack is { hard: > 0 } or { soft: > 0 } && SpecialOfferUtils.GetPackItem(item.Pack) is { } plain ? plain.Data : item.Data);

    public void SetUp(RemoteOfferData.Item item)
    {
        _item = item;
        (_frame.Title, _frame.Note, _frame.Time.Until) = ((item.DisplayName ?? "").ToUpperInvariant(), item.Title, item.End);
        _discount.Text = DescribeDiscount(item);
        // The comparison of amounts needs a pack with hard or soft currency and a matching item in
        // the store. For other offers both labels are left as they are.
        if (item.Pack is { hard: > 0 } or { soft: > 0 } && SpecialOfferUtils.GetPackItem(item.Pack) != null)
        {
            _before.Text =
                Texts.InPlaceOf.GetLocalized(SpecialOfferUtils.FormatNumber(SpecialOfferUtils.GetOriginalCurrencyAmountForPack(item.Pack)));
            _now.Text = SpecialOfferUtils.FormatNumber(SpecialOfferUtils.GetNewCurrencyAmountForPack(item.Pack));
        }
        _thing.Model = MakeThing(Host.Get<ModelKit>(), item);
        // One factory can give several contents, so they are flattened into a single row. The gold
        // icon with which a tile is made is replaced here.
        _contents.Show(
            item.Data.ClaimablesFactories.SelectMany(PackContents.Of).ToList(),
            static (tile, content) => (tile.Picture, tile.Number.Text, tile.Word) = (content.Picture, content.Amount, content.Word));
        // An offer with a product id shows the price of that product in money. Others show the
        // price in the currency that the store considers best.
        if (item.BaseStoreInfo.IapId is { } product)
            _buy.ShowMoney(App.Store.GetPrice(product));
        else
            _buy.ShowPrice(App.Store.GetBestCurrencyForBuyable(item), App.Store.GetPrice(item));
        _coins.ShowIntegral(item);
        ShowLeft();
    }

    /// <summary>
    /// Called by the home button. The flag is cleared first, so that an earlier purchase doesn't
    /// hide a later refusal.
    /// </summary>
    public void Append()
    {
        _isAccepted = false;
        App.ScreenManager!.AppendWindow(this);
    }

    public override void Show()
    {
        base.Show();
        // Reported here and not in SetUp, which also runs for offers whose window is never opened.
        App.RemoteOffersManager.NotifySawRemoteOffer(_item);
        // The number of purchases left may have changed since SetUp.
        ShowLeft();
    }

    public override void Dismiss()
    {
        base.Dismiss();
        if (!_isAccepted)
            Analytics.OfferEvent("Declined", "Home", "SpecialOffer", forced: false, popupGroup: 0);
    }

    protected override void Build() => Children =
    [
        _frame = new OfferFrame(this, "")
        {
            Stage =
            {
                Children =
                [
                    _thing = new ModelView { Anchor = Anchor.RightEdge, Margins = default, Width = 700, Pitch = 14, CanTurn = true },
                    _before = new Label(Look.Title with { Size = 54, Color = Look.Muted })
                    {
                        Anchor = Anchor.Left, Position = new(6, -90), Size = new(600, 70), Wraps = false,
                    },
                    _now = new Label(Look.Value with { Size = 130, Weight = 900, Shadow = new(0, 6) })
                    {
                        Anchor = Anchor.Left, Position = new(6, 20), Size = new(680, 150), Wraps = false,
                    },
                    _stock = new Label(Look.Strong)
                    {
                        Anchor = Anchor.BottomLeft, Position = new(6, 8), Size = new(600, 34), Wraps = false,
                    },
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
                    _buy = new PriceButton("", Look.Main) { Size = new(520, 94), Run = Buy, Children = [_coins = new IntegralInPop()] },
                ],
            },
        },
    ];

    /// <summary>The displayed stock falls with the time left.</summary>
    protected override void OnFrame()
    {
        // Nothing is shown before SetUp, without a stock or without both dates. An end that isn't
        // after the start is excluded because the division below needs a positive duration.
        if (_item is not { TotalQuantity: > 0, Start: { } start, End: { } end } || end <= start)
            return;
        // Part of the time that is left, 1 at the start and 0 at the end: with 4 of 10 hours to go
        // it is 0.4. Server time is used, so the device's clock doesn't affect the stock.
        var part = (float)((end - App.ServerTime) / (end - start));
        _stock.Text = Texts.InStock.GetLocalized($"{SpecialOfferQuantity.Usual.GetAvailable(_item.TotalQuantity, part):N0}");
    }

    /// <summary>
    /// The text gives the remaining and the greatest number of purchases, such as 2 and 3. An offer
    /// that can be bought only once shows nothing.
    /// </summary>
    private void ShowLeft() => _left.Text = _item.MaxPurchases > 1
        ? Shop.Texts.Left.GetLocalized($"{App.Store.GetBuyableRemainingPurchases(_item)}", $"{_item.MaxPurchases}")
        : "";

    private Task Buy()
    {
        // Must be set before the purchase starts. Otherwise the controller could find the offer no
        // longer for sale and destroy the window during the payment.
        _isAccepted = IsPurchasing = true;
        var purchase = App.Store.Purchase(_item);
        purchase.OnFinished((Task done) =>
        {
            // Cleared before the result is examined, so an invalid one also lets the controller
            // remove the offer again.
            IsPurchasing = false;
            if (done.Valid)
            {
                Analytics.OfferEvent("Accepted", "Home", "SpecialOffer", forced: false, popupGroup: 0);
                Analytics.OfferDidBuy(
                    _item.BaseStoreInfo.IapId?.ToString() ?? "", _item.UniqueId.ToString(), App.Store.GetBuyablePurchaseCount(_item));
            }
            // The window may have been destroyed meanwhile. The tracking comes before this check
            // so that a purchase is recorded anyway, while the lines after it touch widgets.
            if (!this.Exists())
                return;
            ShowLeft();
            // After a failure the window stays open, and the player can try again.
            if (done.Valid)
                BackIfOnTop();
        });
        return purchase;
    }
}
