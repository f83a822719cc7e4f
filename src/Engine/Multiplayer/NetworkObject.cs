namespace Duskroll.Engine.Multiplayer;

/// <summary>Makes a scene object known to the authority and all clients of a match under one number. The state of its
/// <see cref="NetworkComponent"/>s travels in slices: one that reads too little or too much disturbs no other.</summary>
public sealed class NetworkObject : Component
{
    private NetworkComponent[]? _parts;

    /// <summary>The object's number in the match; 0 while it is not spawned.</summary>
    public uint Id { get; private set; }

    /// <summary>The registered template that clients make the object from.</summary>
    public Guid TemplateId { get; set; }

    /// <summary>The number of an object that every client has in its scene already; 0 for others.</summary>
    public uint SceneId { get; set; }

    public bool IsServer => Server != null;

    public bool IsClient { get; private set; }

    public bool IsOwner { get; private set; }

    /// <summary>On the authority: the client whose own it is.</summary>
    public NetworkConnection? Owner { get; internal set; }

    internal NetworkServer? Server { get; private set; }

    /// <summary>The networked components, as they stood when the object was first sent or received.</summary>
    internal NetworkComponent[] Parts => _parts ??= [.. Object.Components.OfType<NetworkComponent>()];

    /// <summary>Writes the whole state, for a client that sees the object for the first time.</summary>
    public void WriteInitialState(NetworkWriter writer)
    {
        foreach (var part in Parts)
        {
            var begin = writer.BeginSlice();
            part.TryWriteState(writer, initial: true);
            writer.EndSlice(begin);
        }
    }

    public void ReadInitialState(NetworkReader reader)
    {
        foreach (var part in Parts)
        {
            var slice = reader.ReadSlice();
            if (!slice.IsEmpty)
                part.Guard("reading the initial state", () => part.ReadState(new NetworkReader(slice), initial: true));
        }
    }

    protected override void OnDestroyed() => Server?.Unspawn(this);

    internal void StartServer(NetworkServer server, uint id)
    {
        (Server, Id) = (server, id);
        foreach (var part in Parts)
            part.Guard("the start as authority", part.OnServerStart);
    }

    /// <summary>The player's own object knows it from the beginning.</summary>
    internal void StartClient(uint id, bool isOwner)
    {
        (Id, IsClient, IsOwner) = (id, true, isOwner);
        foreach (var part in Parts)
            part.Guard("the start as client", part.OnClientStart);
        if (isOwner)
            RunOwnerStart();
    }

    internal void StartOwner()
    {
        if (IsOwner)
            return;
        IsOwner = true;
        RunOwnerStart();
    }

    private void RunOwnerStart()
    {
        foreach (var part in Parts)
            part.Guard("the start as the player's own", part.OnOwnerStart);
    }

    internal void Call(uint call, NetworkReader arguments)
    {
        if (!Parts.Any(part => part.OnRemoteCall(call, arguments)))
            Log.Warning($"{this} knows no remote call {call:X8}");
    }

    /// <summary>The match has nothing to do with it any more.</summary>
    internal void EndNetwork()
    {
        if (IsClient)
        {
            foreach (var part in Parts)
                part.Guard("leaving the match", part.OnNetworkDestroyed);
        }
        (Server, Owner, IsClient, IsOwner, Id) = (null, null, false, false, 0);
    }
}
