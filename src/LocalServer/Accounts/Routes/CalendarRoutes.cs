using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The calendars of gifts.</summary>
public static class CalendarRoutes
{
    /// <summary>Shows the week, and takes a gift of it: today's, a missed day's, or one of the extra row.</summary>
    [Route(MetagameHandler.GetDailyCheckinResponse)]
    public static NewCheckInEvent GetDailyCheckinResponse(Player player, double tz =
        0, bool claimTodayReward = false, int fillCheckinIndex = -1, int claimExtraIndex = -1)
    {
        player.UseTimeZone(tz);
        return claimExtraIndex >= 0 ? player.TakeExtraDay(claimExtraIndex)
            : fillCheckinIndex >= 0 ? player.FillCheckIn(fillCheckinIndex)
            : claimTodayReward ? player.CheckIn()
            : player.ShowCheckIn();
    }

    [Route(MetagameHandler.GetDailyCheckinBigRewardResponse)]
    public static ClanWarRewards GetDailyCheckinBigRewardResponse(Player player) => TakeFullWeek(player, isExtra: false);

    [Route(MetagameHandler.GetDailyCheckinExtraBigRewardResponse)]
    public static ClanWarRewards GetDailyCheckinExtraBigRewardResponse(Player player) => TakeFullWeek(player, isExtra: true);

    /// <summary>The calendar before this one. It is off.</summary>
    [Route(StoreHandler.GetCheckInRewards)]
    public static CheckInEvent GetCheckInRewards(Player player) => new() { rewards = [] };

    [Route(UserHandler.ClaimCheckInRewardChest)]
    public static void ClaimCheckInRewardChest(Player player) => throw new Refusal("No crate waits for him");

    [Route(StoreHandler.GetXmasEvent)]
    public static XmasEvent GetXmasEvent(Player player) => player.ShowChristmas();

    [Route(StoreHandler.XmasEventCollectBigReward)]
    public static XmasEventBigReward XmasEventCollectBigReward(Player player) => player.TakeBigChristmasReward();

    [Route(UserHandler.ClaimXmasEventChest)]
    public static ClanWarRewards ClaimXmasEventChest(Player player)
    {
        player.OpenChristmasCrates();
        return new() { rewards = player.Opened };
    }

    private static ClanWarRewards TakeFullWeek(Player player, bool isExtra)
    {
        player.TakeFullWeek(isExtra);
        return new() { rewards = player.Opened };
    }
}
