using Duskroll.Battle.Net;
using Duskroll.Battle.Net.Messages;
using Duskroll.Engine.Multiplayer;
using Duskroll.Server;

namespace Duskroll.Tests.Rooms;

/// <summary>A client without a game: joins, drives in curves, turns the turret and fires. It can also send messages that no real client
/// would.</summary>
internal sealed class ScriptedPlayer : NetworkManager
{
    private readonly NetworkMessageList<UserInput> _inputs = new();
    private readonly int _roomPort;
    private readonly UniqueId _publicId;
    private readonly string _token;
    private int _tick;

    public ScriptedPlayer(int port, UniqueId publicId, string token)
    {
        (Address, Port, _roomPort, _publicId, _token) = ("127.0.0.1", port, port, publicId, token);
        Transport = () => new UdpTransport(Clock.Source);
    }

    /// <summary>Joins as soon as the connection stands.</summary>
    public bool Joins { get; init; } = true;

    /// <summary>Drives and fires automatically.</summary>
    public bool Plays { get; set; } = true;

    /// <summary>Called for each kill that the server announces.</summary>
    public Action<KillEvent>? Killed { get; init; }

    /// <summary>True once the server has accepted the player.</summary>
    public bool IsIn { get; private set; }

    /// <summary>The server's answer to the last attempt to join.</summary>
    public short? Answer { get; private set; }

    public NetworkConnection? Connection => LocalClient?.Connection;

    protected override void OnClientStarted()
    {
        Request = RoomTicket.Of(RoomTicket.Door.Battle, _publicId, _token, _roomPort).ToBytes();
        LocalClient!.Handle(BattleMessages.Join, message =>
        {
            Answer = message.Read<NetworkResponseMessage<ConnectionResponse>>().ErrorCode;
            IsIn = Answer == TankNetworkManager.ErrorNone;
            if (!IsIn)
                return;
            LocalClient.Ready();
            LocalClient.AddPlayer();
        });
        if (Killed != null)
            LocalClient.Handle(BattleMessages.Killed, message => Killed(message.Read<KillEvent>()));
    }

    protected override void OnClientConnected(NetworkConnection connection)
    {
        if (Joins)
            connection.Send(BattleMessages.Join, new JoinMessage { UserPublicId = _publicId });
    }

    protected override void OnPhysicsStep()
    {
        if (!IsIn || !Plays || Connection is not { } connection)
            return;
        _tick++;
        var way = _tick / 90f;
        _inputs.Add(
            new UserInput { Tick = _tick, Direction = new Vector2(MathF.Sin(way), 1), TurretAngle = way * 60, Fire = _tick % 30 == 0 });
        if (_tick % 3 != 0)
            return;
        connection.Send(BattleMessages.UserInputs, _inputs);
        _inputs.Clear();
    }
}
