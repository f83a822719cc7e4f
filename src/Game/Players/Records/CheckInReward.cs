namespace Duskroll.Players.Records;

/// <summary>A day's reward of the check-in calendar.</summary>
public sealed class CheckInReward
{
    public int? diamondCrate, platinumCrate, goldCrate, bronzeCrate, silverCrate, hardCurrency, softCurrency;
}
