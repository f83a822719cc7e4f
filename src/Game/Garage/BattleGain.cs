/*
 * Puts the effect of a part upgrade into one sentence. Describe compares the tank's attributes
 * before and after and reports the first gain it finds: an extra ability, then damage, energy,
 * loading time and speed. For damage and energy, FindRival looks for a tank against which
 * CountHits gives a different number, and the raw difference is told only if there is none.
 * DescribeGun uses the same ability check to search the muzzle levels.
 */
using Duskroll.Data;

namespace Duskroll.Garage;

/// <summary>Describes the effect of a part upgrade in battle: one hit less to destroy a rival, one hit more to survive, or otherwise the
/// changed attribute.</summary>
public static class BattleGain
{
    private const float ToKilometresAnHour = 3.6f;

    public static string Describe(TankData.Item tank, TankData.Item.BuyablePartUpgrade upgrade)
    {
        var (now, then) = (tank.CurrentAttributes, tank.GetAttributesForPartUpgrade(upgrade.PartName, upgrade.Level));
        // An ability takes precedence: an upgrade that also raises damage or energy is described
        // by the ability alone.
        if (DescribeExtra(now, then) is { Length: > 0 } extra)
            return extra;
        if (then.BaseDamage > now.BaseDamage)
        {
            // The rival is taken with its base attributes, without upgrades. It is at most one
            // tier away, and one of the same tier is preferred.
            return FindRival(tank, rival => CountHits(then, rival) < CountHits(now, rival)) is { } rival
                ? Texts.FallsAfter.GetLocalized(
                    rival.Title,
                    $"{CountHits(then, rival.BaseAttributes)}",
                    $"{CountHits(now, rival.BaseAttributes)}")
                : Texts.HitsHarder.GetLocalized($"{then.BaseDamage - now.BaseDamage:N0}");
        }
        if (then.TotalEnergy > now.TotalEnergy)
        {
            // One less than the hits needed to destroy the tank is what it survives: if the rival
            // needed 4 hits and now needs 5, the text says 4 instead of 3.
            return FindRival(tank, rival => CountHits(rival, then) > CountHits(rival, now)) is { } rival
                ? Texts.SurvivesHits.GetLocalized(
                    $"{CountHits(rival.BaseAttributes, then) - 1}",
                    rival.Title,
                    $"{CountHits(rival.BaseAttributes, now) - 1}")
                : Texts.TakesMore.GetLocalized($"{then.TotalEnergy - now.TotalEnergy:N0}");
        }
        // Turns rounds per minute into seconds per round: 8 rounds are 60 / 8 = 7.50 seconds, so a
        // higher rate gives a shorter time.
        if (then.RoundsPerMinute > now.RoundsPerMinute)
            return Texts.LoadsIn.GetLocalized($"{60 / then.RoundsPerMinute:0.00}", $"{60 / now.RoundsPerMinute:0.00}");
        // Reached only if nothing above has improved. Without a gain in speed the result is empty,
        // so callers have to expect an empty text.
        var (speed, faster) = (GetSpeed(tank, now), GetSpeed(tank, then));
        return faster > speed ? Texts.DrivesAt.GetLocalized($"{faster:0.0}", $"{speed:0.0}") : "";
    }

    /// <summary>Top speed in km/h.</summary>
    public static float GetSpeed(TankData.Item tank, in TankData.Attributes attributes) =>
        attributes.Force / (attributes.ForwardFriction * tank.Mass) * ToKilometresAnHour;

    /// <summary>Describes the extra abilities of a tank's gun and the part levels that unlock them; empty without any.</summary>
    public static string DescribeGun(TankData tank)
    {
        var item = tank.CreateItem();
        // Compares each muzzle level with the one below and stops at the first that adds an
        // ability; later ones are not mentioned. The text counts from one while the levels here
        // start at zero, so a gain at level 1 is announced as level 2.
        for (var level = 1; level <= tank.Parts.Muzzle.Count; level++)
        {
            var now = item.GetAttributesForPartUpgrade(TankData.PartName.Muzzle, level - 1);
            var then = item.GetAttributesForPartUpgrade(TankData.PartName.Muzzle, level);
            if (DescribeExtra(now, then) is { Length: > 0 } extra)
                return Texts.GunLearns.GetLocalized($"{level + 1}", extra);
        }
        return "";
    }

    /// <summary>Abilities without an attribute bar, such as a second shell, a better scope or rear armour.</summary>
    private static string DescribeExtra(in TankData.Attributes now, in TankData.Attributes then)
    {
        // Difference of two multipliers in percentage points: from 1.25 to 1.5 gives 25.
        static string More(float now, float then) => $"{(then - now) * 100:0}";
        // The order decides which ability is told if several change at once. Armour on the back is
        // the one case where a smaller number is the gain.
        return then.Shells > now.Shells ? Texts.TwoShells
            : then.BaseLongShotDistance > now.BaseLongShotDistance ? Texts.MoreFarAway.GetLocalized(
                More(now.MaxLongShotDamageMultiplier, then.MaxLongShotDamageMultiplier),
                $"{then.BaseLongShotDistance:0}")
            : then.FrontDamageMultiplier > now.FrontDamageMultiplier ? Texts.MoreIntoFront.GetLocalized(
                More(now.FrontDamageMultiplier, then.FrontDamageMultiplier))
            : then.SideDamageMultiplier > now.SideDamageMultiplier ? Texts.MoreIntoSide.GetLocalized(
                More(now.SideDamageMultiplier, then.SideDamageMultiplier))
            : then.BackDamageMultiplier > now.BackDamageMultiplier ? Texts.MoreIntoBack.GetLocalized(
                More(now.BackDamageMultiplier, then.BackDamageMultiplier))
            : then.FullEnergyDamageMultiplier > now.FullEnergyDamageMultiplier ? Texts.MoreIntoFresh.GetLocalized(
                More(now.FullEnergyDamageMultiplier, then.FullEnergyDamageMultiplier))
            : then.LowEnergyDamageMultiplier > now.LowEnergyDamageMultiplier ? Texts.MoreIntoWeak.GetLocalized(
                More(now.LowEnergyDamageMultiplier, then.LowEnergyDamageMultiplier))
            : then.ZoomLevel > now.ZoomLevel ? Texts.StrongerSight
            : then.BackArmorMultiplier < now.BackArmorMultiplier ? Texts.PlateOnBack : "";
    }

    /// <summary>A likely opponent for whom the upgrade makes a difference, preferably of the same tier.</summary>
    private static TankData? FindRival(TankData.Item tank, Func<TankData.Attributes, bool> isFelt) => GameData.Current.Tanks
        .Where(other => other != tank.Data && Math.Abs(other.Tier - tank.Tier) <= 1)
        .OrderBy(other => Math.Abs(other.Tier - tank.Tier))
        .FirstOrDefault(other => isFelt(other.BaseAttributes));

    /// <summary>Number of frontal hits to destroy a target.</summary>
    private static int CountHits(in TankData.Attributes by, in TankData.Attributes target)
    {
        // Plays the shots one by one, because the damage may depend on the share of energy the
        // target has left. At a steady 40 damage, 100 energy falls to 60, 20 and -20, which makes
        // 3 hits. A target without energy needs 0 hits and never reaches the division.
        var (hits, energy) = (0, target.TotalEnergy);
        for (; energy > 0; hits++)
        {
            // Each hit takes at least 1, or the loop would not end against a target that the shot
            // cannot hurt.
            energy -= Math.Max(
                1, by.CalculateDamage(by.FrontDamageMultiplier, target.FrontArmorMultiplier, (float)energy / target.TotalEnergy));
        }
        return hits;
    }
}
