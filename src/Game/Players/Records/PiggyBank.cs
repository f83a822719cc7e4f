namespace Duskroll.Players.Records;

/// What the player's piggy bank holds.
public sealed class PiggyBank
{
    public int bankLoad, expiredBanksCount;
    public DateTime? expiringDate;
}
