using System.Globalization;
using Duskroll.Core.Languages;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.People;

namespace Duskroll.LocalServer.Accounts.Legions;

// Simulated players in the legions: they own most of them, answer applications, and apply themselves.
public sealed partial class LegionBook
{
    /// <summary>Weeks of war that the legions have behind them on a new server.</summary>
    private const int FormerWeeks = 11;

    /// <summary>Simulated players only apply to legions of players that are smaller than this.</summary>
    private const int SizeWithoutPlayers = 20;

    /// <summary>Share of simulated players who decline an invitation.</summary>
    private const double Loners = 0.33;

    private static readonly TimeSpan _firstVisit = TimeSpan.FromMinutes(20);
    private static readonly TimeSpan _visits = TimeSpan.FromHours(7);
    private static readonly TimeSpan _invitations = TimeSpan.FromDays(2);

    /// <summary>How long a simulated player takes to answer.</summary>
    private static readonly TimeSpan _thinking = TimeSpan.FromSeconds(90);

    /// <summary>Sends a player without a legion an invitation from a suitable one now and then.</summary>
    public void OfferLegion(Player player)
    {
        const int MaxOpen = 3;
        var (id, account) = (player.User.publicId, player.Account);
        if (player.Legion != null || player.Level.Level < Rules.MinLevelToJoinClan || account.NextInvitation > Now)
            return;
        account.NextInvitation = Now + _invitations;
        Change(null, draft =>
        {
            var legions = draft.All;
            if (legions.Count(legion => Has(legion.Invitations)) >= MaxOpen)
                return;
            var (ranks, own) = (player.Data.Ranks, player.Data.Ranks.IndexOf(player.Rank.UniqueId));
            var suited = legions.Where(legion => IsPerson(legion.Owner) && legion.Members.Count < Rules.MaxMembers
                && ranks.IndexOf(legion.MinimumRank) <= own
                && !Has(legion.Invitations) && !Has(legion.Applications) && FindCooldownEnd(legion, id) == null);
            if (suited.OrderByDescending(legion => ranks.IndexOf(legion.MinimumRank)).Take(5).Shuffle().FirstOrDefault() is { } host)
                draft.Edit(host).Invitations.Add(new(id, Now));
        });

        bool Has(List<Legion.Wish> wishes) => wishes.Exists(wish => wish.PublicId == id);
    }

    /// <summary>Creates the legions of simulated players, also again when one was lost.</summary>
    private void CreateLegions()
    {
        var missing = _plan.Legions.Where(plan => Ranked().TrueForAll(legion => legion.Name != plan.Name)).ToList();
        if (missing.Count == 0)
            return;
        var (isNew, week) = (_legions.IsEmpty, Player.LeagueWeekOf(Now) - FormerWeeks);
        Change(null, draft =>
        {
            foreach (var plan in missing)
            {
                var people = _server.People.All.Where(person => person.HomeLegion == plan && draft.Of(person.PublicId) == null);
                CreateLegion(draft, plan, people, LegionWar.StartOf(week));
            }
            if (isNew)
                draft.Week = week;
        });
    }

    private Legion CreateLegion(Draft draft, PeoplePlan.Legion plan, IEnumerable<Person> people, DateTime since)
    {
        var data = _server.Data;
        var members = people.OrderByDescending(person => _server.People.ScoreOf(person, Now)).ToList();
        var league = data.Leagues.ToList().FindIndex(league => league.Name == plan.League);
        return draft.Add(new()
        {
            Id = UniqueId.GenerateName(UniqueId.NamespaceOID, $"legion {plan.Name}"),
            Name = plan.Name,
            Description = plan.Description[LocalizationData.DefaultBaseLanguage],
            Type = plan.Type,
            MinimumRank = data.Ranks.First(rank => rank.Name == plan.MinimumRank).UniqueId,
            Colours = data.ClanBadgeBackgrounds.First(colours => colours.Name == plan.Colours).UniqueId,
            Sign = data.ClanBadgePatterns.First(sign => sign.Name == plan.Sign).UniqueId,
            Medals = FirstMedals + (200 * Math.Max(0, league)),
            Members =
            [
                .. members.Select(
                    (person, i) => new Legion.Member { PublicId = person.PublicId, Level = LevelAt(i, members.Count), Since = since }),
            ],
        });
    }

    /// <summary>Level of a simulated member by his place: one owner, two officers, four below them, and so on.</summary>
    private static int LevelAt(int place, int count) => place switch
    {
        0 => ClanData.OwnerLevel,
        < 3 => 4,
        < 7 => 3,
        _ => place < count / 2 ? 2 : ClanData.LowestLevel,
    };

    /// <summary>Creates an opponent for a legion of players when none is left, from simulated players without a legion. It stays
    /// afterwards.</summary>
    private Legion? CreateOpponent(Draft draft, Legion against)
    {
        if (_plan.Reserves.FirstOrDefault(plan => !draft.All.Exists(legion => legion.Name == plan.Name)) is not { } plan)
            return null;
        var own = against.Members.Average(member => (double)(_server.FindUser(member.PublicId)?.totalScore ?? 0));
        var people = _server.People.All.Where(person => draft.Of(person.PublicId) == null)
            .OrderBy(person => Math.Abs(_server.People.ScoreOf(person, Now) - own)).Take(plan.Members);
        var legion = CreateLegion(draft, plan, people, against.Members.Min(static member => member.Since));
        legion.Medals = against.Medals;
        return legion;
    }

    private void SimulatePeople(Draft draft)
    {
        foreach (var known in draft.All.Where(IsWaiting))
        {
            var legion = draft.Edit(known);
            if (legion.Members.Find(
                member => member.Level >= Rules.MinLevelToAcceptApplication && IsPerson(member.PublicId)) is { } officer)
            {
                foreach (var wish in legion.Applications.Where(IsThoughtOver).ToList())
                    Answer(draft, legion, wish.PublicId, legion.Members.Count < Rules.MaxMembers, officer.PublicId);
            }
            foreach (var wish in legion.Invitations.Where(wish => IsPerson(wish.PublicId) && IsThoughtOver(wish)).ToList())
            {
                if (draft.Of(wish.PublicId) == null && legion.Members.Count < Rules.MaxMembers && Random.Shared.NextDouble() > Loners)
                    Join(draft, legion, wish.PublicId);
                else
                    legion.Invitations.Remove(wish);
            }
            if (WantsApplicant(legion))
                SendApplicant(draft, legion);
        }
    }

    /// <summary>Has a suitable simulated player apply to a legion of players, unless it is closed.</summary>
    private void SendApplicant(Draft draft, Legion legion)
    {
        // One at a time, however long ago the last one came.
        legion.NextVisitor = Now + _visits;
        var (type, rank) = (Rules.GetType(legion.Type), _server.Data.Ranks.Get(legion.MinimumRank)?.ScoreNeeded ?? 0);
        if (!type.allowApplication)
            return;
        var owner = _server.FindUser(legion.Owner)?.totalScore ?? 0;
        var visitor = _server.People.All.Where(
            person => draft.Of(person.PublicId) == null && _server.People.ScoreOf(person, Now) >= rank
                && !legion.Applications.Exists(wish => wish.PublicId == person.PublicId))
            .OrderBy(person => Math.Abs(_server.People.ScoreOf(person, Now) - owner)).Take(40).Shuffle().FirstOrDefault();
        if (visitor == null)
            return;
        if (type.autoJoin)
        {
            Join(draft, legion, visitor.PublicId);
            return;
        }
        legion.Applications.Add(new(visitor.PublicId, Now));
        draft.AddNews(legion, LegionNews.Kind.Applied, visitor.PublicId);
    }

    /// <summary>In a legion with a simulated owner, promotes the player with the most kills in the war.</summary>
    private void PromoteBest(Draft draft, Legion legion, LegionWar war)
    {
        if (!IsPerson(legion.Owner) || !HasPlayers(legion))
            return;
        var kills = KillsOf(war, legion.Id, war.End);
        if (legion.Members.Where(member => member.Level < ClanData.HighestMemberLevel && !IsPerson(member.PublicId)
            && kills.GetValueOrDefault(member.PublicId) > 0).MaxBy(member => kills[member.PublicId]) is not { } best)
            return;
        best.Level++;
        draft.AddNews(legion, LegionNews.Kind.Promoted, best.PublicId, legion.Owner);
    }

    private bool IsThoughtOver(Legion.Wish wish) => wish.Time + _thinking <= Now;

    /// <summary>Whether simulated players have something to do here.</summary>
    private bool IsWaiting(Legion legion) => legion.Applications.Exists(IsThoughtOver)
        || legion.Invitations.Exists(wish => IsPerson(wish.PublicId) && IsThoughtOver(wish)) || WantsApplicant(legion);

    private bool WantsApplicant(Legion legion) =>
        legion.NextVisitor <= Now && legion.Members.Count + legion.Applications.Count < SizeWithoutPlayers && !IsPerson(legion.Owner);

    /// <summary>Time of the next change that needs no request: a war's start or end, or a decision of a simulated player.</summary>
    private DateTime FindDue()
    {
        var due = LegionWar.StartOf(_week + 1);
        foreach (var war in _wars.Where(static war => !war.IsOver))
            due = Earlier(due, Earlier(war.End, NextSimulatedClash(war)));
        foreach (var legion in _legions.Values)
        {
            foreach (var wish in legion.Applications.Concat(legion.Invitations.Where(wish => IsPerson(wish.PublicId)))
                .Where(wish => !IsThoughtOver(wish)))
                due = Earlier(due, wish.Time + _thinking);
            if (!IsPerson(legion.Owner) && legion.Members.Count + legion.Applications.Count < SizeWithoutPlayers)
                due = Earlier(due, legion.NextVisitor);
        }
        return due;

        static DateTime Earlier(DateTime one, DateTime other) => one < other ? one : other;
    }
}
