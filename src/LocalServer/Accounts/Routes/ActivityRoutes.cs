using System.Globalization;
using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.Parts;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>In which timed activities the player takes part.</summary>
public static class ActivityRoutes
{
    /// <summary>An activity can only run when its kind has a list, be it an empty one.</summary>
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

    /// <summary>Asked whenever he comes into the menus. Who hasn't fetched on his way there what became of his battles does it
    /// now.</summary>
    [Route(MetagameHandler.GetNewPlayerScoreActivity)]
    public static NewPlayerScoreEvent GetNewPlayerScoreActivity(Player player, AccountServer server)
    {
        if (player.Account.EndedOn != null)
            player.TellOfEnd();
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
        if (!player.Promises.Take(Promises.LevelGifts, target))
        {
            var gift = player.OpenLevelGifts.FirstOrDefault(open => open.Key == target).Gift
                ?? throw new Refusal("There is nothing to be had");
            player.Account.ClaimedLevels.Add(target);
            player.Grant(gift);
        }
        return new() { rewards = player.Opened };
    }

    /// <summary>What a weekend adds to a battle in which nobody was better.</summary>
    [Route(MetagameHandler.ClaimResourcesActivity)]
    public static ClanWarRewards ClaimResourcesActivity(Player player, Email.Annex doubleRewards)
    {
        player.ClaimWeekend(doubleRewards);
        return new() { rewards = player.Opened };
    }

    /// <summary>Whether he takes part in an activity is decided once, when it is first asked for. His game tells what it has decided; the
    /// same rules come to the same here, and whom to believe about his payments isn't the game's to say.</summary>
    [Route(MetagameHandler.SetActivityLogs)]
    public static void SetActivityLogs(Player player) => player.Activities.InitActivityLogs();
}
