using System.Collections;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Services.Ads;
using Duskroll.Services.Modules;
using Duskroll.Ui;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Shop.Windows;

/// <summary>The store, with tabs for gold, silver, VIP, crates, shells and cards. Empty tabs are hidden.</summary>
public sealed partial class StoreWindow : ProfileWindow
{
    private PackCategory? _asked;

    /// <summary>The amount that the player needs, and the tab that sells it.</summary>
    private (PackCategory Tab, int Amount) _missing;
    private (bool Crate, bool Gold) _videos;

    /// <summary>The video that unlocks the free crate.</summary>
    internal static VideoOffer FreeCrate { get; } = new("Chest", default, "Free Chest");

    internal static VideoOffer FreeGold { get; } = new("Store", TimeSpan.FromMinutes(15), "Store Gold");

    /// <summary>Which videos are currently available. Called every frame: must not allocate.</summary>
    internal static (bool Crate, bool Gold) Videos => (FreeCrate.Placement != null, FreeGold.Placement != null);

    internal static bool HasFreeGold => FreeGold is { Placement: not null, PauseEnd: null };

    /// <summary>Offers packs of a missing currency: on the store's tab when the store is open, otherwise in a window above the current
    /// one.</summary>
    public static void GetMore(Store.Currency currency, int missing)
    {
        if (currency is not (Store.Currency.Soft or Store.Currency.Hard))
            return;
        var category = currency == Store.Currency.Hard ? PackCategory.HardCurrency : PackCategory.SoftCurrency;
        if (GetPacks(category).Count == 0)
            App.ShowMessage(Texts.HowToGetGold);
        else if (missing > 0 && App.ScreenManager is { } menus && !menus.IsOnTop(menus.Take<StoreWindow>()))
            AlertPopupWindow.Open(currency, missing);
        else
            Open(category, missing);
    }

    public static void Open(PackCategory category, int missing = 0)
    {
        if (App.ScreenManager is not { } manager)
            return;
        var store = manager.Take<StoreWindow>();
        store._missing = (category, missing);
        store.SetActiveTab(category);
        if (!manager.IsOnTop(store))
            manager.AppendWindow(store);
    }

    /// <summary>Opens the store at the daily cards.</summary>
    public static void OpenCards()
    {
        if (App.ScreenManager is not { } manager)
            return;
        var store = manager.Take<StoreWindow>();
        store._tabs.Open = store._shelves.Length;
        if (!manager.IsOnTop(store))
            manager.AppendWindow(store);
    }

    /// <summary>Purchases a pack. One that costs a video is granted after the video.</summary>
    internal static IEnumerator Sell(Item item, Func<Task<Store.Order>> purchase)
    {
        if (item.Type == PackType.Ad)
        {
            if (FreeCrate.Placement is not { } placement)
                yield break;
            using var video = AdsManager.ShowVideo(placement, isCustom: false);
            yield return video;
            if (video.IsFaulted)
                yield break;
        }
        var order = purchase();
        yield return order;
        order.Demand();
    }

    [Unused]
    public void ShowHard() => SetActiveTab(PackCategory.HardCurrency);

    [Unused]
    public void ShowSoft() => SetActiveTab(PackCategory.SoftCurrency);

    [Unused]
    public void ShowSubscriptions() => SetActiveTab(PackCategory.Subscription);

    [Unused]
    public void ShowChests() => SetActiveTab(PackCategory.ChestPack);

    [Unused]
    public void ShowAmmo() => SetActiveTab(PackCategory.Ammo);

    public void SetActiveTab(PackCategory category)
    {
        _asked = category;
        Refresh();
    }

    /// <summary>Packs of a tab, by falling price; shells by type, with the dearest pack of each. Currency and VIP are sold for real money,
    /// or for gold where payments aren't possible.</summary>
    public static List<Item> GetPacks(params PackCategory[] categories)
    {
        var store = App.Store;
        var isForMoney = store.CanMakePayments && !categories.Contains(PackCategory.ChestPack) && !categories.Contains(PackCategory.Ammo);
        // The server picks the daily pack of gold.
        var today = App.UserProfile?.ActivityLogs?.dailyHardPackState?.packId;
        var packs = App.Packs.Where(pack => categories.Contains(pack.Category) && !pack.InGamePurchase
            && pack is not { Category: PackCategory.ChestPack, Type: PackType.Daily }
                && (pack.Category != PackCategory.DailyHardCurrency || pack.UniqueId == today))
            .Select(pack => pack.CreatePackItem())
            .Where(pack => store.GetSellingCurrency(pack) is var currency
                && (isForMoney ? currency == Store.Currency.Iap : currency != Store.Currency.Unknown)
                && (pack.Type != PackType.Ad || FreeCrate.Placement != null || GetNextTime(pack) != null));
        if (categories.Contains(PackCategory.Ammo))
            return [.. packs.GroupBy(AmmoOf).Select(same => same.MaxBy(pack => pack.BaseStoreInfo.HardCurrency.Value)!)
                .OrderBy(pack => AmmoOf(pack)?.Priority)];
        return
        [
            .. packs.OrderByDescending(pack => pack.BaseStoreInfo is { IapId: { } product } ? product.ExpectedPriceTier
                : pack.BaseStoreInfo.HardCurrency.HasValue ? pack.BaseStoreInfo.HardCurrency.Value : pack.BaseStoreInfo.SoftCurrency.Value),
        ];

        static AmmoData? AmmoOf(Item pack) => pack.Data.ClaimablesFactories.OfType<AmmoFactoryData>().FirstOrDefault()?.Ammo;
    }

    /// <summary>When the pack can be bought again; null when it is available now.</summary>
    internal static DateTime? GetNextTime(Item pack)
    {
        DateTime? next = App.UserProfile is not { } profile || profile.isPackAvailable(pack, false) ? null : profile.GetNextCycle(pack);
        return pack.Type == PackType.Ad && FreeCrate.NextCycle is { } video && !(next > video) ? video : next;
    }

    /// <summary>The cheapest VIP pack.</summary>
    public static Item? CheapestVip => GetPacks(PackCategory.Subscription, PackCategory.Premium)
        .MinBy(static pack => pack.BaseStoreInfo is { IapId: { } product }
            ? product.ExpectedPriceTier
            : pack.BaseStoreInfo.HardCurrency.Value);

    /// <summary>True when there are new shells that the player hasn't seen in the store.</summary>
    public static bool ExistAmmoNewAdd() => GameData.Current.Ammo.Any(NewShells.IsNew);

    /// <summary>The availability of videos may change while the store is open.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (Videos is var videos && videos == _videos)
            return;
        _videos = videos;
        Refresh();
    }

    protected override void Refresh(LocalProfile profile)
    {
        _frame.Bar.ShowPlayer(profile);
        for (var i = 0; i < _shelves.Length; i++)
        {
            var packs = GetPacks(_shelves[i].Categories);
            // Crates that aren't available yet come last.
            if (_shelves[i].Categories.Contains(PackCategory.ChestPack))
                packs = [.. packs.OrderBy(static pack => GetNextTime(pack) != null)];
            if (_shelves[i].Categories[0] == PackCategory.Subscription)
            {
                _vipTerms.Show(packs, profile);
                _shelves[i].Margins = new(0, 0, 0, _vipTerms.Active ? _vipTerms.Height + 20 : 0);
            }
            _shelves[i].Show(packs, profile);
            _tabs.Tabs[i].Active = _shelves[i].Count > 0 && App.Store.Sells(_shelves[i].Categories[0]);
        }
        if (_asked is { } asked && Array.FindIndex(_shelves, shelf => shelf.Categories.Contains(asked)) is var place and >= 0)
            _tabs.Open = place;
        _asked = null;
        // Cards have their own tab, since they aren't packs.
        _tabs.Tabs[_shelves.Length].Active = profile.UnlockedPowerUps;
        if (!_tabs.OpenTab.Active)
            _tabs.Open = Math.Max(0, _tabs.Tabs.ToList().FindIndex(tab => tab.Active));
        if (_shelves.ElementAtOrDefault(_tabs.Open) is { } open && open.Categories.Contains(_missing.Tab))
            open.HighlightPackFor(_missing.Amount);
        _freeGold.Show();
        ShowNews(profile);
    }

    /// <summary>Clears the badge of the open tab.</summary>
    private void ShowNews(LocalProfile profile)
    {
        if (ActiveInScene && _tabs.Open < _shelves.Length)
            StoreNews.MarkSeen(_shelves[_tabs.Open].Categories[0], profile);
        for (var i = 0; i < _shelves.Length; i++)
            _tabs.Tabs[i].Badge.IsOn = StoreNews.IsOn(_shelves[i].Categories[0], profile);
    }
}
