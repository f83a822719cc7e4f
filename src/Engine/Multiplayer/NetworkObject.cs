namespace Duskroll.Engine.Multiplayer;

/// <summary>Replicates a scene object to all clients of a match under one id. Each <see cref="NetworkComponent"/>'s state has a length
/// prefix, so that a component that reads too much or too little doesn't break the next.</summary>
public sealed class NetworkObject : Component
{
    private NetworkComponent[]? _parts;

    /// <summary>Id in the match; 0 while the object isn't spawned.</summary>
    public uint Id { get; private set; }

    /// <summary>The registered template from which clients create the object.</summary>
    public Guid TemplateId { get; set; }

    /// <summary>Id of an object that every client's scene already contains; 0 for others.</summary>
    public uint SceneId { get; set; }

    public bool IsServer => Server != null;

    public bool IsClient { get; private set; }

    public bool IsOwner { get; private set; }

    /// <summary>Server only: the client that controls the object.</summary>
    public NetworkConnection? Owner { get; internal set; }

    internal NetworkServer? Server { get; private set; }

    /// <summary>The networked components, fixed when the object is first sent or received.</summary>
    internal NetworkComponent[] Parts => _parts ??= [.. Object.Components.OfType<NetworkComponent>()];

    /// <summary>Writes the full state of all components, for a client that has just spawned the object.</summary>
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

    /// <summary><see cref="IsOwner"/> is set before any component starts.</summary>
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

    /// <summary>Makes this an ordinary object again.</summary>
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
