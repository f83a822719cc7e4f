/*
 * Runs a store whose goods are paid with points earned in daily missions. Show draws the day's
 * missions, Count advances them and credits points, and Buy spends the points. They share the book
 * in Account.Points, which belongs to the store run with the same start date: Show and Buy create
 * it through Require, while Count only uses one that exists.
 */
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>A store whose goods cost points, which its own missions pay.</summary>
public sealed class PointsStore(Player player) : PlayerPart(player)
{
    private const int StoreMissions = 3;
    private const int PointsOfMission = 10;

    /// <summary>The store's missions of today, and the player's points and purchases.</summary>
    public PointsStoreData Show()
    {
        var book = Require();
        // The first call of a day replaces the whole set, so unfinished progress is lost, while
        // points and purchases stay. No two missions drawn count the same deed, so one deed can't
        // advance both.
        if (book.Missions.lastUpdate.Date < Now.Date)
        {
            book.Missions = new()
            {
                lastUpdate = Now.Date,
                missions = Data.Missions.Where(mission => !mission.IsEvent && mission.IsFor(Player.Level.Level) && Player.CanDo(mission))
                    .DistinctBy(mission => mission.Counts)
                    .OrderBy(_ => Random.Shared.Next()).Take(StoreMissions)
                    .ToDictionary(
                        mission => mission.UniqueId.ToString(),
                        mission => new DailyMissions.DailyMission { missionId = mission.UniqueId, targetValue = mission.Goal }),
            };
        }
        return new()
        {
            storePoint = book.Points, lastUpdate = book.Missions.lastUpdate, claimedLog = book.Claimed,
            dailyMissions = book.Missions.missions,
        };
    }

    public void Buy(string id)
    {
        var book = Require();
        // A limit of 0 means no limit. With a limit of 2 and two purchases logged, the third is
        // refused before anything is charged.
        if (Running!.rewardStore?.GetValueOrDefault(id) is not { } goods
            || (goods.limit > 0 && book.Claimed.GetValueOrDefault(id) >= goods.limit) || book.Points < goods.point)
            throw new Refusal("He can't have it");
        book.Points -= goods.point;
        book.Claimed[id] = book.Claimed.GetValueOrDefault(id) + 1;
        Player.Grant(goods.rewards ?? new());
    }

    private Metagame.PointsStore? Running =>
        Config.activity?.pointsStore is { enable: true } store && Activity.IsActivityTime(store, Now)
            && Player.IsOpenFrom(store.unlockLevel) ? store : null;

    private Account.PointsBook Require()
    {
        // The start date identifies a run: when it changes, a new book replaces the old one with
        // its points and purchases.
        var start = (Running ?? throw new Refusal("The points store is closed")).startDate;
        return Account.Points is { } book && book.Start == start ? book : Account.Points = new() { Start = start };
    }

    /// <summary>Counts a deed. Finished missions pay at once.</summary>
    public void Count(MissionData.Deed deed, int times)
    {
        if (Account.Points is not { } book || Running?.startDate != book.Start)
            return;
        foreach (var mission in book.Missions.missions!.Values.Where(
            mission => !mission.rewardCollected && Data.Missions.Get(mission.missionId)?.Counts == deed))
        {
            // Progress stops at the goal: 4 of 5 plus 3 gives 5. The flag set below keeps later
            // deeds from paying again.
            mission.progress = Math.Min(mission.progress + times, mission.targetValue);
            if (mission.progress < mission.targetValue)
                continue;
            mission.rewardCollected = true;
            book.Points += PointsOfMission;
        }
    }
}
