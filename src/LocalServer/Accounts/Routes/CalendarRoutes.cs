using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The calendars of gifts.</summary>
public static class CalendarRoutes
{
    /// <summary>Shows the week, and takes a gift of it: today's, a missed day's, or one of the extra row.</summary>
    [Route(MetagameHandler.GetDailyCheckinResponse)]
    public static NewCheckInEvent GetDailyCheckinResponse(
        Player player, double tz = 0, bool claimTodayReward = false, int fillCheckinIndex = -1, int claimExtraIndex = -1)
    {
        player.UseTimeZone(tz);
        return claimExtraIndex >= 0 ? player.CheckIn.TakeExtra(claimExtraIndex)
            : fillCheckinIndex >= 0 ? player.CheckIn.Fill(fillCheckinIndex)
            : claimTodayReward ? player.CheckIn.TakeToday()
            : player.CheckIn.Show();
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
    public static XmasEvent GetXmasEvent(Player player) => player.Christmas.Show();

    [Route(StoreHandler.XmasEventCollectBigReward)]
    public static XmasEventBigReward XmasEventCollectBigReward(Player player) => player.Christmas.TakeBigReward();

    [Route(UserHandler.ClaimXmasEventChest)]
    public static ClanWarRewards ClaimXmasEventChest(Player player)
    {
        player.Christmas.OpenCrates();
        return new() { rewards = player.Opened };
    }

    private static ClanWarRewards TakeFullWeek(Player player, bool isExtra)
    {
        player.CheckIn.TakeFullWeek(isExtra);
        return new() { rewards = player.Opened };
    }
}
