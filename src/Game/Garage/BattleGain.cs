using Duskroll.Data;

namespace Duskroll.Garage;

/// What a new level of a part changes in battle: a hit less that somebody takes, one more that the player survives, or else the
/// figure that he can read off his tank.
public static class BattleGain
{
    private const float ToKilometresAnHour = 3.6f;

    public static string Describe(TankData.Item tank, TankData.Item.BuyablePartUpgrade upgrade)
    {
        var (now, then) = (tank.CurrentAttributes, tank.GetAttributesForPartUpgrade(upgrade.PartName, upgrade.Level));
        if (then.BaseDamage > now.BaseDamage)
        {
            return FindRival(tank, rival => CountHits(then, rival) < CountHits(now, rival)) is { } rival
                ? Texts.FallsAfter.GetLocalized(rival.Title, $"{CountHits(then, rival.BaseAttributes)}", $"{CountHits(now, rival.BaseAttributes)}")
                : Texts.HitsHarder.GetLocalized($"{then.BaseDamage - now.BaseDamage:N0}");
        }
        if (then.TotalEnergy > now.TotalEnergy)
        {
            return FindRival(tank, rival => CountHits(rival, then) > CountHits(rival, now)) is { } rival
                ? Texts.SurvivesHits.GetLocalized($"{CountHits(rival.BaseAttributes, then) - 1}", rival.Title, $"{CountHits(rival.BaseAttributes, now) - 1}")
                : Texts.TakesMore.GetLocalized($"{then.TotalEnergy - now.TotalEnergy:N0}");
        }
        if (then.RoundsPerMinute > now.RoundsPerMinute)
            return Texts.LoadsIn.GetLocalized($"{60 / then.RoundsPerMinute:0.00}", $"{60 / now.RoundsPerMinute:0.00}");
        return GetSpeed(then) > GetSpeed(now) ? Texts.DrivesAt.GetLocalized($"{GetSpeed(then):0.0}", $"{GetSpeed(now):0.0}") : "";

        float GetSpeed(in TankData.Attributes attributes) => attributes.Force / (attributes.ForwardFriction * tank.Mass) * ToKilometresAnHour;
    }

    /// Somebody whom he meets in battle; one of his own tier comes first.
    private static TankData? FindRival(TankData.Item tank, Func<TankData.Attributes, bool> isFelt) => GameData.Current.Tanks
        .Where(other => other != tank.Data && Math.Abs(other.Tier - tank.Tier) <= 1)
        .OrderBy(other => Math.Abs(other.Tier - tank.Tier))
        .FirstOrDefault(other => isFelt(other.BaseAttributes));

    /// How many hits in the front destroy somebody.
    private static int CountHits(in TankData.Attributes by, in TankData.Attributes target) =>
        (int)MathF.Ceiling(target.TotalEnergy / MathF.Max(1, MathF.Ceiling(by.FrontDamageMultiplier * target.FrontArmorMultiplier * by.BaseDamage)));
}
