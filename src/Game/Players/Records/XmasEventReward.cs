namespace Duskroll.Players.Records;

/// <summary>A day's reward of the Christmas calendar.</summary>
public sealed class XmasEventReward
{
    public int? nCheckins, diamondCrate, platinumCrate, goldCrate, bronzeCrate, silverCrate, hardCurrency;
    public int? softCurrency;
}
