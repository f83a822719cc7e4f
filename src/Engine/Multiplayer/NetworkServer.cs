namespace Duskroll.Engine.Multiplayer;

/// <summary>The authority of a match: it spawns the networked objects, tells them to all clients that are ready, and sends them
/// what changes.</summary>
public sealed class NetworkServer : NetworkPeer
{
    private const int MostDamaged = 20;

    /// <summary>A game sends ten messages a second, and a few more while its player presses whatever there is. When its line stood still
    /// for as long as a line may, fifty come at once. Five times as much is no game's.</summary>
    private const int MostMessagesASecond = 50;
    private const int MostMessagesAtOnce = 250;

    /// <summary>A megabyte, if they are full. A battle makes a few dozen in the seconds after which a silent line counts as lost, and as
    /// many more for who has just come: who lets so many wait asks for them, and doesn't fetch them.</summary>
    private const int MostWaiting = 1000;

    private readonly Dictionary<uint, NetworkObject> _objects = [];
    private readonly NetworkWriter _state = new(256);
    private readonly byte[] _template = new byte[16];
    private readonly Rate _messages;
    private uint _lastId;

    internal NetworkServer(NetworkManager manager, INetworkTransport transport) : base(manager, transport)
    {
        FiniteOnly = true;
        _messages = new Rate(manager.Clock.Source, MostMessagesAtOnce, TimeSpan.FromSeconds(1) / MostMessagesASecond);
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

    /// <summary>Clients that steer an object.</summary>
    public int PlayerCount => Connections.Count(c => c.Player.Exists());

    /// <summary>Makes an object known to all clients. The owner sees it as its own.</summary>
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
                Tell(connection, item);
        }
    }

    /// <summary>Spawns what stands in the open scenes and has a number there.</summary>
    public void SpawnSceneObjects()
    {
        foreach (var item in Manager.Host.Scenes.FindAll<NetworkObject>())
        {
            if (item.SceneId != 0)
                Spawn(item);
        }
    }

    /// <summary>Gives an object to a client to steer; it is spawned if it was not yet.</summary>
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
        Send(connection, End(), Channels.Reliable);
    }

    /// <summary>Takes an object from all clients; here it stays.</summary>
    public void Unspawn(NetworkObject item)
    {
        if (!_objects.Remove(item.Id))
            return;
        Begin(LayerMessage.Unspawn).WritePacked(item.Id);
        SendToReady(End(), Channels.Reliable);
        item.EndNetwork();
    }

    /// <summary>To all who are ready.</summary>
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
            if (!connection.IsEnding && Transport.WaitingFor(connection.Id) > MostWaiting)
                CutOff(connection, "it doesn't fetch what it asks for");
        }
        foreach (var item in _objects.Values)
        {
            for (var i = 0; i < item.Parts.Length && item.Exists(); i++)
            {
                var part = item.Parts[i];
                if (!part.IsDirty || now < part.NextSend)
                    continue;
                part.IsDirty = false;
                part.NextSend = now + part.SendInterval;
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

    private protected override bool Hears(NetworkConnection connection)
    {
        if (_messages.Take(ref connection.Rested) == TimeSpan.Zero)
            return true;
        CutOff(connection, "it says more than any game does");
        return false;
    }

    /// <summary>Nobody's game sends so much that makes no sense.</summary>
    private protected override void OnDamaged(NetworkConnection connection, int count)
    {
        if (count == MostDamaged)
            CutOff(connection, "it says what makes no sense");
    }

    /// <summary>Tells a client that has loaded the match of its objects, unless the manager has him wait.</summary>
    public void MakeReady(NetworkConnection connection)
    {
        if (connection is not { IsConnected: true, HasLoaded: true, IsReady: false } || !Manager.OnServerReady(connection))
            return;
        connection.IsReady = true;
        foreach (var item in _objects.Values)
            Tell(connection, item);
    }

    private void Tell(NetworkConnection connection, NetworkObject item)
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
        Send(connection, End(), Channels.Reliable);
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
