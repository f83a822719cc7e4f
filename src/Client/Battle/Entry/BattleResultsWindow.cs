using System.Collections;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View;
using Duskroll.Career;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Services;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry;

/// <summary>Results of a battle: statistics, rewards, progress towards the next rank and level, and the buttons for the next
/// battle.</summary>
public sealed partial class BattleResultsWindow : Window
{
    private const float CountTime = 0.9f;
    private const float FillTime = 1;
    private const float CrateTime = 0.9f;
    private const float CrateFall = 0.3f;
    private const float PiggyTime = 1.2f;

    private static readonly Color _evening = new(0.85f, 0.82f, 0.8f);
    private static readonly Color _night = new(0.56f, 0.64f, 0.76f);

    private EndGameReward _reward = new();
    private BattleStats _stats = new();
    private bool _isTeams;
    private bool _leveledUp;
    private bool _rankedUp;
    private bool _isSkipped;
    private string _mode = "";
    private string _map = "";

    /// <summary>Called when the player goes home.</summary>
    public Action? Continue { get; set; }

    /// <summary>Called when the player wants another battle.</summary>
    public Action? Again { get; set; }

    /// <summary>Called when the VIP offer is pressed.</summary>
    public Action? GetVip { get; set; }

    /// <summary>Called when the piggy bank is pressed.</summary>
    public Action? OpenPiggyBank { get; set; }

    /// <summary>The local player's row in the final scoreboard, 0 for the top one.</summary>
    public int RankIndex { get; set; }

    /// <summary>Score of the battle, pickups included.</summary>
    private int Score => _stats.Score;

    public void Init(BattleStats stats) => _stats = stats;

    /// <summary>Sets the headline. <see cref="RankIndex"/> must be set before.</summary>
    public void SetOutcome(int allies, int enemies, bool isTeams, string mode, string map)
    {
        _outcome.Show(allies, enemies, isTeams, RankIndex, mode.Length > 0 ? $"{mode} · {map}" : "");
        // Colder light after a defeat.
        _ground.Color = (isTeams ? allies > enemies : RankIndex == 0) ? _evening : _night;
        (_isTeams, _mode, _map) = (isTeams, mode, map);
    }

    /// <summary>Saves the weekend reward at once, since the player may close the game while the results are shown.</summary>
    public void SaveWeekendReward()
    {
        if (App.UserProfile is { } player)
            WeekendReward.SaveIfEarned(player, _reward, Score, RankIndex, _isTeams);
    }

    /// <summary>Amounts include the bonuses of league and VIP.</summary>
    public void SetReward(EndGameReward reward) => _reward = reward;

    /// <summary>Called when the battle has brought a new level.</summary>
    public void LeveledUp()
    {
        _leveledUp = true;
        if (App.UserProfile is not { } player)
            return;
        player.UpdatePackRankInfo();
        Analytics.LevelUp(player.PreviousLevel?.Level ?? 0, player.PlayerLevel.Level);
        Analytics.SendPlayerLevelUpThinkingLogEvent(player.PlayerLevel.Level);
    }

    public void RankedUp()
    {
        _rankedUp = true;
        if (App.UserProfile is not { } player)
            return;
        player.UpdatePackRankInfo();
        Analytics.RankUp(App.Ranks.GetPrev(player.Rank)?.UniqueId ?? player.Rank.UniqueId, player.Rank.UniqueId);
        Analytics.SendRankupThinkingLogEvent(player.Rank);
    }

    /// <summary>Shows the results and starts their animations.</summary>
    public override void Show()
    {
        base.Show();
        // The map, out of focus.
        _ground.Picture = Utils.FindTypeTag<MapInfo>()?.BlurredImage;
        _ground.Active = _ground.Picture != null;
        _outcome.PlayEntrance();
        _outcome.ShowWar(_stats.Kills);
        _figures.Show(_stats);
        _gains.Show(_reward, App.UserProfile is { HasVip: true });
        var play = App.NetworkManager.MatchInfo is { } match ? App.NetworkManager.GetPlayData(match.PlayDataId) : null;
        App.LastBattle = new(play?.Mode, _map, _stats.Kills, _reward);
        _tank.ShowOwnTank();
        _doubling.Score = Score;
        if (App.UserProfile is { } player)
            _nextTank.Active = NextTank.Of(player) != null;
        (_next.Active, _home.Active, _vipOffer.Active) = (false, false, false);
        _dailyPacks.Active = _otherGame.Active = false;
        // A crate that falls needs the place beside the tank.
        _otherGame.IsFlat = _reward.Prize != null;
        _otherGame.Position = _reward.Prize switch { null => new(350, -12), { Succeeded: true } => new(225, 220), _ => new(-215, 220) };
        StartRoutine(Reveal());
    }

    /// <summary>Shows everything step by step; a touch skips the current step.</summary>
    private IEnumerator Reveal()
    {
        var sounds = Host.Scenes.Find<BattleAudio>();
        ShowProgress(isBefore: true);
        After(CountTime / 3, () => sounds?.PlayCoinsSound());
        yield return Pause(CountTime);
        ShowProgress(isBefore: false);
        sounds?.PlayPickUpItem();
        yield return Pause(FillTime);
        yield return Celebrate();
        if (_reward.Prize is { } prize)
        {
            _crate.Show(prize);
            After(CrateFall, () => sounds?.PlayCrateLanding());
            yield return Pause(CrateTime);
        }
        else if (App.CanShowPack && App.UserProfile is { } player)
        {
            if (player.HasVip)
                _dailyPacks.Show(player);
            else
                _vipOffer.Show(player);
        }
        if (BattleDoubling.IsGiven)
        {
            this.StartNetworkTask(_doubling.CountFree());
            yield return Pause(FillTime);
        }
        var isMore = _piggyBank.Show();
        // The piggy bank and the next tank share their place.
        _nextTank.Active &= !isMore;
        for (; isMore; isMore = _piggyBank.Finish())
            yield return Pause(PiggyTime);
        ShowWaysOn();
        if (!_vipOffer.Active && !_dailyPacks.Active && App.PellixController.RewardAvailable(App.NetworkManager.GameRules?.Mode))
            _otherGame.Show();
    }

    /// <summary>Shows the progress without or with this battle. Additional counts of a doubled battle are part of the same gain. After a
    /// promotion the former rank or level is filled up first.</summary>
    private void ShowProgress(bool isBefore)
    {
        if (App.UserProfile is not { } player)
            return;
        var (score, battles, times, added) = (player.Stats.Score, player.Stats.Battles, _doubling.Times, _doubling.Added);
        var rank = _rankedUp ? App.Ranks.GetByScore(score - (added * Score)) : null;
        var level = _leveledUp ? App.PlayerLevels.GetByBattles(battles - added) : null;
        if (isBefore)
            (score, battles, times) = (score - (added * Score), battles - added, times - added);
        _progress.ShowRank(rank ?? player.Rank, score, times * Score);
        _progress.ShowLevel(level ?? player.PlayerLevel, battles, times);
        if (_nextTank.Active && NextTank.Of(player) is { } next)
            ShowNextTank(next, score, times);
    }

    /// <summary>Doubling a battle doesn't double its silver.</summary>
    private void ShowNextTank(NextTank next, int score, int times)
    {
        var silver = _reward.GetSilver(App.UserProfile is { HasVip: true });
        if (next.Rank != null)
            _nextTank.Show(next with { Has = score }, times * Score);
        else if (times == 0)
            _nextTank.Show(next with { Has = next.Has - silver });
        else
            _nextTank.Show(next, silver);
    }

    private IEnumerator ShowOtherTimes()
    {
        ShowProgress(isBefore: true);
        yield return Pause(0.1f);
        ShowProgress(isBefore: false);
        yield return Pause(FillTime);
        yield return Celebrate();
    }

    /// <summary>Celebrates a new level and a new rank, each until the player continues.</summary>
    private IEnumerator Celebrate()
    {
        if (App.UserProfile is not { } player)
            yield break;
        _report.Active = !_leveledUp && !_rankedUp;
        if (_leveledUp)
            yield return _promotion.Celebrate(player.PreviousLevel, player.PlayerLevel);
        if (_rankedUp)
            yield return _promotion.Celebrate(App.Ranks.GetPrev(player.Rank), player.Rank);
        (_leveledUp, _rankedUp, _report.Active) = (false, false, true);
        ShowProgress(isBefore: false);
    }

    private Wait Pause(float seconds)
    {
        var end = Clock.UnscaledTime + seconds;
        _isSkipped = false;
        return Wait.Until(() => _isSkipped || Clock.UnscaledTime >= end);
    }

    private void SkipAnimation()
    {
        _isSkipped = true;
        foreach (var number in Object.GetAllBelow<Ui.Widgets.Counter>())
            number.Finish();
    }

    /// <summary>Leaves for an offer. During the animations a press skips them, like everywhere else.</summary>
    private void GoTo(Action? offer)
    {
        if (_next.Active)
            offer?.Invoke();
        else
            SkipAnimation();
    }

    private void ShowWaysOn()
    {
        var hasAccount = App.UserProfile is { } player && player.Id != UniqueId.Empty;
        // Players without an account get one on the way home.
        _next.Verb = hasAccount ? Texts.Again : Texts.Continue;
        _next.Note = hasAccount ? _mode : "";
        _next.CostsFuel = hasAccount;
        _home.Text = App.NetworkManager.Tournament == null ? Texts.Home : Texts.ToTheCups;
        (_next.Active, _home.Active) = (true, hasAccount);
        _doubling.Offer();
    }

    private void GoOn() => (_home.Active ? Again : Continue)?.Invoke();
}
