namespace Duskroll.Garage;

/// <summary>A suggestion for the player. The object is the record of a tank, pattern or decal, or a part upgrade.</summary>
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
