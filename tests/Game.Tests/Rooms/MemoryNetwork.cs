/*
 * Connects the hosts of a test by queues instead of sockets. Each host opens a line, which is both
 * client and server side of a transport, and lines find each other through a shared table of
 * ports. Whatever one line does to another is queued there as a call and runs when that line's
 * owner polls. Timeouts are checked on flush, by each host's own clock. Nothing is locked, so the
 * hosts have to take turns and not run in parallel.
 */
using System.Threading;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Tests.Rooms;

/// <summary>An in-memory network for the hosts of one test. Real sockets may deliver late on a busy machine while the test's clock runs on;
/// here a datagram is there at the receiver's next poll.</summary>
internal sealed class MemoryNetwork
{
    private const int FirstPort = 40_000;

    /// <summary>
    /// Serving lines by port. Listen enters a line and Dispose takes it out.
    /// </summary>
    private readonly Dictionary<int, Line> _listening = [];

    public INetworkTransport Open(TimeProvider time) => new Line(this, time);

    private sealed class Line(MemoryNetwork network, TimeProvider time) : INetworkTransport
    {
        private const int Refused = 6;

        private static readonly TimeSpan _pulse = TimeSpan.FromMilliseconds(50);

        /// <summary>Connect timeout when no server listens on the port.</summary>
        private static readonly TimeSpan _patience = TimeSpan.FromSeconds(5);

        /// <summary>
        /// Calls for this line's listener, in the order in which they were caused. Other lines add
        /// to it too.
        /// </summary>
        private readonly Queue<Action<INetworkListener>> _events = [];
        private readonly Dictionary<int, End> _ends = [];
        /// <summary>
        /// The connection request that is still unanswered. An answer to any other request is
        /// ignored.
        /// </summary>
        private End? _knocking;
        private ITimer? _timer;
        private int _lastConnection;
        private bool _isClosed;

        public int MaxDatagramSize => 1020;

        public TimeSpan DisconnectTimeout { get; set; }

        public int Port { get; private set; }

        /// <summary>
        /// If nobody listens on the port, nothing is queued, and Flush reports the failure after
        /// the patience has run out. The request is copied because the span is only valid during
        /// the call.
        /// </summary>
        public void Connect(string address, int port, ReadOnlySpan<byte> request)
        {
            var (said, end) = (request.ToArray(), new End(this, time.GetTimestamp()));
            _knocking = end;
            if (network._listening.TryGetValue(port, out var server))
                server._events.Enqueue(listener => server.Answer(listener, end, said));
            // Shows life by the clock alone, even if the host never polls or flushes, so a client
            // can be alive and yet leave its datagrams unread.
            _timer ??= time.CreateTimer(_ => ShowLife(), null, _pulse, _pulse);
        }

        /// <summary>
        /// Port 0 picks one: 40000 for the first listener, 40001 for the second.
        /// </summary>
        public void Listen(int port) => network._listening[Port = port != 0 ? port : FirstPort + network._listening.Count] = this;

        public void Poll(INetworkListener listener)
        {
            // The count is taken beforehand, so events that the handlers cause on this line wait
            // for the next poll and can't keep this loop running.
            for (var count = _events.Count; count > 0; count--)
                _events.Dequeue()(listener);
        }

        public void Flush()
        {
            ShowLife();
            if (_knocking is { } end && time.GetElapsedTime(end.Heard) > _patience)
            {
                // Cleared so that the failure is reported once and a late answer finds no request.
                _knocking = null;
                _events.Enqueue(static listener => listener.Failed(0, 0));
            }
            // Copied to a list because Lose removes from the dictionary. Only this side is closed;
            // the other one hears nothing more and runs into its own timeout.
            foreach (var (connection, silent) in _ends.Where(end => time.GetElapsedTime(end.Value.Heard) > DisconnectTimeout).ToList())
                Lose(connection, silent);
        }

        public void Send(int connection, ReadOnlySpan<byte> datagram, int channel)
        {
            if (!_ends.TryGetValue(connection, out var end) || end.Other is not { } other
                || !other.Owner._ends.ContainsKey(other.Connection))
                return;
            var copy = datagram.ToArray();
            var reliable = channel == Channels.Unreliable ? 0 : 1;
            end.Waiting += reliable;
            other.Owner._events.Enqueue(listener =>
            {
                // Counts down when the receiver polls, even if the connection has been lost
                // meanwhile.
                end.Waiting -= reliable;
                if (other.Owner._ends.ContainsKey(other.Connection))
                    listener.Received(other.Connection, copy, channel);
            });
        }

        public void Disconnect(int connection)
        {
            if (!_ends.TryGetValue(connection, out var end))
                return;
            Lose(connection, end);
            if (end.Other is { } other)
                other.Owner.Lose(other.Connection, other);
        }

        public int UnacknowledgedOf(int connection) => _ends.GetValueOrDefault(connection)?.Waiting ?? 0;

        public int PingOf(int connection) => 0;

        public void Dispose()
        {
            _isClosed = true;
            _timer?.Dispose();
            // Another line may have taken over the port, and its entry must stay.
            if (network._listening.GetValueOrDefault(Port) == this)
                network._listening.Remove(Port);
            foreach (var connection in _ends.Keys.ToList())
                Disconnect(connection);
        }

        /// <summary>Accepts or refuses the client; runs on the server's side when it polls.</summary>
        private void Answer(INetworkListener listener, End client, byte[] said)
        {
            var asking = client.Owner;
            if (_isClosed || asking._isClosed || asking._knocking != client)
                return;
            asking._knocking = null;
            if (!listener.Accepts(said))
            {
                asking._events.Enqueue(static client => client.Failed(0, Refused));
                return;
            }
            var own = new End(this, time.GetTimestamp());
            (own.Other, client.Other) = (client, own);
            Add(own);
            asking.Add(client);
            // Queued before the server's listener is told, which may send at once: the client thus
            // learns of the connection before the first datagram. Both ends are registered by
            // then, or Send would drop it.
            asking._events.Enqueue(other => other.Connected(client.Connection, default));
            listener.Connected(own.Connection, said);
        }

        private void Add(End end)
        {
            (end.Connection, end.Heard) = (_lastConnection++, time.GetTimestamp());
            _ends[end.Connection] = end;
        }

        private void Lose(int connection, End end)
        {
            // Reports a loss once, however often it is asked for.
            if (_ends.GetValueOrDefault(connection) == end && _ends.Remove(connection))
                _events.Enqueue(listener => listener.Disconnected(connection));
        }

        private void ShowLife()
        {
            foreach (var end in _ends.Values)
                end.Other?.Hear();
        }

        /// <summary>One end of a connection.</summary>
        private sealed class End(Line owner, long heard)
        {
            public Line Owner { get; } = owner;

            public End? Other { get; set; }

            public int Connection { get; set; }

            /// <summary>Number of reliable datagrams that the other end hasn't polled yet.</summary>
            public int Waiting { get; set; }

            /// <summary>Timestamp of the other end's last sign of life, on this end's clock.</summary>
            public long Heard { get; set; } = heard;

            /// <summary>
            /// Called by the other line but stamped with the owner's clock, as timestamps of
            /// different clocks can't be compared.
            /// </summary>
            public void Hear() => Heard = Owner.Now;
        }

        private long Now => time.GetTimestamp();
    }
}
