/*
 * Runs a UdpTransport server and its clients over loopback sockets, with clocks that move only
 * when a test moves them. The constructor opens the server on a port it does not choose itself;
 * clients read that port and connect. Run repeats Serve until a condition holds, and Serve moves
 * the clock, flushes, waits for the datagrams and polls both sides. What each side was told
 * gathers in a Listener, on which the tests assert. The poor line test uses no sockets: it steps a
 * MemoryNetwork itself.
 */
using System.Net;
using System.Net.Sockets;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Engine.Tests.Multiplayer;

/// <summary>Client and server over real sockets of this machine; the test controls their clock.</summary>
public sealed class UdpTests : HostTest
{
    /// <summary>
    /// A second clock that Serve does not move. A transport built on it sees only the time a test
    /// adds by hand, so it can stand still while the server's time goes on.
    /// </summary>
    private readonly ManualTime _past = new();
    private readonly UdpTransport _server;
    private readonly Listener _heard = new();
    /// <summary>
    /// Bound and connected to itself for Arrive. The timeout turns a lost datagram into an
    /// exception after 30 s instead of a test that hangs.
    /// </summary>
    private readonly Socket _mark = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ReceiveTimeout = 30_000 };

    public UdpTests()
    {
        _server = new UdpTransport(Time);
        _server.Listen(0);
        _mark.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        // Must follow Bind, which gives the socket the local address it connects to.
        _mark.Connect(_mark.LocalEndPoint!);
    }

    public override void Dispose()
    {
        _server.Dispose();
        _mark.Dispose();
        base.Dispose();
    }

    [Fact]
    public void MessagesOfAnyLengthArriveOnTheirChannel()
    {
        using var client = new UdpTransport(Time);
        var told = new Listener();
        client.Connect("127.0.0.1", _server.Port, "open sesame"u8);
        Run(() => told.Connections.Count == 1, client, told);
        Assert.Equal("open sesame", _heard.Said.Single());
        var random = new Random(1);
        var sent = new List<(int, string)>();
        // 65,539 bytes are more than one UDP datagram can hold, so that message has to be split
        // and put together again; MaxDatagramSize is the limit case. Channel 0 carries two
        // messages, so lengths mix on one channel too.
        foreach (var (channel, length) in new[] { (0, 65_539), (2, 3), (1, client.MaxDatagramSize), (0, 1), (2, 20_000) })
        {
            var bytes = new byte[length];
            random.NextBytes(bytes);
            sent.Add((channel, Convert.ToHexString(bytes)));
            client.Send(told.Connections.Single(), bytes, channel);
        }
        Run(() => _heard.Received.Count == 5, client, told);
        // Both lists are sorted because channels may overtake each other; the test compares
        // contents and channels, not the order of arrival.
        Assert.Equal(sent.Order(), _heard.Received.Select(r => (r.Channel, Convert.ToHexString(r.Bytes))).Order());

        _server.Disconnect(_heard.Connections.Single());
        Run(() => told.Connections.Count == 0 && _heard.Connections.Count == 0, client, told);
    }

    /// <summary>A firewall lets one port in, and another server has it.</summary>
    [Fact]
    public void AnOpenServerTakesAnotherPortWhenItsOwnAreInUse()
    {
        // The range holds just one port, which _server already occupies, so Listen has to look
        // outside it.
        using var open = new UdpTransport(Time, new PortRange(_server.Port, _server.Port));
        open.Listen(0);
        Assert.NotEqual(_server.Port, open.Port);
        Assert.Contains(Logged, static line => line.StartsWith("Warning: The UDP ports", StringComparison.Ordinal));
    }

    [Fact]
    public void WhoIsRefusedOrFindsNobodyIsTold()
    {
        // Set before the client connects, since the listener gives this answer when the request is
        // polled.
        _heard.Admits = false;
        using var client = new UdpTransport(Time);
        var told = new Listener();
        client.Connect("127.0.0.1", _server.Port, "let me in"u8);
        Run(() => told.Failures == 1, client, told);
        Assert.Empty(_heard.Connections);
    }

    /// <summary>A client whose host loads a scene or is paused keeps its connection; one whose process has ended loses it.</summary>
    [Fact]
    public void ABusyClientIsNotLostButADeadOneIs()
    {
        var told = new Listener();
        using var client = new UdpTransport(Time);
        client.Connect("127.0.0.1", _server.Port, default);
        Run(() => _heard.Connections.Count == 1, client, told);
        // 100 rounds of 0.1 s are 10 s in which the client is neither flushed nor polled, though
        // its clock runs along with the server's.
        for (var i = 0; i < 100; i++)
            Serve();
        Assert.Single(_heard.Connections);

        // Simulates a dead process: its clock stands still, so it sends nothing.
        using var killed = new UdpTransport(_past);
        killed.Connect("127.0.0.1", _server.Port, default);
        // The only time this client ever gets. From here on just the server's clock moves, so the
        // count below first rises to 2 and then falls back to 1.
        _past.Advance(0.1);
        Run(() => _heard.Connections.Count == 2);
        Run(() => _heard.Connections.Count == 1);
        Serve(client, told);
        Assert.Single(told.Connections);
    }

    /// <summary>As when the machine sleeps with the game and its own servers.</summary>
    [Fact]
    public void WhoWasHeldUpHimselfLosesNobody()
    {
        var told = new Listener();
        using var client = new UdpTransport(Time);
        client.Connect("127.0.0.1", _server.Port, default);
        Run(() => _heard.Connections.Count == 1, client, told);
        _server.DisconnectTimeout = TimeSpan.FromSeconds(2);
        // One jump of twice the timeout, seen by both sides because they share this clock. The
        // second Serve would show a loss that the first one only prepared.
        Time.Advance(4);
        Serve(client, told);
        Serve(client, told);
        Assert.Single(_heard.Connections);
    }

    /// <summary>Anyone who knows the port can send malformed datagrams, so their log lines are rate-limited.</summary>
    [Fact]
    public void WhatStrangersSendIsToldNowAndThen()
    {
        using var stranger = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        stranger.Connect(new IPEndPoint(IPAddress.Loopback, _server.Port));
        for (var i = 0; i < 100; i++)
            stranger.Send([255, 1, 2]);
        Serve();
        Assert.InRange(Logged.Count, 1, 10);
        Time.Advance(60);
        stranger.Send([255, 1, 2]);
        Serve();
        // Logged already holds the newest line, so Count - 1 lines told of the first 100 datagrams
        // and the rest were held back. With 3 early lines, Count is 4 and the text must say "97
        // more".
        Assert.Contains($"{100 - Logged.Count + 1} more", Logged[^1]);
    }

    [Fact]
    public void WhatTheOtherSideDoesNotFetchIsCounted()
    {
        // Its clock stands still, so it acknowledges nothing.
        using var deaf = new UdpTransport(_past);
        var told = new Listener();
        deaf.Connect("127.0.0.1", _server.Port, default);
        _past.Advance(0.1);
        Run(() => _heard.Connections.Count == 1);
        var connection = _heard.Connections.Single();
        // Short messages would be merged into one datagram.
        for (var i = 0; i < 500; i++)
            _server.Send(connection, new byte[1000], i % 2 == 0 ? Channels.Reliable : Channels.Events);
        Serve();
        Assert.InRange(_server.UnacknowledgedOf(connection), 300, 500);
        // Now deaf is flushed and polled, and the count sinks to 0 although _past still stands.
        Run(() => _server.UnacknowledgedOf(connection) == 0, deaf, told);
        // A connection number nobody has gives 0 instead of an exception.
        Assert.Equal(0, _server.UnacknowledgedOf(99));
    }

    [Fact]
    public void APoorLineIsPoorInTheSameWayEachTime()
    {
        // Both runs share Time, which is further on in the second, so equal results also show that
        // arrivals do not depend on the absolute time.
        var runs = Enumerable.Range(0, 2).Select(_ => Arrivals()).ToList();
        Assert.Equal(runs[0], runs[1]);
        var unreliable = runs[0].Where(a => a.Channel == Channels.Unreliable).ToList();
        // Of 200 messages, a loss of 0.15 leaves about 170; the range allows for chance. A step is
        // 10 ms, so the average delay below is 60 to 90 ms.
        Assert.InRange(unreliable.Count, 150, 190);
        Assert.InRange(unreliable.Average(a => a.Steps), 6, 9);
        var reliable = runs[0].Where(a => a.Channel == Channels.Reliable).ToList();
        // All 200 numbers in ascending order: nothing lost, doubled or overtaken despite the same
        // loss.
        Assert.Equal(Enumerable.Range(0, 200), reliable.Select(a => a.Number));
    }

    /// <summary>
    /// Sends 200 numbered messages on each of two channels and notes for each arrival its channel,
    /// number and delay in steps.
    /// </summary>
    private List<(int Channel, int Number, int Steps)> Arrivals()
    {
        var network = new MemoryNetwork();
        using var server = network.Open();
        server.Listen(1);
        using var line = new PoorLine(network.Open(), Time, seed: 5) { Jitter = TimeSpan.FromMilliseconds(15), Loss = 0.15f };
        var (told, heard, arrivals) = (new Listener(), new Listener(), new List<(int, int, int)>());
        line.Connect("", 1, default);
        // The 100 steps before zero give the connection time to form, since Single below throws
        // without one. The 200 steps after the last message let late ones arrive.
        for (var i = -100; i < 400; i++)
        {
            if (i is >= 0 and < 200)
            {
                line.Send(told.Connections.Single(), [(byte)i, (byte)(i >> 8)], Channels.Unreliable);
                line.Send(told.Connections.Single(), [(byte)i, (byte)(i >> 8)], Channels.Reliable);
            }
            Time.Advance(0.01);
            line.Flush();
            server.Poll(heard);
            line.Poll(told);
            // The number is put together from its two bytes, low byte first, and equals the step
            // it was sent in. Message 40 arriving in step 47 gives a delay of 7.
            arrivals.AddRange(heard.Received.Select(r => (r.Channel, r.Bytes[0] + (r.Bytes[1] << 8), i - r.Bytes[0] - (r.Bytes[1] << 8))));
            heard.Received.Clear();
        }
        return arrivals;
    }

    /// <summary>
    /// Checks the condition before each round, so nothing is served if it already holds, and fails
    /// after 500 rounds, which are 50 s of test time. Without a client, only the server is served.
    /// </summary>
    private void Run(Func<bool> until, INetworkTransport? client = null, Listener? told = null)
    {
        for (var left = 500; !until(); left--)
        {
            Assert.True(left > 0, "What was waited for did not come");
            Serve(client, told);
        }
    }

    private void Serve(INetworkTransport? client = null, Listener? told = null)
    {
        // The order lets a message and its answer pass in one round: the client sends, the server
        // reads and replies, the client reads. Whoever passes a client must pass its listener as
        // well.
        Time.Advance(0.1);
        client?.Flush();
        Arrive();
        _server.Poll(_heard);
        _server.Flush();
        Arrive();
        client?.Poll(told!);
    }

    /// <summary>Waits until sent datagrams have arrived: on a busy machine they queue up while the test's clock goes on.</summary>
    private void Arrive()
    {
        // Once this byte has come back, datagrams sent earlier over loopback are taken to have
        // reached their sockets.
        _mark.Send([1]);
        _mark.Receive(new byte[1]);
    }

    private sealed class Listener : INetworkListener
    {
        public bool Admits { get; set; } = true;

        public List<string> Said { get; } = [];

        public List<int> Connections { get; } = [];

        public List<(int Channel, byte[] Bytes)> Received { get; } = [];

        public int Failures { get; private set; }

        public bool Accepts(ReadOnlySpan<byte> request) => Admits;

        public void Connected(int connection, ReadOnlyMemory<byte> request)
        {
            Connections.Add(connection);
            Said.Add(System.Text.Encoding.UTF8.GetString(request.Span));
        }

        public void Disconnected(int connection) => Connections.Remove(connection);

        public void Failed(int connection, int errorCode) => Failures++;

        /// <summary>
        /// Implemented explicitly because the list already has the name Received. ToArray keeps the
        /// record independent of the memory handed in.
        /// </summary>
        void INetworkListener.Received(int connection, ReadOnlyMemory<byte> datagram, int channel) =>
            Received.Add((channel, datagram.ToArray()));
    }
}
