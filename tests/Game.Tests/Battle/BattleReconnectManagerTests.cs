using Duskroll.Battle.Entry;
using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Battle.View.Hud;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tests.Core;
using Duskroll.Tests.Players;

namespace Duskroll.Tests.Battle;

/// <summary>Rejoining a battle after the game was closed in it.</summary>
public sealed class BattleReconnectManagerTests : RunTest
{
    private readonly BattleReconnectManager _manager;
    private readonly List<string> _offers = [];

    public BattleReconnectManagerTests()
    {
        App.InitializeUserProfile(SignedIn.Newcomer());
        _manager = Host.Scenes.Lasting.Add(new BattleReconnectManager());
    }

    private static PlayData Play => GameData.Current.Plays[0];

    [Fact]
    public void ABattleIsOfferedAsLongAsItLasts()
    {
        Fight();
        var length = Play.GetGameRulesInfo().TimeSeconds;
        Frame(length - 1);
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
        _manager.OnMenusLoaded(App.MenusScreen.Garage);
        Frames(3);
        // A listener that subscribes later still gets the offer, once.
        _manager.BattleReconnectEvent += _offers.Add;
        Frames(3);
        Assert.Equal(["10.0.0.7:4711"], _offers);
        Frame(1);
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
    }

    [Fact]
    public void ComingBackDoesNotMakeABattleLonger()
    {
        var length = Play.GetGameRulesInfo().TimeSeconds;
        Fight();
        Frame(length - 10);
        Fight();
        Frame(11);
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
        Fight();
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
    }

    /// <summary>The fuel counts as paid only once the player's tank has spawned.</summary>
    [Fact]
    public void ABattleIsPaidOnceTheTankIsThere()
    {
        Fight();
        Frame();
        Assert.False(BattleReconnectManager.IsPaid);
        App.NetworkManager.ClientState.Started = true;
        Frame();
        Assert.True(BattleReconnectManager.IsPaid);
        // Rejoining is free; the next battle costs fuel again.
        App.NetworkManager.ClientState.Started = false;
        Fight();
        Assert.True(BattleReconnectManager.IsPaid);
        App.NetworkManager.Port = 4712;
        _manager.OnBattleSceneLoaded(Play);
        Assert.False(BattleReconnectManager.IsPaid);
    }

    [Fact]
    public void WhoLeftIsNotAskedBackAndNeitherIsAnotherPlayer()
    {
        Fight();
        var other = SignedIn.Newcomer();
        other.publicId = UniqueId.Generate();
        App.InitializeUserProfile(other);
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
        Fight();
        // The overlay, which has the button for leaving, opens after the map has loaded.
        var hud = Host.Scenes.Current.Add(new GameHud());
        Frames(2);
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
        hud.GiveUp();
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
    }

    /// <summary>After rejoining, "Again" still starts the same mode with the same squad.</summary>
    [Fact]
    public void WhoComesBackKnowsWithWhomHeFought()
    {
        var (mode, leader) = (Play.Mode.UniqueId, UniqueId.Generate());
        App.LastFight = (mode, new() { members = [new() { publicId = leader, name = "Ben", leader = true }] });
        Fight();
        App.LastFight = default;
        // Rejoining loads the same scene.
        Fight();
        BattleReconnectManager.RecallFight();
        Assert.Equal((mode, leader), (App.LastFight.Mode, App.LastFight.Squad!.members!.Single(static member => member.leader).publicId));
        App.NetworkManager.Port = 4712;
        App.LastFight = (mode, null);
        _manager.OnBattleSceneLoaded(Play);
        BattleReconnectManager.RecallFight();
        Assert.Equal((mode, null), App.LastFight);
    }

    /// <summary>A result ends the offer even if the battle's time isn't up.</summary>
    [Fact]
    public void ABattleThatWasDecidedIsNotOfferedAgain()
    {
        Fight();
        Frame();
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
        App.NetworkManager.Result = new MatchResult();
        Frame();
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
    }

    [Fact]
    public void ABattleAgainstOwnBotsIsNotRemembered()
    {
        App.NetworkManager.StartOfflineClient(new MatchInfo(Play.UniqueId));
        _manager.OnBattleSceneLoaded(Play);
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
    }

    /// <summary>Battles on the machine's own servers are lost when these are restarted. The player is told once, if the battle had
    /// begun.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void ABattleEndsWithItsServers(bool hasBegun, int told)
    {
        App.UseEnvironment(new() { _url = "127.0.0.1", _port = 1 });
        Fight();
        App.NetworkManager.ClientState.Started = hasBegun;
        Frame();
        Assert.True(BattleReconnectManager.ThereIsOnGoingBattle());
        App.UseEnvironment(new() { _url = "127.0.0.1", _port = 2 });
        Assert.False(BattleReconnectManager.ThereIsOnGoingBattle());
        var times = 0;
        _manager.BattleBrokeOff += () => times++;
        for (var visit = 0; visit < 2; visit++)
        {
            _manager.OnMenusLoaded(App.MenusScreen.Garage);
            Frames(3);
        }
        Assert.Equal(told, times);
    }

    private void Fight()
    {
        (App.NetworkManager.Address, App.NetworkManager.Port) = ("10.0.0.7", 4711);
        _manager.OnBattleSceneLoaded(Play);
    }
}
