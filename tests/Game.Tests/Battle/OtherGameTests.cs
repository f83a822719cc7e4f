using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests.Web;
using Duskroll.Engine.Web;
using Duskroll.Services;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Battle;

/// <summary>Recommendations for another game after a battle, from the server's list to the gold for opening the link.</summary>
public sealed class OtherGameTests : AccountServerTest
{
    private const string Address = "http://127.0.0.1/bay";

    private readonly RecordingBrowser _browser = new();

    public OtherGameTests()
    {
        Host.Put<Browser>(_browser);
        Client.Greeted = ConnectionKeeper.SetAddresses;
        Recommend(Address);
        SignIn();
        Change(static player => player.User.levelId = Data.PlayerLevels.First(static level => level.Level == 5).UniqueId);
        Fetch();
        App.PellixController.Init();
        FramesUntil(static () => App.PellixController.GetData() != null);
    }

    [Fact]
    public void ALookPaysOnceForEachAddress()
    {
        var gold = Kept().hardCurrency;
        Look(FindPanel(GameMode.DeathMatch)!);
        Assert.Equal((Address, gold + 10, gold + 10), (_browser.Opened, Kept().hardCurrency, Profile.HardCurrency));
        Assert.Null(FindPanel(GameMode.DeathMatch));
        SignIn(Profile.Id);
        Assert.Null(FindPanel(GameMode.FreeForAll));
        Assert.False(Result(Client.SetPellix(Address)) || Result(Client.SetPellix(Address + "?again"))
            || Result(Client.SetPellix("http://127.0.0.1/else")));
        Assert.Equal(gold + 10, Kept().hardCurrency);

        // The client fetches the list every hour.
        Recommend("http://127.0.0.1/hill");
        Assert.False(Result(Client.SetPellix("http://127.0.0.1/hill" + new string('x', 100_000))));
        Time.Offset += TimeSpan.FromHours(1);
        Frames(30, 0.1);
        FramesUntil(static () => App.PellixController.GetData()!.url.EndsWith("hill", StringComparison.Ordinal));
        Assert.NotNull(FindPanel(GameMode.FreeForAll));
    }

    /// <summary>The gold arrives even if the player leaves the results at once, and the client never shows gold that the server
    /// refused.</summary>
    [Fact]
    public void OnlyGoldThatWasGivenIsShown()
    {
        var gold = Kept().hardCurrency;
        var panel = FindPanel(GameMode.FreeForAll)!;
        Server.Promotion = new();
        Look(panel);
        Assert.Equal((gold, gold), (Kept().hardCurrency, Profile.HardCurrency));
        Assert.True(panel.GetBelow<SmallButton>()!.ActiveInScene);
        Recommend(Address);
        panel.GetBelow<SmallButton>()!.Click();
        panel.Object.GetAbove<BattleResultsWindow>()!.Object.Destroy();
        FramesUntil(() => Profile.HardCurrency == gold + 10);
        Assert.Equal(gold + 10, Kept().hardCurrency);
    }

    /// <summary>Beginners and players of other modes see no recommendation, and only web addresses are opened.</summary>
    [Fact]
    public void ItIsOfferedAfterTheCommonModesFromLevelFive()
    {
        Assert.Null(FindPanel(GameMode.Conquest));
        Change(static player => player.User.levelId = Data.PlayerLevels.First(static level => level.Level == 4).UniqueId);
        Fetch();
        Assert.Null(FindPanel(GameMode.DeathMatch));
        Assert.False(App.PellixController.GotoUrl("file:///etc/passwd"));
        Assert.Null(_browser.Opened);
    }

    /// <summary>An entry for this game has priority over the default one, and the address gets the referrer's parameter.</summary>
    [Theory]
    [InlineData("Duskroll", "own?from=dusk")]
    [InlineData("another", "all?from=dusk")]
    public void TheListIsReadForThisGame(string app, string expected)
    {
        App.PellixController.PellixeUrlStrAdd = "?from=dusk";
        App.PellixManager.CheckConfig(new() { ["default"] = new() { url = "all" }, [app] = new() { url = "own" } });
        Assert.Equal(expected, App.PellixController.GetData()!.url);
        App.PellixManager.CheckConfig([]);
        Assert.Null(App.PellixController.GetData());
    }

    private void Recommend(string address) =>
        Server.Promotion = new() { games = new() { ["default"] = new() { name = "Lantern Bay", url = address } } };

    private void Look(PellixPanel panel)
    {
        var button = panel.GetBelow<SmallButton>()!;
        button.Click();
        FramesUntil(() => !button.IsWaiting);
        Frames(3);
    }

    /// <summary>Opens the results of a battle of this mode and returns their recommendation, or null.</summary>
    private PellixPanel? FindPanel(GameMode mode)
    {
        App.NetworkManager.GameRules = new(mode, 180, 0);
        var window = new BattleResultsWindow();
        Host.Scenes.Current.Add(new Canvas { Children = [window] });
        window.Init(new());
        window.Show();
        Frames(80, 0.1);
        return window.GetBelow<PellixPanel>();
    }
}
