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

/// <summary>The account server stops and restarts while a player is online. Rooms run on a server of their own.</summary>
public sealed class AccountsAwayTests : OnlineRunTest
{
    /// <summary>The room keeps the result, and delivers it before the player is home.</summary>
    [Fact]
    public void ABattleThatEndsWithoutThemIsPaidOnce()
    {
        var (fuel, battles) = (Kept().energy, Kept().totalBattles);
        GoIntoBattle();
        FramesUntil(() => Kept().energy < fuel);
        Accounts.Dispose();
        FramesUntil(() => !App.IsMetagameConnected);
        EndBattle();

        Accounts = StartAccounts();
        Assert.Equal(battles + 1, Kept().totalBattles);
        LeaveResults();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        Assert.Equal(battles + 1, App.UserProfile!.Stats.Battles);
        // The room repeats its report until the account server confirms it.
        FramesUntil(() => Rooms.Rooms.Count == 0);
        Assert.Empty(Rooms.Untold);
        Assert.Equal((battles + 1, fuel - 1), (Kept().totalBattles, Kept().energy));
    }

    /// <summary>The player pressed "×2" on the results while the account server was down.</summary>
    [Fact]
    public void ADoubleRewardIsClaimedOnTheWayHome()
    {
        var battles = Kept().totalBattles;
        var results = AskForTwiceWhileNobodyHears();
        Assert.Contains(results.GetAllBelow<Label>(), static label => label.ActiveInScene && label.Text == "Counts on your way home");

        Accounts = StartAccounts();
        results.Continue!();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        Assert.Equal((battles + 2, battles + 2), (Kept().totalBattles, App.UserProfile!.Stats.Battles));
    }

    /// <summary>Another player uses the device before the first one is back. Later an answer is lost, and the same request is sent
    /// again.</summary>
    [Fact]
    public void ADoubleRewardIsClaimedOnceAfterARestart()
    {
        var (battles, friend) = (Kept().totalBattles, UniqueId.Generate());
        AskForTwiceWhileNobodyHears();
        var wish = App.PendingExtraReward;
        Accounts = StartAccounts();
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

    /// <summary>The battle's room was killed, so its report never arrives: the request for the double reward is dropped.</summary>
    [Fact]
    public void ADoubleRewardForAnUnknownBattleIsDropped()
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

    /// <summary>Game and account server were killed. The tank waits in the room, and the new connection belongs to the same
    /// player.</summary>
    [Fact]
    public void TheWayBackLeadsIntoTheSameBattle()
    {
        GoIntoBattle();
        var (address, port, place) =
            (App.NetworkManager.Address, App.NetworkManager.Port, App.NetworkManager.LocalController!.UserProfile!.PlayerId);
        Accounts.Dispose();
        Accounts = StartAccounts();
        using var again = new Host(Time);
        using var _ = again.Enter();
        StartGame(again, Id);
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

    /// <summary>Restarts the game on this device, and returns the player's number of battles.</summary>
    private int PlayAnew(UniqueId id, Action? signedIn = null, Action? home = null)
    {
        using var again = new Host(Time);
        again.Put(Host.Get<Preferences>());
        using var _ = again.Enter();
        StartGame(again, id);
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

    /// <summary>Beginners' battles are doubled automatically, so the player gets past that level.</summary>
    protected override void Prepare(Player player)
    {
        while (player.Level.Level < BattleDoubling.FirstLevelOfChoice)
            player.AddBattle();
    }
}
