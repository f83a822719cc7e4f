/*
 * Opens the rankings window in a signed-in test client and compares its rows with the server's
 * standings. Each test gets the window through Open, which steps frames until the lists are
 * filled, and switches tabs by pressing their captions. RowsIn, OwnRows, PlacesIn and TextsOf then
 * read the widgets, so the checks cover what is displayed. A score has to be changed before the
 * window opens.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players.Windows;
using Duskroll.Social.Windows;
using Duskroll.Tests.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Social.Windows.LeaderboardsWindow;

namespace Duskroll.Tests.Social;

public sealed class RankingWindowTests : WindowTest
{
    /// <summary>The list opens at the player's own row. Players who aren't in it see their place below.</summary>
    [Fact]
    public void ThePlayerFindsHimself()
    {
        // The standings are read from offset 36, so the player ties with whoever is at place 37.
        // The tie can be resolved either way, hence the range 36 to 38 below.
        Change(
            player =>
                player.User.leagueScore = $"{Server.Standings.OfWeek(Profile.CurrentLeagueWeek, 36, 1)[0].Score}");
        var window = Open(LeaderboardTabs.Weekly);
        var place = int.Parse(Result(Client.GetPlayerInWeeklyTournament(Profile.CurrentLeagueWeek))!.position!);
        Assert.InRange(place, 36, 38);
        // One row of context stays above the player's own: at place 37 the list begins with 36 and
        // 37.
        Assert.Equal([$"{place - 1}", $"{place}"], PlacesIn(window).Take(2));
        Assert.DoesNotContain(OwnRows(window), row => row.ActiveInScene);

        Press("Best players");
        Assert.Equal("1", PlacesIn(window).First());
        var own = Result(Client.GetPlayerInBestPlayers())!;
        Assert.Equal(
            [own.position!, Profile.Nickname, $"{int.Parse(own.score!):N0}"],
            TextsOf(Assert.Single(OwnRows(window), row => row.ActiveInScene)));
    }

    [Fact]
    public void WhoHasntFoughtIsToldHowToTakePart()
    {
        Change(static player => player.User.leagueScore = "0");
        var window = Open(LeaderboardTabs.Weekly);
        Assert.Equal("1", PlacesIn(window).First());
        Assert.Equal(
            ["–", Profile.Nickname, "Play a battle to take part"], TextsOf(Assert.Single(OwnRows(window), row => row.ActiveInScene)));
    }

    /// <summary>A row opens the player's profile, and the list keeps its position.</summary>
    [Fact]
    public void ARowOpensWhoStandsThere()
    {
        var window = Open(LeaderboardTabs.BestPlayers);
        // Index 4 is the fifth row, the same person that offset 4 of the all-time standings gives
        // below.
        Press(RowsIn(window)[4]);
        var profile = Manager.Take<UserProfileWindow>();
        Assert.True(Manager.IsOnTop(profile));
        var person = Server.FindUser(Server.Standings.OfAllTime(4, 1)[0].PublicId)!;
        Assert.Contains(profile.GetAllBelow<Label>(), label => label.Text == person.name);
        Assert.Contains(profile.GetAllBelow<Label>(), label => label.Text == $"{person.totalBattles:N0}");
        Manager.Back();
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(window) && window.FilledUpLists);
    }

    /// <summary>All tabs share three banners, so the legions' colours have to be reset.</summary>
    [Fact]
    public void PlayersDontHangInTheColoursOfLegions()
    {
        var window = Open(LeaderboardTabs.BestLegions);
        Assert.All(window.GetAllBelow<Banner>(), static cloth => Assert.NotNull(cloth.Colors));
        Press("Best players");
        Assert.All(window.GetAllBelow<Banner>(), static cloth => Assert.Null(cloth.Colors));
    }

    /// <summary>The window stops loading when there is no answer, and each new connection fetches all rankings again.</summary>
    [Fact]
    public void WithoutAnAnswerItDoesntWaitForEver()
    {
        // Open waits for FilledUpLists, so it returns only if that flag is also set without an
        // answer.
        Client.Disconnect();
        var window = Open(LeaderboardTabs.League);
        Assert.Empty(RowsIn(window));
        SignIn(Profile.Id);
        var loaded = 0;
        window.LoadedLeaderboards += () => loaded++;
        App.NotifyServerSyncDone();
        App.NotifyServerSyncDone();
        FramesUntil(() => window.FilledUpLists);
        // Extra frames give a second load time to show up. Two notices in a row must lead to one
        // load.
        Frames(3);
        Assert.Equal((1, 10), (loaded, RowsIn(window).Count));
    }

    private LeaderboardsWindow Open(LeaderboardTabs tab)
    {
        LeaderboardsWindow.Open(tab);
        var window = Manager.Take<LeaderboardsWindow>();
        FramesUntil(() => window.FilledUpLists);
        Frames(30, 0.02);
        return window;
    }

    /// <summary>
    /// Hidden rows are included, so a test can tell a pinned row that exists but isn't shown from
    /// one that is.
    /// </summary>
    private static List<PlayerLeaderboardItem> OwnRows(LeaderboardsWindow window) =>
        window.GetAllBelow<PlayerLeaderboardItem>(inactive: true).FindAll(row => row.IsPinned);

    /// <summary>
    /// Sorted by Index, so that a position in the result is a position in the list, whatever order
    /// Rows has.
    /// </summary>
    private static List<RankingRow> RowsIn(LeaderboardsWindow window) =>
        [.. window.GetBelow<RecyclingList>(inactive: true)!.Rows.OrderBy(row => row.Index).Select(row => (RankingRow)row.Row)];

    /// <summary>
    /// The place is the first active label of a row.
    /// </summary>
    private static IEnumerable<string> PlacesIn(LeaderboardsWindow window) => RowsIn(window).Select(row => TextsOf(row)[0]);

    private static List<string> TextsOf(Widget row) =>
        [.. row.GetAllBelow<Label>().Where(label => label.ActiveInScene).Select(label => label.Text)];
}
