using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Entry.Windows.Unused;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Core;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Home;
using Duskroll.LocalServer;
using Duskroll.Players;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Services.Modules;
using Duskroll.Shell;
using Duskroll.Shop.Windows;
using Duskroll.Tests.Core;
using Duskroll.Tests.Tutorial;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// <summary>The whole game as a player meets it, without a window.</summary>
public sealed class GameRunTests : RunTest
{
    /// <summary>Who has never been here fights first, then gets his account, and is home. From there one press leads into a room.</summary>
    [Fact]
    public void ANewcomerFightsGetsAnAccountAndFightsAgain()
    {
        GameRun.Start(Host);
        Frame();
        Assert.NotNull(Host.Scenes.Find<Connecting>());
        Assert.Null(App.UserProfile);
        AwaitAnswers();
        using var servers = new LocalServers(Host, Folder);
        FramesUntil(() => App.HasEnv);
        FramesUntil(() => Host.Scenes.Find<FirstBattle>() != null && App.NetworkManager.SpawnedOnClient.Count == 2);
        Assert.Equal(("Rookie", UniqueId.Empty), (App.UserProfile!.Nickname, App.UserProfile!.Id));
        Assert.Same(Host.Scenes.Find<GameHud>(), App.NetworkManager.GameHud);
        FightFirstBattle();
        var newcomer = App.UserProfile!;
        Assert.True(newcomer.BattleTutorialDone);
        Assert.Equal((true, 500, 20, 0), (newcomer.TutorialDone, newcomer.SoftCurrency, newcomer.HardCurrency, newcomer.Stats.Battles));
        Host.Scenes.Find<FirstReward>()!.GetBelow<Button>()!.Click();

        Until(() => Host.Scenes.Find<ConnectionRequiredWindow>() != null);
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        var player = App.UserProfile!;
        // What the first battle brought came along, and it counts as none.
        Assert.Equal((App.UserGUID, true, 0), (player.Id, player.TutorialDone, player.Stats.Battles));
        Assert.Equal((500, 20), (player.SoftCurrency, player.HardCurrency));
        // A crash would tell where he was and who he is, but nothing that opens his account.
        var report = Host.Get<CrashReport>().ToString();
        Assert.Contains("Scene: Menus", report);
        Assert.Contains($"User: {player.PublicId}", report);
        Assert.DoesNotContain($"{player.Id}", report);

        // He says who he is, makes his gun better, and goes into the first battle that counts: against bots on this machine.
        DoAsTold(() => Host.Scenes.Find<GarageHome>() == null && App.NetworkManager.LocalController != null);
        Assert.True(App.UserProfile!.EquippedTank!.PartsUpgrades.TotalUpgrades() > 0);
        App.NetworkManager.LocalController!.UserProfile!.Stats.Score += 400;
        Until(() => App.NetworkManager.Result != null);
        Host.Scenes.Find<MachResultScreen>()!.Continue!();
        Host.Scenes.Find<BattleResultsWindow>()!.Continue!();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading() && App.UnsentOfflineMatch == null);
        player = App.UserProfile!;
        Assert.Equal(1, player.Stats.Battles);

        // Who closes the game from here on can come back, though he has seen nothing of the battle yet.
        DoAsTold(() => Host.Scenes.Find<GameHud>() != null);
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
        FramesUntil(() => App.NetworkManager.SpawnedOnClient.Count == 8);
        Assert.Null(Host.Scenes.Find<GarageHome>());

        // Before the next one he is fetched anew: what a battle brings is in his account, and so is what he did before he had one.
        Host.Scenes.Find<GameHud>()!.FightAgain();
        FramesUntil(() => App.UserProfile != player && App.NetworkManager.SpawnedOnClient.Count == 8);
        Host.Scenes.Find<GameHud>()!.LeaveGame();
        Until(() => Host.Scenes.Find<GarageHome>() != null);
        var kept = App.UserProfile!;
        Assert.Equal((player.Id, true, true, 1), (kept.Id, kept.TutorialDone, kept.BattleTutorialDone, kept.Stats.Battles));
        Assert.Equal((player.SoftCurrency, player.HardCurrency), (kept.SoftCurrency, kept.HardCurrency));
        Assert.DoesNotContain(Logged, line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    /// <summary>A room that takes its time must not open the view on a battle without a tank; one that is lost is told of at
    /// once.</summary>
    [Fact]
    public void ABattleIsSeenOnceThereIsSomethingToLookFrom()
    {
        GameRun.Prepare(Host);
        GameRun.RegisterContent();
        GameRun.SignIn();
        var (play, battles) = (GameData.Current.Plays[0], App.NetworkManager);
        battles.SetupMatch(new MatchInfo { PlayDataId = play.UniqueId });
        App.Instance.StartRoutine(App.GoToBattle(play));
        Until(() => Host.Scenes.Find<MapLoader>() is { IsScenesLoaded: true } && !App.Instance.ChangingScene);
        Frames(90, Clock.PhysicsDelta);
        Assert.True(App.Instance.ShowLoadingIndicator);

        battles.ClientState.Status = ClientState.StatusType.Disconnected;
        Until(() => !App.Instance.ShowLoadingIndicator && !App.ScreenOverlay.IsFading());
        Assert.Equal(0, App.ScreenOverlay.Color.A);
    }

    /// <summary>Developers leave it alone for hours: it looks for a battle, leaves it when it is over, and looks for the next.</summary>
    [Fact]
    public void WhatPlaysByItselfGoesFromBattleToBattle()
    {
        GameRun.Start(Host);
        using var servers = new LocalServers(Host, Folder);
        Until(() => App.NetworkManager.LocalController != null);
        Host.Scenes.Find<GameHud>()!.LeaveGame();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        App.Instance.StartRoutine(AutoPlay.StartAutoPlay());
        for (var battle = 0; battle < 2; battle++)
        {
            // It rests for a while, and nothing else goes on then.
            Frames(120, 0.1);
            FramesUntil(() => App.State == App.AppState.Battle && App.NetworkManager.LocalController != null);
            Assert.Equal(GameMode.DeathMatch, Host.Scenes.Find<GameHud>()!.GameRules?.Mode);
            App.NetworkManager.Leave();
            FramesUntil(() => App.State == App.AppState.Menus);
        }
    }

    /// <summary>Where players of one country meet is told there, after all that is more urgent, and once a day.</summary>
    [Theory]
    [InlineData("ru", 100, true)]
    [InlineData("ru", 2, false)]
    [InlineData("SE", 100, false)]
    public void PlayersOfOneCountryHearWhereTheyMeet(string region, int battles, bool isTold)
    {
        GameRun.Prepare(Host);
        GameRun.SignIn();
        Region.Id = region;
        App.UserProfile!.Stats = App.UserProfile!.Stats with { Battles = battles };
        App.UserProfile!.EditUserTutorialDone = true;
        Assert.Equal(isTold, IsTold());
        Assert.False(IsTold());

        bool IsTold()
        {
            var told = false;
            // What is sold has its turn first, one thing each time he comes home.
            for (var frame = 0; frame < 640; frame++)
            {
                if (frame % 80 == 0)
                    App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
                Frame(0.05);
                if (App.ScreenManager is not { Count: > 1 } menus)
                    continue;
                told |= menus.IsOnTop(menus.Take<XsollaBannerPopup>());
                menus.Back();
            }
            return told;
        }
    }

    [Fact]
    public void WhoLeavesABattleForTheStoreFindsItOpen()
    {
        GameRun.Prepare(Host);
        GameRun.SignIn();
        App.GoToMenus(App.MenusScreen.SubscriptionStore, forceResync: false);
        Until(() => App.ScreenManager is { } menus && menus.IsOnTop(menus.Take<StoreWindow>()));
    }

    /// <summary>The window may be closed in any frame: while the name stands there, while the menus, a map or a tank is made, and in
    /// the middle of a fight.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(20)]
    [InlineData(39)]
    [InlineData(40)]
    [InlineData(41)]
    [InlineData(44)]
    [InlineData(90)]
    public void TheGameEndsCleanlyWhenever(int frames)
    {
        GameRun.Start(Host);
        for (; frames > 0; frames--)
        {
            Frame(Clock.PhysicsDelta);
            if (Host.Scenes.Find<MainButton>() is { } battle)
                battle.Click();
        }
        Host.Quit();
        Host.Dispose();
        Assert.DoesNotContain(Logged, line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    [Fact]
    public void TheGameEndsCleanlyOnTheWayToTheServer()
    {
        // It takes the call and says nothing.
        using var server = new System.Net.Sockets.TcpListener(System.Net.IPAddress.Loopback, 0);
        server.Start();
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = ((System.Net.IPEndPoint)server.LocalEndpoint).Port });
        App.Env.GUID = UniqueId.Generate().ToString();
        GameRun.Start(Host);
        FramesUntil(() => Host.Scenes.Find<ConnectionKeeper>() != null);
        Frames(20, Clock.PhysicsDelta);
        Host.Dispose();
        Assert.DoesNotContain(Logged, line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    [Fact]
    public void ABrokenInstallationIsToldAndCanBeLeft()
    {
        Host.Put<GameData>(null!);
        GameRun.Start(Host);
        Until(() => Host.Scenes.Find<PopUpCustomButton>() != null);
        Host.Scenes.Find<PopUpCustomButton>()!.Object.GetBelow<Button>()!.Click();
        Assert.True(Host.IsQuitting);
    }

    [Fact]
    public void TheServersOfThisMachineJoinARunThatGoesOnMeanwhile()
    {
        GameRun.Prepare(Host);
        Assert.True(AppDateTime.Invalid);
        using (new LocalServers(Host, Folder))
        {
            FramesUntil(() => AppDateTime.Validated && AssetManager.AssetsDataIds.Any());
            Assert.InRange((App.ServerTime - Time.GetUtcNow().UtcDateTime).Duration(), TimeSpan.Zero, TimeSpan.FromSeconds(2));
        }
    }

    [Fact]
    public void TheApplicationAdvancesThePlayersProfile()
    {
        GameRun.Prepare(Host);
        GameRun.SignIn();
        var player = App.UserProfile!;
        player.Energy = 0;
        player.NextEnergyTime = App.ServerTime.AddMinutes(1);
        Frame();
        Assert.Equal(0, player.Energy);
        Frame(61);
        Assert.Equal(1, player.Energy);
    }

    /// <summary>Does what he is told: drives, looks, fires.</summary>
    private void FightFirstBattle()
    {
        var player = App.NetworkManager.SpawnedOnClient.First(static tank => tank.OfflineLocalPlayer);
        var input = Host.Scenes.Find<InputController>()!;
        Host.Get<Devices>().Post(InputEvent.KeyDown(Key.W));
        // He keeps the key held and looks nowhere: then he stands before the mud, and still has to look.
        FramesUntil(() => player.Object.Position.Z > 18);
        Frames(120);
        Assert.InRange(player.Object.Position.Z, 18, 23);
        Assert.True(input.ShotDisabled);
        Host.Get<Devices>().Post(InputEvent.KeyUp(Key.W));
        FramesUntil(() => Turn(new(-10.4f, 1)) && !input.ShotDisabled);
        FramesUntil(() => Turn(new(0.2f, 30.4f)));
        Host.Get<Devices>().Post(InputEvent.KeyDown(Key.Space));
        FramesUntil(() => Host.Scenes.Find<FirstReward>() is { ActiveInScene: true });

        bool Turn(Vector2 to)
        {
            var yaw = MathF.Atan2(to.X - player.Object.Position.X, to.Y - player.Object.Position.Z) * Maths.ToDegrees;
            // With the mouse, in steps of a tenth of a degree, which the battle holds then.
            Host.Get<Devices>().IsMouseCaught = Host.Get<Devices>().CatchesMouse;
            Host.Get<Devices>().Post(InputEvent.MousePush(new(Maths.DeltaAngle(input.TurretRotation, yaw) * 10, 0)));
            return MathF.Abs(Maths.DeltaAngle(player.TurretTransform.Angles.Y, yaw)) < 0.3f;
        }
    }

    private void Press<T>() where T : Button => Host.Scenes.Find<T>()!.Click();

    /// <summary>He presses what he has seen lit and free, not what has just been pressed and will go out.</summary>
    private void DoAsTold(Func<bool> condition)
    {
        Button? seen = null;
        Until(() =>
        {
            Press();
            return condition();
        });

        void Press()
        {
            if (App.ScreenManager is { Count: > 0 } menus && menus.Take<EditNameTutorialWindow>() is var naming && menus.IsOnTop(naming))
            {
                naming.GetBelow<InputField>()!.Text = "Mara";
                naming.PressedOk();
                return;
            }
            var next = Learner.FindNext(Host) as Button;
            var isReady = next != null && next == seen;
            seen = isReady || next is WaitButton { IsWaiting: true } ? null : next;
            if (isReady)
                next!.Click();
        }
    }

    private void Until(Func<bool> condition)
    {
        for (var left = 30 * 90; !condition(); left--)
        {
            Assert.True(left > 0, "It takes too long; the log says:\n" + string.Join('\n', Logged));
            // The servers' threads need real time; the way into a room has only ten seconds of the game's.
            if (!App.IsMetagameConnected || App.NetworkManager.LocalClient != null)
                Host.WaitForWork(TimeSpan.FromSeconds(Clock.PhysicsDelta));
            Frame(Clock.PhysicsDelta);
        }
    }
}
