using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Multiplayer;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Tests.Rooms;

/// <summary>The game of one player in a room's match, without a window.</summary>
internal sealed class RoomPlayer : IDisposable
{
    private readonly RoomMatch _match;

    public RoomPlayer(RoomMatch match, MatchSeat seat, string token, Func<INetworkTransport, INetworkTransport>? line)
    {
        _match = match;
        Host = new Host(Time);
        using var _ = Host.Enter();
        GameRun.Prepare(Host);
        BattleScenes.Register(Host);
        match.UseMap(Host);
        App.InitializeUserProfile(seat.Account);
        var manager = App.NetworkManager;
        manager.AccessToken = token;
        manager.Transport = () => line == null ? match.OpenLine(Time) : line(match.OpenLine(Time));
        manager.ConnectToServerResultEvent += (success, error) => Results.Add(success ? (short)0 : error);
    }

    public ManualTime Time { get; } = new();

    public Host Host { get; }

    public TankNetworkManager Manager => ManagerOf(Host);

    /// <summary>The answers to all attempts to connect.</summary>
    public List<short> Results { get; } = [];

    /// <summary>The own tank as this game sees it.</summary>
    public TankController? Tank => Manager.LocalController;

    /// <summary>The same tank on the side that decides.</summary>
    public TankController? TrueTank =>
        Tank is { } tank ? _match.Match.SpawnedOnServer.GetValueOrDefault(tank.UserId)?.TankController : null;

    public static TankNetworkManager ManagerOf(Host host)
    {
        using var _ = host.Enter();
        return App.NetworkManager;
    }

    public void Connect() => Do(() => Manager.Connect("127.0.0.1", _match.Room.Port.Result));

    /// <summary>Works the tank's controls, as the player does.</summary>
    public void Do(Action act)
    {
        using var _ = Host.Enter();
        act();
    }

    public void Dispose() => Host.Dispose();
}
