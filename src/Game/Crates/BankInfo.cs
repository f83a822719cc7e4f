namespace Duskroll.Crates;

/// <summary>What is to be told of the piggy bank now.</summary>
public readonly record struct BankInfo(
    int BankLoad, int MaxBankLoad, int MinLoadToOpen, bool IsFull, bool CanOpen, int ExpiredBanksCount, TimeSpan ExpirationTime,
    DateTime? ExpiringDate, int BattleDeposit, int UpgradeDeposit);
