namespace Duskroll.Engine.Multiplayer;

/// Makes a scene object known to the authority and all clients of a match under one number. The state of its
/// <see cref="NetworkComponent"/>s travels in slices: one that reads too little or too much disturbs no other.
public sealed class NetworkObject : Component
{
    private NetworkComponent[]? _parts;

    /// The object's number in the match; 0 while it is not spawned.
    public uint Id { get; private set; }

    /// The registered template that clients make the object from.
    public Guid TemplateId { get; set; }

    public bool IsServer { get; private set; }

    public bool IsClient { get; private set; }

    public bool IsOwner { get; private set; }

    /// The networked components, as they stood when the object was first sent or received.
    internal NetworkComponent[] Parts => _parts ??= [.. Object.Components.OfType<NetworkComponent>()];

    /// Writes the whole state, for a client that sees the object for the first time.
    public void WriteInitialState(NetworkWriter writer)
    {
        foreach (var part in Parts)
        {
            var begin = writer.BeginSlice();
            if (!part.WriteState(writer, initial: true))
                writer.Truncate(begin);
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

    internal void StartServer(uint id)
    {
        (Id, IsServer) = (id, true);
        foreach (var part in Parts)
            part.Guard("the start as authority", part.OnServerStart);
    }

    internal void StartClient(uint id)
    {
        (Id, IsClient) = (id, true);
        foreach (var part in Parts)
            part.Guard("the start as client", part.OnClientStart);
    }

    internal void StartOwner()
    {
        IsOwner = true;
        foreach (var part in Parts)
            part.Guard("the start as the player's own", part.OnOwnerStart);
    }
}
