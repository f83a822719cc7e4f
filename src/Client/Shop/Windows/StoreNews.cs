using System.Globalization;
using Duskroll.Crates;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using static Duskroll.Shop.PackItemData;

namespace Duskroll.Shop.Windows;

/// <summary>Badges of the store's tabs, for free, reduced and new packs. Opening a tab clears its badge until there is other news, or until
/// the next day.</summary>
public static class StoreNews
{
    private static readonly PackCategory[] _tabs =
    [
        PackCategory.HardCurrency, PackCategory.SoftCurrency, PackCategory.ChestPack, PackCategory.Ammo,
    ];

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    public static bool IsAny(LocalProfile profile) => Array.Exists(_tabs, tab => IsOn(tab, profile));

    /// <summary>A tab is identified by its first category.</summary>
    public static bool IsOn(PackCategory tab, LocalProfile profile) =>
        Find(tab, profile) is { Length: > 0 } news && news != Preferences.GetText(KeyOf(tab, profile));

    /// <summary>True while packs of a category cost this player less.</summary>
    public static bool HasSale(PackCategory category, LocalProfile profile) =>
        profile.HasDiscountActivity(category) && CanHaveSale(category, profile);

    /// <summary>Gold costs less only after the first payment, which has another offer.</summary>
    public static bool CanHaveSale(PackCategory category, LocalProfile profile) =>
        App.Store.Sells(category) && (category != PackCategory.HardCurrency || profile.Paying);

    /// <summary>Called while a tab is open. Also stores that there is no news any more, so that the next free crate of a day has a badge
    /// again.</summary>
    public static void MarkSeen(PackCategory tab, LocalProfile profile)
    {
        var news = Find(tab, profile);
        if (news == Preferences.GetText(KeyOf(tab, profile)))
            return;
        Preferences.Set(KeyOf(tab, profile), news);
        // Updates the badge on the home screen.
        profile.Touch();
    }

    private static string KeyOf(PackCategory tab, LocalProfile profile) => profile.KeyOf($"StoreSeen{tab}");

    private static string Find(PackCategory tab, LocalProfile profile)
    {
        // Hidden tabs have no news: the player couldn't clear their badges.
        if (!App.Store.Sells(tab))
            return "";
        var news = (HasSale(tab, profile) ? "sale " : "") + tab switch
        {
            PackCategory.ChestPack => (BattlePackManager.Instance?.CurrentPack is { CanBeOpened: true } pack ? $"pack{pack.Level} " : "")
                + (StoreWindow.GetPacks(PackCategory.ChestPack)
                    .Exists(static pack => pack.Type == PackType.Ad && StoreWindow.GetNextTime(pack) == null) ? "free" : ""),
            PackCategory.HardCurrency when StoreWindow.HasFreeGold => "free",
            PackCategory.Ammo when StoreWindow.ExistAmmoNewAdd() => "shells",
            _ => "",
        };
        return news.Length == 0 ? "" : App.ServerTime.ToString("yyMMdd ", CultureInfo.InvariantCulture) + news;
    }
}
