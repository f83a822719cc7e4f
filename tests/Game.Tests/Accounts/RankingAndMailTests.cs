/*
 * Tests the rankings, league weeks and letters of the account server through the requests of a
 * signed-in client. Each test signs in, prepares the account inside Change, moves the clock with
 * Time.Offset, and compares the client's answers or the stored account from Kept with what is due.
 * A group or week number has to be read before the clock moves on, because the profile names a new
 * one afterwards. IdsOf and PlaceOf reduce ranking answers to the values compared.
 */
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

public sealed class RankingAndMailTests : AccountServerTest
{
    /// <summary>More than any simulated player's score.</summary>
    private const int MostOfAll = 1_000_000_000;

    [Fact]
    public void TheBestStandFirstAndLastWeeksPlacesStay()
    {
        // With 200, 1000 and 30 points in the order of signing in, the expected order is second,
        // first, third. The last player stays signed in, so requests for one's own place concern
        // the one with 30.
        var players = new List<UniqueId>();
        foreach (var score in (int[])[200, 1000, 30])
        {
            SignIn();
            Change(player => (player.User.totalScore, player.User.leagueScore) = (MostOfAll + score, $"{MostOfAll + score}"));
            players.Add(Profile.PublicId);
        }
        var (group, week) = (Kept().subLeague!, Profile.CurrentLeagueWeek);
        List<UniqueId> order = [players[1], players[0], players[2]];
        Assert.Equal(order, IdsOf(Result(Client.GetBestPlayers(0, 99))).Take(3));
        // Both bounds count from 0 and are inclusive, so 1 to 2 returns two players, while the
        // position in the next check counts from 1.
        Assert.Equal(order[1..], IdsOf(Result(Client.GetBestPlayers(1, 2))));
        Assert.Equal(("3", $"{MostOfAll + 30}"), PlaceOf(Result(Client.GetPlayerInBestPlayers())));
        Assert.Equal(order, IdsOf(Result(Client.GetPlayerLeague(group, 0, 99))).Take(3));
        // The newly generated id belongs to nobody and is left out of the answer without an error.
        Assert.Equal(["Rookie"], Result(Client.GetPlayersInfosRanking([players[0].ToString(), UniqueId.Generate().ToString()]))!.users!
            .Select(user => user.name));

        Time.Offset += TimeSpan.FromDays(7);
        Assert.NotEqual(group, Kept().subLeague);
        Assert.Equal(order, IdsOf(Result(Client.GetWeeklyTournament(0, 99, week))).Take(3));
        // The finished group keeps its score, the new one starts at 0, and an unknown group
        // answers with place -1 instead of failing.
        Assert.Equal($"{MostOfAll + 30}", Result(Client.GetPlayerInLeague(group))!.score);
        Assert.Equal("0", Result(Client.GetPlayerInLeague(Kept().subLeague!))!.score);
        Assert.Equal(("-1", "0"), PlaceOf(Result(Client.GetPlayerInLeague("nowhere"))));
        Assert.Empty(IdsOf(Result(Client.GetBestPlayers(5, 2))));
    }

    /// <summary>A player alone on a server competes with simulated players, in the league and in the week's ranking of all leagues, whose
    /// upper half wins prizes. Their profiles can be opened.</summary>
    [Theory]
    [InlineData("Iron", 1500, 90, 110, 950, 1150, 0)]
    [InlineData("Iron", 4 * 1500, 30, 50, 500, 600, 10)]
    [InlineData("Dusk", 4 * 1500, 80, 100, 500, 600, 10)]
    [InlineData("Dusk", 60000, 1, 1, 1, 1, 60)]
    public void AWeekIsFoughtInALeagueAndAmongAll(string league, int score, int bestThere, int worstThere, int best, int worst, int prize)
    {
        SignIn();
        // In the server's first week, simulated players have fewer points.
        Time.Offset += TimeSpan.FromDays(7);
        var gold = Change(player =>
        {
            // The league is set before the week is entered, and the score after it, so that
            // entering can't overwrite the score.
            player.User.leagueId = Data.Leagues.First(other => other.Name == league).UniqueId;
            player.EnterLeagueWeek();
            player.User.leagueScore = $"{score}";
        }).hardCurrency;
        var group = Result(Client.GetUserProfile(Profile.Id))!.subLeague!;
        // The week number follows the last colon of the group's name.
        var week = group.Split(':')[^1];
        Time.Offset += TimeSpan.FromDays(7);
        // Places against simulated players are checked as ranges. For example, 6000 points must
        // end between 500 and 600 among all and bring 10 gold, while 60000 must come first and
        // bring 60.
        Assert.InRange(int.Parse(Result(Client.GetPlayerInLeague(group))!.position!), bestThere, worstThere);
        var (position, told) = PlaceOf(Result(Client.GetPlayerInWeeklyTournament(int.Parse(week))));
        Assert.Equal($"{score}", told);
        Assert.InRange(int.Parse(position!), best, worst);
        Assert.Equal(gold + prize, Kept().hardCurrency);

        Time.Offset += TimeSpan.FromDays(1);
        var leaders = IdsOf(Result(Client.GetWeeklyTournament(0, 2, int.Parse(week) + 1))).ToList();
        Assert.Equal(3, leaders.Count);
        // The answer must also keep the order of the requested ids.
        Assert.Equal(
            leaders, Result(Client.GetPlayersInfosRanking([.. leaders.Select(id => id.ToString())]))!.users!.Select(user => user.publicId));
        Assert.NotNull(Result(Client.GetPublicUserProfile(leaders[0])));
    }

    /// <summary>League weeks continue over the new year, and each ends once, however the clock is moved.</summary>
    [Fact]
    public void LeagueWeeksGoOnOverNewYearAndWhenTheClockIsMoved()
    {
        // This is a Friday, so the 21 days cross three Mondays, 27 December, 3 and 10 January,
        // which makes four consecutive week numbers.
        Time.Offset += new DateTime(2027, 12, 24, 12, 0, 0) - Server.Now;
        SignIn();
        var numbers = new List<int>();
        for (var day = 0; day < 21; day++)
        {
            numbers.Add(int.Parse(Kept().subLeague!.Split(':')[^1]));
            Assert.InRange(Kept().nextLeagueReset!.Value - Server.Now, TimeSpan.Zero, TimeSpan.FromDays(7));
            Time.Offset += TimeSpan.FromDays(1);
        }
        Assert.Equal([0, 1, 2, 3], numbers.Distinct().Select(number => number - numbers[0]));

        Change(player => player.User.leagueScore = "60000");
        Time.Offset += TimeSpan.FromDays(31);
        var gold = Kept().hardCurrency;
        // Several weeks end within the 31 days, but the one with points pays its prize once.
        Assert.Equal(60, gold);
        Time.Offset -= TimeSpan.FromDays(31);
        // With the clock set back, the next reset must again be at most a week away, not a month.
        Assert.InRange(Kept().nextLeagueReset!.Value - Server.Now, TimeSpan.Zero, TimeSpan.FromDays(7));
        Time.Offset += TimeSpan.FromDays(31);
        Assert.Equal(gold, Kept().hardCurrency);
    }

    /// <summary>Letters without a gift are deleted when they expire.</summary>
    [Fact]
    public void ALettersGiftIsTakenOnce()
    {
        SignIn();
        var (gift, news) = (UniqueId.Generate(), UniqueId.Generate());
        Change(player => player.Letters.AddRange(
        [
            new() { emailId = gift, title = "Welcome", annex = new() { softCurrency = 70 } },
            new() { emailId = news, title = "News", endTime = Server.Now.AddDays(1) },
        ]));
        // The gift is refused until the letter has been marked as read.
        Assert.Null(Result(Client.ReceiveEmailReward(gift)));
        Assert.NotNull(Result(Client.MarkUserEmailAsRead(gift, true)));
        Assert.NotNull(Result(Client.ReceiveEmailReward(gift)));
        // Marking the letter again succeeds but must not make its gift available a second time.
        Assert.NotNull(Result(Client.MarkUserEmailAsRead(gift, true)));
        Assert.Null(Result(Client.ReceiveEmailReward(gift)));
        Time.Offset += TimeSpan.FromDays(1);
        Assert.Null(Result(Client.MarkUserEmailAsRead(news, true)));
        var letter = Assert.Single(Result(Client.GetUserEmails())!.emails!);
        Assert.Equal(("Welcome", Email.EMAIL_RECEIVED_REWARD, 70), (letter.Title, letter.status, Kept().softCurrency));
    }

    private static IEnumerable<UniqueId> IdsOf(Rankings? page) => page!.ranking!.Values.Select(player => player.userId);

    private static (string?, string?) PlaceOf(Rankings.UserInRank? place) => (place!.position, place.score);
}
