/*
 * Shows the store's tabs, offers, packs and sales. StorePage, PackPage and SalePage carry the
 * shared steps, and derived pages pick a tab, pack or sale and adjust the data. Pages work by
 * changing shared state, such as App.ActivityData and App.UserProfile, so a change has to come
 * before the window is filled or opened. Where real money is involved, trial billing is opened
 * before the base Make. StoreSalePage.Begin and SetSalePage.Begin are also used by other pages
 * that need the same sale.
 */
using Duskroll.Core;
using Duskroll.Core.Managers;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Configuration;
using Duskroll.Offers;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Server.Configuration;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// <summary>The tabs of the store, with prices in real money where there are any.</summary>
public abstract class StorePage(PackItemData.PackCategory tab) : WindowPage<StoreWindow>
{
    public override string Name => $"store/{tab}";

    /// <summary>
    /// Decides whether Make opens trial billing; StoreVipForGoldPage turns it off.
    /// </summary>
    protected virtual bool TakesMoney => true;

    /// <summary>
    /// Billing and environment are set before the base call, so that they are in place when the
    /// window is made.
    /// </summary>
    public override void Make(Scene scene)
    {
        if (TakesMoney)
            TrialBilling.Open(scene.Host, static () => null);
        App.UseEnvironment(new AppEnvironment());
        base.Make(scene);
    }

    /// <summary>
    /// Selecting the tab comes last. Overrides therefore change profile and activities first and
    /// call this afterwards, so that the tab opens on the changed data.
    /// </summary>
    protected override void Fill(StoreWindow window)
    {
        BattlePackManager.Instance!.Apply(new() { level = 2, pointsAccumulated = 3420 });
        window.SetActiveTab(tab);
    }
}

public sealed class StoreGoldPage() : StorePage(PackItemData.PackCategory.HardCurrency);

public sealed class StoreSilverPage() : StorePage(PackItemData.PackCategory.SoftCurrency);

public sealed class StoreVipPage() : StorePage(PackItemData.PackCategory.Subscription);

/// <summary>Each crate is doubled, which is shown beside its name.</summary>
public sealed class StoreDoubleCratesPage() : StorePage(PackItemData.PackCategory.ChestPack)
{
    /// <summary>
    /// The inherited name would be "store/ChestPack", which StoreCratesPage already has for the
    /// same tab.
    /// </summary>
    public override string Name => "store/DoubleCrates";

    protected override void Fill(StoreWindow window)
    {
        App.UserProfile!.ActivityLogs = new() { activityLogs = [] };
        // The start lies far in the past and the end 2.1 days (2 days, 2 hours and 24 minutes)
        // after the server time, so the activity is running whenever the page is opened.
        App.ActivityData.doubleActivity = new()
        {
            discount = 200, chest = true, chestStartDate = "2000-01-01",
            chestEndDate = $"{App.ServerTime.AddDays(2.1):yyyy-MM-dd HH:mm:ss}",
        };
        base.Fill(window);
    }
}

/// <summary>For a player who has never been a VIP, and gets a gift with it.</summary>
public class StoreFirstVipPage() : StorePage(PackItemData.PackCategory.Subscription)
{
    public override string Name => "store/FirstVip";

    protected override void Fill(StoreWindow window)
    {
        // The default date is the earliest there is, which stands for a player without any VIP
        // time. The gift is looked up by name, and First throws if no crate has it.
        App.UserProfile!.VipEndingDate = default;
        App.ActivityData.newVipRewards = new() { chests = [App.Chests.First(static crate => crate.Name == "Gold Crate").UniqueId] };
        base.Fill(window);
    }
}

/// <summary>VIP is sold for gold where purchases with real money aren't available.</summary>
public sealed class StoreVipForGoldPage : StoreFirstVipPage
{
    public override string Name => "store/VipForGold";

    protected override bool TakesMoney => false;
}

public sealed class StoreCratesPage() : StorePage(PackItemData.PackCategory.ChestPack);

public sealed class StoreAmmoPage() : StorePage(PackItemData.PackCategory.Ammo);

/// <summary>Shells are reduced, and doubled.</summary>
public sealed class StoreSalePage() : StorePage(PackItemData.PackCategory.Ammo)
{
    public override string Name => "store/Sale";

    /// <summary>
    /// Puts the sale into a fresh configuration instead of App.ActivityData, then injects the
    /// whole. BuyAmmoPage calls it too. A user profile must be loaded, since its activity logs are
    /// emptied.
    /// </summary>
    internal static void Begin()
    {
        const string start = "2000-01-01";
        var values = new ConfigurationDocument(GameData.Current, App.ServerTime).Values;
        var end = $"{App.ServerTime.AddDays(2.1):yyyy-MM-dd HH:mm:ss}";
        // Reuses the configured sale of shells and moves just its dates, so its discount and packs
        // stay as configured. The configuration must hold an entry of this category.
        var sale = values.activity!.discountActivity!.Find(static sale => sale.category == nameof(PackItemData.PackCategory.Ammo))!;
        (sale.startDate, sale.endDate) = (start, end);
        values.activity.doubleActivity = new() { discount = 200, ammo = true, ammoStartDate = start, ammoEndDate = end };
        App.UserProfile!.ActivityLogs = new() { activityLogs = [] };
        // Comes after the edits above, so that the injected values include them.
        App.InjectMetagame(values);
    }

    protected override void Fill(StoreWindow window)
    {
        Begin();
        base.Fill(window);
    }
}

public sealed class OfferWindowPage : WindowPage<OfferWindow>
{
    public override void Make(Scene scene)
    {
        TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Fill(OfferWindow window) => window.SetUp(App.Packs.First(pack => pack.Name == "Starter Pack"));
}

/// <summary>The tank that is sold in parts; one of them has been bought.</summary>
public sealed class MultiPacksPage : WindowPage<MultiPacksActivityPopup>
{
    protected override void Fill(MultiPacksActivityPopup window)
    {
        // Has to run first: it fills the activity whose packs are read below.
        SetSalePage.Begin();
        var activity = App.ActivityData.multiPacksActivity;
        var hull = activity.Packs[0]!.CreatePackItem();
        // Marks the hull as bought just while the profile still offers it, so opening the page
        // again doesn't record a purchase of a pack that is used up.
        if (App.UserProfile!.isPackAvailable(hull, false))
            App.UserProfile!.updatePacksStates(hull);
    }
}

public sealed class AlertPage : WindowPage<AlertPopupWindow>
{
    /// <summary>
    /// Asks for 4,200 more than the player owns, so the shortage is the same for any balance: with
    /// 10,000 silver the amount is 14,200.
    /// </summary>
    protected override void Fill(AlertPopupWindow window) => window.SetCurrencySCForAmount(App.UserProfile!.SoftCurrency + 4200);
}

public sealed class BuyAmmoPage : WindowPage<BuyAmmoPopup>
{
    protected override void Fill(BuyAmmoPopup window)
    {
        // The sale has to be in force before Setup is given the ammo.
        StoreSalePage.Begin();
        window.Setup(GameData.Current.Ammo.First(static ammo => !ammo.Standard));
    }
}

/// <summary>A pack in the default offer window.</summary>
public abstract class PackPage(string pack) : WindowPage
{
    public override string Name => $"offers/{pack}";

    /// <summary>
    /// The constructor's name must match a pack exactly, or First throws. The pack is looked up
    /// when the page opens, so an override can start an activity and then call this.
    /// </summary>
    protected override void Open(ScreenManager manager) => OfferWindow.Open(App.Packs.First(known => known.Name == pack));
}

public sealed class CratePackPage() : PackPage("Officer's Kit");

/// <summary>A pack without a model.</summary>
public sealed class CardPackPage() : PackPage("Storm Kit");

public sealed class SilverPackPage() : PackPage("Middle Silver Event");

public sealed class FestivalPackPage() : PackPage("Festival Gold");

public sealed class VipPackPage() : PackPage("30 Days of VIP for Gold");

public sealed class TankPackPage() : PackPage("Whirl in Ember");

/// <summary>The pack with the most items beside a tank.</summary>
public sealed class ChristmasPackPage() : PackPage("Christmas Pack")
{
    protected override void Open(ScreenManager manager)
    {
        App.ActivityData.christmasActivity = new()
        {
            startDate = "2000-01-01", endDate = $"{App.ServerTime.AddDays(2):yyyy-MM-dd HH:mm:ss}",
        };
        base.Open(manager);
    }
}

public sealed class OverhaulPackPage() : PackPage("Blackthorn Overhaul");

public sealed class TechnologyPackPage() : PackPage("Technology Pack")
{
    protected override void Open(ScreenManager manager)
    {
        // VIP time and activity are both set before the base call opens the offer.
        App.UserProfile!.VipEndingDate = default;
        App.ActivityData.techPointsPackActivity = new()
        {
            startDate = "2000-01-01", endDate = $"{App.ServerTime.AddDays(2):yyyy-MM-dd HH:mm:ss}",
        };
        base.Open(manager);
    }
}

/// <summary>For a player who has never paid for anything.</summary>
public sealed class FirstPurchasePage : WindowPage<FirstIapRewardsWindow>
{
    public override void Make(Scene scene)
    {
        TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Fill(FirstIapRewardsWindow window)
    {
        // Takes the tank reward from the server's own activity file, and just that field; the
        // other activities in App.ActivityData stay as they were.
        var told = Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "configuration", "activity.json")));
        App.ActivityData.newFirstIapRewardsTank = Json.Read<Metagame.Activity>(told)!.newFirstIapRewardsTank;
        var profile = App.UserProfile!;
        (profile.Paying, profile.FirstIapBonusStatus, profile.NewFirstIapBonusStatus) = (false, 0, 0);
    }
}

public sealed class VipAfterBattlePage : WindowPage<VipAfterBattleWindow>
{
    public override void Make(Scene scene)
    {
        TrialBilling.Open(scene.Host, static () => null);
        App.UseEnvironment(new AppEnvironment());
        base.Make(scene);
    }

    /// <summary>
    /// The premium amounts are one and a half times the plain ones, 240 to 360 and 16 to 24, except
    /// for the global points, which are 1 in both.
    /// </summary>
    protected override void Fill(VipAfterBattleWindow window) => window.SetUp(
        new(GameData.Current.Modes.First(static mode => mode.IsTeam), "Harvest Ridge", 4, new()
        {
            SoftCurrency = 240, SoftCurrencyPremium = 360, LocalTechPoints = 16, LocalTechPointsPremium = 24, GlobalTechPoints = 1,
            GlobalTechPointsPremium = 1,
            Prize = new(App.Chests.First(static crate => crate.Name == "Platinum Crate"), 0),
        }),
        isHeld: false);
}

/// <summary>All kinds of sales; the page's name selects one.</summary>
public abstract class SalePage(string name) : WindowPage
{
    private const string Start = "2000-01-01";

    public override string Name => $"sales/{name}";

    /// <summary>
    /// The paint page alone names SaleWindow; the others return null, although Open shows a
    /// SaleWindow for them too.
    /// </summary>
    public override Type? Window => name == "paint" ? typeof(SaleWindow) : null;

    /// <summary>
    /// Worked out from the server time at each read, so it stays 2.1 days ahead.
    /// </summary>
    protected static string End => $"{App.ServerTime.AddDays(2.1):yyyy-MM-dd HH:mm:ss}";

    /// <summary>
    /// Each read makes a new object, so a page can hand it over without sharing it with another.
    /// Some pages use it merely for its start date, because Start is private.
    /// </summary>
    protected static Metagame.TankUpgradeDiscountActivity Cheaper =>
        new() { startDate = Start, endDate = End, discount = 0.7f, tiers = [3, 4] };

    /// <summary>
    /// Make both starts the activity and builds the sale, so it runs after the logs are emptied and
    /// before the window is appended. Its result must not be null here.
    /// </summary>
    protected override void Open(ScreenManager manager)
    {
        App.UserProfile!.ActivityLogs = new() { activityLogs = [] };
        var window = manager.Take<SaleWindow>();
        window.SetUp(Make(App.UserProfile!)!);
        manager.AppendWindow(window);
    }

    /// <summary>
    /// An overload beside the inherited Make(Scene), not an override of it. Implementations set
    /// their activity first and then ask for the matching sale, since the sale is built from what
    /// is running.
    /// </summary>
    protected abstract Sale? Make(LocalProfile profile);
}

public sealed class PaintSalePage() : SalePage("paint")
{
    protected override Sale? Make(LocalProfile profile)
    {
        App.ActivityData.customItemDiscountActivity = Cheaper;
        return Sale.OfCustoms(profile);
    }
}

public sealed class TankSalePage() : SalePage("tanks")
{
    protected override Sale? Make(LocalProfile profile)
    {
        App.ActivityData.tankDiscountActivity = Cheaper;
        return Sale.OfTanks(profile);
    }
}

public sealed class WorkshopSalePage() : SalePage("workshop")
{
    protected override Sale? Make(LocalProfile profile)
    {
        App.ActivityData.upgradeSoftDiscountActivity = Cheaper;
        // The silver flag has to agree with the activity set above, which is the one for soft
        // currency.
        return Sale.OfParts(isForSilver: true);
    }
}

public sealed class CrateSalePage() : SalePage("crates")
{
    protected override Sale? Make(LocalProfile profile)
    {
        App.ActivityData.discountActivity =
        [
            new()
            {
                // Pairs a pack with its reduced copy by name: "X" is the origin and "X Sale" the
                // coupon. A pack without such a copy is left out, and so is "X Sale" itself unless
                // an "X Sale Sale" exists. The category must be the one passed to OfPacks below.
                category = "ChestPack", enable = true, startDate = Cheaper.startDate, endDate = End, discount = 0.7f,
                pack = [.. App.Packs.Where(static pack => App.Packs.Any(copy => copy.Name == pack.Name + " Sale")).Select(static pack =>
                    new Metagame.DiscountActivityPackPair
                    {
                        originPackId = pack.UniqueId, couponPackId = App.Packs.First(copy => copy.Name == pack.Name + " Sale").UniqueId,
                    })],
            },
        ];
        return Sale.OfPacks(PackItemData.PackCategory.ChestPack);
    }
}

public sealed class DoubleGoldPage() : SalePage("double")
{
    protected override Sale? Make(LocalProfile profile)
    {
        // The hard flag and its dates go with DoubleActivityType.Hard below; another type would
        // need its own fields.
        App.ActivityData.doubleActivity = new() { discount = 200, hard = true, hardStartDate = Cheaper.startDate, hardEndDate = End };
        return Sale.OfDouble(DoubleActivityType.Hard);
    }
}

public sealed class SetSalePage() : SalePage("set")
{
    /// <summary>
    /// Loads the set from the server's content file, replaces its dates with a period around now
    /// and creates the activity from it. Public because MultiPacksPage needs the same set.
    /// </summary>
    public static void Begin()
    {
        var told =
            Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "year", "tank-in-parts.json")))!["sets"]!["activity"];
        var set = Json.Read<Metagame.Activity>(told)!.multiPacksActivity!;
        (set.startDate, set.endDate) = (Cheaper.startDate, End);
        App.ActivityData.multiPacksActivity.Create(set);
        // Takes the tank out of the inventory, so that the player doesn't already own what the set
        // sells.
        App.UserProfile!.Inventory.RemoveWhere(static item => item is TankData.Item { Name: "Bramble Mk II" });
    }

    protected override Sale? Make(LocalProfile profile)
    {
        Begin();
        return SaleOfSet.Make();
    }
}

/// <summary>A server-defined offer that isn't used at the moment.</summary>
public sealed class SpecialOfferPage : WindowPage
{
    public override string Name => "offers/special";

    public override Type Window => typeof(SpecialOfferPopupWindow);

    public override void Make(Scene scene)
    {
        TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Open(ScreenManager manager)
    {
        // Supplies the product id for the purchase and the base amount of gold, so the pack must
        // be sold for real money.
        var plain =
            App.Packs.Last(static pack => pack is { Category: PackItemData.PackCategory.HardCurrency, BaseStoreInfo.IapId: not null });
        // The offer began 30 hours ago and ends in 18, a period of 48 hours. Its gold is 1.6 times
        // that of the plain pack, with the fraction cut off: 12 would become 19.
        App.RemoteOffersManager.Replace(new()
        {
            [UniqueId.Generate()] = new()
            {
                startDate = App.ServerTime.AddHours(-30), endDate = App.ServerTime.AddHours(18), maxUses = 2, totalQuantity = 5000,
                displayName = "Winter chest of gold",
                title = new() { ["en"] = "More gold for the same money, while it lasts" },
                pack = new()
                {
                    hard = (int)(plain.CreatePackItem().HardCurrencyReward * 1.6f), vipDays = 7,
                    purchaseInfo = new() { iap = plain.BaseStoreInfo.IapId!.ToString() },
                },
                assetsIds = new()
                {
                    button = new() { guid = SpecialOfferButton.Template }, popUp = new() { guid = SpecialOfferButton.PopUpTemplate },
                },
            },
        });
        // Made from the same template that the offer names as its pop-up, not taken from the
        // manager. It is set up before it is appended.
        var popUp = (SpecialOfferPopupWindow)Host.Current.Get<Templates>().Find(SpecialOfferButton.PopUpTemplate)!.Make()
            .Get<SpecialOfferPopupWindow>()!;
        popUp.SetUp(App.RemoteOffersManager.Values.Last().CreateRemoteOfferItem());
        popUp.Append();
    }
}

/// <summary>Today's free crate has been opened; counts down to the next one.</summary>
public sealed class StoreNextFreeCratePage() : StorePage(PackItemData.PackCategory.ChestPack)
{
    public override string Name => "store/NextFreeCrate";

    protected override void Fill(StoreWindow window)
    {
        // The free crate is the pack of type Ad. It is marked as opened if still available, and
        // before the base call, so that the tab opens with the countdown.
        var free = App.Packs.First(static pack => pack.Type == PackItemData.PackType.Ad).CreatePackItem();
        if (App.UserProfile!.isPackAvailable(free, false))
            App.UserProfile!.updatePacksStates(free);
        base.Fill(window);
    }
}
