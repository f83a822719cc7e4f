using System.Globalization;
using Duskroll.Core.Languages;
using Duskroll.LocalServer.Accounts.People;

namespace Duskroll.LocalServer.Accounts.Legions;

// What those do in the legions who have no account: they founded most of them, they answer, and they look for one themselves.
public sealed partial class LegionBook
{
    /// <summary>So many weeks of war lie behind the legions when a server begins.</summary>
    private const int FormerWeeks = 11;

    /// <summary>A legion that nobody else joins is no larger than that.</summary>
    private const int SizeWithoutPlayers = 20;

    /// <summary>Every third whom one invites would rather stay alone.</summary>
    private const double Loners = 0.33;

    private static readonly TimeSpan _firstVisit = TimeSpan.FromMinutes(20);
    private static readonly TimeSpan _visits = TimeSpan.FromHours(7);
    private static readonly TimeSpan _invitations = TimeSpan.FromDays(2);

    /// <summary>How long somebody thinks about an answer.</summary>
    private static readonly TimeSpan _thinking = TimeSpan.FromSeconds(90);

    /// <summary>A player without a legion hears now and then from one that would suit him.</summary>
    public void Court(Player player)
    {
        const int MostOpen = 3;
        var (id, account) = (player.User.publicId, player.Account);
        if (player.Legion != null || player.Level.Level < Rules.MinLevelToJoinClan || account.NextInvitation > Now)
            return;
        account.NextInvitation = Now + _invitations;
        Change(null, draft =>
        {
            var legions = draft.All;
            if (legions.Count(legion => Has(legion.Invitations)) >= MostOpen)
                return;
            var (ranks, own) = (player.Data.Ranks, player.Data.Ranks.IndexOf(player.Rank.UniqueId));
            var suited = legions.Where(legion => IsPerson(legion.Owner) && legion.Members.Count < Rules.MaxMembers
                && ranks.IndexOf(legion.MinimumRank) <= own
                && !Has(legion.Invitations) && !Has(legion.Applications) && !Has(legion.Banned));
            if (suited.OrderByDescending(legion => ranks.IndexOf(legion.MinimumRank)).Take(5).Shuffle().FirstOrDefault() is { } host)
                draft.Edit(host).Invitations.Add(new(id, Now));
        });

        bool Has(List<Legion.Wish> wishes) => wishes.Exists(wish => wish.PublicId == id);
    }

    /// <summary>The legions that live here from the first day. One that was lost gathers anew.</summary>
    private void Settle()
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
                Settle(draft, plan, people, LegionWar.StartOf(week));
            }
            if (isNew)
                draft.Week = week;
        });
    }

    private Legion Settle(Draft draft, PeoplePlan.Legion plan, IEnumerable<Person> people, DateTime since)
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

    /// <summary>One owner, two officers, four below them, and then a third who have been there for a while.</summary>
    private static int LevelAt(int place, int count) => place switch
    {
        0 => Legion.OwnerLevel,
        < 3 => 4,
        < 7 => 3,
        _ => place < count / 2 ? 2 : Legion.LowestLevel,
    };

    /// <summary>When a legion of players has no enemy left, some of those who stay alone gather to be one, and stay together.</summary>
    private Legion? Muster(Draft draft, Legion against)
    {
        if (_plan.Reserves.FirstOrDefault(plan => !draft.All.Exists(legion => legion.Name == plan.Name)) is not { } plan)
            return null;
        var own = against.Members.Average(member => (double)(_server.FindUser(member.PublicId)?.totalScore ?? 0));
        var people = _server.People.All.Where(person => draft.Of(person.PublicId) == null)
            .OrderBy(person => Math.Abs(_server.People.ScoreOf(person, Now) - own)).Take(plan.Members);
        var legion = Settle(draft, plan, people, against.Members.Min(static member => member.Since));
        legion.Medals = against.Medals;
        return legion;
    }

    private void LetPeopleAct(Draft draft)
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
            if (IsVisited(legion))
                Visit(draft, legion);
        }
    }

    /// <summary>Somebody who fits knocks at a legion of players. Where nobody may come, nobody does.</summary>
    private void Visit(Draft draft, Legion legion)
    {
        // However long nobody looked, they come one by one.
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
        draft.Tell(legion, LegionNews.Kind.Applied, visitor.PublicId);
    }

    /// <summary>Where people lead, the player who did most in a war rises, until he may lead with them.</summary>
    private void Honour(Draft draft, Legion legion, LegionWar war)
    {
        if (!IsPerson(legion.Owner) || !HasPlayers(legion))
            return;
        var kills = KillsOf(war, legion.Id, war.End);
        if (legion.Members.Where(member => member.Level < Legion.HighestLevel && !IsPerson(member.PublicId)
            && kills.GetValueOrDefault(member.PublicId) > 0).MaxBy(member => kills[member.PublicId]) is not { } best)
            return;
        best.Level++;
        draft.Tell(legion, LegionNews.Kind.Promoted, best.PublicId, legion.Owner);
    }

    private bool IsThoughtOver(Legion.Wish wish) => wish.Time + _thinking <= Now;

    /// <summary>Applications of people wait for the players who lead the legion.</summary>
    private bool IsWaiting(Legion legion) => legion.Applications.Exists(IsThoughtOver)
        || legion.Invitations.Exists(wish => IsPerson(wish.PublicId) && IsThoughtOver(wish)) || IsVisited(legion);

    private bool IsVisited(Legion legion) =>
        legion.NextVisitor <= Now && legion.Members.Count + legion.Applications.Count < SizeWithoutPlayers && !IsPerson(legion.Owner);

    /// <summary>When something happens next by itself.</summary>
    private DateTime FindDue()
    {
        var due = LegionWar.StartOf(_week + 1);
        foreach (var war in _wars.Where(static war => !war.IsOver))
            due = Earlier(due, war.End);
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
