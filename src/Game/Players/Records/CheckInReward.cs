namespace Duskroll.Players.Records;

/// A day's reward of the check-in calendar.
public sealed class CheckInReward
{
    public int? diamondCrate, platinumCrate, goldCrate, bronzeCrate, silverCrate, hardCurrency, softCurrency;
}
