/*
 * Holds the limits and amounts that PiggyBankManager reads as its Rules. The manager checks
 * battles and used banks against them before a deposit, and passes MaxCapacity and ExpirationHours
 * to each PiggyBank it creates.
 */
using Duskroll.Data;

namespace Duskroll.Crates;

/// <summary>Rules of the piggy bank.</summary>
[RecordFolder("piggy-bank")]
public sealed class PiggyBankData : DataRecord, IOverridable
{
    private Tunable<int> _minUserBattlesTillSavingsBegin;
    private Tunable<int> _maxPiggyBanksPerUser;
    private Tunable<int> _maxCapacity;
    private Tunable<int> _minBuyLoad;
    private Tunable<int> _battleDeposit;
    private Tunable<int> _upgradeDeposit;
    private Tunable<int> _expirationHours;

    /// <summary>
    /// The limit is inclusive: with 10, deposits start once the player's statistics show 10
    /// battles.
    /// </summary>
    public int MinUserBattlesTillSavingsBegin
    {
        get => _minUserBattlesTillSavingsBegin.Value;
        set => _minUserBattlesTillSavingsBegin.Value = value;
    }

    /// <summary>Maximum number of piggy banks per player, bought or expired.</summary>
    public int MaxPiggyBanksPerUser
    {
        get => _maxPiggyBanksPerUser.Value;
        set => _maxPiggyBanksPerUser.Value = value;
    }

    /// <summary>
    /// Deposits are cut off here: with 100, a load of 98 and a deposit of 5 give 100, and the
    /// expiration starts.
    /// </summary>
    public int MaxCapacity
    {
        get => _maxCapacity.Value;
        set => _maxCapacity.Value = value;
    }

    public int MinBuyLoad
    {
        get => _minBuyLoad.Value;
        set => _minBuyLoad.Value = value;
    }

    /// <summary>
    /// Also decides which deposits the battle's results announce: with 5, those that leave a load
    /// of at most 15.
    /// </summary>
    public int BattleDeposit
    {
        get => _battleDeposit.Value;
        set => _battleDeposit.Value = value;
    }

    public int UpgradeDeposit
    {
        get => _upgradeDeposit.Value;
        set => _upgradeDeposit.Value = value;
    }

    /// <summary>Hours for which a full one can be bought.</summary>
    public int ExpirationHours
    {
        get => _expirationHours.Value;
        set => _expirationHours.Value = value;
    }
}
