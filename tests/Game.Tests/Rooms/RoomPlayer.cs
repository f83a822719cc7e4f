using Duskroll.Battle.Net;
using Duskroll.Battle.Sim;
using Duskroll.Engine.Multiplayer;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Shell;

namespace Duskroll.Tests.Rooms;

/// <summary>A player's whole client in a room's match, without a window.</summary>
internal sealed class RoomPlayer : IDisposable
{
    private readonly RoomMatch _match;

    public RoomPlayer(RoomMatch match, MatchSeat seat, string token, Func<INetworkTransport, INetworkTransport>? line)
    {
        _match = match;
        Host = new Host(Time);
        using var _ = Host.Enter();
        ServerTexts.Open(Host);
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

    /// <summary>Results of all attempts to connect.</summary>
    public List<short> Results { get; } = [];

    /// <summary>The player's tank as the client sees it.</summary>
    public TankController? Tank => Manager.LocalController;

    /// <summary>The same tank as the server sees it.</summary>
    public TankController? TrueTank =>
        Tank is { } tank ? _match.Match.SpawnedOnServer.GetValueOrDefault(tank.UserId)?.TankController : null;

    public static TankNetworkManager ManagerOf(Host host)
    {
        using var _ = host.Enter();
        return App.NetworkManager;
    }

    public void Connect() => Do(() => Manager.Connect("127.0.0.1", _match.Room.Port.Result));

    /// <summary>Runs an action in the client's host, such as a press of the tank's controls.</summary>
    public void Do(Action act)
    {
        using var _ = Host.Enter();
        act();
    }

    /// <summary>Operates the tank's controls, which keyboard and mouse no longer reach.</summary>
    public void Steer(Action<TankController> act) => Do(() =>
    {
        Host.Scenes.Find<InputController>()!.Enabled = false;
        act(Tank!);
    });

    public void Dispose() => Host.Dispose();
}
