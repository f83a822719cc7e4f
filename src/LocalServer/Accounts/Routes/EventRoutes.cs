using System.Text.Json.Nodes;
using Duskroll.Core.Clocks;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Timed activities that the player takes part in, calendars with daily gifts, and the military orders.</summary>
public static class EventRoutes
{
    /// <summary>Each kind needs a list, even an empty one, or its activities can't run.</summary>
    [Route(MetagameHandler.GetActivityLogs)]
    public static ActivityLogs GetActivityLogs(Player player)
    {
        var logs = player.Account.ActivityLogs;
        var known = logs.activityLogs ??= [];
        foreach (var kind in Enum.GetNames<ActivityLogType>())
            known.TryAdd(kind, []);
        player.Activities.InitActivityLogs();
        return logs;
    }

    /// <summary>Weekend bonus for the best of a battle.</summary>
    [Route(MetagameHandler.ClaimResourcesActivity)]
    public static ClanWarRewards ClaimResourcesActivity(Player player, Email.Annex doubleRewards)
    {
        player.ClaimWeekend(doubleRewards);
        // The game shows the bonus without waiting for the response.
        player.Granted.Clear();
        return new() { rewards = player.Opened };
    }

    /// <summary>Participation is decided once, when it is first asked for. The game sends its own decision, which is ignored: the same
    /// rules give the same result here, and the game isn't trusted about payments.</summary>
    [Route(MetagameHandler.SetActivityLogs)]
    public static void SetActivityLogs(Player player) => player.Activities.InitActivityLogs();

    /// <summary>Payments so far, and the crates that were opened for them. The client asks right after a purchase with real
    /// money.</summary>
    [Route(StoreHandler.GetAccumulativeActivity)]
    public static JsonObject GetAccumulativeActivity(Player player) => new()
    {
        ["user"] = new JsonObject
        {
            ["accumulativeRecharge"] = Json.Write(player.User.accumulativeRecharge ?? []),
            ["estimatedExpenseDollars"] = player.User.estimatedExpenseDollars ?? "0",
            ["maxSinglePayment"] = player.User.maxSinglePayment ?? "0",
            ["heldCrates"] = player.User.heldCrates,
            ["paidCrates"] = Json.Write(player.Account.PaidCrates),
        },
    };

    [Route(StoreHandler.ClaimAccumulativeActivityReward)]
    public static ClanWarRewards ClaimAccumulativeActivityReward(Player player, string target)
    {
        player.ClaimRechargeReward(target);
        return new() { rewards = player.Opened };
    }

    /// <summary>Returns the week, and grants a gift: today's, a missed day's, or one of the extra row.</summary>
    [Route(MetagameHandler.GetDailyCheckinResponse)]
    public static NewCheckInEvent GetDailyCheckinResponse(
        Player player, double tz = 0, bool claimTodayReward = false, int fillCheckinIndex = -1, int claimExtraIndex = -1)
    {
        player.UseTimeZone(tz);
        return claimExtraIndex >= 0 ? player.CheckIn.CollectExtra(claimExtraIndex)
            : fillCheckinIndex >= 0 ? player.CheckIn.BuyMissedDay(fillCheckinIndex)
            : claimTodayReward ? player.CheckIn.CollectToday()
            : player.CheckIn.Show();
    }

    [Route(MetagameHandler.GetDailyCheckinBigRewardResponse)]
    public static ClanWarRewards GetDailyCheckinBigRewardResponse(Player player) => CollectFullWeek(player, isExtra: false);

    [Route(MetagameHandler.GetDailyCheckinExtraBigRewardResponse)]
    public static ClanWarRewards GetDailyCheckinExtraBigRewardResponse(Player player) => CollectFullWeek(player, isExtra: true);

    /// <summary>The former calendar, which is switched off.</summary>
    [Route(StoreHandler.GetCheckInRewards)]
    public static CheckInEvent GetCheckInRewards(Player player) => new() { rewards = [] };

    [Route(UserHandler.ClaimCheckInRewardChest)]
    public static void ClaimCheckInRewardChest(Player player) => throw new Refusal("No crate waits for him");

    [Route(StoreHandler.GetXmasEvent)]
    public static XmasEvent GetXmasEvent(Player player) => player.Christmas.Show();

    [Route(StoreHandler.XmasEventCollectBigReward)]
    public static XmasEventBigReward XmasEventCollectBigReward(Player player) => player.Christmas.CollectBigReward();

    [Route(UserHandler.ClaimXmasEventChest)]
    public static ClanWarRewards ClaimXmasEventChest(Player player)
    {
        player.Christmas.OpenCrates();
        return new() { rewards = player.Opened };
    }

    [Route(MetagameHandler.GetMilitaryMerit)]
    public static JsonObject GetMilitaryMerit(Player player, int category) => Answer(player, player.MilitaryOrders.Find(category));

    [Route(MetagameHandler.ClaimMilitaryMerit)]
    public static JsonObject ClaimMilitaryMerit(Player player, int category, int target, string rewardType) =>
        Answer(player, player.MilitaryOrders.Claim(category, target, rewardType));

    [Route(MetagameHandler.ConvertMilitaryMerit)]
    public static JsonObject ConvertMilitaryMerit(Player player, int category, int target) =>
        Answer(player, player.MilitaryOrders.BuyPoints(category, target));

    [Route(MetagameHandler.UpadteMilitaryMerit)]
    public static JsonObject UpdateMilitaryMerit(Player player, int category, int score) =>
        category == Activity.MilitaryMeritCategory_1
            ? Answer(player, player.MilitaryOrders.AddSeasonScore(score))
            : throw new Refusal("Only battles move this order");

    /// <summary>Leaves the key out without an order. Includes the crates that were opened during this request.</summary>
    private static JsonObject Answer(Player player, MilitaryMerit? merit)
    {
        if (merit == null)
            return [];
        var told = Json.Write(merit)!;
        if (player.Opened.Count > 0)
            told["chestRewards"] = Json.Write(new ClanWarRewards { rewards = player.Opened });
        return new() { ["militaryMerit"] = told };
    }

    private static ClanWarRewards CollectFullWeek(Player player, bool isExtra)
    {
        player.CheckIn.CollectFullWeek(isExtra);
        return new() { rewards = player.Opened };
    }
}
