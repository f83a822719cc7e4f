namespace Duskroll.Players.Records;

/// <summary>How many views of an ad a cycle allows from a player level on.</summary>
public sealed class AdsCustomCycleLimit
{
    public int level, limit;
}
