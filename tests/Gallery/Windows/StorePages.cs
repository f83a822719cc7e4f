using Duskroll.Core;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer;
using Duskroll.Offers.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Shop.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery.Windows;

/// The store's tabs, with a price for real money where there is one.
public abstract class StorePage(PackItemData.PackCategory tab) : WindowPage<StoreWindow>
{
    public override string Name => $"store/{tab}";

    protected virtual bool TakesMoney => true;

    public override void Make(Scene scene)
    {
        if (TakesMoney)
            TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Fill(StoreWindow window)
    {
        BattlePackManager.Instance!.Adopt(new() { level = 2, pointsAccumulated = 3420 });
        window.SetActiveTab(tab);
    }
}

public sealed class StoreGoldPage() : StorePage(PackItemData.PackCategory.HardCurrency);

public sealed class StoreSilverPage() : StorePage(PackItemData.PackCategory.SoftCurrency);

public sealed class StoreVipPage() : StorePage(PackItemData.PackCategory.Subscription);

/// For somebody who never was a VIP: a gift comes with it.
public class StoreFirstVipPage() : StorePage(PackItemData.PackCategory.Subscription)
{
    public override string Name => "store/FirstVip";

    protected override void Fill(StoreWindow window)
    {
        App.UserProfile!.VipEndingDate = default;
        App.ActivityData.newVipRewards = new() { chests = [App.Chests.First(static crate => crate.Name == "Gold Crate").UniqueId] };
        base.Fill(window);
    }
}

/// Where no real money is taken, VIP costs gold.
public sealed class StoreVipForGoldPage : StoreFirstVipPage
{
    public override string Name => "store/VipForGold";

    protected override bool TakesMoney => false;
}

public sealed class StoreCratesPage() : StorePage(PackItemData.PackCategory.ChestPack);

public sealed class StoreAmmoPage() : StorePage(PackItemData.PackCategory.Ammo);

public sealed class OfferWindowPage : WindowPage<OfferWindow>
{
    public override void Make(Scene scene)
    {
        TrialBilling.Open(scene.Host, static () => null);
        base.Make(scene);
    }

    protected override void Fill(OfferWindow window) => window.SetUp(App.Packs.First(pack => pack.Name == "Starter Pack"));
}

/// The tank that is sold in parts, with one of them bought.
public sealed class MultiPacksPage : WindowPage<MultiPacksActivityPopup>
{
    protected override void Fill(MultiPacksActivityPopup window)
    {
        var told = Json.Parse(File.ReadAllText(Path.Combine(ContentFolder.Find("server")!, "configuration", "activity.json")));
        var activity = App.ActivityData.multiPacksActivity;
        activity.Create(Json.Read<Metagame.Activity>(told)!.multiPacksActivity!);
        var hull = activity.Packs[0]!.CreatePackItem();
        if (App.UserProfile!.isPackAvailable(hull, false))
            App.UserProfile!.updatePacksStates(hull);
    }
}

public sealed class AlertPage : WindowPage<AlertPopupWindow>
{
    protected override void Fill(AlertPopupWindow window) => window.SetCurrencySCForAmount(App.UserProfile!.SoftCurrency + 4200);
}

public sealed class BuyAmmoPage : WindowPage<BuyAmmoPopup>
{
    protected override void Fill(BuyAmmoPopup window) => window.Setup(GameData.Current.Ammo.First(ammo => !ammo.Standard));
}

/// What an offer window makes of other packs.
public abstract class PackPage(string pack) : WindowPage
{
    public override string Name => $"offers/{pack}";

    protected override void Open(ScreenManager manager) => OfferWindow.Open(App.Packs.First(known => known.Name == pack));
}

public sealed class CratePackPage() : PackPage("Officer's Kit");

public sealed class SilverPackPage() : PackPage("Middle Silver Event");

public sealed class TankPackPage() : PackPage("Whirl in Ember");

public sealed class OverhaulPackPage() : PackPage("Blackthorn Overhaul");

public sealed class TechnologyPackPage() : PackPage("Technology Pack")
{
    protected override void Open(ScreenManager manager)
    {
        App.UserProfile!.VipEndingDate = default;
        App.ActivityData.techPointsPackActivity = new() { startDate = "2000-01-01", endDate = $"{App.ServerTime.AddDays(2):yyyy-MM-dd HH:mm:ss}" };
        base.Open(manager);
    }
}
