using System.Text.Json.Nodes;
using Duskroll.Players.Records;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Daily missions, and the legion's mission of the week.</summary>
public static class CareerRoutes
{
    [Route(MetagameHandler.GetMissions)]
    public static Missions GetMissions(Player player, double tz = 0)
    {
        player.UseTimeZone(tz);
        return new() { dailyMissions = player.Missions, clanMission = player.ClanMission ?? new() };
    }

    [Route(MetagameHandler.GetFullClanMission)]
    public static FullClanMission GetFullClanMission(Player player) =>
        new() { clanMission = player.ClanMission ?? new(), contributions = player.ClanContributions };

    [Route(MetagameHandler.GetClanMissionContributions)]
    public static ClanContribution GetClanMissionContributions(Player player) => new() { contributions = player.ClanContributions };

    [Route(MetagameHandler.ClaimClanMissionReward)]
    public static ClanMissions ClaimClanMissionReward(Player player) => player.ClaimClanMission();

    /// <summary>Includes the crates of a VIP level that the mission's points have reached.</summary>
    [Route(MetagameHandler.ClaimDailyMissionReward)]
    public static JsonObject ClaimDailyMissionReward(Player player, UniqueId dmId)
    {
        var (set, isPaidNow) = player.ClaimMission(dmId);
        var told = (JsonObject)Json.Write(set)!;
        if (isPaidNow)
            told["paidAt"] = Json.Write(player.Now);
        if (player.Opened.Count > 0)
            told["crates"] = Json.Write(player.Opened);
        return told;
    }
}
