namespace Duskroll.Crates;

/// <summary>State of the piggy bank, for the interface.</summary>
public readonly record struct BankInfo(
    int BankLoad, int MaxBankLoad, int MinLoadToOpen, bool IsFull, bool CanOpen, int ExpiredBanksCount, TimeSpan ExpirationTime,
    DateTime? ExpiringDate, int BattleDeposit, int UpgradeDeposit);
