/*
 * Wraps another transport and stands between it and the listener, holding traffic back in two
 * queues ordered by due time. Send puts datagrams into _up, and Flush passes on those that are
 * due. Poll registers this object as the inner transport's listener, collects its events in _down
 * and then tells the real listener what is due. Nothing moves between these calls, so both must be
 * called regularly.
 */
namespace Duskroll.Engine.Multiplayer;

/// <summary>Simulates a bad connection: delay, jitter and packet loss, reproducible by its seed.</summary>
[ForTests]
public sealed class PoorLine(INetworkTransport line, TimeProvider time, ulong seed = 1) : INetworkTransport, INetworkListener
{
    private readonly RandomSource _random = new(seed);
    private readonly PriorityQueue<Action, (long Due, int Order)> _up = new();
    private readonly PriorityQueue<Action<INetworkListener>, (long Due, int Order)> _down = new();
    /// <summary>
    /// Latest arrival time given out per direction, connection and channel, so that a delayed
    /// datagram holds up only its own channel.
    /// </summary>
    private readonly Dictionary<(bool Up, int Connection, int Channel), long> _lastReliable = [];
    private INetworkListener? _listener;
    /// <summary>
    /// Breaks ties between equal due times, because PriorityQueue doesn't keep insertion order for
    /// equal priorities.
    /// </summary>
    private int _order;

    /// <summary>One-way delay.</summary>
    public TimeSpan Delay { get; set; } = TimeSpan.FromMilliseconds(75);

    /// <summary>Maximum random deviation from <see cref="Delay"/>, in both directions.</summary>
    public TimeSpan Jitter { get; set; }

    /// <summary>Share of datagrams that are lost, 0 to 1. Lost reliable ones arrive later and hold up those behind them.</summary>
    public float Loss { get; set; }

    public int MaxDatagramSize => line.MaxDatagramSize;

    public TimeSpan DisconnectTimeout
    {
        get => line.DisconnectTimeout;
        set => line.DisconnectTimeout = value;
    }

    public int Port => line.Port;

    public void Connect(string address, int port, ReadOnlySpan<byte> request) => line.Connect(address, port, request);

    public void Listen(int port) => line.Listen(port);

    public void Poll(INetworkListener listener)
    {
        _listener = listener;
        line.Poll(this);
        while (_down.TryPeek(out var tell, out var when) && when.Due <= time.GetTimestamp())
        {
            // Removed before the listener is told, so an exception there can't deliver the same
            // event twice.
            _down.Dequeue();
            tell(listener);
        }
    }

    public void Flush()
    {
        while (_up.TryPeek(out var send, out var when) && when.Due <= time.GetTimestamp())
        {
            _up.Dequeue();
            send();
        }
        line.Flush();
    }

    public void Send(int connection, ReadOnlySpan<byte> datagram, int channel)
    {
        if (Arrival(true, connection, channel) is not { } due)
            return;
        // The caller may reuse its buffer before the datagram is due, and a span can't be captured
        // by the lambda.
        var copy = datagram.ToArray();
        _up.Enqueue(() => line.Send(connection, copy, channel), (due, _order++));
    }

    public void Disconnect(int connection) => line.Disconnect(connection);

    public int UnacknowledgedOf(int connection) => line.UnacknowledgedOf(connection);

    /// <summary>
    /// The delay applies once on the way out and once on the way back. Jitter isn't included.
    /// </summary>
    public int PingOf(int connection) => line.PingOf(connection) + (int)(2 * Delay.TotalMilliseconds);

    public void Dispose() => line.Dispose();

    /// <summary>
    /// Answered at once, without delay, because the inner transport needs the result. It relies on
    /// Poll having set _listener.
    /// </summary>
    bool INetworkListener.Accepts(ReadOnlySpan<byte> request) => _listener!.Accepts(request);

    void INetworkListener.Connected(int connection, ReadOnlyMemory<byte> request) =>
        Later(connection, l => l.Connected(connection, request));

    void INetworkListener.Disconnected(int connection) => Later(connection, l => l.Disconnected(connection));

    void INetworkListener.Failed(int connection, int errorCode) => Later(connection, l => l.Failed(connection, errorCode));

    void INetworkListener.Received(int connection, ReadOnlyMemory<byte> datagram, int channel)
    {
        if (Arrival(false, connection, channel) is not { } due)
            return;
        var copy = datagram.ToArray();
        _down.Enqueue(l => l.Received(connection, copy, channel), (due, _order++));
    }

    private void Later(int connection, Action<INetworkListener> tell) =>
        _down.Enqueue(tell, (Arrival(false, connection, Channels.Reliable)!.Value, _order++));

    /// <summary>Arrival time of a datagram sent now; null when it is lost.</summary>
    private long? Arrival(bool isUp, int connection, int channel)
    {
        // Both random numbers are drawn even for a lost datagram, so changing Loss doesn't shift
        // the jitter of later ones.
        var isLost = _random.Value < Loss;
        var way = Delay + (Jitter * ((_random.Value * 2) - 1));
        if (channel == Channels.Unreliable)
            return isLost ? null : After(way);
        var key = (isUp, connection, channel);
        // A lost reliable datagram takes three delays: 225 ms instead of 75 without jitter. One
        // sent 10 ms later would arrive at 85 ms, but Max holds it until 225, and _order then
        // keeps it behind.
        return _lastReliable[key] = Math.Max(After(isLost ? way + (2 * Delay) : way), _lastReliable.GetValueOrDefault(key));
    }

    private long After(TimeSpan way) => time.GetTimestamp() + (long)(way.TotalSeconds * time.TimestampFrequency);
}
