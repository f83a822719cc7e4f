/*
 * Connects the ends that Open hands out, without sockets. Connecting, sending and disconnecting
 * only queue events at the ends concerned, and an end's listener hears of them at its next Poll,
 * so tests decide when something arrives. Loses and Reverses are read at the moment of sending and
 * leave reliable datagrams alone.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Engine.Tests.Multiplayer;

/// <summary>An in-memory network between hosts, which can lose and reorder unreliable datagrams.</summary>
internal sealed class MemoryNetwork
{
    private readonly List<End> _ends = [];

    public Func<bool> Loses { get; set; } = () => false;

    /// <summary>Whether unreliable datagrams arrive in reverse order.</summary>
    public bool Reverses { get; set; }

    /// <summary>
    /// Lengths of datagrams in sending order, lost ones included.
    /// </summary>
    public List<int> Sizes { get; } = [];

    public INetworkTransport Open()
    {
        var end = new End(this);
        _ends.Add(end);
        return end;
    }

    private sealed class End(MemoryNetwork network) : INetworkTransport
    {
        private readonly Dictionary<int, (End End, int Connection)> _others = [];
        private List<Action<INetworkListener>> _events = [];
        /// <summary>
        /// Stays -1 until Listen is called, so a client's end is not found as a server.
        /// </summary>
        private int _port = -1;
        private int _last;

        public int MaxDatagramSize => 1024;

        public TimeSpan DisconnectTimeout { get; set; }

        public int Port => _port;

        public void Listen(int port) => _port = port;

        public void Connect(string address, int port, ReadOnlySpan<byte> request)
        {
            if (network._ends.Find(e => e._port == port) is not { } server)
            {
                _events.Add(l => l.Failed(0, 7));
                return;
            }
            // Each end counts its own connections from 1, so one link may have different numbers
            // at its two ends.
            var (mine, theirs) = (++_last, ++server._last);
            _others[mine] = (server, theirs);
            server._others[theirs] = (this, mine);
            _events.Add(l => l.Connected(mine, default));
            server._events.Add(l => l.Connected(theirs, default));
        }

        public void Poll(INetworkListener listener)
        {
            // Swapping the list first means that what a listener sends or closes while being
            // called waits for a later Poll, and the loop's list does not change.
            var events = _events;
            _events = [];
            foreach (var happened in events)
                happened(listener);
        }

        public void Flush()
        {
        }

        public void Send(int connection, ReadOnlySpan<byte> datagram, int channel)
        {
            network.Sizes.Add(datagram.Length);
            var unreliable = channel == Channels.Unreliable;
            if ((unreliable && network.Loses()) || !_others.TryGetValue(connection, out var other))
                return;
            // A lambda cannot capture a span, and the sender may reuse its buffer before the event
            // runs.
            var copy = datagram.ToArray();
            other.End._events.Insert(
                unreliable && network.Reverses ? 0 : other.End._events.Count, l => l.Received(other.Connection, copy, channel));
        }

        public void Disconnect(int connection)
        {
            // Closing an unknown or already closed connection does nothing, so each side is told
            // once.
            if (!_others.Remove(connection, out var other))
                return;
            other.End._others.Remove(other.Connection);
            other.End._events.Add(l => l.Disconnected(other.Connection));
            _events.Add(l => l.Disconnected(connection));
        }

        public int UnacknowledgedOf(int connection) => 0;

        public int PingOf(int connection) => 0;

        public void Dispose()
        {
            // The copied list of keys allows Disconnect to remove entries meanwhile.
            foreach (var connection in _others.Keys.ToList())
                Disconnect(connection);
            network._ends.Remove(this);
        }
    }
}
