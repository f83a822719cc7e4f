using System.Collections;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Events.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Ui;

namespace Duskroll.Career.Windows;

/// <summary>Knows which level rewards can be collected. Requests them and the military orders each day and after each return to the menus,
/// which also tells the server that the battle is over.</summary>
public sealed class LevelRewardController : Component
{
    private bool _needRefresh = true;
    private bool _isPending;

    public static bool IsAnyRewardAvalaible => App.UserProfile is { NewPlayerScoreData: { enabled: true } told } profile
        && App.ActivityData.IsNewPlayerScoreActivity && HasGift(profile, told);

    public static bool IsAllRewardsClaimed =>
        App.UserProfile?.NewPlayerScoreData is { } told && LevelGifts.All.All(gift => IsClaimed(told, gift));

    public static bool IsClaimed(NewPlayerScoreEvent? told, Metagame.AccRechargeActivityContent gift) =>
        told?.claimedRewards?.Contains(gift.target!) == true;

    /// <summary>Military orders begin, end and reset their daily limit at midnight.</summary>
    protected override void OnEnabled()
    {
        App.ServerSyncDone += Refresh;
        App.DayBegan += Refresh;
    }

    protected override void OnDisabled()
    {
        App.ServerSyncDone -= Refresh;
        App.DayBegan -= Refresh;
    }

    protected override void OnFrame()
    {
        if (_needRefresh && !_isPending && !App.IsSettling && App.UserProfile != null && App.GetMetagameHandlerClient().IsConnected)
            StartRoutine(GetNewPlayerScoreActivity(), _ => _isPending = false);
    }

    private void Refresh() => _needRefresh = true;

    private IEnumerator GetNewPlayerScoreActivity()
    {
        (_needRefresh, _isPending) = (false, true);
        yield return App.AskForLevelGifts();
        yield return App.AskForMilitaryMerit(Activity.MilitaryMeritCategory_0);
        if (App.ActivityData.GetMilitaryMerit(Activity.MilitaryMeritCategory_1) is { config: { } season })
        {
            var order = App.AskForMilitaryMerit(Activity.MilitaryMeritCategory_1);
            yield return order;
            // After a lost connection the next sign-in counts the battle.
            if (!order.IsFaulted)
                yield return CountBattle(season);
        }
        RemindOfOrder();
    }

    /// <summary>Adds the points for new battles to the season's order, once the server has the results. The counted battles are saved, so
    /// that none is lost when the game closes early.</summary>
    private static IEnumerator CountBattle(Metagame.MilitaryMeritConfig season)
    {
        if (App.UserProfile is not { Stats: var stats, PublicId: var player })
            yield break;
        // Battles before the season don't count.
        var key = $"SeasonCounted_{season.startDate}_{player}";
        var (battles, kills) = (Preferences.GetInt($"{key}_battles", stats.Battles), Preferences.GetInt($"{key}_kills", stats.Kills));
        if (stats.Battles > battles && MilitaryOrderWindow.ApplyDailyIntegralMilitary(
            season.ScoreOf(stats.Battles - battles, Math.Max(0, stats.Kills - kills))) is { } told)
        {
            yield return told;
            // The request is idempotent, so it can be repeated after a lost answer.
            if (told.IsFaulted)
                yield break;
        }
        Preferences.Set($"{key}_battles", stats.Battles);
        Preferences.Set($"{key}_kills", stats.Kills);
    }

    /// <summary>Opens the military orders once a day shortly before their end, until everything is collected.</summary>
    private void RemindOfOrder()
    {
        var seen = new DayMark("MilitaryWindowDate");
        if (App.UserProfile is not { } profile || profile.GetMilitaryMeritData(Activity.MilitaryMeritCategory_0) is not { } merit
            || App.ActivityData.GetMilitaryMerit(merit.category)?.config is not { } config
                || profile.GetMilitaryMeritContentsByVersion(merit.category) is not { } steps)
            return;
        var rank = App.Ranks.FirstOrDefault(rank => rank.UniqueId.ToString() == config.rankUnlocked);
        if ((merit.endDate - App.ServerTime).TotalDays > config.convertLimitDays || merit.startDate > App.ServerTime
            || profile.Stats.Score < (rank?.ScoreNeeded ?? 0)
            || steps.TrueForAll(step => merit.receivedExtraRewards?.Contains(step.target) == true) || !seen.IsDue
                || App.ScreenManager is not { } menus)
            return;
        menus.EnqueueWindow(menus.Take<MilitaryOrderWindow>(), WindowPriority.MilitaryOrder, _ => seen.MarkDone());
    }

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>Rewards that the player has no room for don't count: he can't collect them.</summary>
    private static bool HasGift(LocalProfile profile, NewPlayerScoreEvent told) => LevelGifts.All.Any(
        gift => gift.Level <= profile.PlayerLevel.Level && !IsClaimed(told, gift) && profile.HasRoomFor(gift.rewards ?? new()));
}
