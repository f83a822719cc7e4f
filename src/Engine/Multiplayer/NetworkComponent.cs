namespace Duskroll.Engine.Multiplayer;

/// <summary>A component of a networked object. The match authority writes its state, the clients read it. Where no role is
/// started, as in an offline match, it is a component like any other.</summary>
public abstract class NetworkComponent : Component
{
    /// <summary>The networked object that this component belongs to; added to the scene object when it has none.</summary>
    public NetworkObject Network => field ??= Get<NetworkObject>() ?? Object.Add(new NetworkObject());

    /// <summary>Whether this run is the authority over the object.</summary>
    public bool IsServer => Network.IsServer;

    /// <summary>Whether this run received the object from an authority.</summary>
    public bool IsClient => Network.IsClient;

    /// <summary>Whether the object is the local player's own.</summary>
    public bool IsOwner => Network.IsOwner;

    /// <summary>What changes of the state travel on.</summary>
    public virtual int Channel => Channels.Reliable;

    /// <summary>The least time between two sendings of the state, in seconds.</summary>
    public virtual float SendInterval => 0.1f;

    internal bool IsDirty { get; set; }

    internal double NextSend { get; set; }

    /// <summary>The number of the last state that was sent.</summary>
    internal ushort Sequence { get; set; }

    /// <summary>The number of the newest state that was read.</summary>
    private ushort? Newest { get; set; }

    /// <summary>Has the state sent when the interval is over.</summary>
    public void MarkDirty() => IsDirty = true;

    /// <summary>Writes the state, whole for a client that sees the object for the first time. Answers whether there was
    /// anything to write.</summary>
    public virtual bool WriteState(NetworkWriter writer, bool initial) => false;

    public virtual void ReadState(NetworkReader reader, bool initial) { }

    /// <summary>Has all clients run a call on their copy of the object.</summary>
    protected void SendRemoteCall(uint call, NetworkWriter arguments, int channel = Channels.Events) =>
        Network.Server?.SendCall(Network, call, arguments, channel);

    /// <summary>Reads the arguments of a remote call; answers false when the call is none of this component's.</summary>
    protected internal virtual bool OnRemoteCall(uint call, NetworkReader arguments) => false;

    protected internal virtual void OnServerStart() { }

    /// <summary>After the initial state has been read.</summary>
    protected internal virtual void OnClientStart() { }

    /// <summary>After the start as a client, or later when the authority gives the object to the local player.</summary>
    protected internal virtual void OnOwnerStart() { }

    /// <summary>On a client, before the object goes because the authority removed it or the connection ended.</summary>
    protected internal virtual void OnNetworkDestroyed() { }

    /// <summary>Writes the state; nothing when there is none, or when that fails.</summary>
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

    /// <summary>Reads a change of the state, unless a newer one has overtaken it.</summary>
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
