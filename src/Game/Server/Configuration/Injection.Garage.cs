/*
 * Overwrites tanks, their upgrades and tech tree prices, and the patterns and decals that change a
 * tank's attributes. A tank's base attributes are written first, because each upgrade is converted
 * from them to forces. InjectUpgrades runs once per part and pairs the server's entries with the
 * game's by level and id, then hands each pair to Override, so upgrades are reported one by one
 * and before their tank. Store info is merged into what the record already has, whereas base
 * attributes are replaced as a whole.
 */
using Duskroll.Data;
using Duskroll.Data.Modifiers;
using Duskroll.Garage;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

// Tanks with their parts and skills, patterns and decals.
internal sealed partial class Injection
{
    private void Write(TankCustomsData custom, Metagame.Custom told)
    {
        // Patterns and decals share this method. One movement factor sets both the driving and the
        // turning force, and attributes without a factor keep their value. An armor increase of
        // 1.1 is stored as a factor of 1.1 on the total energy.
        custom.AttributesChange = GetAttributesChangeForCustoms(
            custom.AttributesChange, told.armorIncrease, told.attackIncrease, told.movementIncrease, told.fireSpeedIncrease);
        custom.BaseStoreInfo = custom.BaseStoreInfo.Merge(Required(told.purchaseInfo));
        custom.UnlockedRank = GetUnlockedRankData(told.rankUnlocked);
        custom.Duration = TimeSpan.FromHours(told.durationHours);
        (custom.StartDateStr, custom.EndDateStr) = (told.startDate, told.endDate);
        custom.StartTime = told.startTime;
    }

    /// <summary>Adds the bonuses of a pattern or decal. The increases are factors: 1 changes nothing.</summary>
    private static TankData.AttributesChange GetAttributesChangeForCustoms(
        TankData.AttributesChange change, float armorIncrease, float attackIncrease, float movementIncrease, float fireSpeedIncrease) =>
        change with
        {
            TurnForce = ScaleBias.Scaled(movementIncrease),
            Force = ScaleBias.Scaled(movementIncrease),
            RoundsPerMinute = ScaleBias.Scaled(fireSpeedIncrease),
            TotalEnergy = ScaleBias.Scaled(armorIncrease),
            BaseDamage = ScaleBias.Scaled(attackIncrease),
        };

    private void Write(TankData tank, Metagame.Tank told)
    {
        tank.Tier = told.tier;
        // Has to come before the upgrades, which read these values. The server has no say in the
        // multipliers that are given as 1 here.
        tank.BaseAttributes = new(
            told.turnForce, told.force, told.forwardFriction, told.rotationFriction, told.roundsPerMinute, told.turretSpeed,
            told.totalEnergy, told.baseDamage, frontDamageMultiplier: 1, backDamageMultiplier: 1, sideDamageMultiplier: 1,
            lowEnergyDamageMultiplier: 1, fullEnergyDamageMultiplier: 1, told.frontArmorMultiplier, told.rearArmorMultiplier,
            told.sideArmorMultiplier, zoomLevel: 1, shells: 1, baseLongShotDistance: 1, incrementalLongShotDistance: 1,
            minLongShotDamageMultiplier: 1, maxLongShotDamageMultiplier: 1);
        tank.BaseStoreInfo = tank.BaseStoreInfo.Merge(Required(told.purchaseInfo));
        tank.UnlockedRank = GetUnlockedRankData(told.rankUnlocked);
        // No list gives null, while a list of unknown medals gives an empty one.
        tank.MedalsRequirements = told.medalsRequirements is { } medals ? [.. Known(medals, _data.Medals)] : null;
        tank.RequiresPremium = told.requiresPremium;
        tank.RequiresMilitaryToken = told.requiresMilitaryToken;
        tank.RequireMilitaryNumber = told.requireMilitaryNumber;
        tank.Power = told.power;
        var upgrades = Required(told.upgrades);
        InjectUpgrades(tank, Required(upgrades.muzzle), tank.Parts.Muzzle);
        InjectUpgrades(tank, Required(upgrades.turret), tank.Parts.Turret);
        InjectUpgrades(tank, Required(upgrades.chassis), tank.Parts.Chassis);
        InjectUpgrades(tank, Required(upgrades.track), tank.Parts.Track);
        InjectUpgrades(tank, Required(upgrades.engine), tank.Parts.Engine);
        Override(
            Required(told.techTree).Select(node => KeyValuePair.Create(node.id, node)), tank.TechTreeInfo.AllNodes,
            (node, told) => node.BaseStoreInfo = node.BaseStoreInfo.Merge(Required(told.purchaseInfo)));
        if (told.startTime != null)
            tank.StartTime = told.startTime;
    }

    /// <summary>Overwrites the upgrades of a tank's part. Skips those whose level and id don't match the game's.</summary>
    private void InjectUpgrades(TankData tank, List<Metagame.Upgrade> told, TankData.PartCollection.Part part)
    {
        if (told.Count != part.Count)
            Log.Info($"The server's configuration has {told.Count} upgrades for {tank.Name} ({part.Title}), the game {part.Count}");
        // Runs over the server's list, so game upgrades that it lacks keep their values.
        for (var i = 0; i < told.Count; i++)
        {
            // Levels start at 1. A wrong place is only logged, as the lookup below goes by the
            // level: an entry for level 3 at place 2 still reaches upgrade 3 if the id fits.
            if (told[i].level != i + 1)
                Log.Warning($"The server's configuration has upgrade {told[i].id} for level {told[i].level} at place {i + 1}");
            if (part.Get(told[i].level) is { } upgrade && upgrade.UniqueId == told[i].id)
                Override(told[i], upgrade, (upgrade, told) => Write(upgrade, told, tank));
            else
                Log.Warning($"The server's configuration has an unknown upgrade for {tank.Name}: {told[i].id}");
        }
    }

    /// <summary>Converts the upgrade's increase of speed to forces: the turning force grows in proportion to the driving force.</summary>
    private static void Write(TankData.PartCollection.Part.Upgrade upgrade, Metagame.Upgrade told, TankData tank)
    {
        var own = tank.BaseAttributes;
        // The force grows with the tank's friction and mass. With a base turning force of 50, a
        // base driving force of 100 and a result of 12 here, the turning force gets 50 / 100 * 12
        // = 6. The base driving force must not be zero, as it is the divisor.
        var force = told.movementIncrease * own.ForwardFriction * tank.Mass / TankData.SpeedToMovement;
        upgrade.AttributesChange = upgrade.AttributesChange with
        {
            TurnForce = ScaleBias.Biased(own.TurnForce / own.Force * force),
            Force = ScaleBias.Biased(force),
            RoundsPerMinute = ScaleBias.Biased(told.fireSpeedIncrease),
            TotalEnergy = ScaleBias.Biased(told.armorIncrease),
            BaseDamage = ScaleBias.Biased(told.attackIncrease),
        };
        upgrade.BaseStoreInfo = upgrade.BaseStoreInfo.Merge(Required(told.purchaseInfo));
    }
}
