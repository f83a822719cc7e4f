/*
 * Turns the claimables of a purchase into an Email.Annex, the form that the reward grid displays.
 * ConvertRewards passes each claimable through AddItems, for things with an id, and then
 * AddChanges, for plain numbers. Most checks are separate ifs, because one claimable can match
 * several of them. The profile is only read.
 */
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

public sealed partial class AnnexRewardsController
{
    /// <summary>Converts a purchase to a reward bundle, so that both are displayed the same way.</summary>
    public static Email.Annex ConvertRewards(Store.IBuyable buyable)
    {
        var bundle = new Email.Annex();
        foreach (var claimable in buyable.Claimables)
        {
            AddItems(bundle, claimable);
            AddChanges(bundle, claimable);
        }
        return bundle;
    }

    private static void AddItems(Email.Annex bundle, Store.IClaimable claimable)
    {
        if (claimable is Inventory.IItemPack { Item: AmmoData.Item ammo } pack)
            bundle.ammos.Add(new() { id = ammo.UniqueId, amount = Store.CurrentRates.Shells * pack.Amount });
        if (claimable is Inventory.IItemCard { Item: PowerUpCardData.Item card } cards)
        {
            // TryAdd fails when the card is already in the bundle, and then the amounts are
            // summed: 2 and 3 of one card become a single entry of 5.
            if (!bundle.powerUpCards.TryAdd(card.UniqueId, new() { id = card.UniqueId, amount = cards.Amount }))
                bundle.powerUpCards[card.UniqueId].amount += cards.Amount;
        }
        var ids = claimable switch
        {
            TankPatternData.Item => bundle.patterns,
            TankDecalData.Item => bundle.decals,
            TankData.Item => bundle.duroz,
            UnlimitedEnergyData.Item => bundle.unlimitedEnergies,
            _ => null,
        };
        // These lists hold one id per unit, duplicates included, which BundleItem counts later.
        // The cast isn't evaluated when ids is null, so other claimables don't need an id.
        ids?.Add(((IUniquelyIdentified)claimable).UniqueId);
        if (claimable is TankData.Item.BuyablePartUpgrade upgrade)
            AddUpgrade(bundle, upgrade);
    }

    private static void AddUpgrade(Email.Annex bundle, TankData.Item.BuyablePartUpgrade upgrade)
    {
        if (!bundle.tankParts.TryGetValue(upgrade.Tank.UniqueId, out var levels))
            bundle.tankParts[upgrade.Tank.UniqueId] = levels = new();
        // A reference to the field to write. It stays on track for a part name without a case; "=
        // ref" only redirects it, and the plain assignment after the switch stores the level.
        ref var level = ref levels.track;
        switch (upgrade.PartName)
        {
            case TankData.PartName.Turret: level = ref levels.turret; break;
            case TankData.PartName.Muzzle: level = ref levels.muzzle; break;
            case TankData.PartName.Chassis: level = ref levels.chassis; break;
            case TankData.PartName.Engine: level = ref levels.engine; break;
        }
        level = upgrade.Level;
    }

    private static void AddChanges(Email.Annex bundle, Store.IClaimable claimable)
    {
        // MaxOut stands for the energy missing now: with a maximum of 50 and 20 left, it is 30.
        // Without a profile the claimable's own number is used.
        if (claimable is LocalProfile.IEnergyChange energy)
            bundle.energy = energy.MaxOut && App.UserProfile is { } player ? player.UserMaxEnergy - player.Energy : energy.Energy;
        if (claimable is LocalProfile.ICurrencyChange currency)
        {
            var counted = Store.CurrentRates.Count(currency);
            bundle.softCurrency += counted.SoftCurrency;
            bundle.hardCurrency += counted.HardCurrency;
        }
        if (claimable is LocalProfile.ITechPointsChange techPoints)
            bundle.techTreePoints += techPoints.TechPoints;
        if (claimable is LocalProfile.IVipPointsChange vipPoints)
            bundle.vipPoints += vipPoints.VipPoints;
        // Part days are cut off for each claimable before adding: 36 hours count as 1 day.
        if (claimable is LocalProfile.IVipChange vip)
            bundle.vipDays += (int)vip.Duration.TotalDays;
        if (claimable is LocalProfile.IScoreChange score)
            bundle.score += score.Score;
    }
}
