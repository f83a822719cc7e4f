/*
 * Checks the simulated population without a server or a running clock: a Population is built from
 * the game content, a plan and a first day, and answers for whatever moments a test passes in.
 * Names and legions are compared across all people, battles by summing short intervals against one
 * long one, and rankings by setting a week's score against the score of all time. xUnit creates a
 * new instance of the class for each test, so _people is built anew each time.
 */
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.LocalServer.Content;

namespace Duskroll.Tests.Accounts;

/// <summary>Simulated players, who fill the rankings and legions of a server.</summary>
public sealed class PeopleTests
{
    private static readonly DateTime _firstDay = new(2026, 3, 2, 18, 0, 0, DateTimeKind.Utc);

    private readonly Population _people = new(GameContent.Read(), PeoplePlan.Read(), _firstDay);

    [Fact]
    public void SimulatedPlayersHaveNamesAndLegionsOfTheirOwn()
    {
        var all = _people.All;
        Assert.Equal(all.Count, all.DistinctBy(person => person.Name).Count());
        Assert.All(all, person => Assert.Matches("^[A-Za-z0-9 ]{3,15}$", person.Name));
        Assert.All(_people.Legions, legion => Assert.Equal(legion.Members, all.Count(person => person.HomeLegion == legion)));
        var marek = all.Single(person => person.Name == "Marek");
        Assert.Equal(("Dusk Patrol", "Jordan"), (marek.HomeLegion!.Name, marek.Flag.Name));
        Assert.True(all.Count(person => person.HomeLegion == null) > 300);
    }

    /// <summary>The result is the same however often and in whatever steps it is computed.</summary>
    [Fact]
    public void TheyFightOnWhileNobodyLooks()
    {
        // Every 40th person is a sample, since each one takes 720 hourly steps.
        foreach (var person in _people.All.Where((_, i) => i % 40 == 0))
        {
            var (at, sum) = (_firstDay, 0);
            for (var hours = 1; hours <= 24 * 30; hours++)
            {
                var next = _firstDay.AddHours(hours);
                var fought = person.BattlesBetween(at, next);
                Assert.InRange(fought, 0, 12);
                (at, sum) = (next, sum + fought);
            }
            // One query over the whole month must equal the sum of the hourly ones. That fails if
            // a battle on the boundary of two hours is counted twice or lost.
            Assert.Equal(sum, person.BattlesBetween(_firstDay, at));
            var (before, after) = (person.Describe(_firstDay, _firstDay), person.Describe(_firstDay, at));
            Assert.Equal(sum, after.totalBattles - before.totalBattles);
            Assert.True(after.totalScore >= before.totalScore && after.totalWins <= after.totalBattles);
        }
        var here = _people.All.Count(person => person.IsHere(_firstDay));
        // Integer division sets the bounds: of 1000 people, 20 to 333 would have to be here.
        Assert.InRange(here, _people.All.Count / 50, _people.All.Count / 3);
    }

    /// <summary>The server's first week began before its first day. Whoever compares the rankings or opens a profile finds nobody with more
    /// points this week than in all.</summary>
    [Fact]
    public void NobodyEarnsMoreInAWeekThanInAll()
    {
        var week = Player.LeagueWeekOf(_firstDay);
        // Six days after its Monday, the week is in its last day when the population starts. The
        // third moment below lies beyond that week.
        var firstDay = Player.MondayOf(week).AddDays(6);
        var people = new Population(GameContent.Read(), PeoplePlan.Read(), firstDay);
        foreach (var now in new[] { firstDay, firstDay.AddHours(20), firstDay.AddDays(3) })
        {
            // A PublicId that occurs twice throws here, and one that is ranked in the week but
            // missing from all time throws at the lookup below.
            var total = people.OfAllTime(now).ToDictionary(static standing => standing.PublicId, static standing => standing.Score);
            Assert.All(people.In(null, Player.LeagueWeekOf(now), now), standing =>
            {
                Assert.True(standing.Score <= total[standing.PublicId]);
                Assert.Equal($"{standing.Score}", people.Describe(people.Find(standing.PublicId)!, now).leagueScore);
            });
        }
    }

    /// <summary>The best players are mostly the same, but the leader changes.</summary>
    [Fact]
    public void WeeksDiffer()
    {
        var league = _people.FindLeague("gold")!;
        // Each of the 20 weeks is read at the Monday after it, when its scores are complete.
        var leaders = Enumerable.Range(2930, 20).Select(week =>
            _people.In(league, week, Player.MondayOf(week + 1)).MaxBy(standing => standing.Score).PublicId).Distinct().Count();
        Assert.InRange(leaders, 4, 15);
    }
}
