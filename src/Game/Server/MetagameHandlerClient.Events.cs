using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;
using Duskroll.Tracking;

namespace Duskroll.Server;

/// <summary>Check-ins, timed activities and the military orders. Claims return the rewards; the caller adds them to the profile.</summary>
public sealed partial class MetagameHandlerClient
{
    /// <summary>Loads the weekly check-in calendar. The same request can claim today's reward, a missed day or one of the extra row; an
    /// index of -1 claims none.</summary>
    public NetworkCoroutineTask<NewCheckInEvent?> GetNewCheckInRewards(
        double timeZone, int fillCheckinIndex, bool claimTodayReward, bool isExtraReward) =>
        Ask<NewCheckInEvent>(
            MetagameHandler.GetDailyCheckinResponse,
            Hold.Nothing,
            ("tz", timeZone),
            ("claimTodayReward", claimTodayReward),
            ("fillCheckinIndex", isExtraReward ? -1 : fillCheckinIndex),
            ("claimExtraIndex", isExtraReward ? fillCheckinIndex : -1));

    public NetworkCoroutineTask<ClanWarRewards?> GetNewCheckInBigReward() =>
        Claim(MetagameHandler.GetDailyCheckinBigRewardResponse, Hold.Nothing);

    public NetworkCoroutineTask<ClanWarRewards?> GetNewCheckinExtraBigReward() =>
        Claim(MetagameHandler.GetDailyCheckinExtraBigRewardResponse, Hold.Nothing);

    [Unused]
    public NetworkCoroutineTask<CheckInEvent?> GetCheckInRewards(double timeZone) =>
        Ask<CheckInEvent>(StoreHandler.GetCheckInRewards, Hold.Nothing, ("tz", timeZone));

    [Unused]
    public NetworkCoroutineTask<ClanWarRewards?> ClaimCheckInRewards(bool isNew) =>
        Claim(UserHandler.ClaimCheckInRewardChest, Hold.Nothing, ("isNew", isNew));

    /// <summary>Sends which activities the player has seen. The callback runs after any answer, also a refusal.</summary>
    public NetworkCoroutineTask<bool> SyncActivityLogs(Action? callback)
    {
        var seen = (App.UserProfile!.ActivityLogs?.activityLogs ?? []).ToDictionary(entry => entry.Key, entry => entry.Value);
        return Ask(
            MetagameHandler.SetActivityLogs, Hold.Profile,
            () => CreateUserIdMessage(("activityLogs", seen)),
            _ => Answered(true),
            _ => Answered(false));

        bool Answered(bool accepted)
        {
            callback?.Invoke();
            return accepted;
        }
    }

    public NetworkCoroutineTask<ActivityLogs?> GetActivityLogs() =>
        Ask(MetagameHandler.GetActivityLogs, Hold.Nothing, () => CreateUserIdMessage(), static reply =>
        {
            if (!reply.ContainsKey("activityLogs"))
                return null;
            var logs = Json.Read<ActivityLogs>(reply);
            App.UserProfile!.ActivityLogs = logs;
            App.ActivityData.InitActivityLogs();
            return logs;
        });

    /// <summary>Claims the weekend's reward, with the amounts that it doubles.</summary>
    public NetworkCoroutineTask<ClanWarRewards?> ClaimResourcesActivity(int week, Email.Annex doubleRewards) =>
        Claim(MetagameHandler.ClaimResourcesActivity, Hold.Profile, ("week", week), ("doubleRewards", new Dictionary<string, int>
        {
            ["softCurrency"] = doubleRewards.softCurrency,
            ["score"] = doubleRewards.score,
            ["localTechTreePoints"] = doubleRewards.localTechTreePoints,
        }));

    /// <summary>Loads what the player has paid so far in the current top-up activity.</summary>
    public NetworkCoroutineTask<UserProfile?> GetAccumulativeActivity(bool logLevelChanged)
    {
        var former = App.ActivityData.GetAccumulativeActivityLevel();
        return Ask<UserProfile?>(StoreHandler.GetAccumulativeActivity, Hold.Profile, () => CreateUserIdMessage(), reply =>
        {
            var user = UserOf(reply);
            var profile = App.UserProfile!;
            profile.AccRecharge = user.accumulativeRecharge ?? [];
            profile.UpdateAvaiableAccRewards();
            profile.estimatedExpenseDollars = user.estimatedExpenseDollars;
            profile.maxSinglePayment = user.maxSinglePayment;
            Analytics.SendTotalRecharge();
            if (logLevelChanged && App.ActivityData.GetAccumulativeActivityLevel() is var level && level > former)
                Analytics.SendCumulativeRechargeLevel(level);
            return user;
        });
    }

    public NetworkCoroutineTask<ClanWarRewards?> ClaimAccumulativeActivityReward(string target) =>
        Claim(StoreHandler.ClaimAccumulativeActivityReward, Hold.Profile, ("target", target));

    public NetworkCoroutineTask<XmasEvent?> GetXmasEvent() => Ask<XmasEvent>(StoreHandler.GetXmasEvent, Hold.Nothing);

    public NetworkCoroutineTask<XmasEventBigReward?> CollectXmasBigReward() =>
        Ask<XmasEventBigReward>(StoreHandler.XmasEventCollectBigReward, Hold.Nothing);

    public NetworkCoroutineTask<ClanWarRewards?> ClaimXmasRewards() => Claim(UserHandler.ClaimXmasEventChest, Hold.Nothing);

    public NetworkCoroutineTask<MilitaryMerit?> GetMilitaryMerit(int category) =>
        AskForMerit(MetagameHandler.GetMilitaryMerit, category, merit =>
        {
            if (category == Activity.MilitaryMeritCategory_0)
                Analytics.TrackMilitaryReach(merit.totalScores);
        });

    /// <summary>Claims the rewards of a step: "base", "extra" or "all".</summary>
    public NetworkCoroutineTask<MilitaryMerit?> ClaimMilitaryMerit(int category, int target, string rewardType) =>
        AskForMerit(MetagameHandler.ClaimMilitaryMerit, category, null, ("target", target), ("rewardType", rewardType));

    /// <summary>Buys the score that is missing for a step.</summary>
    public NetworkCoroutineTask<MilitaryMerit?> ConvertMilitaryMerit(int category, int target) =>
        AskForMerit(MetagameHandler.ConvertMilitaryMerit, category, null, ("target", target));

    /// <summary>Reports points for the season's order. The server limits them to what the last battles can have brought.</summary>
    public NetworkCoroutineTask<MilitaryMerit?> UpadteMilitaryMerit(int category, int score) =>
        AskForMerit(MetagameHandler.UpadteMilitaryMerit, category, null, ("score", score));

    /// <summary>Updates the profile before the task ends.</summary>
    private NetworkCoroutineTask<MilitaryMerit?> AskForMerit(
        string route, int category, Action<MilitaryMerit>? stored, params (string Key, object? Value)[] body) =>
        Ask(route, Hold.Profile, () => CreateUserIdMessage([("category", category), .. body]), reply =>
        {
            if (Json.Read<MilitaryMerit>(reply["militaryMerit"]) is not { } merit)
                return null;
            App.UserProfile!.AllMilitaryMeritData[merit.category] = merit;
            stored?.Invoke(merit);
            return merit;
        });

    private NetworkCoroutineTask<ClanWarRewards?> Claim(string route, Hold hold, params (string Key, object? Value)[] body) =>
        Ask<ClanWarRewards>(route, hold, body);
}
