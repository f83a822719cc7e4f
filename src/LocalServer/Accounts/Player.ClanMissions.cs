using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The clan's mission of the week. Everybody's part stands in his own account; all of them together are the clan's progress.
public sealed partial class Player
{
    /// None without a clan.
    public ClanMissions? ClanMission => server.Clan == null ? null : Describe(WorkOf(LeagueWeekOf(Now)));

    /// What the members did this week.
    public Dictionary<UniqueId, int> ClanContributions =>
        server.Standings.OfClanWork(LeagueWeekOf(Now)).ToDictionary(member => member.PublicId, member => (int)member.Score);

    /// Pays for the clan's level, once a week. Who comes too late for it still gets that of the week before.
    public ClanMissions ClaimClanMission()
    {
        if (server.Clan == null)
            throw new Refusal("He has no clan");
        var weeks = Account.ClanWeeks.Where(work => work.Given > 0 && Now >= ClaimTimeOf(work.Week)).OrderByDescending(work => work.Week).ToList();
        var work = weeks.Find(work => !work.IsClaimed) ?? weeks.FirstOrDefault() ?? throw new Refusal("There is nothing to collect");
        if (!work.IsClaimed)
        {
            var mission = MissionOf(work.Week);
            User.hardCurrency += mission.GetReward(mission.GetLevel(ProgressOf(work.Week)));
            work.IsClaimed = true;
        }
        return Describe(work);
    }

    private ClanMissions Describe(Account.ClanWork work) => new()
    {
        mission = new() { missionId = MissionOf(work.Week).UniqueId, progress = ProgressOf(work.Week) },
        canClaim = work is { Given: > 0, IsClaimed: false } && Now >= ClaimTimeOf(work.Week),
        claimed = work.IsClaimed,
        ownContribution = work.Given,
        lastUpdate = MondayOf(work.Week),
    };

    private void CountForClan(MissionData.Deed deed, int times)
    {
        var week = LeagueWeekOf(Now);
        if (server.Clan != null && times > 0 && MissionOf(week).Counts == deed && Now < ClaimTimeOf(week))
            WorkOf(week).Given += times;
    }

    private int ProgressOf(int week) => (int)server.Standings.OfClanWork(week).Sum(member => member.Score);

    private ClanMissionData MissionOf(int week) => Data.ClanMissions[week % Data.ClanMissions.Count];

    private DateTime ClaimTimeOf(int week) => MondayOf(week).AddDays(MissionOf(week).BeginClaimIsoWeekday - 1);

    private Account.ClanWork WorkOf(int week)
    {
        var work = Account.ClanWeeks.Find(work => work.Week == week);
        if (work == null)
        {
            Account.ClanWeeks.Add(work = new() { Week = week });
            Account.ClanWeeks.RemoveAll(old => old.Week < week - 1);
        }
        return work;
    }
}
