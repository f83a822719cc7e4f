using Duskroll.Battle.Net;
using Duskroll.Career;
using Duskroll.Core.Chance;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.People;

/// <summary>All simulated players. They fill leagues, battles and legions, because a server has few real players. They are the same on
/// every server, so that players recognise them.</summary>
public sealed class Population
{
    private const int PeopleOfLeague = 150;
    private const int MaxNameLength = 15;

    /// <summary>Simulated players for one battle: enough for all free seats, and for replacements.</summary>
    private const int BattleGuests = 16;

    private readonly GameData _data;
    private readonly DateTime _firstDay;
    private readonly Dictionary<UniqueId, Person> _byId;
    private readonly Dictionary<LeagueData, Person[]> _leagues;

    /// <summary>Creates the simulated players. They earn scores from <paramref name="firstDay"/> on, and begin with a history.</summary>
    public Population(GameData data, PeoplePlan plan, DateTime firstDay)
    {
        (_data, _firstDay) = (data, firstDay);
        _leagues = data.Leagues.Select((league, i) => (league, i)).ToDictionary(
            entry => entry.league,
            entry => Enumerable.Range(0, PeopleOfLeague)
                .Select(place => new Person(data, entry.league, place, (entry.i * PeopleOfLeague) + place)).ToArray());
        All = [.. data.Leagues.SelectMany(league => _leagues[league])];
        foreach (var (before, person) in All.OrderByDescending(static person => person.UsualScore).Index())
            person.UsualPlace = before + 1;
        _byId = All.ToDictionary(person => person.PublicId);
        Legions = plan.Legions;
        var random = new RandomGenerator(1);
        foreach (var legion in Legions)
            AddMembers(legion, random);
        Name(plan, random);
    }

    public IReadOnlyList<Person> All { get; }

    /// <summary>Legions that exist from the first day.</summary>
    public IReadOnlyList<PeoplePlan.Legion> Legions { get; }

    public Person? Find(UniqueId publicId) => _byId.GetValueOrDefault(publicId);

    public UserProfile Describe(Person person, DateTime now) => person.Describe(_firstDay, now);

    public int ScoreOf(Person person, DateTime now) => person.TotalScore(_firstDay, now);

    /// <summary>The league of this name, in any case.</summary>
    public LeagueData? FindLeague(string name) =>
        _data.Leagues.FirstOrDefault(league => league.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    public IEnumerable<Standing> OfAllTime(DateTime now) =>
        All.Select(person => new Standing(person.PublicId, person.TotalScore(_firstDay, now)));

    /// <summary>Scores of a week so far, in one league, or in all for null. Leaves out players without a score.</summary>
    public IEnumerable<Standing> In(LeagueData? league, int week, DateTime now) =>
        (league == null ? All : _leagues[league])
            .Select(person => new Standing(person.PublicId, person.WeekScore(_firstDay, week, now)))
            .Where(static standing => standing.Score > 0);

    /// <summary>Simulated players whose ranks suit a battle, those who are online first.</summary>
    public IEnumerable<Person> Near(IReadOnlyList<MatchSeat> seats, DateTime now)
    {
        var ranks = seats.Select(seat => _data.Ranks.IndexOf(seat.Account.rankId)).ToList();
        return All.Where(IsNear).Shuffle().OrderByDescending(person => person.IsHere(now)).Take(BattleGuests);

        bool IsNear(Person person)
        {
            var rank = _data.Ranks.IndexOf(_data.Ranks.GetByScore(ScoreOf(person, now))!);
            return rank >= ranks.Min() - 1 && rank <= ranks.Max() + 1;
        }
    }

    /// <summary>Picks a legion's members at random, from its league and the two beside it.</summary>
    private void AddMembers(PeoplePlan.Legion legion, RandomGenerator random)
    {
        var league = _data.Leagues.IndexOf(_data.Leagues.First(league => league.Name == legion.League));
        for (var missing = legion.Members; missing > 0;)
        {
            var near = _data.Leagues[Math.Clamp(league + random.Range(-1, 2), 0, _data.Leagues.Count - 1)];
            var person = _leagues[near][random.Range(0, PeopleOfLeague)];
            if (person.HomeLegion != null)
                continue;
            person.HomeLegion = legion;
            missing--;
        }
    }

    /// <summary>Bots that the content names with a legion become members of it. Some others get the names that bots have in offline
    /// battles.</summary>
    private void Name(PeoplePlan plan, RandomGenerator random)
    {
        var taken = new HashSet<string>();
        foreach (var identity in _data.BotIdentities.Entries)
        {
            if (All.FirstOrDefault(person => person.HomeLegion?.Name == identity.ClanName && person.Name.Length == 0) is not { } person
                || !taken.Add(identity.Name))
                continue;
            (person.Name, person.Flag) = (identity.Name, identity.Flag ?? person.Flag);
        }
        var known = new Queue<string>(_data.BotNames.All.Where(name => name.Length <= MaxNameLength && taken.Add(name)));
        foreach (var person in All.Where(person => person.Name.Length == 0))
        {
            if (random.Range(0, 10) == 0 && known.TryDequeue(out var name))
            {
                person.Name = name;
                continue;
            }
            do
                name = Invent(plan, random);
            while (name.Length > MaxNameLength || !taken.Add(name));
            person.Name = name;
        }
    }

    private static string Invent(PeoplePlan plan, RandomGenerator random)
    {
        var name = plan.Names[random.Range(0, plan.Names.Length)];
        return random.Range(0, 10) switch
        {
            < 3 => name,
            < 7 => $"{name}{random.Range(2, 100)}",
            < 9 => $"{name} {plan.Bynames[random.Range(0, plan.Bynames.Length)]}",
            _ => $"{plan.Titles[random.Range(0, plan.Titles.Length)]} {name}",
        };
    }
}
