using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

public sealed class RankingAndMailTests : AccountServerTest
{
    [Fact]
    public void TheBestStandFirstAndLastWeeksPlacesStay()
    {
        var players = new List<UniqueId>();
        foreach (var score in (int[])[200, 1000, 30])
        {
            SignIn();
            Change(player => (player.User.totalScore, player.User.leagueScore) = (score, score.ToString()));
            players.Add(Profile.PublicId);
        }
        var (group, week) = (Kept().subLeague!, int.Parse(Kept().subLeague!.Split(':')[^1]));
        List<UniqueId> order = [players[1], players[0], players[2]];
        Assert.Equal(order, IdsOf(Result(Client.GetBestPlayers(0, 99))));
        Assert.Equal(order[1..], IdsOf(Result(Client.GetPlayerLeague(group, 1, 2))));
        Assert.Equal(["Rookie"], Result(Client.GetPlayersInfosRanking([players[0].ToString(), UniqueId.Generate().ToString()]))!.users!.Select(user => user.name));

        Time.Offset += TimeSpan.FromDays(7);
        Assert.NotEqual(group, Kept().subLeague);
        Assert.Equal(order, IdsOf(Result(Client.GetWeeklyTournament(0, 99, week))));
        Assert.Equal(("3", "30"), PlaceOf(Result(Client.GetPlayerInLeague(group))));
        Assert.Equal(("1", "0"), PlaceOf(Result(Client.GetPlayerInLeague(Kept().subLeague!))));
        Assert.Equal(("-1", "0"), PlaceOf(Result(Client.GetPlayerInLeague("nowhere"))));
        Assert.Empty(IdsOf(Result(Client.GetBestPlayers(5, 2))));
    }

    [Fact]
    public void ALettersGiftIsTakenOnceAndInTime()
    {
        SignIn();
        var (gift, late) = (UniqueId.Generate(), UniqueId.Generate());
        Change(player => player.Letters.AddRange(
        [
            new() { emailId = gift, title = "Welcome", annex = new() { softCurrency = 70 } },
            new() { emailId = late, endTime = Server.Now.AddDays(1), annex = new() { softCurrency = 1 } },
        ]));
        Assert.Null(Result(Client.ReceiveEmailReward(gift)));
        Assert.NotNull(Result(Client.MarkUserEmailAsRead(gift, true)));
        Assert.NotNull(Result(Client.ReceiveEmailReward(gift)));
        Assert.NotNull(Result(Client.MarkUserEmailAsRead(gift, true)));
        Assert.Null(Result(Client.ReceiveEmailReward(gift)));
        Time.Offset += TimeSpan.FromDays(1);
        Assert.Null(Result(Client.MarkUserEmailAsRead(late, true)));
        var letter = Assert.Single(Result(Client.GetUserEmails())!.emails!);
        Assert.Equal(("Welcome", Email.EMAIL_RECEIVED_REWARD, 70), (letter.Title, letter.status, Kept().softCurrency));
    }

    private static IEnumerable<UniqueId> IdsOf(Rankings? rankings) => rankings!.ranking!.Values.Select(player => player.userId);

    private static (string?, string?) PlaceOf(Rankings.UserInRank? place) => (place!.position, place.score);
}
