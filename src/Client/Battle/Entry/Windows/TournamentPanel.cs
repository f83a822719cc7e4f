using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Tracking;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.Entry.Windows;

/// <summary>One cup: how far the player's run has got, what it brings, and the next step.</summary>
public sealed partial class TournamentPanel : Widget
{
    private UniqueId _currentTournament;
    private TournamentData? _tournamentData;
    private UserTournament? _userTournament;
    private TournamentState _state;
    private bool _showsRewards;

    /// <summary>Told after entering and after collecting.</summary>
    public event Action<UniqueId>? EventTournamentAction;

    public enum TournamentState
    {
        /// <summary>A medal or a tank is missing.</summary>
        Locked,
        CanEnter,
        InTournament,

        /// <summary>A run is under way, but not with this tank.</summary>
        RequiredTankNeeded,

        /// <summary>The run is over, and the player hasn't seen how.</summary>
        RewardCollect,
    }

    /// <summary>Told whenever another one is shown, or another state of it.</summary>
    public Action? Changed { get; set; }

    public UniqueId GetCurrentTournament => _currentTournament;

    public TournamentState State => _state;

    /// <summary>Whether the player owns a tank of the tier.</summary>
    public static bool HasAnyTankOfTier(int tier) =>
        App.UserProfile is { } player && GameData.Current.Tanks.Any(tank => tank.Tier == tier && player.HasTank(tank));

    /// <summary>Whether the player may take part in a cup, with the run before won and a tank for it.</summary>
    public static bool IsOpen(TournamentData data) => HasMedalBefore(data) && HasAnyTankOfTier(data.Tier);

    /// <summary>Whether the player has won the cup that comes before this one.</summary>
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
        // What was just won stays in sight until the player goes on.
        if (!_showsRewards)
            ShowState(data);
        Changed.Raise();
    }

    public void Refresh() => Setup(_currentTournament);

    /// <summary>The next step, whatever it is now. Answers what has to be waited for.</summary>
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

    /// <summary>What a run has brought, until the player goes on.</summary>
    public void ShowRewards(ChestRewards rewards)
    {
        _showsRewards = true;
        (_tournamentPanel.Active, _lockPanel.Active, _prizes.Active, _rewardPanel.Active) = (false, false, false, true);
        (_youWonText.Text, _rewardNote.Text) = (Texts.YoursNow, "");
        // The cards need its place.
        PlaceCup(isInMiddle: false);
        ShowGains(rewards.softCurrency, rewards.hardCurrency, [.. (rewards.cards ?? [])
            .Select(entry => (Card: App.NetworkManager.PowerUpCards.Get(entry.Key), entry.Value.amount)).Where(entry => entry.Card != null)
            .OrderByDescending(entry => entry.Card!.CardRarity).Select(entry => (entry.Card!.Thumbnail, entry.amount))]);
        (_main.Verb, _main.Note) = (Texts.Continue, "");
    }

    /// <summary>The player has seen what a run brought.</summary>
    public void EndShow() => _showsRewards = false;

    private IEnumerator Enter()
    {
        var (player, data, before) = (App.UserProfile!, _tournamentData!, _userTournament);
        var price = before is { IsFree: false } ? data.GetEntryPrice(before.timesWonBeforeFreeEntry) : 0;
        var answer = App.EnterTournament(player.PublicId, data.UniqueId);
        yield return answer;
        var entered = answer.Outcome ?? throw new RefusedException(Texts.CantEnter);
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

    /// <summary>Whatever isn't granted leaves everything as it was.</summary>
    private IEnumerator Collect()
    {
        var (player, data) = (App.UserProfile!, _tournamentData!);
        var answer = App.CollectTournamentRewards(player.PublicId, data.UniqueId);
        yield return answer;
        if (answer.Outcome is not { } rewards || FindRun(data.UniqueId) is not { } run)
            throw new RefusedException(Texts.CantCollect);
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

    private static ModeData? ModeOf(TournamentData data) => App.NetworkManager.Modes.FirstOrDefault(mode => mode.Tournament == data);
}
