/*
 * Mirrors a server's objects on a client. The constructor registers a handler for each message
 * that the server sends; Spawn adds an object to _objects under its network id, and state,
 * ownership and remote calls then look it up there. Makers have to be registered before Ready is
 * called, since the server answers that with its objects. Unspawn, a lost connection and Dispose
 * all remove objects along the same path.
 */
namespace Duskroll.Engine.Multiplayer;

/// <summary>The client role of a match: spawns local copies of the server's networked objects and updates them.</summary>
public sealed class NetworkClient : NetworkPeer
{
    /// <summary>
    /// By network id. An entry can outlive its object when something else destroys that, so look
    /// objects up with Find. A null Unspawn means that the object is destroyed.
    /// </summary>
    private readonly Dictionary<uint, (NetworkObject Item, Action<SceneObject>? Unspawn)> _objects = [];
    private readonly Dictionary<Guid, (Func<Vector3, Guid, SceneObject?> Spawn, Action<SceneObject>? Unspawn)> _makers = [];
    private bool _isStopped;

    internal NetworkClient(NetworkManager manager, INetworkTransport transport) : base(manager, transport)
    {
        Handle(LayerMessage.Spawn, message => Spawn(message.Reader));
        Handle(LayerMessage.Unspawn, message => Unspawn(message.Reader.ReadPacked()));
        Handle(LayerMessage.State, message => ReadState(message.Reader));
        Handle(LayerMessage.Owner, message => Find(message.Reader.ReadPacked())?.StartOwner());
        Handle(LayerMessage.RemoteCall, message =>
        {
            // The call's id precedes the object's id in the message, so it has to be read first.
            var call = message.Reader.ReadPacked();
            Find(message.Reader.ReadPacked())?.Call(call, message.Reader);
        });
    }

    /// <summary>Connection to the server; null while there is none.</summary>
    public NetworkConnection? Connection { get; private set; }

    /// <summary>Registers how objects of a template are created and removed. Without <paramref name="unspawn"/> they are
    /// destroyed.</summary>
    public void RegisterSpawn(Guid templateId, Func<Vector3, Guid, SceneObject?> spawn, Action<SceneObject>? unspawn = null) =>
        _makers[templateId] = (spawn, unspawn);

    /// <summary>Tells the server that the match has loaded here; the server answers with all networked objects.</summary>
    public void Ready()
    {
        // Does nothing without a connection or when Ready was already sent on this one.
        if (Connection is not { IsReady: false } connection)
            return;
        connection.IsReady = true;
        connection.Send(LayerMessage.Ready);
    }

    /// <summary>Asks the server for a player object.</summary>
    public void AddPlayer(short player = 0) => AddPlayer(player, static _ => { });

    public void AddPlayer<T>(short player, T extra) where T : INetworkRecord => AddPlayer(player, frame => frame.Write(extra));

    /// <summary>Asks the server to remove this client's player object.</summary>
    public void RemovePlayer() => Connection?.Send(LayerMessage.RemovePlayer);

    public override void Dispose()
    {
        // Set first, so that a disconnect raised from here on isn't reported to the manager.
        _isStopped = true;
        Clear();
        base.Dispose();
    }

    private protected override void OnConnected(NetworkConnection connection)
    {
        Connection = connection;
        Manager.OnClientConnected(connection);
    }

    private protected override void OnDisconnected(NetworkConnection connection)
    {
        // Objects go while Connection is still set, so their last callbacks can use it.
        Clear();
        Connection = null;
        if (!_isStopped)
            Manager.OnClientDisconnected(connection);
    }

    private protected override void OnFailed(NetworkConnection connection, int errorCode) => Manager.OnClientError(connection, errorCode);

    private void AddPlayer(short player, Action<NetworkWriter> extra)
    {
        if (Connection == null)
            return;
        var frame = Begin(LayerMessage.AddPlayer);
        frame.Write(player);
        // The slice is written even without extra data, so the message has the same layout for
        // both overloads.
        var begin = frame.BeginSlice();
        extra(frame);
        frame.EndSlice(begin);
        Send(Connection, End(), Channels.Reliable);
    }

    private NetworkObject? Find(uint id) => _objects.TryGetValue(id, out var found) && found.Item.Exists() ? found.Item : null;

    private void Spawn(NetworkReader reader)
    {
        // Fields have no tags: the order of these reads is the wire format, and the initial state
        // follows them.
        var id = reader.ReadPacked();
        var isOwner = reader.ReadBool();
        var sceneId = reader.ReadPacked();
        var templateId = new Guid(reader.ReadBytes(16), bigEndian: true);
        var (position, rotation) = (reader.ReadVector3(), reader.ReadQuaternion());
        // A repeated spawn is ignored and leaves the existing object as it is.
        if (_objects.ContainsKey(id))
            return;
        Action<SceneObject>? unspawn = null;
        NetworkObject? item;
        if (sceneId != 0)
        {
            // Scene objects exist already, and stay in the scene when the match ends.
            item = Manager.Host.Scenes.FindAll<NetworkObject>().Find(o => o.SceneId == sceneId);
            unspawn = static _ => { };
        }
        else
        {
            item = Make(templateId, position, ref unspawn);
        }
        if (item == null)
        {
            Log.Warning($"Object {id} can't be spawned: template {templateId} is unknown");
            return;
        }
        // The order matters: the object is registered before its own code runs, and its pose and
        // initial state are in place before StartClient, as OnClientStart relies on that state.
        item.Object.SetPose(position, rotation);
        _objects.Add(id, (item, unspawn));
        item.ReadInitialState(reader);
        item.StartClient(id, isOwner);
    }

    private NetworkObject? Make(Guid templateId, Vector3 position, ref Action<SceneObject>? unspawn)
    {
        // Null when the template has no maker or the maker returns nothing; Spawn then logs a
        // warning and skips the object.
        if (!_makers.TryGetValue(templateId, out var maker) || maker.Spawn(position, templateId) is not { } made)
            return null;
        unspawn = maker.Unspawn;
        if (made.Scene == null)
            Manager.Host.Scenes.Current.Add(made);
        return made.Get<NetworkObject>() ?? made.Add(new NetworkObject());
    }

    private void ReadState(NetworkReader reader)
    {
        var id = reader.ReadPacked();
        var (index, sequence) = (reader.ReadByte(), reader.ReadUInt16());
        // Updates for unknown or destroyed objects and for parts out of range are dropped. Receive
        // also drops those that are older than the last one read.
        if (Find(id) is { } item && index < item.Parts.Length)
            item.Parts[index].Receive(sequence, reader);
    }

    private void Unspawn(uint id)
    {
        // The entry goes first, even if its object is already destroyed, so a nested call for the
        // same id finds nothing.
        if (!_objects.Remove(id, out var gone) || !gone.Item.Exists())
            return;
        // Must precede the removal, so that components are notified while the object still exists.
        gone.Item.EndNetwork();
        if (gone.Unspawn != null)
            gone.Unspawn(gone.Item.Object);
        else
            gone.Item.Object.Destroy();
    }

    private void Clear()
    {
        // Loops over a copy of the keys, because Unspawn removes entries.
        foreach (var id in _objects.Keys.ToList())
            Unspawn(id);
    }
}
