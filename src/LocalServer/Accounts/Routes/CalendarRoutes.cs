/*
 * Hands out calendar gifts by passing requests on to the player's CheckIn or Christmas object,
 * where the decisions are made. The routes that open crates make that call first and then answer
 * with player.Opened, the crates opened during this request, so the two steps can't be swapped.
 * The former calendar still answers, but has nothing to give.
 */
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Calendars with daily gifts.</summary>
public static class CalendarRoutes
{
    /// <summary>Returns the week, and grants a gift: today's, a missed day's, or one of the extra row.</summary>
    [Route(MetagameHandler.GetDailyCheckinResponse)]
    public static NewCheckInEvent GetDailyCheckinResponse(
        Player player, double tz = 0, bool claimTodayReward = false, int fillCheckinIndex = -1, int claimExtraIndex = -1)
    {
        player.UseTimeZone(tz);
        // The first argument that is set wins: claimExtraIndex 2 with fillCheckinIndex 3 collects
        // extra gift 2 and buys no day. Index 0 is a real choice, hence -1 for "not asked". With
        // no argument set, the week is only shown.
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

    /// <summary>
    /// Refuses in every case, in keeping with the empty reward list of the former calendar.
    /// </summary>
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

    private static ClanWarRewards CollectFullWeek(Player player, bool isExtra)
    {
        player.CheckIn.CollectFullWeek(isExtra);
        return new() { rewards = player.Opened };
    }
}
