namespace Duskroll.Players.Records;

/// <summary>Contents of the player's piggy bank.</summary>
public sealed class PiggyBank
{
    public int bankLoad, expiredBanksCount;
    public DateTime? expiringDate;
}
