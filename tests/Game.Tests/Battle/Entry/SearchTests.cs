using System.Text.Json.Nodes;
using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Core;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Garage;
using Duskroll.Home;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using EntryTexts = Duskroll.Battle.Entry.Texts;

namespace Duskroll.Tests.Battle.Entry;

/// <summary>The way from the wish to fight to the room, with maps that can't always be reached.</summary>
public sealed class SearchTests : WindowTest
{
    private ScriptedRooms _rooms = null!;

    public SearchTests() => Host.Put<IConnectionKeeper>(new ScriptedKeeper());

    private static CurrentPlayingModes.PlayingMode Mode => LevelListWindow.GetOffered()[0];

    protected override IRooms OpenRooms(IRoomAccounts accounts) => _rooms = new ScriptedRooms();

    /// <summary>Neither is the room joined, which doesn't wait that long, nor is another one asked for.</summary>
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

    /// <summary>At once, and not when he has waited in vain.</summary>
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

    /// <summary>He reads why when he has closed what lies above, and isn't left before a light that hops for ever.</summary>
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

    /// <summary>The machine slept while he was on his way, and the room no longer knows him.</summary>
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

    /// <summary>He wants to know what opens it, also after the server has spoken.</summary>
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

    /// <summary>The first room doesn't wait for it.</summary>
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

    /// <summary>A battle that all people have left ends long before its time. In one that goes on, who has lost his last life can do
    /// nothing more.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyIsLedBackIntoABattleThatIsOver(bool isOnlyForHim)
    {
        var battle = UniqueId.Generate();
        _rooms.Fought = battle;
        Change(player => player.BeginBattle(battle, GameData.Current.Plays[0].UniqueId));
        var manager = Host.Scenes.Lasting.Add(new BattleReconnectManager());
        (App.NetworkManager.Address, App.NetworkManager.Port) = ("127.0.0.1", 1);
        manager.OnBattleSceneLoaded(GameData.Current.Plays[0]);
        _ = Manager.StartBattle;
        ComeHome();
        Assert.True(IsSaid(EntryTexts.BattleGoesOn));
        if (isOnlyForHim)
            Server.Rooms.Fall(Profile.Id, battle).GetAwaiter().GetResult();
        else
            _rooms.Fought = null;
        Press(EntryTexts.BackIntoBattle);
        FramesUntil(() => IsSaid(EntryTexts.BattleIsOver));
        FramesUntil(() => !Manager.IsOnTop(Manager.JoinMatch));
        Assert.Null(App.NetworkManager.LocalClient);
        ComeHome();
        Assert.False(IsSaid(EntryTexts.BattleGoesOn));

        void ComeHome()
        {
            manager.OnMenusLoaded(App.MenusScreen.Garage);
            Frames(5, 0.02);
            FramesUntil(static () => !Client.IsWaiting);
            Frames(30, 0.02);
        }

        bool IsSaid(string text) => Host.Scenes.FindAll<Label>().Exists(label => label.ActiveInScene && label.Text == text);
    }

    /// <summary>The light would never come to rest on a map that isn't among those that are shown.</summary>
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

    /// <summary>What the server offers without showing it is nothing that the player can have meant.</summary>
    [Fact]
    public void WhatIsntShownIsntFoughtByItself()
    {
        var hidden = Mode.ModeData!.UniqueId;
        Profile.LastPlay = Mode;
        Change(player =>
        {
            var mode = player.User.playModes!.Find(mode => mode.modeId == hidden)!;
            // It could be played, but comes later.
            (mode.isRotative, mode.startDate, mode.endDate) = (true, App.ServerTime.AddDays(3), App.ServerTime.AddDays(5));
        });
        Fetch();
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var chosen = Manager.LevelSelect.GetBelow<LevelListWindow>()!.Selected;
        Assert.NotEqual(hidden, chosen!.ModeData!.UniqueId);
        Assert.Equal(chosen, StartBattleController.GetNext(Profile));
    }

    /// <summary>The tank that is recommended costs the player who doesn't want it no second press.</summary>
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

    /// <summary>The back key says no as well: there is no other advice at the next press.</summary>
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

    /// <summary>"Again" after a battle is one press, whatever there is to advise.</summary>
    [Fact]
    public void WhoGoesOnFightingIsNotHeldUp()
    {
        Host.Put<ITankAdvisor>(new TankAdvisor());
        App.TankAdvisor!.InjectBattleStats();
        App.StartsNextBattle = true;
        Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        FramesUntil(() => Manager.IsOnTop(Manager.JoinMatch));
    }

    /// <summary>He was told that there is none, and does something else by now.</summary>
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

    /// <summary>The tank that he left behind in his last battle went for this search, and with it what he had used there.</summary>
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

    /// <summary>The server has given up his place in the former one.</summary>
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

    /// <summary>The line is taken up anew while he looks for a battle, which is what happens to who has just come home: the server has
    /// forgotten his search, so it is begun again, until the room is there.</summary>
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

    /// <summary>"Again" after a squad's battle gathers the squad for the same mode; alone it is the battle that the button names,
    /// too.</summary>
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

    /// <summary>After a battle for a cup the next one is for the same cup; a run that has ended waits to be seen.</summary>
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

    /// <summary>After a common battle of the legions the next one is such a battle, too, or the legion tells why there is none.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoGoesOnFightingStaysInHisWar(bool hasWar)
    {
        Time.Offset += LocalServer.Accounts.Player.NextMonday(Server.Now) - Server.Now;
        EnterLegion();
        Time.Offset += TimeSpan.FromDays(hasWar ? 1.5 : 0.5);
        Fetch();
        var play = App.NetworkManager.PlayDatas.First(static play => play.Mode.ClanWarSyncBattle);
        var road = Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        App.SyncBattleStart.Raise(new JsonObject
        {
            ["action"] = new JsonObject
            {
                ["host"] = "127.0.0.1", ["port"] = 9, ["modeId"] = $"{play.ModeId}", ["mapId"] = $"{play.MapSceneId}",
            },
        });
        Await(() => App.LastFight.Mode == play.ModeId);
        road.Destroy();
        App.StartsNextBattle = true;
        Host.Scenes.Current.Add(new SceneObject("Road").Add(new StartBattleController()).Object);
        FramesUntil(
            () => hasWar
                ? Manager.IsOnTop(Manager.Take<SyncBattleLobbyWindow>())
                : Manager.IsOnTop(Manager.Take<LocalUserProfileWindow>()));
    }

    private static PlayData PlayOn(int map) => App.NetworkManager.PlayDatas.First(
        play => play.ModeId == Mode.ModeData!.UniqueId && play.MapSceneId == Mode.ModeData.PossibleMaps[map].UniqueId);

    private static MetagameHandlerClient.RoomInfo RoomFor(PlayData play, int port = 9) => new(new JsonObject
    {
        ["host"] = "127.0.0.1", ["port"] = port, ["modeId"] = $"{play.ModeId}", ["mapId"] = $"{play.MapSceneId}",
    });

    private JoinMatchWindow Search(PlayData? only = null)
    {
        Manager.JoinMatch.LookFor(Mode.ModeData, only);
        Open(Manager.JoinMatch);
        Manager.StartBattle.OnFindMatch(Mode);
        Settle();
        return Manager.JoinMatch;
    }
}
