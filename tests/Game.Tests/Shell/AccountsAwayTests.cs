using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>Somebody stops the account server under a player, and starts it again. The rooms are a server of their own.</summary>
public sealed class AccountsAwayTests : OnlineRunTest
{
    /// <summary>The result waits in the room, and is in the account before the player comes home.</summary>
    [Fact]
    public void ABattleThatEndsWithoutThemIsPaidOnce()
    {
        var (fuel, battles) = (Kept().energy, Kept().totalBattles);
        GoIntoBattle();
        FramesUntil(() => Kept().energy < fuel);
        Accounts.Dispose();
        FramesUntil(() => !App.IsMetagameConnected);
        EndBattle();

        Accounts = StartAccounts(Accounts.Port);
        Assert.Equal(battles + 1, Kept().totalBattles);
        LeaveResults();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        Assert.Equal(battles + 1, App.UserProfile!.Stats.Battles);
        // The room tells it again until it hears that it was taken.
        FramesUntil(() => Rooms.Rooms.Count == 0);
        Assert.Empty(Rooms.Untold);
        Assert.Equal((battles + 1, fuel - 1), (Kept().totalBattles, Kept().energy));
    }

    /// <summary>He pressed "×2" on the results, which nobody could hear just then.</summary>
    [Fact]
    public void ABattleThatShallCountTwiceDoesSoOnTheWayHome()
    {
        var battles = Kept().totalBattles;
        var results = AskForTwiceWhileNobodyHears();
        Assert.Contains(results.GetAllBelow<Label>(), static label => label.ActiveInScene && label.Text == "Counts on your way home");

        Accounts = StartAccounts(Accounts.Port);
        results.Continue!();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        Assert.Equal((battles + 2, battles + 2), (Kept().totalBattles, App.UserProfile!.Stats.Battles));
    }

    /// <summary>A friend plays on this device before he is back. Later an answer is lost, and he asks once more.</summary>
    [Fact]
    public void ABattleThatShallCountTwiceDoesSoOnceThoughTheGameWasClosed()
    {
        var (battles, friend) = (Kept().totalBattles, UniqueId.Generate());
        AskForTwiceWhileNobodyHears();
        var wish = App.PendingExtraReward;
        Accounts = StartAccounts(Accounts.Port);
        Accounts.Use(friend, static player =>
        {
            player.User.finishedTutorial = true;
            player.Credit(new() { score = 900 }, Player.Wage.All);
            return 0;
        }).AsTask().GetAwaiter().GetResult();
        Assert.Equal((1, battles + 1), (PlayAnew(friend), Kept().totalBattles));
        Assert.Equal((battles + 2, battles + 2), (PlayAnew(Id), Kept().totalBattles));
        Assert.Equal((battles + 2, battles + 2), (PlayAnew(Id, () => App.PendingExtraReward = wish), Kept().totalBattles));
    }

    /// <summary>Its room was killed, and no account ever hears of it: he comes home without, and isn't asked for it again.</summary>
    [Fact]
    public void AWishForABattleThatNobodyReportsIsGivenUp()
    {
        var battles = Kept().totalBattles;
        var placement = GameData.Current.AdsPlacements.First().UniqueId;
        BattleRequests.ExtraRewardClaim? left = null;
        Assert.Equal(battles, PlayAnew(
            Id,
            () => App.PendingExtraReward = new() { placement = placement, battle = UniqueId.Generate(), score = 1 },
            () => left = App.PendingExtraReward));
        Assert.Null(left);
    }

    /// <summary>Both the game and the account server were killed. The tank waits in the room, which learns who he is now.</summary>
    [Fact]
    public void TheWayBackLeadsIntoTheSameBattle()
    {
        GoIntoBattle();
        var (address, port, place) =
            (App.NetworkManager.Address, App.NetworkManager.Port, App.NetworkManager.LocalController!.UserProfile!.PlayerId);
        Accounts.Dispose();
        Accounts = StartAccounts(Accounts.Port);
        using var again = new Host(Time);
        using var _ = again.Enter();
        GameRun.Start(again);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Accounts.Port, GUID = Id.ToString() });
        Until(() => again.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        App.NetworkManager.Connect(address, port, isBack: true);
        Until(() => App.NetworkManager.LocalController != null);
        Assert.Equal(place, App.NetworkManager.LocalController!.UserProfile!.PlayerId);

        void Until(Func<bool> condition) => FramesUntil(() =>
        {
            again.Step();
            return condition();
        });
    }

    private BattleResultsWindow AskForTwiceWhileNobodyHears()
    {
        var battles = Kept().totalBattles;
        GoIntoBattle();
        EndBattle();
        FramesUntil(() => Kept().totalBattles == battles + 1);
        Accounts.Dispose();
        FramesUntil(() => !App.IsMetagameConnected);
        FramesUntil(() => Host.Scenes.Find<MachResultScreen>() is { Continue: not null });
        Host.Scenes.Find<MachResultScreen>()!.Continue!();
        FramesUntil(() => FindTwice() != null);
        FindTwice()!.Click();
        FramesUntil(() => FindTwice() == null);
        return Host.Scenes.Find<BattleResultsWindow>()!;

        PriceButton? FindTwice() =>
            Host.Scenes.FindAll<PriceButton>().FirstOrDefault(static button => button is { ActiveInScene: true, Verb: "×2" });
    }

    /// <summary>The game is started again on this device. Tells his battles.</summary>
    private int PlayAnew(UniqueId id, Action? signedIn = null, Action? home = null)
    {
        using var again = new Host(Time);
        again.Put(Host.Get<Preferences>());
        using var _ = again.Enter();
        GameRun.Start(again);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Accounts.Port, GUID = id.ToString() });
        FramesUntil(IsHome);
        if (signedIn != null)
        {
            signedIn();
            var former = App.UserProfile;
            App.ResyncServer();
            FramesUntil(() => IsHome() && App.UserProfile != former);
        }
        home?.Invoke();
        return App.UserProfile!.Stats.Battles;

        bool IsHome()
        {
            again.Step();
            return again.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading() && again.Get<StatusScreens>().Connecting == 0;
        }
    }

    /// <summary>A beginner's battles count twice by themselves, as soon as somebody can be asked: he is none.</summary>
    protected override void Prepare(Player player)
    {
        while (player.Level.Level < BattleDoubling.FirstLevelOfChoice)
            player.AddBattle();
    }
}
