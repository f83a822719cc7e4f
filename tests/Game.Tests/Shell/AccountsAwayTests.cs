using Duskroll.Battle.Entry;
using Duskroll.Battle.Entry.Windows;
using Duskroll.Battle.Net;
using Duskroll.Battle.View.Hud;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Tests.Core;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Tests.Shell;

/// Somebody stops the account server under a player, and starts it again. The rooms are a server of their own.
public sealed class AccountsAwayTests : RunTest
{
    private static readonly Lazy<GameData> _data = new(GameContent.Read);

    private readonly RoomHost _rooms;
    private readonly UniqueId _id = UniqueId.Generate();
    private AccountServer _accounts;

    public AccountsAwayTests()
    {
        _rooms = new RoomHost(Folder, Time);
        _accounts = StartAccounts(port: 0);
        Kept(player =>
        {
            player.User.finishedTutorial = true;
            player.AddBattle();
        });
        GameRun.Start(Host);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = _accounts.Port, GUID = _id.ToString() });
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && !App.ScreenOverlay.IsFading());
    }

    public override void Dispose()
    {
        _accounts.Dispose();
        _rooms.Dispose();
        base.Dispose();
    }

    /// The result waits in the room, and is in the account before the player comes home.
    [Fact]
    public void ABattleThatEndsWithoutThemIsPaidOnce()
    {
        var fuel = Kept().energy;
        GoIntoBattle();
        FramesUntil(() => Kept().energy < fuel);
        _accounts.Dispose();
        FramesUntil(() => !App.IsMetagameConnected);
        var room = Assert.Single(_rooms.Rooms.Running);
        room.Host.Post(() => room.Host.Scenes.Find<GameStatus>()!.EndGame(0));
        FramesUntil(() => App.NetworkManager.Result != null);

        _accounts = StartAccounts(_accounts.Port);
        Assert.Equal(2, Kept().totalBattles);
        FramesUntil(() => Host.Scenes.Find<MachResultScreen>() is { Continue: not null });
        Host.Scenes.Find<MachResultScreen>()!.Continue!();
        Host.Scenes.Find<BattleResultsWindow>()!.Continue!();
        FramesUntil(() => Host.Scenes.Find<GarageHome>() != null && App.IsMetagameConnected && !App.ScreenOverlay.IsFading());
        Assert.Equal(2, App.UserProfile!.Stats.Battles);
        // The room tells it again until it hears that it was taken.
        FramesUntil(() => _rooms.Rooms.Count == 0);
        Assert.Empty(_rooms.Untold);
        Assert.Equal((2, fuel - 1), (Kept().totalBattles, Kept().energy));
    }

    /// Both the game and the account server were killed. The tank waits in the room, which learns who he is now.
    [Fact]
    public void TheWayBackLeadsIntoTheSameBattle()
    {
        GoIntoBattle();
        var (address, port, place) = (App.NetworkManager.Address, App.NetworkManager.Port, App.NetworkManager.LocalController!.UserProfile!.PlayerId);
        _accounts.Dispose();
        _accounts = StartAccounts(_accounts.Port);
        using var again = new Host(Time);
        using var _ = again.Enter();
        GameRun.Start(again);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = _accounts.Port, GUID = _id.ToString() });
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

    private void GoIntoBattle()
    {
        App.ScreenManager!.StartBattle.NextBattle(takesAdvice: false);
        FramesUntil(() => App.NetworkManager.LocalController != null);
    }

    private AccountServer StartAccounts(int port) =>
        new(_data.Value, Time, Path.Combine(Folder, AccountServer.FileName), port, rooms: accounts => new RemoteRooms(accounts, Folder));

    private UserProfile Kept(Action<Player>? change = null)
    {
        LeaveContext();
        return _accounts.Use(_id, player =>
        {
            change?.Invoke(player);
            return player.User;
        }).AsTask().GetAwaiter().GetResult();
    }
}
