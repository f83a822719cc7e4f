using System.Globalization;
using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.Parts;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>Timed activities that the player takes part in.</summary>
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

    /// <summary>Called whenever the player enters the menus. Has the game fetch the results of battles that it doesn't know yet.</summary>
    [Route(MetagameHandler.GetNewPlayerScoreActivity)]
    public static NewPlayerScoreEvent GetNewPlayerScoreActivity(Player player, AccountServer server)
    {
        if (player.Account.EndedOn != null)
            player.AnnounceBattleEnd();
        else if (player.Account.HasToFetch)
            player.Push("game.newVersion", []);
        (player.Account.HasToFetch, player.Account.HomeSince) = (false, player.Now);
        var activity = server.Configuration.Values.activity?.newPlayerScoreActivity;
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
        if (!player.Promises.Collect(Promises.LevelGifts, target))
        {
            var gift = player.OpenLevelGifts.FirstOrDefault(open => open.Key == target).Gift
                ?? throw new Refusal("There is nothing to be had");
            if (!player.HasRoomFor(gift))
                throw new Refusal("He has no room for it");
            player.Account.ClaimedLevels.Add(target);
            player.Grant(gift);
        }
        return new() { rewards = player.Opened };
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
}
