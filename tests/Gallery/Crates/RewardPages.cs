/*
 * Shows the windows that present rewards or offer crates, filled with sample content. A page names
 * its window class as the type argument and hands over the content in Fill; LostRewardsPage does
 * so in Open instead. The content comes from BundlesPage.MakeBundle, from the packs and crates in
 * App, or is written out here.
 */
using Duskroll.Crates;
using Duskroll.Crates.Windows;
using Duskroll.Data;
using Duskroll.Gallery.Widgets;
using Duskroll.Gallery.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui;

namespace Duskroll.Gallery.Crates;

public sealed class RewardsWindowPage : WindowPage<RewardsWindow>
{
    protected override void Fill(RewardsWindow window) => window.SetUp(BundlesPage.MakeBundle());
}

public sealed class OneRewardPage : WindowPage<RewardsWindow>
{
    /// <summary>
    /// Four pages show RewardsWindow. Three have names of their own, and RewardsWindowPage keeps
    /// the inherited one.
    /// </summary>
    public override string Name => "crates/one-reward";

    protected override void Fill(RewardsWindow window) => window.SetUp(new Email.Annex { hardCurrency = 50 });
}

/// <summary>Ten draws whose answer was lost.</summary>
public sealed class LostRewardsPage : WindowPage<RewardsWindow>
{
    public override string Name => "crates/lost-answer";

    protected override void Open(ScreenManager manager) => RewardsWindow.OpenLost(new()
    {
        hardCurrency = 25, softCurrency = 1400, luckyTicket = 1, militaryToken = 5,
        unlimitedEnergies = [App.UnlimitedEnergyPacks[0].UniqueId],
    });

    /// <summary>
    /// Stays empty because Open has already passed the rewards to OpenLost.
    /// </summary>
    protected override void Fill(RewardsWindow window)
    {
    }
}

public sealed class ThirtyRewardsPage : WindowPage<RewardsWindow>
{
    public override string Name => "crates/thirty-rewards";

    public override float ShotAfter => 4;

    protected override void Fill(RewardsWindow window)
    {
        var bundle = BundlesPage.MakeBundle();
        // Replaces the cards of the bundle instead of adding to them: two each of up to 13 kinds,
        // fewer if the profile has fewer.
        bundle.powerUpCards = App.UserProfileData.PowerUpCards.Take(13).ToDictionary(
            card => card.UniqueId,
            card => new Email.EmailPowerUpAndAmmo { id = card.UniqueId, amount = 2 });
        window.SetUp(bundle);
    }
}

public sealed class RewardShowPage : WindowPage<RewardShowWindow>
{
    protected override void Fill(RewardShowWindow window) => window.SetUp(BundlesPage.MakeBundle(), isWithDescription: true);
}

public sealed class WonCratesPage : WindowPage<ClanWarClaimRewardPopUp>
{
    protected override void Fill(ClanWarClaimRewardPopUp window) =>
        window.Setup(new ChestRewards { softCurrency = 400 }, App.Chests[2], -1);
}

public sealed class TenDrawsPage : WindowPage<LotteryRewardsPopUp>
{
    public override float ShotAfter => 2;

    protected override void Fill(LotteryRewardsPopUp window)
    {
        var data = App.UserProfileData;
        // A card needs its id twice, as the key in powerUpCards and inside the value. That
        // initializer has no new, so the entry goes into the dictionary that the draw already
        // holds.
        Email.EmailPowerUpAndAmmo Four(UniqueId id) => new() { id = id, amount = 4 };
        // Ten draws with one prize each: three of soft currency, and one each of hard currency,
        // card, pattern, crate, unlimited energy, ammo and decal. Those that set no rarity keep
        // its default.
        window.SetUp(
        [
            new() { softCurrency = 40 }, new()
            {
                powerUpCards = { [data.PowerUpCards[1].UniqueId] = Four(data.PowerUpCards[1].UniqueId) }, rarity = 1,
            }, new() { patterns = [data.TankPatterns[9].UniqueId], rarity = 2 },
            new() { chests = [App.Chests[2].UniqueId], rarity = 2 }, new() { softCurrency = 80 }, new() { hardCurrency = 10 },
            new() { unlimitedEnergies = [App.UnlimitedEnergyPacks[0].UniqueId] },
            new() { ammos = [Four(data.Ammo[2].UniqueId)] }, new() { softCurrency = 1500 },
            new() { decals = [data.TankDecals[3].UniqueId], rarity = 1 },
        ], null);
    }
}

public sealed class StoreCratePage : WindowPage<ChestRewardsPopUp>
{
    protected override void Fill(ChestRewardsPopUp window)
    {
        // First throws when no pack has this name, so renaming the pack in the data breaks the
        // page.
        var item = App.Packs.First(pack => pack.Name == "Diamond Crate").CreatePackItem();
        // The limit is set before Init hands the item to the window, and the number changes after
        // it, when the window has its item.
        item.Data.PerPurchaseLimit = 5;
        window.Init(item);
        window.ChangePackNum(true);
    }
}

/// <summary>The crate that is opened by watching a video.</summary>
public sealed class StoreFreeCratePage : WindowPage<ChestRewardsPopUp>
{
    /// <summary>
    /// StoreCratePage shows the same window class, so a suffix keeps the two names apart.
    /// </summary>
    public override string Name => $"{base.Name}-free";

    protected override void Fill(ChestRewardsPopUp window) =>
        window.Init(App.Packs.First(pack => pack.Name == "Free Crate").CreatePackItem());
}

public sealed class FreeCratePage : WindowPage<FreeChestPopUp>
{
    protected override void Fill(FreeChestPopUp window) => window.SetUp(App.Chests[1]);
}
