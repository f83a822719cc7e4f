using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Shop.Windows;

/// <summary>Says that silver or gold is missing, and offers the smallest pack that is enough, and the next larger one. Packs that
/// are sold out are skipped.</summary>
public sealed class AlertPopupWindow : ProfileWindow
{
    private const float ClosingTime = 1.5f;

    private readonly StoreListItem _closest = new() { Size = new(440, 480) };
    private readonly StoreListItem _greater = new() { Size = new(440, 480) };
    private WindowFrame _frame = null!;
    private Label _msgLabel = null!;
    private Label _fakeCurrencyPackReturn = null!;
    private Widget _specialOffer = null!;
    private Store.Currency _currency;
    private int _missing;
    private List<Item> _packs = [];

    /// <summary>Opens the window when the player can't pay a price.</summary>
    public static void Open(Store.Currency currency, int missing)
    {
        if (App.ScreenManager is not { } menus)
            return;
        var alert = menus.Take<AlertPopupWindow>();
        alert.Set(currency, missing);
        menus.AppendWindow(alert);
    }

    [Unused]
    public void SetCurrency(Store.Order order)
    {
        if (order.Currency is Store.Currency.Soft or Store.Currency.Hard)
            Set(order.Currency, order.Price - (int)Wallet.Get(order.Currency)!);
    }

    [Unused]
    public void SetCurrencyHC(Store.Order order) => SetCurrencyHCForAmount(Store.GetOrderClaimCost(order, true) ?? 0);

    [Unused]
    public void SetCurrencyHCForAmount(int hcAmount) => Set(Store.Currency.Hard, hcAmount - App.UserProfile!.HardCurrency);

    [Unused]
    public void SetCurrencySCForAmount(int scAmount) => Set(Store.Currency.Soft, scAmount - App.UserProfile!.SoftCurrency);

    /// <summary>Opens the store at the currency's packs.</summary>
    public void SetCurrencyTab()
    {
        Back();
        StoreWindow.Open(CategoryOf(_currency), _missing);
    }

    /// <summary>Returns the smallest pack with at least <paramref name="amount"/>, the next larger one (or null), and how much the cheapest
    /// pack would bring for the larger one's price; 0 when it can't be bought that often. <paramref name="packs"/> are sorted by falling
    /// price.</summary>
    public static (Item Closest, Item? Greater, int FakeAmount) FindClosestPackIndex(int amount, IReadOnlyList<Item> packs)
    {
        var isGold = packs[0].Category == PackCategory.HardCurrency;
        // The cheapest pack of gold is never offered.
        var list = isGold && packs.Count > 1 ? packs.SkipLast(1).ToList() : [.. packs];
        var found = list.FindLastIndex(pack => GainOf(pack) >= amount);
        if (found <= 0)
            return (list[0], null, 0);
        // Free packs can't be compared.
        var (cheapest, greater) = (list.FindLastIndex(pack => PriceOf(pack) > 0), list[found - 1]);
        if (cheapest < 0)
            return (list[found], null, 0);
        var small = list[cheapest];
        var count = PriceOf(greater) / PriceOf(small);
        var isForSale = small.Data.CycleLimit <= 0 || count <= small.Data.CycleLimit - App.UserProfile?.GetPackCycleCount(small);
        return (list[found], greater, isForSale ? count * GainOf(small) : 0);

        int GainOf(Item pack) => isGold ? pack.HardCurrencyReward : pack.SoftCurrencyReward;

        static int PriceOf(Item pack) => App.Store.GetSellingCurrency(pack) == Store.Currency.Iap
            ? (int)Math.Ceiling(pack.BaseStoreInfo.IapId!.ExpectedPriceDollars)
            : pack.BaseStoreInfo.HardCurrency.Value;
    }

    protected override void Build()
    {
        _closest.Bought = _greater.Bought = _ => After(ClosingTime, BackIfOnTop);
        Children =
        [
            _frame = new WindowFrame(
                this,
                Texts.NotEnough,
                _msgLabel = new Label(Look.Strong) { Align = Anchor.Centre },
                new HorizontalLayout
                {
                    // Leaves room for the packs' ribbons.
                    Height = 480 + Ribbon.Overhang, Padding = new(0, Ribbon.Overhang, 0, 0), Spacing = 24, Align = Anchor.Centre,
                    Stretch = false, Children = [_closest, _greater],
                },
                _specialOffer = new HorizontalLayout
                {
                    Height = 34, Align = Anchor.Right, Stretch = false,
                    Children = [_fakeCurrencyPackReturn = new Label(Look.Note with { Size = 21 }) { Wraps = false }],
                })
            {
                Actions = [new SmallButton(Texts.ToTheStore) { Clicked = SetCurrencyTab }],
            },
        ];
    }

    protected override void Refresh(LocalProfile profile)
    {
        if (_currency == Store.Currency.Unknown)
            return;
        var isGold = _currency == Store.Currency.Hard;
        _msgLabel.Text = (isGold ? Texts.MissingGold : Texts.MissingSilver).GetLocalized($"{Math.Max(0, _missing):N0}");
        var (closest, greater, worth) = FindClosestPackIndex(_missing, _packs);
        _closest.Show(closest, profile);
        _greater.Active = _specialOffer.Active = greater != null;
        if (greater == null)
            return;
        _greater.Show(greater, profile);
        _greater.IsWanted = true;
        _specialOffer.Active = worth > 0;
        _fakeCurrencyPackReturn.Text = (isGold ? Texts.InsteadOfGold : Texts.InsteadOfSilver).GetLocalized($"{worth:N0}");
    }

    private static PackCategory CategoryOf(Store.Currency currency) =>
        currency == Store.Currency.Hard ? PackCategory.HardCurrency : PackCategory.SoftCurrency;

    private void Set(Store.Currency currency, int missing)
    {
        (_currency, _missing) = (currency, missing);
        // A pack that is bought here stays in its place until the window closes.
        var packs = StoreWindow.GetPacks(CategoryOf(currency));
        _packs = packs.FindAll(static pack => StoreWindow.GetNextTime(pack) == null) is { Count: > 0 } ready ? ready : packs;
        Refresh();
    }
}
