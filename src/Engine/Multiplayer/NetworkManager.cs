namespace Duskroll.Engine.Multiplayer;

/// <summary>Starts and stops the client and server roles of a match and handles their connection events. Games derive from it. Opens no
/// socket until a role is started.</summary>
public class NetworkManager : Component
{
    private readonly Action _poll;
    private bool _isHooked;

    public NetworkManager() => _poll = Poll;

    public string Address { get; set; } = "localhost";

    public int Port { get; set; }

    /// <summary>Data that the client sends with its connection request.</summary>
    public byte[] Request { get; set; } = [];

    /// <summary>Creates the transport of each role.</summary>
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

    /// <summary>Listens on <see cref="Port"/>; if that is 0, it is set to the free port that was picked.</summary>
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

    /// <summary>Called before the client connects: the place to register message handlers.</summary>
    protected internal virtual void OnClientStarted() { }

    protected internal virtual void OnClientStopped() { }

    protected internal virtual void OnClientConnected(NetworkConnection connection) { }

    /// <summary>Called when the server closed the connection or it was lost.</summary>
    protected internal virtual void OnClientDisconnected(NetworkConnection connection) => StopClient();

    protected internal virtual void OnClientError(NetworkConnection connection, int errorCode) { }

    /// <summary>Decides whether a client may connect, by the data that it sent with its request.</summary>
    protected internal virtual bool OnServerRequested(ReadOnlySpan<byte> request) => true;

    protected internal virtual void OnServerConnected(NetworkConnection connection) { }

    /// <summary>Called when a client has loaded the match. Returns whether it may receive the match's objects now; if not, this is called
    /// again when the client gets a player object.</summary>
    protected internal virtual bool OnServerReady(NetworkConnection connection) => true;

    /// <summary>Destroys the client's player object.</summary>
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

    /// <summary>Messages are handled together with the work that other threads have posted, after input events.</summary>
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
