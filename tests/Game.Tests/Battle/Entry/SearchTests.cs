using System.Net;
using System.Net.Sockets;
using System.Text.Json.Nodes;
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Core;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Garage;
using Duskroll.Home;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using EntryTexts = Duskroll.Battle.Entry.Texts;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>Matchmaking, from the button to the room, with maps that may fail to load.</summary>
public sealed class SearchTests : WindowTest
{
    private ScriptedRooms _rooms = null!;

    public SearchTests() => Host.Put<IConnectionKeeper>(new ScriptedKeeper());

    private static CurrentPlayingModes.PlayingMode Mode => LevelListWindow.GetOffered()[0];

    protected override IRooms OpenRooms(IRoomAccounts accounts) => _rooms = new ScriptedRooms();

    /// <summary>The player neither joins the room, which wouldn't wait that long, nor gets another one.</summary>
    [Fact]
    public void AMapThatCantBeFetchedEndsTheSearch()
    {
        var (play, window) = (PlayOn(0), Search());
        App.BattleStart!(RoomFor(play));
        FramesUntil(() => window.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == EntryTexts.NoMap));
        Frames(150, 0.02);
        Assert.False(Manager.IsOnTop(window));
        Assert.Equal(0, Profile.TodayBattleTimes);
    }

    /// <summary>The reason is shown at once, not after a timeout.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoIsNotLetInReadsWhy(bool hasAsked)
    {
        if (hasAsked)
            Search();
        else
            _ = Manager.StartBattle;
        App.BattleStart!(new(new LocalServer.Accounts.Refusal("No", payload: (int)HandlerErrorCode.LacksFuel).ToJson()));
        FramesUntil(() => Host.Scenes.FindAll<Label>().Exists(label => label.ActiveInScene && label.Text == EntryTexts.LacksFuel));
        Frames(150, 0.02);
        Assert.Equal(
            !hasAsked, Host.Scenes.FindAll<Label>().Exists(label => label.ActiveInScene && label.Text == EntryTexts.BeganWithoutYou));
        Assert.False(Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>A battle that the player had given up has ended while he looked at his cup.</summary>
    [Fact]
    public void WhoseRunHasEndedMeanwhileReadsIt()
    {
        var cup = App.Tournaments[0].UniqueId;
        Change(player => player.Account.Cups.Add(new() { tournamentId = cup, pendingAcknowledgeEnd = true }));
        Open(Manager.JoinMatch);
        Manager.StartBattle.FindTournamentMatchNow(cup);
        FramesUntil(() => IsSaid(EntryTexts.RunIsOver));
    }

    /// <summary>The reason is shown when the window above has closed, and then the search closes, too.</summary>
    [Theory]
    [InlineData("Nobody is there")]
    [InlineData(null)]
    public void ASearchThatEndsBelowAnotherWindowEndsAfterIt(string? why)
    {
        var window = Search();
        var other = Open<OptionsWindow>();
        if (why != null)
            window.Fail(why);
        else
            window.Leave();
        Frames(150, 0.02);
        Assert.True(Manager.IsOnTop(other));
        other.Back();
        if (why != null)
            FramesUntil(() => window.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == why));
        Frames(200, 0.02);
        Assert.False(window.ActiveInScene);
    }

    [Fact]
    public void TheGameGoesOnMinimisedWhileItIsNeeded()
    {
        Host.Scenes.Lasting.Add(new MinimisedRun());
        Frame();
        Assert.False(Host.RunsMinimised);
        var window = Search();
        Frame();
        Assert.True(Host.RunsMinimised);
        window.Leave();
        FramesUntil(() => !Host.RunsMinimised);
        Profile.CurrentParty = new FriendlyBattleParty.Party();
        Frame();
        Assert.True(Host.RunsMinimised);
        Profile.CurrentParty = null;
        // A server that doesn't answer: on a busy machine, connecting could be over before the frame.
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        App.Env._port = ((IPEndPoint)silent.LocalEndpoint).Port;
        Client.Connect(App.Env);
        Frames(2);
        Assert.True(Host.RunsMinimised);
        Client.Disconnect();
        Frame();
        Assert.False(Host.RunsMinimised);
    }

    /// <summary>The machine slept while connecting, and the room has dropped the player.</summary>
    [Fact]
    public void WhoSleptOnHisWayIntoTheRoomIsNotLeftStanding()
    {
        _ = Manager.StartBattle;
        var window = Manager.JoinMatch;
        Manager.AppendWindow(window);
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(window));
        App.NetworkManager.Connect("127.0.0.1", 1);
        Host.SetPaused(true);
        Time.Advance(3600);
        Host.SetPaused(false);
        Frames(250, 0.02);
        Assert.False(window.ActiveInScene);
    }

    /// <summary>The locked mode stays selected after an update from the server, so that the player can read how to unlock it.</summary>
    [Fact]
    public void ALockedModeStaysChosen()
    {
        Change(
            static player =>
                (player.User.levelId, player.User.totalBattles, player.User.vipEndingDate) =
                    (player.Data.PlayerLevels[3].UniqueId, player.Data.PlayerLevels[3].BattlesNeeded, null));
        Fetch();
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var list = Manager.LevelSelect.GetBelow<LevelListWindow>()!;
        var locked = list.GetAllBelow<ModeListItem>().First(static item => item.IsLocked);
        Press(locked);
        Fetch();
        Profile.Touch();
        Frames(5, 0.02);
        Assert.Equal(locked.PlayingMode!.ModeData, list.Selected!.ModeData);
        Manager.LevelSelect.StartBattle();
        Frames(30, 0.02);
        Assert.False(Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>The first room is given up, since it doesn't wait for the download.</summary>
    [Fact]
    public void AMapThatDidNotComeWithTheGameIsFetchedBeforeTheBattle()
    {
        using var http = new HttpHost(TimeProvider.System);
        using var assets = new AssetServer(http, Folder);
        AssetManager.RepositoryProvider = () => assets.Url + "1.0.0/android/";
        Host.Scenes.Lasting.Add(new AssetManager());
        var catalogue = AssetManager.LoadAssetsDataTask(assets.Catalogue);
        FramesUntil(() => catalogue.IsFinished);
        BattleMaps.Register(Host, GameData.Current.Maps);

        var (play, window) = (PlayOn(0), Search());
        App.BattleStart!(RoomFor(play));
        FramesUntil(() => Shows(EntryTexts.FetchingMap));
        FramesUntil(() => Shows(EntryTexts.LookingForMatch));
        Assert.Equal((true, 0), (play.Ready, Profile.TodayBattleTimes));
        App.BattleStart!(RoomFor(play));
        FramesUntil(() => App.NetworkManager.Address == "127.0.0.1");
        Assert.Equal(1, Profile.TodayBattleTimes);

        bool Shows(string text) => window.GetAllBelow<Label>().Exists(label => label.ActiveInScene && label.Text == text);
    }

    /// <summary>Wren's explanations and other windows wait until the player has read that his battle was aborted.</summary>
    [Fact]
    public void TheHomeScreenWaitsForTheMessageAboutTheLastBattle()
    {
        Change(static player => player.Account.IsLastBattleRefunded = true);
        var manager = Host.Scenes.Lasting.Add(new BattleReconnectManager());
        (App.NetworkManager.Address, App.NetworkManager.Port) = ("127.0.0.1", 1);
        manager.OnBattleSceneLoaded(GameData.Current.Plays[0]);
        Host.Get<Preferences>().Set($"{Profile.PublicId}-lastBattlePaidKey", 1);
        Host.Get<Preferences>().Set($"{Profile.PublicId}-lastBattleServersKey", "stopped");
        var entry = Manager.StartBattle;
        manager.OnMenusLoaded(App.MenusScreen.Garage);
        FramesUntil(() => Host.Scenes.FindAll<Label>().Exists(
            static label => label.ActiveInScene && label.Text == EntryTexts.BattleBrokeOff));
        Assert.True(entry.IsShowingLastBattle);
        Press("OK");
        Assert.False(entry.IsShowingLastBattle);
    }

    /// <summary>A battle without players ends early. In a battle that goes on, a player without lives can't do anything more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyIsLedBackIntoABattleThatIsOver(bool isOnlyForHim)
    {
        var battle = UniqueId.Generate();
        var manager = EnterBattle(battle);
        _ = Manager.StartBattle;
        ComeHome(manager);
        Assert.True(IsSaid(EntryTexts.BattleGoesOn));
        // A stray click doesn't give the battle up.
        Host.Scenes.FindAll<PopUpBuilder>().Single(static popUp => popUp.ActiveInScene).BackgroundClick();
        Frames(30, 0.02);
        Assert.True(IsSaid(EntryTexts.BattleGoesOn));
        if (isOnlyForHim)
            Server.Rooms.Fall(Profile.Id, battle).GetAwaiter().GetResult();
        else
            _rooms.Fought = null;
        Press(EntryTexts.BackIntoBattle);
        FramesUntil(() => IsSaid(EntryTexts.BattleIsOver));
        FramesUntil(() => !Manager.IsOnTop(Manager.JoinMatch));
        Assert.Null(App.NetworkManager.LocalClient);
        ComeHome(manager);
        Assert.False(IsSaid(EntryTexts.BattleGoesOn));
    }

    /// <summary>Fuel is taken once the player's tank is there. Whoever closes the game while the battle is loading has none to
    /// lose.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void OnlyFuelThatWasTakenCanBeLost(bool hasBegun)
    {
        var battle = UniqueId.Generate();
        var manager = EnterBattle(battle);
        App.NetworkManager.ClientState.Started = hasBegun;
        Frame();
        _ = Manager.StartBattle;
        ComeHome(manager);
        Assert.True(IsSaid(EntryTexts.BattleGoesOn));
        Assert.Equal(hasBegun, IsSaid("It goes on without you. If you stay here, you lose its pay and your fuel."));
    }

    /// <summary>The game was closed in its battle, together with the servers on this machine. The battle was lost, or over
    /// already.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FuelIsSaidToBeBackOnlyWhenItIs(bool isLost)
    {
        var battle = UniqueId.Generate();
        _rooms.Fought = battle;
        Change(player => player.BeginBattle(battle, GameData.Current.Plays[0].UniqueId));
        if (!isLost)
            Change(static player => player.Account.BattleCosts.Clear());
        _rooms.Fought = null;
        var manager = Host.Scenes.Lasting.Add(new BattleReconnectManager());
        manager.OnBattleSceneLoaded(GameData.Current.Plays[0]);
        App.NetworkManager.ClientState.Started = true;
        Frame();
        App.Env._port++;
        _ = Manager.StartBattle;
        manager.OnMenusLoaded(App.MenusScreen.Garage);
        Frames(5, 0.02);
        FramesUntil(static () => !Client.IsWaiting);
        Frames(5, 0.02);
        Assert.Equal(isLost, Host.Scenes.FindAll<Label>().Exists(
            static label => label.ActiveInScene && label.Text == "It ended when the game closed. You have your fuel back."));
    }

    /// <summary>The animation that chooses a map expects one of those in the list.</summary>
    [Fact]
    public void ARoomOnAnUnexpectedMapIsJoinedAllTheSame()
    {
        var (listed, play) = (PlayOn(0), PlayOn(1));
        Host.Scenes.Register(play.SceneToDownload!.Guid!, static _ => { });
        Search(listed);
        App.BattleStart!(RoomFor(play));
        FramesUntil(() => App.NetworkManager.Address == "127.0.0.1");
        Assert.Equal(1, Profile.TodayBattleTimes);
    }

    [Fact]
    public void WhoIsTakenAlongSeesWhatHisSquadFights()
    {
        _ = Manager.StartBattle;
        Profile.CurrentParty = new()
        {
            party = UniqueId.Generate(), members = [new() { leader = true }, new() { publicId = Profile.PublicId }],
        };
        App.BattleStart!(RoomFor(PlayOn(0)));
        Frames(10, 0.02);
        Assert.Contains(
            Manager.JoinMatch.GetAllBelow<Label>(), label => label.Text == EntryTexts.ModeOfSquad.GetLocalized(Mode.ModeData!.Title, "2"));
    }

    /// <summary>Modes that the server offers but the window doesn't show are never selected automatically.</summary>
    [Fact]
    public void WhatIsntShownIsntFoughtByItself()
    {
        var hidden = Mode.ModeData!.UniqueId;
        Profile.LastPlay = Mode;
        Change(player =>
        {
            var mode = player.User.playModes!.Find(mode => mode.modeId == hidden)!;
            // The mode is unlocked, but becomes available later.
            (mode.isRotative, mode.startDate, mode.endDate) = (true, App.ServerTime.AddDays(3), App.ServerTime.AddDays(5));
        });
        Fetch();
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var chosen = Manager.LevelSelect.GetBelow<LevelListWindow>()!.Selected;
        Assert.NotEqual(hidden, chosen!.ModeData!.UniqueId);
        Assert.Equal(chosen, StartBattleController.GetNext(Profile));
    }

    /// <summary>After refusing the recommended tank, the search starts without another press.</summary>
    [Fact]
    public void WhoWantsNoAdviceFightsAtOnce()
    {
        Host.Put<ITankAdvisor>(new TankAdvisor());
        App.TankAdvisor!.InjectBattleStats();
        Manager.StartBattle.Fight(Mode);
        Frames(30, 0.02);
        Assert.False(Manager.IsOnTop(Manager.JoinMatch));
        Press("Not now");
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>Closing the advice with the back key counts as a refusal, too.</summary>
    [Fact]
    public void WhoTurnsAwayFromTheAdviceHearsNoMore()
    {
        Host.Put<ITankAdvisor>(new TankAdvisor());
        App.TankAdvisor!.InjectBattleStats();
        Manager.StartBattle.Fight(Mode);
        Frames(30, 0.02);
        Manager.Escape();
        Frames(30, 0.02);
        Manager.StartBattle.Fight(Mode);
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>"Again" after a battle skips all advice.</summary>
    [Fact]
    public void WhoGoesOnFightingIsNotHeldUp()
    {
        Host.Put<ITankAdvisor>(new TankAdvisor());
        App.TankAdvisor!.InjectBattleStats();
        App.StartsNextBattle = true;
        Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        FramesUntil(() => Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>The search had ended with a message, and the player may be doing something else.</summary>
    [Fact]
    public void ARoomThatComesTooLateTakesNobodyAway()
    {
        Host.Scenes.Register(PlayOn(0).SceneToDownload!.Guid!, static _ => { });
        var window = Search(PlayOn(0));
        Frames(900, 0.02);
        Assert.False(window.ActiveInScene);
        App.BattleStart!(RoomFor(PlayOn(0)));
        Frames(400, 0.02);
        Assert.Equal((false, 0), (App.NetworkManager.IsActive, Profile.TodayBattleTimes));
    }

    /// <summary>Searching has given up the tank in the last battle, and with it the ammo used there. The client fetches the profile only
    /// when the search has failed.</summary>
    [Fact]
    public void WhoFindsNoBattleSeesWhatTheLastOneTook()
    {
        var (battle, fire, told) = (UniqueId.Generate(), GameData.Current.Ammo.First(static ammo => ammo.Name == "Fire").UniqueId, 0);
        Change(player =>
        {
            player.AddAmmo(fire, 10);
            player.BeginBattle(battle, PlayOn(0).UniqueId);
        });
        Fetch();
        Result(Client.GetNewPlayerScoreActivity());
        Client.EventPushReceived += (route, _) => told += route == "game.newVersion" ? 1 : 0;
        var window = Search();
        FramesUntil(() => !_rooms.Opened.IsEmpty);
        Change(player => player.LeaveBattle(battle, new(new() { [fire] = -3 }, [])));
        Settle();
        Assert.Equal(0, told);
        window.Fail(EntryTexts.NoRoom);
        FramesUntil(() => told == 1);
    }

    /// <summary>The last battle was lost with its server. Fetching the profile for its fuel would end the search.</summary>
    [Fact]
    public void WhoLooksForABattleIsNotFetchedForTheLastOnesFuel()
    {
        var told = 0;
        _rooms.Fought = UniqueId.Generate();
        var fuel = Change(player => player.BeginBattle(_rooms.Fought.Value, PlayOn(0).UniqueId)).energy;
        Fetch();
        Result(Client.GetNewPlayerScoreActivity());
        Client.EventPushReceived += (route, _) => told += route == "game.newVersion" ? 1 : 0;
        _rooms.Fought = null;
        Assert.True(Result(Client.FindMatch(PlayOn(0).ModeId, default)).Success);
        Settle();
        Assert.Equal((0, true), (told, Kept().energy > fuel));
        Result(Client.GetNewPlayerScoreActivity());
        FramesUntil(() => told == 1);
    }

    /// <summary>The server has given up the player's seat in the first room.</summary>
    [Fact]
    public void OfTwoRoomsTheLaterOneIsJoined()
    {
        Host.Scenes.Register(PlayOn(0).SceneToDownload!.Guid!, static _ => { });
        Search(PlayOn(0));
        App.BattleStart!(RoomFor(PlayOn(0)));
        FramesUntil(() => App.NetworkManager.Port == 9);
        App.BattleStart!(RoomFor(PlayOn(0), port: 10));
        FramesUntil(() => App.NetworkManager.Port == 10);
    }

    /// <summary>A reconnect ends the search on the server, so the client repeats it, unless a room was already found.</summary>
    [Fact]
    public void ASearchGoesOnWithTheNextLine()
    {
        var searches = 0;
        Host.Get<Duskroll.Tracking.Analytics.Reports>().Reported += (name, _) => searches += name == "FindMatch" ? 1 : 0;
        Search(PlayOn(0));
        App.NotifyServerSyncDone();
        Frames(3);
        Assert.Equal(2, searches);
        App.BattleStart!(RoomFor(PlayOn(0)));
        App.NotifyServerSyncDone();
        Frames(3);
        Assert.Equal(2, searches);
    }

    /// <summary>A squad's leader asks again after a lost connection, and is called at the same moment.</summary>
    [Fact]
    public void ACalledLeaderDoesntReadThatNobodyWasFound()
    {
        var (play, squad) = (PlayOn(0), UniqueId.Generate());
        Profile.CurrentParty = new() { party = squad, members = [new() { publicId = Profile.PublicId, leader = true }] };
        Open(Manager.JoinMatch);
        Manager.StartBattle.FindPartyMatchNow();
        App.BattleStart!(RoomFor(play) with { PartyId = squad });
        Frames(10);
        Assert.False(IsSaid(EntryTexts.NobodyFound));
    }

    /// <summary>After a squad's battle, "Again" gathers the squad for the same mode. Without a squad it repeats the last mode.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AgainMeansTheSame(bool inSquad)
    {
        Profile.PlayerClan = new() { Clan = new() { publicId = UniqueId.Generate(), name = "Night Shift" } };
        var modes = LevelListWindow.GetOffered(squad: true).FindAll(static mode => mode.Unlocked);
        Profile.LastPlay = modes[0];
        App.LastFight = (
            modes[1].ModeData!.UniqueId,
            inSquad ? new() { members = [new() { publicId = Profile.PublicId, leader = true }] } : null);
        App.StartsNextBattle = true;
        Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        FramesUntil(() => Manager.IsOnTop(inSquad ? Manager.LevelSelect : Manager.JoinMatch));
        Frames(30, 0.02);
        if (inSquad)
            Assert.Equal(
                (LevelSelectController.Mode.Squad, modes[1].ModeData),
                (Manager.LevelSelect.Current, Manager.LevelSelect.GetBelow<LevelListWindow>()!.Selected!.ModeData));
        else
            Assert.Equal(modes[1].ModeData, Profile.LastPlay!.ModeData);
    }

    /// <summary>"Again" after a battle in a cup continues that cup. If its run has ended, the cup's result is shown.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoGoesOnFightingStaysInHisCup(bool isRunning)
    {
        var cup = App.Tournaments[0];
        var tank = GameData.Current.Tanks.First(tank => tank.Tier == cup.Tier);
        Change(player =>
        {
            player.AddTank(tank.UniqueId);
            player.User.activeTankId = tank.UniqueId;
            player.Account.Cups.Add(new()
            {
                tournamentId = cup.UniqueId, currentLoses = isRunning ? 1 : 3, isInTournament = isRunning,
                pendingAcknowledgeEnd = !isRunning,
            });
        });
        Fetch();
        (App.NetworkManager.Tournament, App.StartsNextBattle) = (cup, true);
        Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        FramesUntil(() => isRunning
            ? Manager.IsOnTop(Manager.JoinMatch)
            : Manager.LevelSelect.GetBelow<TournamentPanel>() is { State: TournamentPanel.TournamentState.RewardCollect });
        Assert.Equal(LevelSelectController.Mode.Tournament, Manager.LevelSelect.Current);
    }

    /// <summary>"Again" after a clash of legions leads to the next clash, or to the legion's page if there is none, and tells
    /// so.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoGoesOnFightingStaysInHisWar(bool hasWar)
    {
        Time.Offset += UntilMonday;
        EnterLegion();
        Time.Offset += TimeSpan.FromDays(hasWar ? 1.5 : 0.5);
        Fetch();
        var play = App.NetworkManager.PlayDatas.First(static play => play.Mode.ClanWarSyncBattle);
        var road = Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        CallIntoClash(play);
        Await(() => App.LastFight.Mode == play.ModeId);
        road.Destroy();
        App.StartsNextBattle = true;
        Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        FramesUntil(
            () => hasWar
                ? Manager.IsOnTop(Manager.Take<SyncBattleLobbyWindow>())
                : Manager.IsOnTop(Manager.Take<LocalUserProfileWindow>()) && IsSaid("That isn’t possible right now."));
    }

    /// <summary>The window on the way into a clash names the clash, not the mode of an earlier search.</summary>
    [Fact]
    public void TheWayIntoAClashNamesIt()
    {
        Manager.JoinMatch.LookFor(Mode.ModeData);
        var play = App.NetworkManager.PlayDatas.First(static play => play.Mode.ClanWarSyncBattle);
        _ = Manager.StartBattle;
        CallIntoClash(play);
        Await(() => Manager.IsOnTop(Manager.JoinMatch));
        Assert.True(IsSaid(play.Mode.Title));
    }

    private static PlayData PlayOn(int map) => App.NetworkManager.PlayDatas.First(
        play => play.ModeId == Mode.ModeData!.UniqueId && play.MapSceneId == Mode.ModeData.PossibleMaps[map].UniqueId);

    private static MetagameHandlerClient.RoomInfo RoomFor(PlayData play, int port = 9) => new(new JsonObject
    {
        ["host"] = "127.0.0.1", ["port"] = port, ["modeId"] = $"{play.ModeId}", ["mapId"] = $"{play.MapSceneId}",
    });

    private static void CallIntoClash(PlayData play) => App.SyncBattleStart.Raise(new JsonObject
    {
        ["action"] = new JsonObject
        {
            ["host"] = "127.0.0.1", ["port"] = 9, ["modeId"] = $"{play.ModeId}", ["mapId"] = $"{play.MapSceneId}",
        },
    });

    private bool IsSaid(string text) =>
        Host.Scenes.FindAll<Label>().Exists(label => label.ActiveInScene && label.Text == text);

    /// <summary>Lets the player's game load a battle that the rooms and the account know. Returns the manager that offers to rejoin
    /// it.</summary>
    private BattleReconnectManager EnterBattle(UniqueId battle)
    {
        _rooms.Fought = battle;
        Change(player => player.BeginBattle(battle, GameData.Current.Plays[0].UniqueId));
        var manager = Host.Scenes.Lasting.Add(new BattleReconnectManager());
        (App.NetworkManager.Address, App.NetworkManager.Port) = ("127.0.0.1", 1);
        manager.OnBattleSceneLoaded(GameData.Current.Plays[0]);
        return manager;
    }

    private void ComeHome(BattleReconnectManager manager)
    {
        manager.OnMenusLoaded(App.MenusScreen.Garage);
        Frames(5, 0.02);
        FramesUntil(static () => !Client.IsWaiting);
        Frames(30, 0.02);
    }

    private JoinMatchWindow Search(PlayData? only = null)
    {
        Manager.JoinMatch.LookFor(Mode.ModeData, only);
        Open(Manager.JoinMatch);
        Manager.StartBattle.OnFindMatch(Mode);
        Settle();
        return Manager.JoinMatch;
    }
}
