using Duskroll.Career;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;

namespace Duskroll.LocalServer.Accounts;

// Work for the legion: its mission of the week, and its war. Each account keeps its player's part; their sum is the legion's.
public sealed partial class Player
{
    public Legion? Legion => server.Legions.Of(User.publicId);

    /// <summary>Rate-limits actions that notify the whole legion, and squads, which do so most, more strictly.</summary>
    public void CallLegion(bool isIntoSquad = false)
    {
        if ((isIntoSquad ? server.SquadCalls : server.LegionCalls).Take(User.publicId) is var wait && wait > TimeSpan.Zero)
            throw LegionBook.Refuse(HandlerErrorCode.ClanCooldown, "He calls his legion too often", Now + wait);
    }

    /// <summary>Null without a legion.</summary>
    public ClanMissions? ClanMission => Legion == null ? null : Describe(WorkOf(LeagueWeekOf(Now)));

    /// <summary>Contributions of all members in this week.</summary>
    public Dictionary<UniqueId, int> ClanContributions =>
        Legion is { } legion ? server.Legions.WorkOf(legion.Id, LeagueWeekOf(Now)) : [];

    /// <summary>Pays the mission's reward, once a week. The one of the week before can still be claimed.</summary>
    public ClanMissions ClaimClanMission()
    {
        if (Legion is not { } legion)
            throw new Refusal("He has no legion");
        var weeks = Account.ClanWeeks.Where(work => work is { Given: > 0, IsSent: false } && work.Legion == legion.Id && IsPaid(work.Week))
            .OrderByDescending(work => work.Week).ToList();
        var work = weeks.Find(work => !work.IsClaimed) ?? weeks.FirstOrDefault() ?? throw new Refusal("There is nothing to collect");
        if (!work.IsClaimed)
        {
            // The game adds the whole reward, though a part was paid before.
            HasUnaskedGains |= work.Paid > 0;
            Grant(new Email.Annex { hardCurrency = CollectReward(work) });
            work.IsClaimed = true;
        }
        return Describe(work);
    }

    /// <summary>Returns the part of the reward that isn't paid yet. A week repeats when the calendar goes back, and then pays only the
    /// difference.</summary>
    private int CollectReward(Account.ClanWork work)
    {
        var due = Math.Max(0, RewardOf(work) - work.Paid);
        work.Paid += due;
        return due;
    }

    /// <summary>Reopens this week's mission and later ones after the calendar went back.</summary>
    internal void ReopenClanMissions()
    {
        foreach (var work in Account.ClanWeeks.Where(work => work.Paid > 0 && work.Week >= LeagueWeekOf(Now)))
            (work.IsClaimed, work.IsSent) = (false, false);
    }

    /// <summary>Mails rewards of former weeks that weren't claimed, whatever legion the player is in now. Runs when his game fetches the
    /// profile: until then it may still claim them.</summary>
    private void SendFormerClanMissions()
    {
        foreach (var work in Account.ClanWeeks.Where(work => work is { Given: > 0, IsClaimed: false } && work.Week < LeagueWeekOf(Now)))
        {
            if (CollectReward(work) is > 0 and var gold)
                Mailer.SendReward(this, "letters.legion-mission", new() { hardCurrency = gold });
            (work.IsClaimed, work.IsSent) = (true, true);
        }
    }

    /// <summary>Mails the crates of a war that can't be claimed any more, because the next one is over or the player has no
    /// legion.</summary>
    private void SendFormerSpoils()
    {
        var week = LeagueWeekOf(Now);
        foreach (var work in Account.ClanWeeks.Where(
            work => work is { Kills: > 0, IsWarClaimed: false } && work.Week < (Legion == null ? week : week - 1)))
        {
            work.IsWarClaimed = true;
            var crates = server.Legions.SpoilsOf(work);
            if (crates.Count == 0)
                continue;
            // The bonus of the legion's place isn't part of the crates.
            var (bonus, contents) = (server.Legions.BonusOf(work.Legion), crates.ConvertAll(id => Data.Chests[id]));
            Mailer.SendReward(this, "letters.legion-war", new()
            {
                chests = crates,
                softCurrency = (int)(contents.Sum(static crate => crate.SoftReward.Middle) * bonus),
                hardCurrency = (int)(contents.Sum(static crate => crate.HardReward.Middle) * bonus),
            });
        }
    }

    /// <summary>Opens the crates of the last war. The higher the legion stands, the more is in them.</summary>
    public ClanWarRewards ClaimClanWar()
    {
        var (work, crates) = server.Legions.RewardsOf(this) ?? throw new Refusal("There is nothing to collect");
        work.IsWarClaimed = true;
        var bonus = server.Legions.BonusOf(work.Legion);
        return new()
        {
            rewards = crates.ConvertAll(id =>
            {
                var contents = Open(Data.Chests[id]);
                var (silver, gold) = ((int)(contents.softCurrency * bonus), (int)(contents.hardCurrency * bonus));
                (contents.softCurrency, contents.hardCurrency) = (contents.softCurrency + silver, contents.hardCurrency + gold);
                (User.softCurrency, User.hardCurrency) = (User.softCurrency + silver, User.hardCurrency + gold);
                return contents;
            }),
        };
    }

    private ClanMissions Describe(Account.ClanWork work) => new()
    {
        mission = new() { missionId = server.Legions.MissionOf(work.Week).UniqueId, progress = ProgressOf(work) },
        canClaim = work is { Given: > 0, IsClaimed: false } && IsPaid(work.Week) && (work.Paid == 0 || RewardOf(work) > work.Paid),
        claimed = work.IsClaimed,
        ownContribution = work.Given,
        lastUpdate = MondayOf(work.Week),
    };

    private void CountForClan(MissionData.Deed deed, int times)
    {
        var week = LeagueWeekOf(Now);
        if (times <= 0 || server.Legions.MissionOf(week).Counts != deed || IsPaid(week) || Legion is not { } legion)
            return;
        if (!ClanMissionData.IsContributor(legion.Id, User.clanIdContributingTo, User.lastClanMissionContributionDate, Now))
            return;
        (User.clanIdContributingTo, User.lastClanMissionContributionDate) = (legion.Id, Now);
        WorkOf(week).Given += times;
    }

    public void CountForWar(int kills)
    {
        if (kills > 0 && server.Legions.FoughtBy(User.publicId) is { } war)
            WorkOf(war.Week).Kills += kills;
    }

    /// <summary>True when the time for contributing to a week's mission is over.</summary>
    private bool IsPaid(int week) => Now >= server.Legions.ClaimTimeOf(week);

    private int RewardOf(Account.ClanWork work)
    {
        var mission = server.Legions.MissionOf(work.Week);
        return mission.GetReward(mission.GetLevel(ProgressOf(work)));
    }

    /// <summary>The legion's progress. The player's own part isn't saved yet, so it is taken from here.</summary>
    private int ProgressOf(Account.ClanWork work)
    {
        if (work.Week < LeagueWeekOf(Now) && server.Legions.Find(work.Legion)?.Missions.TryGetValue(work.Week, out var reached) == true)
            return reached;
        var parts = server.Legions.WorkOf(work.Legion, work.Week);
        parts[User.publicId] = work.Given;
        return parts.Values.Sum();
    }

    /// <summary>The player's work for his current legion.</summary>
    private Account.ClanWork WorkOf(int week)
    {
        var legion = Legion?.Id ?? default;
        var work = Account.ClanWeeks.Find(work => work.Week == week && work.Legion == legion);
        if (work == null)
        {
            Account.ClanWeeks.Add(work = new() { Week = week, Legion = legion });
            Account.ClanWeeks.RemoveAll(
                old => old.Week < week - 1 && (old.Given == 0 || old.IsClaimed) && (old.Kills == 0 || old.IsWarClaimed));
        }
        return work;
    }
}
