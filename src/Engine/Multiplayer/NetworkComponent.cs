namespace Duskroll.Engine.Multiplayer;

/// A component of a networked object. The match authority writes its state, the clients read it. Where no role is
/// started, as in an offline match, it is a component like any other.
public abstract class NetworkComponent : Component
{
    /// The networked object that this component belongs to; added to the scene object when it has none.
    public NetworkObject Network => field ??= Get<NetworkObject>() ?? Object.Add(new NetworkObject());

    /// Whether this run is the authority over the object.
    public bool IsServer => Network.IsServer;

    /// Whether this run received the object from an authority.
    public bool IsClient => Network.IsClient;

    /// Whether the object is the local player's own.
    public bool IsOwner => Network.IsOwner;

    /// What changes of the state travel on.
    public virtual int Channel => Channels.Reliable;

    /// The least time between two sendings of the state, in seconds.
    public virtual float SendInterval => 0.1f;

    internal bool IsDirty { get; set; }

    internal double NextSend { get; set; }

    /// The number of the last state that was sent.
    internal ushort Sequence { get; set; }

    /// The number of the newest state that was read.
    private ushort? Newest { get; set; }

    /// Has the state sent when the interval is over.
    public void MarkDirty() => IsDirty = true;

    /// Writes the state, whole for a client that sees the object for the first time. Answers whether there was
    /// anything to write.
    public virtual bool WriteState(NetworkWriter writer, bool initial) => false;

    public virtual void ReadState(NetworkReader reader, bool initial) { }

    /// Has all clients run a call on their copy of the object.
    protected void SendRemoteCall(uint call, NetworkWriter arguments, int channel = Channels.Events) =>
        Network.Server?.SendCall(Network, call, arguments, channel);

    /// Reads the arguments of a remote call; answers false when the call is none of this component's.
    protected internal virtual bool OnRemoteCall(uint call, NetworkReader arguments) => false;

    protected internal virtual void OnServerStart() { }

    /// After the initial state has been read.
    protected internal virtual void OnClientStart() { }

    /// After the start as a client, or later when the authority gives the object to the local player.
    protected internal virtual void OnOwnerStart() { }

    /// On a client, before the object goes because the authority removed it or the connection ended.
    protected internal virtual void OnNetworkDestroyed() { }

    /// Writes the state; nothing when there is none, or when that fails.
    internal bool TryWriteState(NetworkWriter writer, bool initial)
    {
        var begin = writer.Length;
        try
        {
            if (WriteState(writer, initial))
                return true;
        }
        catch (Exception e)
        {
            Log.Error($"Error in writing the state of {this}", e);
        }
        writer.Truncate(begin);
        return false;
    }

    /// Reads a change of the state, unless a newer one has overtaken it.
    internal void Receive(ushort sequence, NetworkReader state)
    {
        if (Newest is { } newest && (short)(sequence - newest) <= 0)
            return;
        Newest = sequence;
        ReadState(state, initial: false);
    }

    internal void Guard(string what, Action run)
    {
        try
        {
            run();
        }
        catch (Exception e)
        {
            Log.Error($"Error in {what} of {this}", e);
        }
    }
}
