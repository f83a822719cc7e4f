/*
 * Shows the widgets that display rewards, fed with one bundle that holds many kinds at once.
 * MakeBundle composes it from the signed-in player's data and is also used for the overfull letter
 * in the mailbox. Make shows the bundle without and with descriptions, then single card and
 * currency items.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Gallery.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;
using Duskroll.Ui.Unused;
using Duskroll.Ui.Widgets;

namespace Duskroll.Gallery.Widgets;

/// <summary>Bundles of rewards with one item of each kind.</summary>
public sealed class BundlesPage : WidgetsPage
{
    public override string Name => "widgets/bundles";

    /// <summary>A bundle with all kinds of rewards.</summary>
    internal static Email.Annex MakeBundle()
    {
        // Entries are picked by position, so the data must be long enough: Duroz, for instance,
        // needs at least 9 entries. The same chest is listed twice, which covers a repeated
        // reward.
        var data = App.UserProfileData;
        return new()
        {
            hardCurrency = 25, softCurrency = 12_500, energy = 3, techTreePoints = 40, localTechTreePoints = 15,
            vipDays = 3, vipPoints = 20, luckyTicket = 2, militaryToken = 5, score = 300,
            ammos = [new() { id = data.Ammo[2].UniqueId, amount = 20 }],
            powerUpCards = data.PowerUpCards.Take(2).ToDictionary(
                card => card.UniqueId,
                card => new Email.EmailPowerUpAndAmmo { id = card.UniqueId, amount = 4 }),
            patterns = [data.TankPatterns[1].UniqueId],
            decals = [data.TankDecals[1].UniqueId],
            unlimitedEnergies = [App.UnlimitedEnergyPacks[1].UniqueId],
            chests = [App.Chests[1].UniqueId, App.Chests[1].UniqueId],
            duroz = [data.Duroz[8].UniqueId],
            tokens = [new() { id = data.TankTokenDatas[0].UniqueId, amount = 3 }],
        };
    }

    protected override IEnumerable<Widget> Make()
    {
        // Comes first because MakeBundle and the cards below read App.UserProfileData. As this is
        // an iterator, it runs only when the first plate is requested.
        Veteran.SignIn();
        var (plain, told) = (new AnnexRewardsController(), new AnnexRewardsController());
        plain.CreatItem(MakeBundle());
        // CreatItem returns the created items; opening the first one's description shows what it
        // looks like next to closed ones.
        told.CreatItem(MakeBundle(), isWithDescription: true)[0].ShowDescription();
        // Only after CreatItem are there rows, so the collected state is set here, on the first
        // row alone.
        plain.Rows.First().SetStateCollected();
        yield return Plate(new(30, -20), new(1860, 510), "AnnexRewardsController", plain);
        yield return Plate(new(30, -545), new(1180, 510), "with descriptions", told);
        // Takes the first card of each rarity, so the line has as many items as the data has
        // rarities.
        var card = App.UserProfileData.PowerUpCards.GroupBy(card => card.CardRarity).Select(rarity => rarity.First());
        var currency = new CurrencyRewardItem();
        currency.SetUp(Store.Currency.Hard, 40);
        yield return Plate(new(1230, -545), new(660, 510), "PowerUpCardRewardItem, CurrencyRewardItem", Line([.. card.Select(data =>
        {
            var item = new PowerUpCardRewardItem { Size = new(180, 300) };
            item.SetUp(data, 4);
            return item;
        })]), currency);
    }
}
