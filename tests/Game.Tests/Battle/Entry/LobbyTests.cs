using System.Text.Json.Nodes;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Players.Windows;
using Duskroll.Server;
using Duskroll.Server.Routes;
using Duskroll.Shop.Windows;
using Duskroll.Social.Legions;
using Duskroll.Social.Legions.Windows;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Battle.Entry;

public sealed class LobbyTests : WindowTest
{
    private readonly ScriptedRooms _rooms = new();

    protected override IRooms OpenRooms(IRoomAccounts accounts) => _rooms;

    /// <summary>When the countdown starts, the opponents' names are shown, and the lobby can't be left any more.</summary>
    [Fact]
    public void OpponentsAreKnownWhenTheBattleBegins()
    {
        var (own, other, enemy) = (UniqueId.Generate(), UniqueId.Generate(), UniqueId.Generate());
        App.ClanWarContributionsDict = new()
        {
            [own] = new() { contributions = [new ClanWarContribution { publicId = Profile.PublicId, name = "Wren" }] },
            [other] = new() { contributions = [new ClanWarContribution { publicId = enemy, name = "Kettle" }] },
        };
        var lobby = new UserProfile.SyncBattleLobby { players = [new() { publicId = Profile.PublicId, clanId = own }] };
        App.ClanWar = new()
        {
            clanId = own, clanName = "Night Column", opponentId = other, opponentName = "Salt and Iron",
            syncBattle = new() { lobby = lobby },
        };
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var window = Manager.Take<SyncBattleLobbyWindow>();
        Assert.True(window.Active);
        Assert.Equal((1, 0), (Count("Wren"), Count("???")));

        lobby.players.Add(new() { publicId = enemy, clanId = other });
        App.ApplySyncBattleChanges(new() { lobby = lobby });
        Assert.Equal((0, 1), (Count("Kettle"), Count("???")));

        App.CallSyncBattleStartInSeconds(5);
        Assert.Equal((1, 0, 1, 0), (Count("Kettle"), Count("???"), Count("It begins in 5"), Count("Leave")));

        int Count(string text) => window.GetAllBelow<Label>().Count(label => label.ActiveInScene && label.Text == text);
    }

    /// <summary>The room has the players' cards as they were when it was opened.</summary>
    [Fact]
    public void CardsCantBeChangedOnceTheBattleBegins()
    {
        App.ClanWar = new() { syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId }] } } };
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var window = Manager.Take<SyncBattleLobbyWindow>();
        var cards = window.GetAllBelow<CardTile>();
        Press(cards[0]);
        Assert.True(Manager.IsOnTop(Manager.Take<QuickEquipPowerUpCards>()));
        StoreWindow.OpenCards();
        Frames(30, 0.02);
        App.CallSyncBattleStartInSeconds(5);
        Frames(30, 0.02);
        Manager.Back();
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<QuickEquipPowerUpCards>()));
        App.CallSyncBattleStartInSeconds(4);
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(window));
        Press(cards[0]);
        Assert.True(Manager.IsOnTop(window));
        App.CallSyncBattleStartInSeconds(0);
        Frames(30, 0.02);
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Press(cards[0]);
        Assert.True(Manager.IsOnTop(Manager.Take<QuickEquipPowerUpCards>()));
    }

    /// <summary>Going back leaves the lobby on the server, too, if necessary over the next connection. After the countdown has started, the
    /// player stays.</summary>
    [Theory]
    [InlineData("key")]
    [InlineData("key, cut off")]
    [InlineData("arrow")]
    [InlineData("begins")]
    public void WhoGoesBackLeavesTheLobby(string way)
    {
        EnterWar();
        Fetch();
        // On a slow line, the player has come back to the button and pressed it again.
        var joined = new[] { Manager.JoinClanClash(), Manager.JoinClanClash() };
        var window = Manager.Take<SyncBattleLobbyWindow>();
        FramesUntil(() => joined.All(static task => task.IsFinished));
        Frames(30, 0.02);
        Assert.Equal(1, Waiting());
        if (way == "begins")
            App.CallSyncBattleStartInSeconds(5);
        if (way == "key, cut off")
            Client.Disconnect();
        if (way == "arrow")
            window.Back();
        else
            Press(Key.Escape);
        if (way == "key, cut off")
        {
            Frames(30, 0.02);
            SignIn(Profile.Id);
            App.NotifyServerSyncDone();
        }
        Settle();
        Frames(30, 0.02);
        Assert.Equal(way == "begins" ? (1, true) : (0, false), (Waiting(), Manager.IsOnTop(window)));

        int Waiting() => Server.Find(Profile.PublicId) is { } player
            ? Server.Legions.ShownTo(player)!.syncBattle!.lobby!.players!.Count(waiting => waiting.publicId == Profile.PublicId)
            : 0;
    }

    /// <summary>The server has let the player in, but its response was lost.</summary>
    [Fact]
    public void TheLobbyOpensAfterALostConnection()
    {
        EnterWar();
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
        using var line = ConnectOverRelay();
        line.LoseAnswerTo(BattleHandler.JoinSyncBattleLobby);
        var joined = Manager.JoinClanClash();
        FramesUntil(static () => !Client.IsConnected);
        SignIn(Profile.Id);
        FramesUntil(() => joined.IsFinished);
        Assert.True(Manager.IsOnTop(Manager.Take<SyncBattleLobbyWindow>()));
    }

    /// <summary>A player can't wait in a lobby and another queue at once. A confirmation asks before leaving the first one.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoWaitsForAnotherBattleLeavesThisOneFirst(bool isInSquad)
    {
        Client.EventPushReceived += static (route, body) =>
        {
            if (route == "syncbattle.update")
                App.ApplySyncBattleChanges(Json.Read<UserProfile.ClanWarSyncBattleState>(body!["action"])!);
            else if (route == "party.update")
                App.PartyUpdated.Raise(body);
        };
        var legion = EnterWar();
        Fetch();
        _ = Manager.BattleInvites;
        if (isInSquad)
        {
            Assert.True(Result(Client.CreateFriendlyBattleParty(
                legion, LevelListWindow.GetOffered(squad: true)[0].ModeData!.UniqueId, default)).successful);
            FramesUntil(static () => Profile.CurrentParty != null);
        }
        else
        {
            Manager.JoinClanClash();
            FramesUntil(() => Manager.IsOnTop(Manager.Take<SyncBattleLobbyWindow>()));
        }
        foreach (var answer in (string[])["Stay", isInSquad ? "Leave squad" : "Leave"])
        {
            if (isInSquad)
                Manager.JoinClanClash();
            else
                Manager.StartBattle.Fight(LevelListWindow.GetOffered()[0], takesAdvice: false);
            Frames(30, 0.02);
            Assert.Equal(isInSquad, Profile.CurrentParty != null);
            Press(Host.Scenes.FindAll<Button>().Last(
                button => button.ActiveInScene && button.GetAllBelow<Label>().Exists(label => label.Text == answer)));
        }
        FramesUntil(() => App.ClanWar!.IsInBattleLobby == isInSquad && Profile.CurrentParty == null);
        FramesUntil(() => Manager.IsOnTop(isInSquad ? Manager.Take<SyncBattleLobbyWindow>() : Manager.JoinMatch));
    }

    /// <summary>The countdown begins while the player is asked whether he wants to leave the lobby for another battle.</summary>
    [Fact]
    public void WhoIsAskedForTooLongStaysInTheLobby()
    {
        App.ClanWar = new() { syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId }] } } };
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        Manager.StartBattle.Fight(LevelListWindow.GetOffered()[0], takesAdvice: false);
        Frames(30, 0.02);
        App.CallSyncBattleStartInSeconds(5);
        Press(Host.Scenes.Find<PopUpBuilder>()!.GetAllBelow<Label>().First(static label => label.Text == "Leave").GetAbove<Button>()!);
        Frames(60, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<SyncBattleLobbyWindow>()));
    }

    /// <summary>The client learns only from the refusal that the clash has begun. From then on, the button is blocked until the clash
    /// ends.</summary>
    [Fact]
    public void WhoComesTooLateForAClashReadsIt()
    {
        EnterWar();
        Fetch();
        App.UpdatePlayerClan();
        FramesUntil(static () => Profile.PlayerClan?.Clan != null);
        var wars = Host.Scenes.Current.Add(new ClanWarController());
        LocalUserProfileWindow.Open(LocalUserProfileWindow.LocalUserProfileWindows.Legion);
        Await(() => Shows("To the Legion Clash"));
        Change(player => Server.Legions.EnterLobby(player));
        FramesUntil(() => Server.Legions.FoughtBy(Profile.PublicId)!.Battle != null);
        _rooms.Fought = Server.Legions.FoughtBy(Profile.PublicId)!.Battle;
        Press("To the Legion Clash");
        Await(() => Shows("This clash is full or has begun."));

        wars.UpdateClanWar();
        Await(() => Shows("The clash is on"));
        Press("The clash is on");
        Assert.False(Manager.IsOnTop(Manager.Take<SyncBattleLobbyWindow>()));
        _rooms.Fought = null;
        wars.UpdateClanWar();
        Await(() => Shows("To the Legion Clash"));

        bool Shows(string text) => Host.Scenes.FindAll<Label>().Exists(label => label.ActiveInScene && label.Text == text);
    }

    /// <summary>A legion can lose the clash without its players.</summary>
    [Fact]
    public void APlayerHearsThatTheEnemyWaits()
    {
        EnterWar();
        Fetch();
        Host.Scenes.Current.Add(new ClanWarController());
        FramesUntil(static () => App.ClanWar != null);
        var war = App.ClanWar!;
        App.ApplySyncBattleChanges(new()
        {
            lobby = new() { players = [new() { publicId = UniqueId.Generate(), clanId = war.opponentId }] },
        });
        var news = $"{war.opponentName} is waiting for you in the Legion Clash.";
        FramesUntil(() => Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>()?.Text == news);
    }

    /// <summary>The server restarted, the player left his legion, or no room could be opened: the lobby closes and doesn't open again. A
    /// message tells why, except to a player who has left: his clash may go on.</summary>
    [Theory]
    [InlineData("restart")]
    [InlineData("legion")]
    [InlineData("rooms")]
    public void NobodyWaitsInALobbyThatIsNoMore(string what)
    {
        Client.EventPushReceived += static (route, body) =>
        {
            if (route == "syncbattle.update")
                App.ApplySyncBattleChanges(Json.Read<UserProfile.ClanWarSyncBattleState>(body!["action"])!);
        };
        // On a busy machine, all other players might have arrived before the player leaves.
        using var away = new RemoteRooms(Server.Rooms, Folder);
        _rooms.Real = away;
        Expect("Opening a clash of war");
        var legion = EnterWar();
        Fetch();
        Manager.JoinClanClash();
        var window = Manager.Take<SyncBattleLobbyWindow>();
        FramesUntil(() => App.ClanWar!.IsInBattleLobby);
        switch (what)
        {
            case "restart":
                RestartServer();
                SignIn(Profile.Id);
                break;
            case "legion":
                Assert.True(Result(Client.LeaveClan(legion)));
                Fetch();
                break;
            default:
                // The lobby stays open until all players have arrived.
                Frames(100, 0.05);
                Assert.True(Manager.IsOnTop(window));
                break;
        }
        FramesUntil(() => !Manager.IsOnTop(window));
        if (what != "legion")
            FramesUntil(IsCalledOff);
        Frames(30, 0.02);
        Assert.Equal(what != "legion", IsCalledOff());
        Manager.OpenLevelSelect();
        Assert.True(Manager.IsOnTop(Manager.LevelSelect));

        bool IsCalledOff() => Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>() is { Text: "The Legion Clash was called off." };
    }

    /// <summary>The player had no connection when the clash opened, so it has begun without him.</summary>
    [Fact]
    public void AClashThatGoesOnWithoutThePlayerIsNotCalledOff()
    {
        App.ClanWar = new() { syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId }] } } };
        Profile.PlayerClan = new() { Clan = new() };
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        App.ClanWar = new() { syncBattle = new() { isFought = true } };
        FramesUntil(() => Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>() is { Text: "This clash is full or has begun." });
    }

    /// <summary>The call came while his connection was lost, and is repeated after the new sign-in. It mustn't take a player along who has
    /// left the battle.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoStillWaitsInTheLobbyFollowsALateCall(bool isWaiting)
    {
        App.ClanWar = new() { syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId }] } } };
        Profile.PlayerClan = new() { Clan = new() };
        _ = Manager.StartBattle;
        if (isWaiting)
            Manager.OpenLevelSelect();
        Frames(30, 0.02);
        App.ClanWar = new() { syncBattle = new() { isFought = true } };
        // The second one comes after another sign-in, and doesn't start the countdown of five seconds anew.
        for (var call = 0; call < 2; call++)
        {
            App.SyncBattleStart.Raise(
                new() { ["action"] = new JsonObject { ["host"] = "127.0.0.1", ["port"] = 9 }, ["isRepeated"] = true });
            Frames(30, 0.1);
        }
        Assert.Equal(isWaiting, App.NetworkManager.IsActive);
    }

    /// <summary>The legion has thrown the player out during the countdown.</summary>
    [Fact]
    public void WhoIsNotLetInAfterAllIsNotKeptInTheLobby()
    {
        App.ClanWar = new() { syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId }] } } };
        _ = Manager.StartBattle;
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        App.SyncBattleStart.Raise(new());
        Frames(30, 0.1);
        Assert.True(Manager.Take<SyncBattleLobbyWindow>().Active);
        App.BattleStart.Raise(new(new LocalServer.Accounts.Refusal("He isn't in this legion").ToJson()));
        Frames(100, 0.1);
        Assert.Contains(Host.Scenes.FindAll<Label>(), static label => label.ActiveInScene && label.Text == "The battle began without you");
        Press("OK");
        Assert.Equal((false, Manager.BootScreen), (App.NetworkManager.IsActive, Manager.Top));
    }

    /// <summary>The player's network blocks UDP, for example. The search, which shows the reason in other modes, closes with the
    /// lobby.</summary>
    [Fact]
    public void WhoDoesNotReachHisClashReadsIt()
    {
        App.ClanWar = new() { syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId }] } } };
        _ = Manager.StartBattle;
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        App.SyncBattleStart.Raise(new() { ["action"] = new JsonObject { ["host"] = "127.0.0.1", ["port"] = 9 } });
        FramesUntil(() => Host.Scenes.Find<GenericMessage>()?.GetBelow<Label>() is { Text: "The battlefield couldn’t be reached." });
        Assert.Equal(Manager.BootScreen, Manager.Top);
    }

    /// <summary>A failed connection to another battle's room must not change the current screen.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFailedConnectionClosesTheLobbyOnlyWhileItIsOpen(bool isOpen)
    {
        var own = UniqueId.Generate();
        App.ClanWar = new()
        {
            clanId = own,
            syncBattle = new() { lobby = new() { players = [new() { publicId = Profile.PublicId, clanId = own }] } },
        };
        Manager.OpenLevelSelect();
        Frames(30, 0.02);
        var elsewhere = Manager.LevelSelect.Screen;
        if (!isOpen)
            Manager.ShowScreen(elsewhere);
        Frames(30, 0.02);
        var hasFailed = false;
        App.NetworkManager.ConnectToServerResultEvent += (success, _) => hasFailed |= !success;
        App.NetworkManager.Connect("127.0.0.1", 9);
        FramesUntil(() => hasFailed);
        Frames(30, 0.02);
        Assert.Equal(isOpen ? Manager.BootScreen : elsewhere, Manager.Top);
    }

    /// <summary>Puts the player into a legion whose war began yesterday.</summary>
    private UniqueId EnterWar()
    {
        Time.Offset += UntilMonday;
        var legion = EnterLegion();
        Time.Offset += TimeSpan.FromDays(1.5);
        return legion;
    }
}
