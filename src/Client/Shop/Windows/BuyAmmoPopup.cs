/*
 * Finds the pack that holds a given type of shells, swaps in the discounted version if there is
 * one, and sells it. Open checks that a pack exists, then Setup stores the pack and its contents
 * before the window is appended. Refresh draws everything from those fields, and Buy checks the
 * storage space before it starts the purchase. The price shown and the purchase both use SoldFor,
 * so they agree on the currency.
 */
using System.Collections;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Shop.Windows;

/// <summary>Sells a pack of one type of shells.</summary>
public sealed class BuyAmmoPopup : ProfileWindow
{
    private WindowFrame _frame = null!;
    private CardTile _ammoItem = null!;
    private Label _description = null!;
    private Label _maximum = null!;
    private Ribbon _discountTag = null!;
    private TimeChip _end = null!;
    private PriceButton _buyButton = null!;
    private AmmoFactoryData? _factory;
    private AmmoData? _item;
    private Item? _packItem;
    /// <summary>
    /// The pack before any discount, kept only to compare it with the one being sold and to show
    /// its price.
    /// </summary>
    private Item? _packOriginalItem;

    /// <summary>Number of shells per purchase.</summary>
    public int AmmoAmount => (_factory?.Amount ?? 0) * (App.ActivityData.IsDoubleActivity(Events.DoubleActivityType.Ammo) ? 2 : 1);

    /// <summary>Opens the window for a type of shells. Returns false when it isn't sold.</summary>
    public static bool Open(AmmoData ammo)
    {
        // Setup relies on this check: it takes the result of FindPack as not null.
        if (App.ScreenManager is not { } menus || FindPack(ammo) == null)
            return false;
        var popup = menus.Take<BuyAmmoPopup>();
        popup.Setup(ammo);
        menus.AppendWindow(popup);
        return true;
    }

    /// <summary>During a discount the reduced pack is sold, and the usual one only shows the old price.</summary>
    public void Setup(AmmoData item)
    {
        _packOriginalItem = FindPack(item)!;
        // Declared as the interface because the call takes it by reference and may replace it; the
        // result must still be an Item for the cast below.
        Store.IBuyable sold = _packOriginalItem;
        Store.DiscountActivityCouponfy(ref sold);
        Setup((Item)sold);
    }

    /// <summary>
    /// The pack must contain an AmmoFactoryData, otherwise First throws.
    /// </summary>
    public void Setup(Item packItem)
    {
        _packItem = packItem;
        _factory = packItem.Data.ClaimablesFactories.OfType<AmmoFactoryData>().First();
        _item = _factory.Ammo;
        Refresh();
    }

    /// <summary>
    /// Tests the whole purchase, including the doubling: a pack of 10 needs room for 20 during a
    /// double activity. False until a pack is set.
    /// </summary>
    public bool HasStorageSpace() => _item != null && App.UserProfile!.Inventory.CanAdd(_item.CreateItem(), AmmoAmount);

    /// <summary>
    /// Needs _packItem, so it may be read only after Setup; Refresh returns early without one.
    /// </summary>
    private Store.Currency SoldFor => App.Store.GetSellingCurrency(_packItem!);

    private static bool IsReduced => App.ActivityData.IsDiscountActiveByCategory(PackCategory.Ammo);

    protected override void Build() => Children =
    [
        _frame = new WindowFrame(
            this,
            "",
            new HorizontalLayout
            {
                Spacing = 28, Align = Anchor.Left, Stretch = false, Children =
                [
                    _ammoItem = new CardTile(height: 216),
                    new VerticalLayout
                    {
                        Width = 730, Spacing = 12,
                        Children =
                        [
                            _description = new Label(Look.Body),
                            _maximum = new Label(Look.Note) { Wraps = false },
                            new HorizontalLayout
                            {
                                Align = Anchor.Left, Stretch = false, Children = [_end = new TimeChip { Active = false }],
                            },
                        ],
                    },
                ],
            })
        {
            Actions = [_buyButton = new PriceButton("", Look.Premium) { Run = Buy, Children = [_discountTag = new Ribbon()] }],
        },
    ];

    protected override void Refresh(LocalProfile profile)
    {
        if (_item == null || _packItem == null)
            return;
        var held = profile.Inventory.GetAmount(_item.CreateItem());
        (_frame.Title, _description.Text, _maximum.Text) =
            (_item.Title, _item.Description, Texts.YouHave.GetLocalized($"{held}", $"{_item.Limit}"));
        (_ammoItem.Picture, _ammoItem.Count) = (_item.Thumbnail, held);
        // The old price is passed on only when the sold pack has other data than the usual one.
        // With a usual price of 100 and a reduced pack at 80, this is 100; without a discount both
        // share their data and it stays null.
        var before = _packOriginalItem is { } original && original.Data != _packItem.Data ? App.Store.GetPrice(original).Value : (int?)null;
        _buyButton.Verb = Texts.AddShells.GetLocalized($"{AmmoAmount}");
        _buyButton.Style = SoldFor == Store.Currency.Hard ? Look.Premium : Look.Main;
        _buyButton.ShowPrice(SoldFor, App.Store.GetPrice(_packItem).Value, before);
        _discountTag.ShowDiscount(App.ActivityData.SavingOn(PackCategory.Ammo));
        // The countdown exists only during a discount on this category; when it runs out, the
        // window closes through Back.
        _end.Until = IsReduced
            ? Events.Activity.StringToUTCDate(App.ActivityData.GetDiscountActivityByCategory(PackCategory.Ammo)?.endDate)
            : null;
        _end.Time.Ended = Back;
    }

    /// <summary>
    /// When several packs contain these shells, the last in App.Packs wins. Packs marked
    /// InGamePurchase are passed over, shells are compared by id, and null means that nothing
    /// matches.
    /// </summary>
    private static Item? FindPack(AmmoData ammo) => App.Packs
        .LastOrDefault(
            pack => pack.Category == PackCategory.Ammo && !pack.InGamePurchase && pack.ClaimablesFactories.OfType<AmmoFactoryData>()
                .Any(content => content.Ammo?.UniqueId == ammo.UniqueId))?.CreatePackItem();

    /// <summary>
    /// Returns null when the shells don't fit, so no purchase is started; otherwise returns the
    /// running purchase for the button.
    /// </summary>
    private IEnumerator? Buy()
    {
        if (!HasStorageSpace())
        {
            App.ShowErrorMessage(Texts.NoRoomForMore);
            return null;
        }
        return App.Store.Purchase(_packItem!, "Ammo", SoldFor).Then(_ =>
        {
            // The window may have been closed while the purchase ran, so it is checked before the
            // animation starts from its button.
            if (this.Exists() && _item?.Thumbnail is { } picture)
                FlyingGain.Show(_buyButton, picture, 1);
        });
    }
}
