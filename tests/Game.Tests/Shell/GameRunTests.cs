using System.Runtime.CompilerServices;
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Battle.View.Hud;
using Duskroll.Battle.View.Onboarding;
using Duskroll.Core;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Physics;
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

/// <summary>The whole game from its start, without a window.</summary>
public sealed class GameRunTests : RunTest
{
    /// <summary>A newcomer fights the first battle, gets an account, and arrives at home. From there one press leads into a
    /// battle.</summary>
    [Fact]
    public void ANewcomerFightsGetsAnAccountAndFightsAgain()
    {
        GameRun.Start(Host);
        Frame();
        Assert.NotNull(Host.Scenes.Find<Connecting>());
        Assert.Null(App.UserProfile);
        App.GetMetagameHandlerClient().AwaitAnswers();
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
        // The new account has the first battle's rewards, but that battle isn't counted.
        Assert.Equal((App.UserGUID, true, 0), (player.Id, player.TutorialDone, player.Stats.Battles));
        Assert.Equal((500, 20), (player.SoftCurrency, player.HardCurrency));
        Assert.Same(newcomer.EquippedTank!.Data, player.EquippedTank!.Data);
        // A crash report has the scene and the public id, but never the private one.
        var report = Host.Get<CrashReport>().ToString();
        Assert.Contains("Scene: Menus", report);
        Assert.Contains($"User: {player.PublicId}", report);
        Assert.DoesNotContain($"{player.Id}", report);

        // The tutorial asks for a name and for an upgrade, and leads into the first battle that counts, against bots on this machine.
        DoAsTold(() => Host.Scenes.Find<GarageHome>() == null && App.NetworkManager.LocalController != null);
        Assert.True(App.UserProfile!.EquippedTank!.PartsUpgrades.TotalUpgrades() > 0);
        App.NetworkManager.LocalController!.UserProfile!.Stats.Score += 400;
        Until(() => App.NetworkManager.Result != null);
        Host.Scenes.Find<MachResultScreen>()!.Continue!();
        Host.Scenes.Find<BattleResultsWindow>()!.Continue!();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading() && App.UnsentOfflineMatch == null);
        player = App.UserProfile!;
        Assert.Equal(1, player.Stats.Battles);

        // From here on the player can rejoin after closing the game, though the battle isn't visible yet.
        DoAsTold(() => Host.Scenes.Find<GameHud>() != null);
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
        FramesUntil(() => App.NetworkManager.SpawnedOnClient.Count == 8);
        Assert.Null(Host.Scenes.Find<GarageHome>());

        // Before the next battle the profile is fetched again, with the last battle's rewards and what was done before the account existed.
        Host.Scenes.Find<GameHud>()!.FightAgain();
        FramesUntil(() => App.UserProfile != player && App.NetworkManager.SpawnedOnClient.Count == 8);
        Host.Scenes.Find<GameHud>()!.LeaveGame();
        Until(() => Host.Scenes.Find<GarageHome>() != null);
        var kept = App.UserProfile!;
        Assert.Equal((player.Id, true, true, 1), (kept.Id, kept.TutorialDone, kept.BattleTutorialDone, kept.Stats.Battles));
        Assert.Equal((player.SoftCurrency, player.HardCurrency), (kept.SoftCurrency, kept.HardCurrency));
        Assert.DoesNotContain(Logged, line => line.StartsWith("Error", StringComparison.Ordinal));
    }

    /// <summary>A newcomer who closes the game over the first victory gets his account and the rewards at the next start.</summary>
    [Fact]
    public void TheFirstBattleIsWonOnce()
    {
        OnboardingProgress.SaveWon();
        GameRun.Start(Host);
        using var servers = new LocalServers(Host, Folder);
        Until(() =>
        {
            Assert.Null(Host.Scenes.Find<FirstBattle>());
            return Host.Scenes.Find<GarageHome>() != null;
        });
        var player = App.UserProfile!;
        Assert.Equal((App.UserGUID, true, true), (player.Id, player.TutorialDone, player.BattleTutorialDone));
        Assert.Equal((500, 20), (player.SoftCurrency, player.HardCurrency));
    }

    /// <summary>The loading screen stays until the player's tank has spawned. A lost connection is reported at once.</summary>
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

    /// <summary>Players of some countries see a link to their community, after all more urgent windows, and once a day.</summary>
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
            // Offers come first, one after each battle.
            for (var frame = 0; frame < 640; frame++)
            {
                if (frame % 80 == 0)
                {
                    App.ScreenManager?.HasPoppedUp = false;
                    App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
                }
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

    [Fact]
    public void TheMenusKeepNoOfflineBattleInMemory()
    {
        GameRun.Prepare(Host);
        GameRun.SignIn();
        var (hud, wall) = FightOffline();
        App.GoToMenus(App.MenusScreen.Garage, forceResync: false);
        Until(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
        // The physics engine drops its references to former bodies one by one.
        Frames(200, Clock.PhysicsDelta);
        GC.Collect();
        Assert.Equal((false, false), (hud.IsAlive, wall.IsAlive));
    }

    /// <summary>The window may be closed in any frame: during the title, while menus, map or tanks load, or in a battle.</summary>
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
        // Accepts the connection but never answers.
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
        var start = Time.GetUtcNow().UtcDateTime;
        using (new LocalServers(Host, Folder))
        {
            FramesUntil(() => AppDateTime.Validated && AssetManager.AssetsDataIds.Any());
            // The time server's answer is as old as the frames that ran until it arrived.
            Assert.InRange(App.ServerTime, start, Time.GetUtcNow().UtcDateTime);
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

    /// <summary>Not inlined, so that no variable of the test refers to the battle.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private (WeakReference Hud, WeakReference Wall) FightOffline()
    {
        App.NetworkManager.StartOfflineClient(new MatchInfo(GameData.Current.Plays[0].UniqueId));
        Until(() => App.NetworkManager.SpawnedOnClient.Count == App.NetworkManager.MaxCount);
        // The bots look for a way between the walls.
        Frames(60, Clock.PhysicsDelta);
        return (new(Host.Scenes.Find<GameHud>()), new(
            Host.Scenes.FindAll<Collider>().Find(static collider => collider.Object.Layer == Layers.Wall)));
    }

    /// <summary>Follows the tutorial's instructions: drives, aims and fires.</summary>
    private void FightFirstBattle()
    {
        var player = App.NetworkManager.SpawnedOnClient.First(static tank => tank.OfflineLocalPlayer);
        var input = Host.Scenes.Find<InputController>()!;
        Host.Get<Devices>().Post(InputEvent.KeyDown(Key.W));
        // With the key held and no aiming, the tank stops before the mud, and the tutorial still waits for the player to aim.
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
            // Moves the captured mouse; a step is a tenth of a degree.
            Host.Get<Devices>().IsMouseCaught = Host.Get<Devices>().CatchesMouse;
            Host.Get<Devices>().Post(InputEvent.MousePush(new(Maths.DeltaAngle(input.TurretRotation, yaw) * 10, 0)));
            return MathF.Abs(Maths.DeltaAngle(player.TurretTransform.Angles.Y, yaw)) < 0.3f;
        }
    }

    private void Press<T>() where T : Button => Host.Scenes.Find<T>()!.Click();

    /// <summary>Presses the button that the tutorial highlights. It has to be free for two frames, since one that was just pressed stays
    /// highlighted for a moment.</summary>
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
            // Waits in real time for the servers' threads: joining a room has a timeout of ten seconds in game time.
            if (!App.IsMetagameConnected || App.NetworkManager.LocalClient != null)
                Host.WaitForWork(TimeSpan.FromSeconds(Clock.PhysicsDelta));
            Frame(Clock.PhysicsDelta);
        }
    }
}
