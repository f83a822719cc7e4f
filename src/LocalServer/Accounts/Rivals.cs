using Duskroll.Core.Chance;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// The made-up players of the leagues. A server has few others, and a place among those alone would be worth nothing. Each
/// league has people who fight as one does there. Nothing of them is kept: a week has the same scores whenever it is asked for.
public sealed class Rivals
{
    private const int PeopleOfLeague = 150;

    /// The best fights nine times as much as it takes to rise, the hundredth just enough.
    private const float BestShare = 9;
    private const float Fall = 45.5f;

    /// What it takes to rise is fought for in so many battles.
    private const int BattlesToRise = 21;

    private readonly GameData _data;
    private readonly Dictionary<UniqueId, UserProfile> _people;
    private readonly Dictionary<LeagueData, UniqueId[]> _leagues;

    public Rivals(GameData data)
    {
        _data = data;
        var people = data.Leagues.Select((league, i) => Enumerable.Range(i * PeopleOfLeague, PeopleOfLeague).Select(number => Make(league, i, number)).ToArray()).ToArray();
        _people = people.SelectMany(league => league).ToDictionary(person => person.publicId);
        _leagues = data.Leagues.Zip(people).ToDictionary(league => league.First, league => league.Second.Select(person => person.publicId).ToArray());
        OfAllTime = [.. _people.Values.Select(static person => new Standing(person.publicId, person.totalScore)).OrderByDescending(static standing => standing.Score)];
    }

    /// By all that they ever scored, the best first.
    public IReadOnlyList<Standing> OfAllTime { get; }

    public UserProfile? Find(UniqueId publicId) => _people.GetValueOrDefault(publicId);

    /// By the name that stands in a group's.
    public LeagueData? FindLeague(string name) => _data.Leagues.FirstOrDefault(league => league.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// Who of a league has fought in a week until now, and how well.
    public IEnumerable<Standing> In(LeagueData league, int week, DateTime now)
    {
        var passed = Math.Clamp((float)((now - Player.MondayOf(week)).TotalDays / 7), 0, 1);
        var toRise = league.ScoreToRise > 0 ? league.ScoreToRise : _data.Leagues.Max(other => other.ScoreToRise);
        var people = _leagues[league];
        var random = new RandomGenerator((week * _data.Leagues.Count) + league.Level);
        var first = random.Range(0, people.Length);
        for (var i = 0; i < people.Length; i++)
        {
            var share = BestShare * MathF.Exp(-i / Fall) * random.Range(0.9f, 1.1f);
            var battles = Math.Max(1, (int)(BattlesToRise * share));
            if ((int)(battles * passed) is > 0 and var fought)
                yield return new(people[(first + i) % people.Length], (long)(toRise * share * fought / battles));
        }
    }

    private UserProfile Make(LeagueData league, int place, int number)
    {
        var random = new RandomGenerator(number + 1);
        var identities = _data.BotIdentities.Entries;
        var identity = identities[number % identities.Count];
        var rank = _data.Ranks[Math.Min((2 * place) + random.Range(0, 4), _data.Ranks.Count - 1)];
        var tank = _data.Tanks.Where(tank => tank.UnlockedRank is { } needed && needed <= rank).MaxBy(tank => tank.Tier) ?? _data.Tanks[0];
        var battles = 20 + (rank.ScoreNeeded / 50 / tank.Tier) + random.Range(0, 60);
        return new()
        {
            publicId = UniqueId.GenerateName(UniqueId.NamespaceOID, $"rival {number}"),
            name = number < identities.Count ? identity.Name : $"{identity.Name.TrimEnd("0123456789".ToCharArray())}{random.Range(2, 100)}",
            countryFlagId = _data.Flags[random.Range(0, _data.Flags.Count)].UniqueId,
            rankId = rank.UniqueId,
            levelId = (_data.PlayerLevels.GetByBattles(battles) ?? _data.PlayerLevels[0]).UniqueId,
            leagueId = league.UniqueId,
            previousLeague = league.UniqueId,
            totalBattles = battles,
            totalWins = battles / 2,
            totalLoses = battles - (battles / 2),
            totalKills = battles * 3,
            totalDeaths = battles * 2,
            totalScore = rank.ScoreNeeded + random.Range(0, 100),
            shotsFired = battles * 40,
            shotsOnTarget = battles * 24,
            distanceDriven = battles * 1200,
            activeTankId = tank.UniqueId,
            duroz = [new() { tankId = tank.UniqueId, partsLevels = new(), techUpgrades = [] }],
        };
    }
}
