namespace Duskroll.Garage;

/// <summary>What would help the player now: a tank, a pattern or a decal (their records), or the upgrade of a part.</summary>
public sealed record Advice(AdviseType Type, object Suggestion);

public enum AdviseType
{
    None,
    NewTank,
    Pattern,
    Decal,
    UpgradeClaim,
    UpgradeBuy,
}
