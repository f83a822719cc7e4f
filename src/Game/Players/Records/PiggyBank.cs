namespace Duskroll.Players.Records;

/// <summary>What the player's piggy bank holds.</summary>
public sealed class PiggyBank
{
    public int bankLoad, expiredBanksCount;
    public DateTime? expiringDate;
}
