using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>Details of a cup: the player's run, its prizes, and the button for the next step.</summary>
public sealed partial class TournamentPanel : Widget
{
    private UniqueId _currentTournament;
    private TournamentData? _tournamentData;
    private UserTournament? _userTournament;
    private TournamentState _state;
    private bool _showsRewards;

    /// <summary>Raised after the player has entered a cup or collected its prize.</summary>
    public event Action<UniqueId>? EventTournamentAction;

    public enum TournamentState
    {
        /// <summary>The previous cup's medal or a tank of this tier is missing.</summary>
        Locked,
        CanEnter,
        InTournament,

        /// <summary>A run is active, but the selected tank can't take part.</summary>
        RequiredTankNeeded,

        /// <summary>The run is over, and its result hasn't been collected yet.</summary>
        RewardCollect,
    }

    /// <summary>Called when another cup or another state is shown.</summary>
    public Action? Changed { get; set; }

    /// <summary>Called with the cup that the player has to win first.</summary>
    public Action<TournamentData>? LeadsTo { get; set; }

    public UniqueId GetCurrentTournament => _currentTournament;

    public TournamentState State => _state;

    /// <summary>Whether the player owns a tank of the tier.</summary>
    public static bool HasAnyTankOfTier(int tier) =>
        App.UserProfile is { } player && GameData.Current.Tanks.Any(tank => tank.Tier == tier && player.HasTank(tank));

    /// <summary>Whether the player has unlocked a cup: has won the previous one and owns a tank for it.</summary>
    public static bool IsOpen(TournamentData data) => HasMedalBefore(data) && HasAnyTankOfTier(data.Tier);

    /// <summary>Whether the player has the medal of the previous cup.</summary>
    public static bool HasMedalBefore(TournamentData data) =>
        data.RequiredTournament?.Medal is not { } medal || App.UserProfile?.Medals?.Exists(held => held.UniqueId == medal.UniqueId) == true;

    public static bool AreRunsKnown => App.UserProfile?.Tournaments != null;

    public static UserTournament? FindRun(UniqueId tournament) =>
        App.UserProfile?.Tournaments?.tournaments?.Find(run => run.tournamentId == tournament);

    public void Setup(UniqueId tournamentId)
    {
        if (App.Tournaments.Get(tournamentId) is not { } data)
            return;
        _showsRewards &= _currentTournament == tournamentId;
        (_currentTournament, _tournamentData, _userTournament) = (tournamentId, data, FindRun(tournamentId));
        _state = _userTournament switch
        {
            _ when !IsOpen(data) => TournamentState.Locked,
            { isInTournament: true } => App.UserProfile?.EquippedTank?.Tier == data.Tier
                ? TournamentState.InTournament
                : TournamentState.RequiredTankNeeded,
            { pendingAcknowledgeEnd: true } => TournamentState.RewardCollect,
            _ => TournamentState.CanEnter,
        };
        // Rewards stay visible until the player continues.
        if (!_showsRewards)
            ShowState(data);
        Changed.Raise();
    }

    public void Refresh() => Setup(_currentTournament);

    /// <summary>Performs the next step; returns the coroutine to wait for, or null.</summary>
    public IEnumerator? ButtonPressed()
    {
        if (_showsRewards)
        {
            EndShow();
            Refresh();
            return null;
        }
        switch (_state)
        {
            case TournamentState.Locked when LacksOnlyMedal(_tournamentData!):
                LeadsTo?.Invoke(FindNextToWin(_tournamentData!));
                return null;
            case TournamentState.Locked or TournamentState.RequiredTankNeeded:
                App.ScreenManager?.OpenTanks();
                App.ScreenManager?.TankList.ShowTournamentTank(_tournamentData!.Tier);
                return null;
            case TournamentState.CanEnter:
                return Enter();
            case TournamentState.InTournament:
                FindMatch();
                return null;
            default:
                return Collect();
        }
    }

    /// <summary>Shows the rewards of a run until the player continues.</summary>
    public void ShowRewards(ChestRewards rewards)
    {
        _showsRewards = true;
        (_tournamentPanel.Active, _lockPanel.Active, _prizes.Active, _rewardPanel.Active) = (false, false, false, true);
        (_youWonText.Text, _rewardNote.Text) = (Texts.YoursNow, "");
        // Makes room for the cards.
        PlaceCup(isInMiddle: false);
        ShowGains(rewards.softCurrency, rewards.hardCurrency, [.. (rewards.cards ?? [])
            .Select(entry => (Card: App.NetworkManager.PowerUpCards.Get(entry.Key), entry.Value.amount)).Where(entry => entry.Card != null)
            .OrderByDescending(entry => entry.Card!.CardRarity).Select(entry => (entry.Card!.Thumbnail, entry.amount))]);
        (_main.Verb, _main.Note) = (Texts.Continue, "");
    }

    /// <summary>Ends <see cref="ShowRewards"/>.</summary>
    public void EndShow() => _showsRewards = false;

    private IEnumerator Enter()
    {
        var data = _tournamentData!;
        // The button is where the prize of the last run was collected.
        var agreed = App.Store.ConfirmPurchase(
            () => FindRun(data.UniqueId) is { IsFree: false } last ? data.GetEntryPrice(last.timesWonBeforeFreeEntry) : 0,
            Store.Currency.Hard, Texts.AskCup);
        yield return agreed;
        if (!agreed.Valid)
            yield break;
        var (player, lastFree) = (App.UserProfile!, FindRun(data.UniqueId)?.lastFreeTournamentPlayedDate);
        var answer = App.EnterTournament(player.PublicId, data.UniqueId);
        yield return answer;
        var entered = answer.Outcome ?? throw LostAnswerException.Of(answer) ?? new RefusedException(Texts.CantEnter);
        // The entry may have become free meanwhile.
        var price = entered.lastFreeTournamentPlayedDate == lastFree ? agreed.Result!.Value : 0;
        player.HardCurrency -= price;
        Analytics.EnteredTournament(data, price == 0, price);
        player.UpdateTournament(entered);
        Refresh();
        EventTournamentAction?.Invoke(data.UniqueId);
    }

    private void FindMatch()
    {
        if (App.UserProfile is not { } player || App.ScreenManager is not { } menus || ModeOf(_tournamentData!) is not { } mode)
            return;
        if (player.CurrentParty != null)
        {
            App.ShowWarningMessage(Texts.LeaveSquadFirst);
            return;
        }
        if (!player.HasEnoughEnergy(mode.EnergyCost))
        {
            Host.Get<Wallet>().GetFuel?.Invoke(mode.EnergyCost);
            return;
        }
        menus.JoinMatch.LookFor(mode);
        menus.AppendWindow(menus.JoinMatch);
        menus.StartBattle.FindTournamentMatchNow(_currentTournament);
        Analytics.TrackBattleMode("Tournament", mode.Name);
    }

    /// <summary>Collects the prize; a refusal changes nothing.</summary>
    private IEnumerator Collect()
    {
        var (player, data) = (App.UserProfile!, _tournamentData!);
        var answer = App.CollectTournamentRewards(player.PublicId, data.UniqueId);
        yield return answer;
        if (answer.Outcome is not { } rewards || FindRun(data.UniqueId) is not { } run)
            throw LostAnswerException.Of(answer) ?? new RefusedException(Texts.CantCollect);
        run.pendingAcknowledgeEnd = false;
        player.UpdateTournament(run);
        if (rewards.error?.Contains("not_enough_wins", StringComparison.Ordinal) == true)
        {
            Analytics.TournamentEnded(data, run, rewards);
            Refresh();
            yield break;
        }
        player.Reward(rewards, false);
        Analytics.TournamentEnded(data, run, rewards);
        if (run.currentWins >= data.WinsNeeded && data.Medal is { } medal && player.AddMedal(medal.UniqueId)
            && App.ScreenManager is { } menus)
        {
            var window = menus.Take<MedalRewardWindow>();
            window.Setup(medal);
            menus.AppendWindow(window);
        }
        ShowRewards(rewards);
        EventTournamentAction?.Invoke(data.UniqueId);
    }

    private static bool LacksOnlyMedal(TournamentData data) => !HasMedalBefore(data) && HasAnyTankOfTier(data.Tier);

    private static TournamentData FindNextToWin(TournamentData data)
    {
        while (!HasMedalBefore(data))
            data = data.RequiredTournament!;
        return data;
    }

    private static ModeData? ModeOf(TournamentData data) => App.NetworkManager.Modes.FirstOrDefault(mode => mode.Tournament == data);
}
