/*
 * Serves missions, level gifts and VIP login points, mostly by calling the player and wrapping the
 * outcome in a record. Granting calls leave opened crates in player.Opened, which is read
 * afterwards for the response. Entering the menus also settles what battles left behind:
 * HasToFetch, which the battle routes set, is turned into a push message and cleared here.
 */
using System.Text.Json.Nodes;
using Duskroll.Core.Clocks;
using Duskroll.LocalServer.Accounts.Parts;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Daily missions, the legion's mission of the week, and the gifts for levels and VIP.</summary>
public static class CareerRoutes
{
    [Route(MetagameHandler.GetMissions)]
    public static Missions GetMissions(Player player, double tz = 0)
    {
        player.UseTimeZone(tz);
        // Without a clan mission an empty one is sent, so the field is never null.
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
        // The key is present only when this very request paid the mission, so a repeated claim can
        // be told from the first.
        if (isPaidNow)
            told["paidAt"] = Json.Write(player.Now);
        if (player.Opened.Count > 0)
            told["crates"] = Json.Write(player.Opened);
        return told;
    }

    /// <summary>Called whenever the player enters the menus. Has the game fetch the results of battles that it doesn't know yet.</summary>
    [Route(MetagameHandler.GetNewPlayerScoreActivity)]
    public static NewPlayerScoreEvent GetNewPlayerScoreActivity(Player player, AccountServer server)
    {
        // One message at most is sent: the end of a battle takes precedence over the plain request
        // to fetch. HasToFetch is cleared either way.
        if (player.Account.EndedOn != null)
            player.AnnounceBattleEnd();
        else if (player.Account.HasToFetch)
            player.Push("game.newVersion", []);
        (player.Account.HasToFetch, player.Account.HomeSince) = (false, player.Now);
        var activity = server.Configuration.Values.activity?.newPlayerScoreActivity;
        // A date that is missing stays null, and a comparison with null is false, so the activity
        // then counts as not enabled. Both ends are exclusive.
        var (start, end) = (ServerDate.Parse(activity?.startDate), ServerDate.Parse(activity?.endDate));
        return new()
        {
            enabled = start < player.Now && player.Now < end && !player.Account.HasNoLevelGifts,
            startDate = start ?? default,
            endDate = end ?? default,
            claimedRewards = player.Account.ClaimedLevels,
        };
    }

    [Route(MetagameHandler.ClaimNewPlayerScoreActivity)]
    public static ClanWarRewards ClaimNewPlayerScoreActivity(Player player, string target)
    {
        // A gift handed out through Promises needs neither the lookup nor the room check below,
        // and isn't added to ClaimedLevels here.
        if (!player.Promises.Collect(Promises.LevelGifts, target))
        {
            // A target that isn't open yields a default entry, whose Gift is null, and is refused.
            var gift = player.OpenLevelGifts.FirstOrDefault(open => open.Key == target).Gift
                ?? throw new Refusal("There is nothing to be had");
            // Checked before anything changes, so that a refused gift isn't marked as claimed and
            // can be asked for again.
            if (!player.HasRoomFor(gift))
                throw new Refusal("He has no room for it");
            player.Account.ClaimedLevels.Add(target);
            player.Grant(gift);
        }
        return new() { rewards = player.Opened };
    }

    /// <summary>The client adds the difference between the two, which is zero the second time.</summary>
    [Route(StoreHandler.AskForVipPointsLogin)]
    public static VipLoginPoints AskForVipPointsLogin(Player player, int tz = 0)
    {
        player.UseTimeZone(tz);
        // Has to be read before the points are added. With 120 points before and 130 after, the
        // client adds 10; a repeated request reads 130 twice and adds 0.
        var before = player.User.vipPoints;
        player.AddLoginPoints();
        return new()
        {
            oldVipPoints = before,
            newVipPoints = player.User.vipPoints,
            lastLoginDate = player.User.lastLoginDate ?? default,
            lastVipLoginDate = player.User.lastVipLoginDate ?? default,
            rewards = player.Opened.Count == 0 ? null : player.Opened,
        };
    }
}
