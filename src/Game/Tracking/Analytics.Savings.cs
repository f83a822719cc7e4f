/*
 * Reports deposits into the piggy bank, its filling, its renewal and its purchase. Both deposit
 * methods go through PiggyDeposit, which reads the current bank from PiggyBankManager and may add
 * the event for a new bank. PayerInfo puts the same player values in front of each event.
 */
using Duskroll.Crates;
using Duskroll.Players;

namespace Duskroll.Tracking;

// Events about the piggy bank.
public static partial class Analytics
{
    public static void PiggyBattleDeposit() => PiggyDeposit("PiggyBankBattleDeposit", static bank => bank.BattleDeposit);

    public static void PiggyUpgradeDeposit() => PiggyDeposit("PiggyBankUpgradeDeposit", static bank => bank.UpgradeDeposit);

    public static void PiggyBankFilled()
    {
        if (PiggyBankManager.Instance?.GetCurrentBankInfo() is { } bank)
            Report(nameof(PiggyBankFilled), [.. PayerInfo, ("BankLoad", bank.BankLoad), ("ExpiredBanksCount", bank.ExpiredBanksCount)]);
    }

    public static void NewPiggyBankEvent(int expiredBanksCount) =>
        Report("NewPiggyBank", [.. PayerInfo, ("ExpiredBanksCount", expiredBanksCount)]);

    /// <summary>
    /// Takes the first two PayerInfo entries, leaving out IsPayingUser, so their order there
    /// matters. SecondsLeft is -1 if no time is given.
    /// </summary>
    public static void BoughtBank(int bankLoad, int maxLoad, TimeSpan? timeLeft, int expiredBanksCount) => Report(
        "PiggyBankBought",
        [
            .. PayerInfo[..2], ("BankLoad", bankLoad), ("MaxBankLoad", maxLoad), ("ExpiredBanksCount", expiredBanksCount),
            ("SecondsLeft", timeLeft?.TotalSeconds ?? -1),
        ]);

    /// <summary>
    /// Without a profile the keys stay, with zeros and false.
    /// </summary>
    private static (string Key, object? Value)[] PayerInfo => App.UserProfile is not { } player
        ? [("RankingPoints", 0), ("NumTotalMatches", 0), ("IsPayingUser", false)]
        : [("RankingPoints", player.Stats.Score), ("NumTotalMatches", player.Stats.Battles), ("IsPayingUser", player.Paying)];

    /// <summary>The first deposit also reports a new bank.</summary>
    private static void PiggyDeposit(string name, Func<BankInfo, int> deposit)
    {
        if (PiggyBankManager.Instance?.GetCurrentBankInfo() is not { } bank)
            return;
        Report(
            name,
            [.. PayerInfo, ("BankLoad", bank.BankLoad), ("MaxBankLoad", bank.MaxBankLoad), ("ExpiredBanksCount", bank.ExpiredBanksCount)]);
        // Expects the deposit to be in the load already. With a deposit of 20, a load of 20 means
        // it was the first and a load of 40 that it was not; an empty bank also counts as new.
        if (bank.BankLoad == 0 || bank.BankLoad == deposit(bank))
            NewPiggyBankEvent(bank.ExpiredBanksCount);
    }
}
