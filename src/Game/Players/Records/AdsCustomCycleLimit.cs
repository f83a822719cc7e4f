namespace Duskroll.Players.Records;

/// How many views of an ad a cycle allows from a player level on.
public sealed class AdsCustomCycleLimit
{
    public int level, limit;
}
