using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.People;

/// <summary>A simulated player. Nothing about him is saved: everything is computed from the time, so that he goes on fighting while the
/// server is down, and the same moment always gives the same result.</summary>
public sealed class Person
{
    /// <summary>Score of a league's best player, as a multiple of what it takes to rise, and how fast it falls with the place: the
    /// hundredth just rises.</summary>
    private const float BestShare = 9;
    private const float Fall = 45.5f;

    /// <summary>Number of battles that bring the score to rise.</summary>
    private const int BattlesToRise = 21;

    /// <summary>How much good and bad weeks differ from the average.</summary>
    private const double Moods = 0.2;

    private const double WeekDays = 7;

    private readonly GameData _data;
    private readonly int _number;
    private readonly double _battlesAWeek;
    private readonly float _scorePerBattle;
    private readonly int _formerScore;
    private readonly int _formerBattles;

    /// <summary>The better the place in the league, the more battles he fights.</summary>
    internal Person(GameData data, LeagueData league, int place, int number)
    {
        (_data, _number, League) = (data, number, league);
        PublicId = UniqueId.GenerateName(UniqueId.NamespaceOID, $"rival {number}");
        var toRise = league.ScoreToRise > 0 ? league.ScoreToRise : data.Leagues.Max(other => other.ScoreToRise);
        _scorePerBattle = toRise / (float)BattlesToRise * (0.95f + (0.1f * Roll(Trait.Skill)));
        _battlesAWeek = Math.Max(1, BattlesToRise * BestShare * MathF.Exp(-place / Fall));
        var rank = Math.Min((2 * data.Leagues.IndexOf(league)) + (int)(4 * Roll(Trait.Rank)), data.Ranks.Count - 1);
        var next = rank + 1 < data.Ranks.Count ? data.Ranks[rank + 1].ScoreNeeded : 2 * data.Ranks[rank].ScoreNeeded;
        _formerScore = (int)float.Lerp(data.Ranks[rank].ScoreNeeded, next, 0.9f * Roll(Trait.Score));
        _formerBattles = 20 + (int)(_formerScore / _scorePerBattle);
        Flag = data.Flags[(int)(data.Flags.Count * Roll(Trait.Flag))];
    }

    /// <summary>Properties that are drawn at random.</summary>
    private enum Trait
    {
        Skill,
        Rank,
        Score,
        Flag,
        Bedtime,
        Tank,
        Paint,
        Card,
        Medal,
        Zeal,
        Week,
    }

    public UniqueId PublicId { get; }

    public string Name { get; internal set; } = "";

    public FlagData Flag { get; internal set; }

    public LeagueData League { get; }

    /// <summary>His legion on the server's first day; null for a loner.</summary>
    public PeoplePlan.Legion? HomeLegion { get; internal set; }

    /// <summary>Place among all simulated players in an average week.</summary>
    public int UsualPlace { get; internal set; }

    internal double UsualScore => _battlesAWeek * _scorePerBattle;

    /// <summary>Number of battles fought by a moment, counted from long ago: use the difference between two moments. It never
    /// decreases.</summary>
    public int BattlesBy(DateTime moment)
    {
        var days = (moment - Player.MondayOf(0)).TotalDays;
        var week = (int)Math.Floor(days / WeekDays);
        var mood = double.Lerp(Roll(Trait.Week, week), Roll(Trait.Week, week + 1), (days / WeekDays) - week);
        // Daily rhythm: few battles at night, most in the evening.
        var awake = days - ((1 - Moods) * Math.Sin(Math.Tau * (days - Roll(Trait.Bedtime))) / Math.Tau);
        return (int)(_battlesAWeek * ((awake / WeekDays) + (Moods * mood)));
    }

    public int BattlesBetween(DateTime from, DateTime to) => to > from ? BattlesBy(to) - BattlesBy(from) : 0;

    public int ScoreBetween(DateTime from, DateTime to) => (int)(BattlesBetween(from, to) * _scorePerBattle);

    /// <summary>About half of all battles are won, more by better players.</summary>
    public int WinsBetween(DateTime from, DateTime to) => (int)(BattlesBetween(from, to) * WinRate);

    public int KillsBetween(DateTime from, DateTime to) => (int)(BattlesBetween(from, to) * KillRate);

    /// <summary>Kills for the legion's war: a part of all, larger for eager players.</summary>
    public int KillsForLegion(DateTime from, DateTime to) => (int)(KillsBetween(from, to) * Zeal);

    /// <summary>Contributions to the legion's mission.</summary>
    public int WinsForLegion(DateTime from, DateTime to) => (int)(WinsBetween(from, to) * 3 * Zeal);

    /// <summary>Whether he counts as online: he has fought in the last ten minutes, or will in the next ten.</summary>
    public bool IsHere(DateTime moment) => BattlesBy(moment.AddMinutes(10)) > BattlesBy(moment.AddMinutes(-10));

    public int TotalScore(DateTime firstDay, DateTime now) => _formerScore + ScoreBetween(firstDay, now);

    /// <summary>Score of a week so far. It begins before the server's first day, so that a new server has full rankings, but never exceeds
    /// the total.</summary>
    public int WeekScore(DateTime firstDay, int week, DateTime now)
    {
        var (monday, next) = (Player.MondayOf(week), Player.MondayOf(week + 1));
        var end = now < next ? now : next;
        return Math.Min(ScoreBetween(monday, end), TotalScore(firstDay, end));
    }

    /// <summary>His profile as others may see it, with the progress since the server's first day.</summary>
    public UserProfile Describe(DateTime firstDay, DateTime now)
    {
        var week = Player.LeagueWeekOf(now);
        var battles = _formerBattles + BattlesBetween(firstDay, now);
        var score = TotalScore(firstDay, now);
        var rank = _data.Ranks.GetByScore(score) ?? _data.Ranks[0];
        var tank = TankOf(rank);
        return new()
        {
            publicId = PublicId,
            name = Name,
            countryFlagId = Flag.UniqueId,
            rankId = rank.UniqueId,
            levelId = (_data.PlayerLevels.GetByBattles(battles) ?? _data.PlayerLevels[0]).UniqueId,
            leagueId = League.UniqueId,
            previousLeague = League.UniqueId,
            subLeague = Player.GroupOf(League, week),
            leagueScore = string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{WeekScore(firstDay, week, now)}"),
            medals = [.. Medals.Distinct().Select(medal => medal.UniqueId)],
            totalBattles = battles,
            totalWins = (int)(battles * WinRate),
            totalLoses = battles - (int)(battles * WinRate),
            totalKills = (int)(battles * KillRate),
            totalDeaths = battles * 2,
            totalScore = score,
            shotsFired = battles * 40,
            shotsOnTarget = (int)(battles * 40 * (0.4f + (0.3f * Roll(Trait.Skill)))),
            distanceDriven = battles * 1200,
            activeTankId = tank.UniqueId,
            activePatternId = Choose(
                Trait.Paint, _data.Patterns,
                pattern => !pattern.IsLock && (pattern.UnlockedRank is not { } needed || needed <= rank))?.UniqueId ?? default,
            duroz = [new() { tankId = tank.UniqueId, partsLevels = new(), techUpgrades = [] }],
            battleDeck = [CardFor(rank), null, null],
        };
    }

    private float WinRate => 0.45f + (0.15f * Roll(Trait.Skill));

    private float Zeal => 0.05f + (0.15f * Roll(Trait.Zeal));

    private float KillRate => 2 + (2 * Roll(Trait.Skill));

    /// <summary>Medals for his place, the leagues below his, and cups.</summary>
    private IEnumerable<MedalData> Medals =>
        _data.TournamentRewards.Where(prize => prize.IsFor(UsualPlace)).Select(prize => prize.Medal)
            .Concat(_data.Leagues.TakeWhile(league => league != League).Select(league => league.Medal))
            .Concat(_data.Tournaments.Where(_ => Roll(Trait.Medal) > 0.7f).Select(cup => cup.Medal).Take(_number % 3))
            .OfType<MedalData>();

    /// <summary>One of the best tanks for his rank.</summary>
    private TankData TankOf(RankData rank)
    {
        var open = _data.Tanks.Where(tank => tank.UnlockedRank is { } needed && needed <= rank).ToList();
        var best = open.Count == 0 ? [_data.Tanks[0]] : open.Where(tank => tank.Tier == open.Max(other => other.Tier)).ToList();
        return best[(int)(best.Count * Roll(Trait.Tank))];
    }

    private UniqueId? CardFor(RankData rank) =>
        Choose(Trait.Card, _data.Cards, card => !card.Disabled && (card.UnlockedRank is not { } needed || needed <= rank))?.UniqueId;

    /// <summary>A random one that fits, or none, in a third of all cases.</summary>
    private T? Choose<T>(Trait trait, IEnumerable<T> all, Func<T, bool> fits) where T : class
    {
        var fitting = all.Where(fits).ToList();
        var drawn = (int)(fitting.Count * 1.5f * Roll(trait));
        return drawn < fitting.Count ? fitting[drawn] : null;
    }

    /// <summary>A pseudo-random number from 0 to 1 (exclusive), always the same for the same arguments.</summary>
    private float Roll(Trait trait, int time = 0)
    {
        var mixed = (uint)((_number * 31) + (int)trait + 1) * 0x9E3779B1u + (uint)time * 0x85EBCA77u;
        mixed = (mixed ^ (mixed >> 16)) * 0x7FEB352D;
        mixed = (mixed ^ (mixed >> 15)) * 0x846CA68B;
        return ((mixed ^ (mixed >> 16)) >> 8) / (float)(1 << 24);
    }
}
