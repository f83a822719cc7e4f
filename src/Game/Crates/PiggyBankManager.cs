using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Crates;

/// <summary>Saves gold for the player while he plays. The server counts by itself; what is known here bridges the time until it is asked
/// again.</summary>
public sealed class PiggyBankManager : SyncedManager<PiggyBankManager>
{
    private static readonly Config _default = new();

    private PiggyBank? _current;
    private int _expiredBanksCount;
    private PiggyEvent? _owed;
    private bool _wonANewBank;
    private bool _filledBank;

    /// <summary>Told of everything that happens, with how much was saved.</summary>
    public event Action<PiggyEvent, int>? Happened;

    private static PiggyBankData Rules => GameData.Current.PiggyBank;

    private static bool HasFoughtEnough => App.UserProfile is { } player && player.Stats.Battles >= Rules.MinUserBattlesTillSavingsBegin;

    public bool ExpiredEveryBank() => _expiredBanksCount >= Rules.MaxPiggyBanksPerUser;

    public bool CanDeposit() => _current is { FullLoad: false } && HasFoughtEnough && !ExpiredEveryBank();

    public void BattleDeposit(DateTime now) => Deposit(PiggyEvent.Battle, Rules.BattleDeposit, now);

    public void UpgradeDeposit(DateTime now) => Deposit(PiggyEvent.Upgrade, Rules.UpgradeDeposit, now);

    /// <summary>It was paid for: the server's next answer brings a new one.</summary>
    public void BoughtBank()
    {
        if (_current == null)
            return;
        Analytics.BoughtBank(_current.Load, Rules.MaxCapacity, _current.TimeLeftToExpire(), _expiredBanksCount);
        _current = null;
        _expiredBanksCount++;
        Tell(PiggyEvent.Bought);
    }

    public void ExpireCurrentBank(DateTime now)
    {
        if (_current?.Expire(now) != true)
            return;
        _current = null;
        _expiredBanksCount++;
        Tell(PiggyEvent.Expired);
        if (ExpiredEveryBank())
            return;
        _current = new(0, Rules.MaxCapacity, Rules.ExpirationHours, null);
        Tell(PiggyEvent.NewBank);
    }

    public BankInfo? GetCurrentBankInfo() => _current is not { } bank ? null : new(
        bank.Load, Rules.MaxCapacity, Rules.MinBuyLoad, bank.FullLoad, bank.Load >= Rules.MinBuyLoad, _expiredBanksCount,
        TimeSpan.FromHours(Rules.ExpirationHours), bank.ExpiringDate,
        Rules.BattleDeposit, Rules.UpgradeDeposit);

    public TimeSpan? TimeLeftToExpire() => _current?.TimeLeftToExpire();

    public bool CanShowBankAtGarage() =>
        _current != null && (_current.Load >= 1 || _expiredBanksCount > 0) && HasFoughtEnough && !ExpiredEveryBank();

    /// <summary>The first deposits are told at the end of the battle, later ones in passing.</summary>
    public bool NotifyBattleRewardAtBattleEnd() => _current != null && _current.Load <= 3 * Rules.BattleDeposit;

    /// <summary>Whether the end of a battle is the place to tell what it put in: its first gold, and the last that fits.</summary>
    public bool HasNewsOfBattle => _owed != null && (_filledBank || NotifyBattleRewardAtBattleEnd());

    public IReadOnlyDictionary<string, object> GetAckRequestData() =>
        _current == null
            ? new Dictionary<string, object>()
            : new Dictionary<string, object> { ["type"] = "piggyBank", ["bankLoad"] = _current.Load };

    /// <summary>What happened while nobody could tell it, such as during a battle.</summary>
    public void TellOwed()
    {
        if (_wonANewBank)
            Tell(PiggyEvent.NewBank);
        if (_filledBank)
            Tell(PiggyEvent.Filled);
        if (_owed is { } deposit)
            Tell(deposit, Rules.BattleDeposit);
        (_wonANewBank, _filledBank, _owed) = (false, false, null);
    }

    /// <summary>Takes over what the server counted.</summary>
    public void Adopt(Players.Records.PiggyBank told) =>
        (_expiredBanksCount, _current) = (told.expiredBanksCount, new(
            told.bankLoad, Rules.MaxCapacity, Rules.ExpirationHours, told.expiringDate));

    protected override void OnFrame()
    {
        if (App.State != App.AppState.Battle)
            ExpireCurrentBank(App.ServerTime);
    }

    protected override void Synced() => Tell(PiggyEvent.Sync);

    protected override IEnumerator Fetch()
    {
        var isWanted = RemoteConfig.Get("PiggyBank", _default).Enabled && !ExpiredEveryBank();
        // It is sold for money alone: where none can be taken, it isn't there. The store takes a moment to know.
        if (!isWanted || !App.Store.CanMakePayments)
        {
            _current = null;
            yield return !isWanted;
            yield break;
        }
        var request = App.GetMetagameHandlerClient().GetPiggyBank();
        yield return request;
        if (request.Outcome is { } told)
            Adopt(told);
        yield return request.Valid;
    }

    private void Deposit(PiggyEvent kind, int amount, DateTime now)
    {
        if (!CanDeposit())
            return;
        if (kind == PiggyEvent.Battle)
            _owed = kind;
        _wonANewBank = _current!.Load == 0;
        _current.Deposit(amount, now);
        _filledBank = _current.FullLoad;
        Tell(kind, amount);
        if (_filledBank)
            Tell(PiggyEvent.Filled);
        if (kind == PiggyEvent.Battle)
            Analytics.PiggyBattleDeposit();
        else
            Analytics.PiggyUpgradeDeposit();
        if (_filledBank)
            Analytics.PiggyBankFilled();
    }

    private void Tell(PiggyEvent what, int amount = 0) => Happened?.Invoke(what, amount);

    /// <summary>Whether there is such a thing at all.</summary>
    public sealed class Config
    {
        public bool Enabled = true;
    }
}
