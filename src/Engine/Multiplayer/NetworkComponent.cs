namespace Duskroll.Engine.Multiplayer;

/// <summary>A component with replicated state: the server writes it, the clients read it. In an offline match, where no role is started, it
/// is an ordinary component.</summary>
public abstract class NetworkComponent : Component
{
    /// <summary>The networked object that this component belongs to. Added on first use.</summary>
    public NetworkObject Network => field ??= Get<NetworkObject>() ?? Object.Add(new NetworkObject());

    /// <summary>True where the match is simulated.</summary>
    public bool IsServer => Network.IsServer;

    /// <summary>True on a copy that the server spawned on a client.</summary>
    public bool IsClient => Network.IsClient;

    /// <summary>True on the client whose player controls the object.</summary>
    public bool IsOwner => Network.IsOwner;

    /// <summary>The channel of state updates.</summary>
    public virtual int Channel => Channels.Events;

    /// <summary>Minimum time between two state updates, in seconds.</summary>
    public virtual float SendInterval => 0.1f;

    internal bool IsDirty { get; set; }

    internal double NextSend { get; set; }

    /// <summary>Sequence number of the last state update sent.</summary>
    internal ushort Sequence { get; set; }

    /// <summary>Sequence number of the newest state update received.</summary>
    private ushort? Newest { get; set; }

    /// <summary>Schedules a state update.</summary>
    public void MarkDirty() => IsDirty = true;

    /// <summary>Writes the whole state for a client that has just spawned the object (<paramref name="initial"/>), otherwise an update.
    /// Returns false when there is nothing to send.</summary>
    public virtual bool WriteState(NetworkWriter writer, bool initial) => false;

    public virtual void ReadState(NetworkReader reader, bool initial) { }

    /// <summary>Runs a call on every client's copy of the object.</summary>
    protected void SendRemoteCall(uint call, NetworkWriter arguments, int channel = Channels.Events) =>
        Network.Server?.SendCall(Network, call, arguments, channel);

    /// <summary>Handles a remote call. Returns false when <paramref name="call"/> belongs to another component.</summary>
    protected internal virtual bool OnRemoteCall(uint call, NetworkReader arguments) => false;

    protected internal virtual void OnServerStart() { }

    /// <summary>Called after the initial state has been read.</summary>
    protected internal virtual void OnClientStart() { }

    /// <summary>Called after <see cref="OnClientStart"/>, or later when the server makes the local player the owner.</summary>
    protected internal virtual void OnOwnerStart() { }

    /// <summary>Called on a client before the object is removed, by the server or because the connection ended.</summary>
    protected internal virtual void OnNetworkDestroyed() { }

    /// <summary>Writes the state. Writes nothing and returns false when there is none or <see cref="WriteState"/> throws.</summary>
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

    /// <summary>Reads a state update; drops it when a newer one has already been read.</summary>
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
