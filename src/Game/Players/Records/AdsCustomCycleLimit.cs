namespace Duskroll.Players.Records;

/// <summary>Number of ad views in a cycle, from a player level on.</summary>
public sealed class AdsCustomCycleLimit
{
    public int level, limit;
}
