using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Crates;

/// <summary>The player's piggy bank. Deposits are predicted here and corrected by the server's next answer.</summary>
public sealed class PiggyBankManager : SyncedManager<PiggyBankManager>
{
    private static readonly Config _default = new();

    private PiggyBank? _current;
    private int _expiredBanksCount;
    private UniqueId _owner;
    private PiggyEvent? _pendingDeposit;
    private bool _wonANewBank;
    private bool _filledBank;

    /// <summary>Raised for each event, with the amount deposited.</summary>
    public event Action<PiggyEvent, int>? Happened;

    private static PiggyBankData Rules => GameData.Current.PiggyBank;

    private static bool HasFoughtEnough => App.UserProfile is { } player && player.Stats.Battles >= Rules.MinUserBattlesTillSavingsBegin;

    public bool ExpiredEveryBank() => _expiredBanksCount >= Rules.MaxPiggyBanksPerUser;

    public bool CanDeposit() => _current is { FullLoad: false } && HasFoughtEnough && !ExpiredEveryBank();

    public void BattleDeposit(DateTime now) => Deposit(PiggyEvent.Battle, Rules.BattleDeposit, now);

    public void UpgradeDeposit(DateTime now) => Deposit(PiggyEvent.Upgrade, Rules.UpgradeDeposit, now);

    /// <summary>Called after the purchase; the server's next answer brings a new bank.</summary>
    public void BoughtBank()
    {
        if (_current == null)
            return;
        Analytics.BoughtBank(_current.Load, Rules.MaxCapacity, _current.TimeLeftToExpire(), _expiredBanksCount);
        _current = null;
        _expiredBanksCount++;
        Raise(PiggyEvent.Bought);
    }

    public void ExpireCurrentBank(DateTime now)
    {
        if (_current?.Expire(now) != true)
            return;
        _current = null;
        _expiredBanksCount++;
        Raise(PiggyEvent.Expired);
        if (ExpiredEveryBank())
            return;
        _current = new(0, Rules.MaxCapacity, Rules.ExpirationHours, null);
        Raise(PiggyEvent.NewBank);
    }

    public BankInfo? GetCurrentBankInfo() => _current is not { } bank ? null : new(
        bank.Load, Rules.MaxCapacity, Rules.MinBuyLoad, bank.FullLoad, bank.Load >= Rules.MinBuyLoad, _expiredBanksCount,
        TimeSpan.FromHours(Rules.ExpirationHours), bank.ExpiringDate,
        Rules.BattleDeposit, Rules.UpgradeDeposit);

    public TimeSpan? TimeLeftToExpire() => _current?.TimeLeftToExpire();

    public bool CanShowBankAtGarage() =>
        _current != null && (_current.Load >= 1 || _expiredBanksCount > 0) && HasFoughtEnough && !ExpiredEveryBank();

    /// <summary>True for the first deposits, which are announced in the battle's results; later ones only in the menus.</summary>
    public bool NotifyBattleRewardAtBattleEnd() => _current != null && _current.Load <= 3 * Rules.BattleDeposit;

    /// <summary>True when the battle's results should announce its deposit: for the first deposits and a bank that is full now.</summary>
    public bool HasNewsOfBattle => _pendingDeposit != null && (_filledBank || NotifyBattleRewardAtBattleEnd());

    public IReadOnlyDictionary<string, object> GetAckRequestData() =>
        _current == null
            ? new Dictionary<string, object>()
            : new Dictionary<string, object> { ["type"] = "piggyBank", ["bankLoad"] = _current.Load };

    /// <summary>Raises the events that were postponed, for example during a battle.</summary>
    public void RaisePending()
    {
        if (_wonANewBank)
            Raise(PiggyEvent.NewBank);
        if (_filledBank)
            Raise(PiggyEvent.Filled);
        if (_pendingDeposit is { } deposit)
            Raise(deposit, Rules.BattleDeposit);
        (_wonANewBank, _filledBank, _pendingDeposit) = (false, false, null);
    }

    /// <summary>Applies the server's state.</summary>
    public void Apply(Players.Records.PiggyBank told) =>
        (_expiredBanksCount, _current) = (told.expiredBanksCount, new(
            told.bankLoad, Rules.MaxCapacity, Rules.ExpirationHours, told.expiringDate));

    protected override void OnFrame()
    {
        if (App.State != App.AppState.Battle)
            ExpireCurrentBank(App.ServerTime);
    }

    protected override void Synced() => Raise(PiggyEvent.Sync);

    protected override IEnumerator Fetch()
    {
        // Another player has banks of his own.
        if (App.UserProfile is { PublicId: var owner } && owner != _owner)
            (_owner, _expiredBanksCount) = (owner, 0);
        var isWanted = RemoteConfig.Get("PiggyBank", _default).Enabled && !ExpiredEveryBank();
        // Sold for real money only, so it is hidden where payments aren't possible. The store needs a moment to know that.
        if (!isWanted || !App.Store.CanMakePayments)
        {
            _current = null;
            yield return !isWanted;
            yield break;
        }
        var request = App.GetMetagameHandlerClient().GetPiggyBank();
        yield return request;
        if (request.Outcome is { } told)
            Apply(told);
        yield return request.Valid;
    }

    private void Deposit(PiggyEvent kind, int amount, DateTime now)
    {
        if (!CanDeposit())
            return;
        if (kind == PiggyEvent.Battle)
            _pendingDeposit = kind;
        _wonANewBank = _current!.Load == 0;
        _current.Deposit(amount, now);
        _filledBank = _current.FullLoad;
        Raise(kind, amount);
        if (_filledBank)
            Raise(PiggyEvent.Filled);
        if (kind == PiggyEvent.Battle)
            Analytics.PiggyBattleDeposit();
        else
            Analytics.PiggyUpgradeDeposit();
        if (_filledBank)
            Analytics.PiggyBankFilled();
    }

    private void Raise(PiggyEvent what, int amount = 0) => Happened?.Invoke(what, amount);

    public sealed class Config
    {
        public bool Enabled = true;
    }
}
