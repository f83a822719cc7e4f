/*
 * Hands out the daily missions and the legion's mission with its contributions, and passes claims
 * on to the player, who checks and pays them. Without a legion's mission the answers hold an empty
 * one instead of null.
 */
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// What is to be done today, and with the clan this week.
public static class MissionRoutes
{
    [Route(MetagameHandler.GetMissions)]
    public static Missions GetMissions(Player player, double tz = 0)
    {
        // Comes before the missions are read, so that they are those of the player's own day. A
        // client that sends no zone is treated as being at 0.
        player.UseTimeZone(tz);
        return new() { dailyMissions = player.Missions, clanMission = player.ClanMission ?? new() };
    }

    [Route(MetagameHandler.GetFullClanMission)]
    public static FullClanMission GetFullClanMission(Player player) => new() { clanMission = player.ClanMission ?? new(), contributions = player.ClanContributions };

    [Route(MetagameHandler.GetClanMissionContributions)]
    public static ClanContribution GetClanMissionContributions(Player player) => new() { contributions = player.ClanContributions };

    [Route(MetagameHandler.ClaimClanMissionReward)]
    public static ClanMissions ClaimClanMissionReward(Player player) => player.ClaimClanMission();

    [Route(MetagameHandler.ClaimDailyMissionReward)]
    public static DailyMissions ClaimDailyMissionReward(Player player, UniqueId dmId) => player.ClaimMission(dmId);
}
