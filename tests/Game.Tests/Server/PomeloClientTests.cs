/*
 * Drives PomeloClient over real local sockets, either against a Connector whose handlers are
 * scripted or against RawServer, where the test reads and writes the packages itself. A test calls
 * Connect, then Introduce for the handshake, then Ask for requests; the answers, the later state
 * changes and the server's handlers are collected in Waited lists, from which Take gets the next
 * entry. Client and Connector use the test's clock, so timeouts are reached by advancing it and
 * not by waiting.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.Json.Nodes;
using Duskroll.Core.Web;
using Duskroll.Engine.Tests;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server.Pomelo;
using Reply = System.Threading.Tasks.ValueTask<System.Text.Json.Nodes.JsonObject>;

namespace Duskroll.Tests.Server;

/// <summary>The client's side of the connection, against the real server and against one that breaks the protocol.</summary>
public sealed class PomeloClientTests : HostTest
{
    /// <summary>
    /// Sets a heartbeat of 3 seconds and gives two routes numbers. 300 doesn't fit into one byte,
    /// so it shows that route numbers take two.
    /// </summary>
    private const string Welcome = """{"code":200,"sys":{"heartbeat":3,"dict":{"party.update":7,"buy":300}},"user":{"you":"me"}}""";

    /// <summary>
    /// Each entry is the state, a space and the reason. Without a reason the space remains, hence
    /// "DISCONNECTED " in the asserts.
    /// </summary>
    private readonly Waited<string> _states = [];
    private readonly Waited<ScriptedHandler> _handlers = [];

    [Fact]
    public void ResponsesFindTheirRequestsAndPushesTheirListeners()
    {
        // Holds back one answer while later requests are answered, so answers have to be matched
        // by id and not by order.
        var late = new System.Threading.Tasks.TaskCompletionSource<JsonObject>();
        using var server = Serve(new() { ["late"] = _ => new(late.Task), ["bad"] = _ => throw new InvalidOperationException("oh") });
        var client = Connect(server.Port);
        Assert.Equal("""{"you":"me"}""", Text(Introduce(client).Take()));
        var handler = _handlers.Take();
        Assert.Equal("""{"userId":"u"}""", Text(handler.Client));
        var pushed = new Waited<JsonObject?>();
        client.on("party.update", pushed.Add);

        var slow = Ask(client, "late", []);
        Assert.Equal("{}", Text(Ask(client, "quick", new() { ["n"] = 1, ["ü"] = "Ω" }).Take()));
        // An exception in the server's handler reaches the client as an answer with code 500, and
        // the line stays usable.
        Assert.Equal(500, (int)Ask(client, "bad", []).Take()!["code"]!);
        late.SetResult(new() { ["x"] = 3.5 });
        Assert.Equal("""{"x":3.5}""", Text(slow.Take()));
        Assert.Equal(["late {}", """quick {"n":1,"ü":"Ω"}""", "bad {}"], handler.Requests.Select(r => $"{r.Route} {Text(r.Body)}"));

        handler.Session.Push("party.update", new() { ["party"] = "p" });
        Assert.Equal("""{"party":"p"}""", Text(pushed.Take()));
        client.disconnect();
        Assert.True(handler.Ended.Take());
    }

    /// <summary>When the connection ends, each pending request is answered once with nothing, and the end is reported with one
    /// reason.</summary>
    [Theory]
    [InlineData("kick", "KICKED account share")]
    [InlineData("server", "DISCONNECTED ")]
    [InlineData("client", "DISCONNECTED ")]
    public void WhoeverWaitsAtTheEndGetsNothing(string end, string state)
    {
        // Is never completed, so these requests are still pending when the connection ends.
        var never = new System.Threading.Tasks.TaskCompletionSource<JsonObject>();
        using var server = Serve(new() { ["never"] = _ => new(never.Task) });
        var client = Connect(server.Port);
        // Asked before the handshake; it has to be answered at the end like the others.
        var early = Ask(client, "too early", []);
        Introduce(client).Take();
        Waited<JsonObject?>[] waiting = [early, Ask(client, "never", []), Ask(client, "never", [])];
        var handler = _handlers.Take();
        // Waits until a request has reached the server, so that the end doesn't come before it.
        handler.Requests.Take();
        if (end == "kick")
            handler.Session.Kick("account share");
        else if (end == "server")
            server.Dispose();
        else
            client.disconnect();
        Assert.All(waiting, w => Assert.Null(w.Take()));
        Assert.Equal(state, _states.Take());
        Assert.True(handler.Ended.Take());
        // After the end a request is refused with an exception. Its callback would add to the
        // first list, which the next assert expects to be empty.
        Assert.Throws<ObjectDisposedException>(() => client.request("more", waiting[0].Add));
        Assert.All(waiting, w => Assert.Empty(w));
        Assert.Equal(end == "kick" ? [] : ["DISCONNECTED "], _states);
    }

    /// <summary>A recorded stream with numbered routes, a push, a response and a heartbeat, split at any position.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(1000)]
    public void PackagesArriveWhereverTheStreamIsCut(int piece)
    {
        using var server = new RawServer();
        var client = Connect(server.Port);
        var pushed = new Waited<JsonObject?>();
        client.on("party.update", pushed.Add);
        var greeting = Introduce(client);
        Assert.Equal("""1 {"sys":{"version":"0.3.0","type":"duskroll-net"},"user":{"userId":"u"}}""", server.Read());
        server.Write(piece, (1, Bytes(Welcome)));
        Assert.Equal("""{"you":"me"}""", Text(greeting.Take()));
        // Type 2 with an empty body is the client's acknowledgement of the handshake.
        Assert.Equal("2 ", server.Read());

        var bought = Ask(client, "buy", new() { ["n"] = 1 });
        // The bytes are a request with a numbered route (01), id 1, and route 300 as 1 × 256 + 44.
        Assert.Equal("4 " + Latin([0x01, 1, 0x01, 0x2C]) + """{"n":1}""", server.Read());
        var other = Ask(client, "sell", []);
        // The dictionary lacks "sell", so the route is sent as text with its length, 4, in front.
        Assert.Equal("4 " + Latin([0x00, 2, 4]) + "sell{}", server.Read());
        // Sends a push for route number 7, a heartbeat, and the answer to id 2 ahead of the one to
        // id 1. Pieces of 1 and 5 bytes cut through headers and bodies, while 1000 puts all four
        // packages into one write.
        server.Write(
            piece,
            (4, [0x07, 0, 7, .. Bytes("{}")]),
            (3, []),
            (4, [0x04, 2, .. Bytes("""{"b":2}""")]),
            (4, [0x04, 1, .. Bytes("""{"a":1}""")]));
        Assert.Equal("{}", Text(pushed.Take()));
        Assert.Equal("""{"a":1}""", Text(bought.Take()));
        Assert.Equal("""{"b":2}""", Text(other.Take()));
        client.disconnect();
    }

    /// <summary>
    /// The cases are a code other than 200, a missing "sys", a negative route number and text that
    /// isn't JSON. In each the handshake's callback gets null.
    /// </summary>
    [Theory]
    [InlineData("""{"code":500,"sys":{}}""")]
    [InlineData("""{"code":200}""")]
    [InlineData("""{"code":200,"sys":{"dict":{"a":-1}}}""")]
    [InlineData("hello")]
    public void ARefusedHandshakeEndsTheLine(string answer)
    {
        using var server = new RawServer();
        var greeting = Introduce(Connect(server.Port));
        server.Read();
        server.Write(100, (1, Bytes(answer)));
        Assert.Null(greeting.Take());
        Assert.Equal("DISCONNECTED ", _states.Take());
    }

    [Theory]
    [InlineData(null, "kick")]
    [InlineData("", "kick")]
    [InlineData("""{"reason":null}""", "kick")]
    [InlineData("""{"reason":"maintenance"}""", "maintenance")]
    public void AKickAlwaysHasAReason(string? body, string reason)
    {
        using var server = new RawServer();
        Introduce(Connect(server.Port));
        // A null case is sent as a single zero byte, which isn't JSON, and the empty text as a
        // package without a body.
        server.Write(100, (5, Bytes(body ?? "\0")));
        Assert.Equal("KICKED " + reason, _states.Take());
    }

    /// <summary>The heartbeat timeout uses a clock that the player can't set, and doesn't run while the game is paused.</summary>
    [Fact]
    public void SilenceEndsTheLineAfterFourHeartbeats()
    {
        using var server = new RawServer();
        var client = Connect(server.Port);
        var greeting = Introduce(client);
        server.Read();
        server.Write(100, (1, Bytes(Welcome)));
        greeting.Take();
        Assert.Equal("2 ", server.Read());

        // Moves the clock's date by three days, which must not count as silence.
        Time.Offset = TimeSpan.FromDays(3);
        Time.Advance(3);
        Assert.Equal("3 ", server.Read());
        client.Pause(true);
        // 60 seconds are 20 heartbeats of 3. They are still sent during the pause, although the
        // silence isn't counted.
        Time.Advance(60);
        for (var i = 0; i < 20; i++)
            Assert.Equal("3 ", server.Read());
        client.Pause(false);
        // Four heartbeats, 4 × 3 = 12 seconds, may pass in silence; the next 3 end the line.
        Time.Advance(12);
        Assert.Empty(_states);
        Time.Advance(3);
        Assert.Equal("DISCONNECTED ", _states.Take());
    }

    [Fact]
    public void OnlyAServerWithTheKnownKeyIsTalkedTo()
    {
        using var certificate = ServerCertificate.Open(Folder);
        // The server gets the second certificate opened from the same folder, so the connection
        // succeeds only if that one still matches the public file there.
        using var again = ServerCertificate.Open(Folder);
        using var other = ServerCertificate.Open(Path.Combine(Folder, "other"));
        using var server = new Connector(session => new ScriptedHandler(session), Time, certificate: again);
        var (validator, lines) = (new CertificateValidator(), new Waited<string>());
        Log.Written += Listen;
        // Three attempts: with no key allowed, with the key of another folder, and with the right
        // one.
        Assert.Equal(NetWorkState.ERROR, Outcome());
        validator.Allow([File.ReadAllBytes(Path.Combine(Folder, "other", ServerCertificate.PublicFile))]);
        Assert.Equal(NetWorkState.ERROR, Outcome());
        validator.Allow([File.ReadAllBytes(Path.Combine(Folder, ServerCertificate.PublicFile))]);
        Assert.Equal(NetWorkState.CONNECTED, Outcome());
        // The operator reads once why somebody can't come in.
        Assert.Contains(ServerCertificate.PublicFile, lines.Take());
        // The event is static and would keep the listener beyond this test. Two attempts failed,
        // but only one line may have been logged.
        Log.Written -= Listen;
        Assert.Empty(lines);

        void Listen(Log.Level level, string text)
        {
            if (text.Contains("hung up at", StringComparison.Ordinal))
                lines.Add(text);
        }

        // Uses a new client for each attempt. Being connected isn't enough; the handshake has to
        // be answered as well.
        NetWorkState Outcome()
        {
            var (client, outcome) = (new PomeloClient(Time), new Waited<NetWorkState>());
            client.initClient("127.0.0.1", server.Port, true, validator.ValidateServerCertificate, outcome.Add);
            var state = outcome.Take();
            if (state == NetWorkState.CONNECTED)
                Assert.NotNull(Introduce(client).Take());
            client.disconnect();
            return state;
        }
    }

    /// <summary>A server that accepts the connection but never answers, and a port without a server.</summary>
    [Fact]
    public void AnAttemptEndsWithItsReason()
    {
        using var silent = new RawServer();
        var (client, outcome) = (new PomeloClient(Time), new Waited<NetWorkState>());
        client.initClient("127.0.0.1", silent.Port, true, (_, _, _, _) => true, outcome.Add);
        // Waits for the client's first byte. Otherwise the clock could be advanced before the
        // attempt is under way.
        silent.ReadByte();
        Time.Advance(15);
        Assert.Equal(NetWorkState.TIMEOUT, outcome.Take());
        // With the listener gone, the attempt ends as ERROR without the clock being moved.
        silent.Dispose();
        new PomeloClient(Time).initClient("127.0.0.1", silent.Port, false, null, outcome.Add);
        Assert.Equal(NetWorkState.ERROR, outcome.Take());
    }

    [Fact]
    public void WhoNeverGreetsIsHungUpOn()
    {
        using var silent = new RawServer();
        var greeting = Introduce(Connect(silent.Port));
        // The handshake has to be out before the clock moves. The line then holds for 14 seconds
        // and ends at 15.
        silent.Read();
        Time.Advance(14);
        Assert.Empty(greeting);
        Time.Advance(1);
        Assert.Null(greeting.Take());
        Assert.Equal("DISCONNECTED ", _states.Take());
    }

    /// <summary>Either side closes the connection at any moment: each request still finishes exactly once.</summary>
    [Fact]
    public void ALineCutAtAnyMomentLeavesNobodyWaiting()
    {
        const int Lines = 100;
        const int Requests = 20;
        // The fixed seed repeats the places of the cuts; how the threads meet still differs from
        // run to run.
        var random = new RandomSource(7);
        using var server = Serve();
        for (var line = 0; line < Lines; line++)
        {
            var client = Connect(server.Port);
            Introduce(client).Take();
            var (handler, heard, cut) = (_handlers.Take(), new Waited<int>(), random.Range(0, Requests));
            for (var i = 0; i < Requests; i++)
            {
                // The callback runs later, when the loop variable has already moved on, so it
                // needs a copy.
                var number = i;
                // Runs on another thread, so the cut falls among the requests being sent. The
                // client ends the even lines and the server the odd ones.
                if (i == cut)
                    System.Threading.Tasks.Task.Run(line % 2 == 0 ? client.disconnect : () => handler.Session.Kick("enough"));
                try
                {
                    client.request("buy", [], _ => heard.Add(number));
                }
                catch (ObjectDisposedException)
                {
                    // A refused request gets no callback, so it is counted as finished here.
                    heard.Add(number);
                }
            }
            // The first 20 numbers have to be 0 to 19, which rules out a missing or repeated one
            // among them. The check for emptiness after the handler's end finds any surplus.
            Assert.Equal(Enumerable.Range(0, Requests), Enumerable.Range(0, Requests).Select(_ => heard.Take()).Order());
            Assert.True(handler.Ended.Take());
            Assert.Empty(heard);
        }
    }

    private static byte[] Bytes(string text) => Encoding.UTF8.GetBytes(text);

    /// <summary>
    /// Latin-1 turns each byte into one character, just as RawServer.Read does, so binary parts can
    /// be compared as text.
    /// </summary>
    private static string Latin(byte[] bytes) => Encoding.Latin1.GetString(bytes);

    private static string Text(JsonNode? value) => Json.Text(value);

    private static Waited<JsonObject?> Ask(PomeloClient client, string route, JsonObject body)
    {
        var answer = new Waited<JsonObject?>();
        client.request(route, body, answer.Add);
        return answer;
    }

    private static Waited<JsonObject?> Introduce(PomeloClient client)
    {
        var answer = new Waited<JsonObject?>();
        Assert.True(client.connect(new() { ["userId"] = "u" }, answer.Add));
        return answer;
    }

    /// <summary>
    /// Keeps each handler in _handlers, where the test picks up the server's side of its
    /// connection.
    /// </summary>
    private Connector Serve(Dictionary<string, Func<JsonObject, Reply>>? answers = null) => new(
        session =>
        {
            var handler = new ScriptedHandler(session) { Greeting = new() { ["you"] = "me" }, Answers = answers ?? [] };
            _handlers.Add(handler);
            return handler;
        },
        Time);

    private PomeloClient Connect(int port)
    {
        var client = new PomeloClient(Time);
        var outcome = new Waited<NetWorkState>();
        client.initClient("127.0.0.1", port, false, null, outcome.Add);
        Assert.Equal(NetWorkState.CONNECTED, outcome.Take());
        // Subscribed only after the attempt has succeeded, so _states holds nothing about
        // connecting.
        client.NetWorkStateChangedEvent += (state, data) => _states.Add($"{state} {data?["reason"]}");
        return client;
    }

    /// <summary>A server for one connection, for which the test writes each byte.</summary>
    private sealed class RawServer : IDisposable
    {
        /// <summary>
        /// With port 0 the system picks a free one, so tests don't collide.
        /// </summary>
        private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
        private NetworkStream? _stream;

        public RawServer() => _listener.Start();

        public int Port => ((IPEndPoint)_listener.LocalEndpoint).Port;

        /// <summary>
        /// Accepts at the first use and blocks until a client is there. The client can be connected
        /// before that, since the system completes connections for a listening socket. The timeout
        /// turns a package that never comes into a failure after 30 seconds.
        /// </summary>
        private NetworkStream Stream => _stream ??= new(_listener.AcceptSocket(), ownsSocket: true) { ReadTimeout = 30_000 };

        /// <summary>The next package: its type, and its body with a character for each byte.</summary>
        public string Read()
        {
            var head = new byte[PackageProtocol.HEADER_LENGTH];
            Stream.ReadExactly(head);
            var body = new byte[PackageProtocol.BodyLength(head)];
            Stream.ReadExactly(body);
            return $"{head[0]} {Encoding.Latin1.GetString(body)}";
        }

        public void ReadByte() => Stream.ReadByte();

        public void Write(int piece, params (int Type, byte[] Body)[] packages)
        {
            // The packages are joined before they are cut, so a piece can hold the end of one and
            // the start of the next.
            var bytes = packages.SelectMany(p => PackageProtocol.Encode((PackageType)p.Type, p.Body)).ToArray();
            foreach (var part in bytes.Chunk(piece))
                Stream.Write(part);
        }

        public void Dispose()
        {
            // Uses the field, because the property would wait for a connection if none was
            // accepted.
            _stream?.Dispose();
            _listener.Dispose();
        }
    }
}
