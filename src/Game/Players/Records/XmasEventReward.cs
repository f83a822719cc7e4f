namespace Duskroll.Players.Records;

/// A day's reward of the Christmas calendar.
public sealed class XmasEventReward
{
    public int? nCheckins, diamondCrate, platinumCrate, goldCrate, bronzeCrate, silverCrate, hardCurrency;
    public int? softCurrency;
}
