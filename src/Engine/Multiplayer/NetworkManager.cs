namespace Duskroll.Engine.Multiplayer;

/// <summary>Starts and ends a run's roles in a match, and is told what happens to its connections. A game derives from it. Without
/// a role no message is sent and no connection opened.</summary>
public class NetworkManager : Component
{
    private readonly Action _poll;
    private bool _isHooked;

    public NetworkManager() => _poll = Poll;

    public string Address { get; set; } = "localhost";

    public int Port { get; set; }

    /// <summary>What a client says to be let in.</summary>
    public byte[] Request { get; set; } = [];

    /// <summary>Makes the way to the other side for each role that is started.</summary>
    public Func<INetworkTransport>? Transport { get; set; }

    public TimeSpan DisconnectTimeout { get; set; } = TimeSpan.FromSeconds(5);

    public NetworkClient? LocalClient { get; private set; }

    public NetworkServer? Server { get; private set; }

    public bool IsActive => LocalClient != null || Server != null;

    /// <summary>Connects to the server at <see cref="Address"/> and <see cref="Port"/>.</summary>
    public void StartClient()
    {
        if (LocalClient != null)
            return;
        LocalClient = new NetworkClient(this, Open());
        OnClientStarted();
        LocalClient?.Transport.Connect(Address, Port, Request);
    }

    public void StopClient()
    {
        if (LocalClient is not { } client)
            return;
        LocalClient = null;
        client.Dispose();
        OnClientStopped();
    }

    /// <summary>Waits for clients at <see cref="Port"/>; at 0 it becomes one that is free.</summary>
    public void StartServer()
    {
        if (Server != null)
            return;
        Server = new NetworkServer(this, Open());
        Server.Transport.Listen(Port);
        Port = Server.Transport.Port;
    }

    public void StopServer()
    {
        var server = Server;
        Server = null;
        server?.Dispose();
    }

    /// <summary>The place to register handlers: the connection is not up yet.</summary>
    protected internal virtual void OnClientStarted() { }

    protected internal virtual void OnClientStopped() { }

    protected internal virtual void OnClientConnected(NetworkConnection connection) { }

    /// <summary>The server ended the connection, or it was lost: the role ends.</summary>
    protected internal virtual void OnClientDisconnected(NetworkConnection connection) => StopClient();

    protected internal virtual void OnClientError(NetworkConnection connection, int errorCode) { }

    /// <summary>Somebody wants to connect, and says this to be let in.</summary>
    protected internal virtual bool OnServerRequested(ReadOnlySpan<byte> request) => true;

    protected internal virtual void OnServerConnected(NetworkConnection connection) { }

    /// <summary>A client has loaded the match. Only who is let in here is told of its objects; who isn't is asked about again when he gets
    /// one to steer.</summary>
    protected internal virtual bool OnServerReady(NetworkConnection connection) => true;

    /// <summary>Destroys the object that the client steered.</summary>
    protected internal virtual void OnServerDisconnected(NetworkConnection connection)
    {
        if (connection.Player.Exists())
            connection.Player.Object.Destroy();
    }

    protected internal virtual void OnServerError(NetworkConnection connection, int errorCode) { }

    protected internal virtual void OnServerAddPlayer(NetworkConnection connection, short player) { }

    protected internal virtual void OnServerAddPlayer(NetworkConnection connection, short player, NetworkReader extra) =>
        OnServerAddPlayer(connection, player);

    protected internal virtual void OnServerRemovePlayer(NetworkConnection connection, NetworkObject player) => player.Object.Destroy();

    protected override void OnDestroyed()
    {
        StopClient();
        StopServer();
        if (!_isHooked)
            return;
        Host.Unhook(FramePhase.Input, Receive);
        Host.Unhook(FramePhase.Drawing, Send);
    }

    private INetworkTransport Open()
    {
        var transport = Transport?.Invoke() ?? throw new InvalidOperationException($"{this} has no way to other runs");
        transport.DisconnectTimeout = DisconnectTimeout;
        if (!_isHooked)
        {
            _isHooked = true;
            Host.Hook(FramePhase.Input, Receive);
            Host.Hook(FramePhase.Drawing, Send);
        }
        return transport;
    }

    /// <summary>Messages come with what other threads hand over, after the devices' events.</summary>
    private void Receive()
    {
        if (IsActive)
            Host.Post(_poll);
    }

    private void Poll()
    {
        LocalClient?.Poll();
        Server?.Poll();
    }

    private void Send()
    {
        Server?.Update(Clock.UnscaledTime);
        LocalClient?.Transport.Flush();
        Server?.Transport.Flush();
    }
}
