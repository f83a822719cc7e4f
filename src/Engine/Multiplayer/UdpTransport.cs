/*
 * Carries datagrams over UDP with LiteNetLib in manual mode, where the library works only when
 * PollEvents or ManualUpdate is called. Its callbacks run under _lock and turn what happens into
 * queued events; Poll receives, then hands these to the listener outside the lock. Flush receives
 * too, and lets the library send, resend and count its timeouts. A client's timer calls Flush from
 * another thread, which is why the library and the event queue are used only under _lock. Connect
 * or Listen has to start the socket before anything can be sent.
 */
using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using LiteNetLib;

namespace Duskroll.Engine.Multiplayer;

/// <summary>Transport over UDP. A timer keeps a client's connection alive while its game is paused or loads a scene.</summary>
public sealed class UdpTransport : INetworkTransport
{
    /// <summary>
    /// The library numbers channels from 0, so a channel used for reliable sending must be below
    /// this.
    /// </summary>
    private const int ChannelCount = 3;

    /// <summary>Maximum datagram size that every network path can be expected to carry, in bytes.</summary>
    private const int MaxDatagram = 1020;

    /// <summary>Maximum number of datagrams for one message; longer ones are rejected as malicious.</summary>
    private const int MaxFragments = 80;

    /// <summary>Maximum number of datagrams that are received at once. With the library's 256, strangers who send 15,000 a second hold up
    /// the players' own.</summary>
    private const int MaxReceived = 4096;

    /// <summary>
    /// Applies only after Connect; Listen creates no timer, so a server depends on its host calling
    /// Flush.
    /// </summary>
    private static readonly TimeSpan _keepAliveInterval = TimeSpan.FromMilliseconds(50);

    /// <summary>Maximum time that one update counts. While the machine sleeps, or has no time for this process, the other end isn't
    /// silent: nobody listens.</summary>
    private static readonly TimeSpan _longestUpdate = TimeSpan.FromSeconds(1);

    /// <summary>The transport that is receiving on this thread, so that the library's static log can be attributed.</summary>
    [ThreadStatic]
    private static UdpTransport? _receiving;

    /// <summary>
    /// Guards _net, _events and _updated against the timer's thread.
    /// </summary>
    private readonly Lock _lock = new();
    private readonly TimeProvider _time;
    private readonly PortRange? _openPorts;
    private readonly Events _events;
    private readonly NetManager _net;
    private readonly LogLimit _log;
    /// <summary>
    /// Time of the last ManualUpdate, from which Flush measures how far to advance the library's
    /// clocks.
    /// </summary>
    private long _updated;
    private ITimer? _timer;

    /// <summary>By default the library would write a console line for each malformed datagram.</summary>
    static UdpTransport() => NetDebug.Logger = new LibraryLog();

    /// <summary>Other machines can only connect when there are <paramref name="openPorts"/>.</summary>
    public UdpTransport(TimeProvider time, PortRange? openPorts = null)
    {
        (_time, _openPorts) = (time, openPorts);
        _updated = time.GetTimestamp();
        _log = new LogLimit(time);
        _events = new Events();
        _net = new NetManager(_events)
        {
            AutoRecycle = true,
            ChannelsCount = ChannelCount,
            IPv6Enabled = false,
            MaxFragmentsCount = MaxFragments,
            MaxPacketPerManualReceive = MaxReceived,
        };
    }

    public int MaxDatagramSize => MaxDatagram;

    public TimeSpan DisconnectTimeout
    {
        get => TimeSpan.FromMilliseconds(_net.DisconnectTimeout);
        set => _net.DisconnectTimeout = (int)value.TotalMilliseconds;
    }

    public int Port => _net.LocalPort;

    public void Connect(string address, int port, ReadOnlySpan<byte> request)
    {
        lock (_lock)
        {
            try
            {
                var host = IPAddress.TryParse(address, out var known)
                    ? known
                    : Dns.GetHostAddresses(address, AddressFamily.InterNetwork).First();
                // Port 0 lets the system choose. For a server on this machine the socket is bound
                // to loopback, out of reach of others.
                Start(!IPAddress.IsLoopback(host), 0);
                _net.Connect(new IPEndPoint(host, port), request);
            }
            catch (Exception e) when (e is SocketException or ArgumentException or InvalidOperationException)
            {
                // Failures to resolve, bind or connect are reported by the next Poll, like those
                // that show up later, so callers handle one path. No connection exists yet, hence
                // 0; the code is 0 too if it wasn't a socket error.
                _events.Add(new(Event.Kind.Failed, 0, (e as SocketException)?.ErrorCode ?? 0));
            }
        }
        // Created once and kept for later calls, even when connecting failed: Flush returns at
        // once while the network isn't running.
        _timer ??= _time.CreateTimer(_ => Flush(), null, _keepAliveInterval, _keepAliveInterval);
    }

    public void Listen(int port)
    {
        lock (_lock)
        {
            if (port == 0 && _openPorts is { } ports)
            {
                // Any stops at the first port that binds. With a range of four ports, at most four
                // are tried before the system chooses one.
                if (Enumerable.Range(0, ports.Count).Any(_ => TryStart(isOpen: true, ports.Next())))
                    return;
                Log.Warning($"The UDP ports {ports} are all in use. Another one is taken, which a firewall may block");
            }
            Start(_openPorts != null, port);
        }
    }

    public void Poll(INetworkListener listener)
    {
        int count;
        lock (_lock)
        {
            // A connection request must be answered within the library's callback, so the listener
            // is lent to _events while receiving. It is therefore asked under the lock; other
            // events wait in the queue.
            _events.Listener = listener;
            Receive();
            _events.Listener = null;
            count = _events.Count;
        }
        // Events are told outside the lock, so a slow listener doesn't hold up the keep-alive
        // timer. The count is fixed beforehand: what the timer adds meanwhile waits for the next
        // Poll. Poll must not run twice at once or from within a listener, as both would take from
        // the same count.
        for (; count > 0; count--)
        {
            Event next;
            lock (_lock)
                next = _events.Take();
            next.Tell(listener);
        }
    }

    public void Flush()
    {
        lock (_lock)
        {
            if (!_net.IsRunning)
                return;
            // Receiving comes first, so datagrams that arrived during a long pause reset the
            // silence of their connection before the timeout is checked.
            Receive();
            var now = _time.GetTimestamp();
            var passed = _time.GetElapsedTime(_updated, now);
            // After 30 seconds of sleep only 1 second counts. The rest is dropped, not made up
            // later, because _updated moves to now.
            _net.ManualUpdate((float)(passed < _longestUpdate ? passed : _longestUpdate).TotalMilliseconds);
            _updated = now;
        }
    }

    public void Send(int connection, ReadOnlySpan<byte> datagram, int channel)
    {
        lock (_lock)
        {
            // A lost peer leaves _events before the host hears of it through Poll, so sending to
            // an unknown connection is normal and does nothing.
            if (_events.Find(connection) is not { } peer)
                return;
            if (channel == Channels.Unreliable)
                peer.Send(datagram, 0, DeliveryMethod.Unreliable);
            else
                peer.Send(datagram, (byte)channel, DeliveryMethod.ReliableOrdered);
        }
    }

    public void Disconnect(int connection)
    {
        lock (_lock)
        {
            if (_events.Find(connection) is { } peer)
                _net.DisconnectPeer(peer);
        }
    }

    public int UnacknowledgedOf(int connection)
    {
        lock (_lock)
        {
            return _events.Find(connection) is { } peer
                ? peer.GetPacketsCountInReliableQueue(Channels.Reliable, ordered: true)
                    + peer.GetPacketsCountInReliableQueue(Channels.Events, ordered: true)
                : 0;
        }
    }

    public int PingOf(int connection)
    {
        // The whole round trip in milliseconds, not one way; 0 for an unknown connection.
        lock (_lock)
            return _events.Find(connection)?.RoundTripTime ?? 0;
    }

    public void Dispose()
    {
        // Disposing doesn't wait for a callback that is already running. Such a Flush either
        // finishes before Stop or finds the network stopped and returns.
        _timer?.Dispose();
        lock (_lock)
            _net.Stop();
    }

    private void Start(bool isOpen, int port)
    {
        if (!TryStart(isOpen, port))
            throw new InvalidOperationException($"UDP port {port} is not free");
    }

    /// <summary>
    /// False if the port can't be bound, which lets Listen go on to the next. Manual mode starts no
    /// library threads, so without Poll and Flush nothing is received or kept alive.
    /// </summary>
    private bool TryStart(bool isOpen, int port) =>
        _net.Start(isOpen ? IPAddress.Any : IPAddress.Loopback, IPAddress.IPv6Any, port, manualMode: true);

    private void Receive()
    {
        // Set only while the library runs on this thread; log lines it writes at other times are
        // ignored.
        _receiving = this;
        try
        {
            _net.PollEvents();
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            // A malformed datagram must not affect other connections.
            LogMalformed(e.Message);
        }
        finally
        {
            _receiving = null;
        }
    }

    private void LogMalformed(string text) => _log.Write(Log.Level.Warning, $"Malformed datagram: {text}");

    private sealed class LibraryLog : INetLogger
    {
        public void WriteNet(NetLogLevel level, string str, params object[] args) => _receiving?.LogMalformed(str);
    }

    /// <summary>A transport event on its way to the host's thread.</summary>
    private readonly record struct Event(Event.Kind What, int Connection, int Code, byte[]? Data = null, int Length = 0)
    {
        /// <summary>
        /// Code depends on the kind: the channel for Received, a socket error or the library's
        /// disconnect reason for Failed. Data is the request for Connected and a rented array for
        /// Received, where only the first Length bytes count.
        /// </summary>
        public enum Kind { Connected, Disconnected, Failed, Received }

        public void Tell(INetworkListener listener)
        {
            switch (What)
            {
                case Kind.Connected:
                    listener.Connected(Connection, Data ?? []);
                    break;
                case Kind.Disconnected:
                    listener.Disconnected(Connection);
                    break;
                case Kind.Failed:
                    listener.Failed(Connection, Code);
                    break;
                case Kind.Received:
                    // The array goes back to the pool right after this call, so the listener must
                    // copy what it wants to keep.
                    listener.Received(Connection, Data.AsMemory(0, Length), Code);
                    ArrayPool<byte>.Shared.Return(Data!);
                    break;
            }
        }
    }

    /// <summary>Queues the library's events until the host polls.</summary>
    private sealed class Events : INetEventListener
    {
        private readonly Queue<Event> _queue = [];
        private readonly Dictionary<int, NetPeer> _connected = [];

        /// <summary>
        /// Hands the request from OnConnectionRequest to OnPeerConnected. It is null for
        /// connections this side opened, and Tell then passes an empty request.
        /// </summary>
        private byte[]? _admitted;

        public INetworkListener? Listener { get; set; }

        public int Count => _queue.Count;

        public void Add(Event happened) => _queue.Enqueue(happened);

        public Event Take() => _queue.Dequeue();

        public NetPeer? Find(int connection) => _connected.GetValueOrDefault(connection);

        public void OnConnectionRequest(ConnectionRequest request)
        {
            var said = request.Data.GetRemainingBytes();
            if (Listener?.Accepts(said) != true)
            {
                request.RejectForce();
                return;
            }
            // The library raises OnPeerConnected within Accept.
            _admitted = said;
            request.Accept();
            _admitted = null;
        }

        public void OnPeerConnected(NetPeer peer)
        {
            _connected[peer.Id] = peer;
            Add(new(Event.Kind.Connected, peer.Id, 0, _admitted));
        }

        /// <summary>
        /// Remove tells whether the connection ever stood: if not, the attempt itself failed and
        /// the listener gets Failed with the reason.
        /// </summary>
        public void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo) =>
            Add(new(_connected.Remove(peer.Id) ? Event.Kind.Disconnected : Event.Kind.Failed, peer.Id, (int)disconnectInfo.Reason));

        public void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
        {
            var datagram = reader.GetRemainingBytesSpan();
            // The library recycles its reader after this callback, but the event is told later, so
            // the bytes are copied.
            var copy = ArrayPool<byte>.Shared.Rent(datagram.Length);
            datagram.CopyTo(copy);
            // Unreliable datagrams are sent without a channel of their own, so the delivery method
            // identifies them, not channelNumber.
            var channel = deliveryMethod == DeliveryMethod.Unreliable ? Channels.Unreliable : channelNumber;
            Add(new(Event.Kind.Received, peer.Id, channel, copy, datagram.Length));
        }

        public void OnNetworkError(IPEndPoint endPoint, SocketError socketError)
        {
            // A disconnect event follows if the connection is lost.
        }

        public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType)
        {
        }

        public void OnNetworkLatencyUpdate(NetPeer peer, int latency)
        {
        }
    }
}
