namespace Duskroll.Engine.Multiplayer;

/// <summary>The server role of a match: spawns networked objects on all ready clients and replicates their state.</summary>
public sealed class NetworkServer : NetworkPeer
{
    private const int MaxMalformed = 20;

    /// <summary>Rate limit for a client's messages. A game sends ten a second, somewhat more while its player presses buttons, and up to
    /// fifty at once after a gap in the connection; the limits are five times that.</summary>
    private const int MaxMessagesPerSecond = 50;
    private const int MaxMessageBurst = 250;

    /// <summary>Maximum number of unacknowledged reliable datagrams, about a megabyte. A battle causes a few dozen before a silent client
    /// times out, and as many again for a client that has just joined.</summary>
    private const int MaxUnacknowledged = 1000;

    private readonly Dictionary<uint, NetworkObject> _objects = [];
    private readonly NetworkWriter _state = new(256);
    private readonly byte[] _template = new byte[16];
    private readonly TokenBucket _messageRate;
    private uint _lastId;

    internal NetworkServer(NetworkManager manager, INetworkTransport transport) : base(manager, transport)
    {
        FiniteOnly = true;
        _messageRate = new TokenBucket(manager.Clock.Source, MaxMessageBurst, TimeSpan.FromSeconds(1) / MaxMessagesPerSecond);
        Handle(LayerMessage.Ready, message =>
        {
            message.Connection.HasLoaded = true;
            MakeReady(message.Connection);
        });
        Handle(LayerMessage.AddPlayer, message =>
        {
            var player = message.Reader.ReadInt16();
            var extra = message.Reader.ReadSlice();
            if (extra.IsEmpty)
                Manager.OnServerAddPlayer(message.Connection, player);
            else
                Manager.OnServerAddPlayer(message.Connection, player, new NetworkReader(extra) { FiniteOnly = true });
        });
        Handle(LayerMessage.RemovePlayer, message =>
        {
            if (message.Connection.Player is { } player)
                Manager.OnServerRemovePlayer(message.Connection, player);
        });
    }

    [ForTests]
    public IReadOnlyCollection<NetworkObject> Objects => _objects.Values;

    /// <summary>Number of clients that control an object.</summary>
    public int PlayerCount => Connections.Count(c => c.Player.Exists());

    /// <summary>Spawns an object on all clients; <paramref name="owner"/> controls it.</summary>
    public void Spawn(NetworkObject item, NetworkConnection? owner = null)
    {
        if (item.IsServer)
            return;
        item.Owner = owner;
        item.StartServer(this, ++_lastId);
        _objects.Add(item.Id, item);
        foreach (var connection in Connections)
        {
            if (connection.IsReady)
                SendSpawn(connection, item);
        }
    }

    /// <summary>Spawns the objects of the open scenes that have a <see cref="NetworkObject.SceneId"/>.</summary>
    public void SpawnSceneObjects()
    {
        foreach (var item in Manager.Host.Scenes.FindAll<NetworkObject>())
        {
            if (item.SceneId != 0)
                Spawn(item);
        }
    }

    /// <summary>Gives a client control of an object, and spawns it if necessary.</summary>
    public void AddPlayer(NetworkConnection connection, NetworkObject item)
    {
        connection.Player = item;
        if (!item.IsServer)
        {
            Spawn(item, connection);
            MakeReady(connection);
            return;
        }
        item.Owner = connection;
        Begin(LayerMessage.Owner).WritePacked(item.Id);
        Send(connection, End(), Channels.Events);
    }

    /// <summary>Removes an object from all clients, but not from the server's scene.</summary>
    public void Unspawn(NetworkObject item)
    {
        if (!_objects.Remove(item.Id))
            return;
        Begin(LayerMessage.Unspawn).WritePacked(item.Id);
        SendToReady(End(), Channels.Events);
        item.EndNetwork();
    }

    /// <summary>Sends a message to all ready clients.</summary>
    public void SendToAll<T>(ushort id, T record, int channel = Channels.Reliable)
        where T : INetworkRecord => SendToReady(Frame(id, record), channel);

    public override void Dispose()
    {
        foreach (var item in _objects.Values.ToList())
            Unspawn(item);
        base.Dispose();
    }

    internal override void Update(double now)
    {
        foreach (var connection in Connections)
        {
            if (!connection.IsEnding && Transport.UnacknowledgedOf(connection.Id) > MaxUnacknowledged)
                Kick(connection, "it has too many unacknowledged messages");
        }
        foreach (var item in _objects.Values)
        {
            for (var i = 0; i < item.Parts.Length && item.Exists(); i++)
            {
                var part = item.Parts[i];
                if (!part.IsDirty || now < part.NextSend)
                    continue;
                part.IsDirty = false;
                // Half a step of tolerance: otherwise some states would wait for another step.
                part.NextSend = now + part.SendInterval - (Clock.PhysicsDelta / 2);
                SendState(item, part, i);
            }
        }
    }

    internal void SendCall(NetworkObject item, uint call, NetworkWriter arguments, int channel)
    {
        var frame = Begin(LayerMessage.RemoteCall);
        frame.WritePacked(call);
        frame.WritePacked(item.Id);
        frame.Write(arguments.Written);
        SendToReady(End(), channel);
    }

    private protected override bool Accepts(ReadOnlySpan<byte> request) => Manager.OnServerRequested(request);

    private protected override void OnConnected(NetworkConnection connection) => Manager.OnServerConnected(connection);

    private protected override void OnDisconnected(NetworkConnection connection) => Manager.OnServerDisconnected(connection);

    private protected override void OnFailed(NetworkConnection connection, int errorCode) => Manager.OnServerError(connection, errorCode);

    private protected override bool IsAllowed(NetworkConnection connection)
    {
        if (MayBeForged)
            return _messageRate.Take(ref connection.UnreliableRateLimitState) == TimeSpan.Zero;
        if (_messageRate.Take(ref connection.RateLimitState) == TimeSpan.Zero)
            return true;
        Kick(connection, "it exceeds the message rate");
        return false;
    }

    /// <summary>Disconnects a client that keeps sending malformed messages.</summary>
    private protected override void OnMalformedMessage(NetworkConnection connection, int count)
    {
        if (count == MaxMalformed)
            Kick(connection, "it sent too many malformed messages");
    }

    /// <summary>Starts replicating the match to a client that has loaded it, if the manager agrees.</summary>
    public void MakeReady(NetworkConnection connection)
    {
        if (connection is not { IsConnected: true, HasLoaded: true, IsReady: false } || !Manager.OnServerReady(connection))
            return;
        connection.IsReady = true;
        foreach (var item in _objects.Values)
            SendSpawn(connection, item);
    }

    private void SendSpawn(NetworkConnection connection, NetworkObject item)
    {
        _state.Clear();
        item.WriteInitialState(_state);
        var frame = Begin(LayerMessage.Spawn);
        frame.WritePacked(item.Id);
        frame.Write(item.Owner == connection);
        frame.WritePacked(item.SceneId);
        item.TemplateId.TryWriteBytes(_template, bigEndian: true, out _);
        frame.Write(_template);
        frame.Write(item.Object.Position);
        frame.Write(item.Object.Rotation);
        frame.Write(_state.Written);
        Send(connection, End(), Channels.Events);
    }

    private void SendState(NetworkObject item, NetworkComponent part, int index)
    {
        _state.Clear();
        if (!part.TryWriteState(_state, initial: false))
            return;
        var frame = Begin(LayerMessage.State);
        frame.WritePacked(item.Id);
        frame.Write((byte)index);
        frame.Write(++part.Sequence);
        frame.Write(_state.Written);
        SendToReady(End(), part.Channel);
    }

    private void SendToReady(ReadOnlySpan<byte> frame, int channel)
    {
        foreach (var connection in Connections)
        {
            if (connection.IsReady)
                Send(connection, frame, channel);
        }
    }
}
