/*
 * Plays matches between a server and a client, each in its own host, over a MemoryNetwork, and
 * checks spawning, state updates, remote calls, messages and disconnection. One Time drives both
 * hosts, and Step advances it, then runs the server's frame and the client's. Join takes a client
 * through connecting and getting ready. The nested Manager and Tank report their callbacks as
 * notes, and tests compare what Taken returns with the expected order, or call it just to drop
 * earlier notes.
 */
using System.Numerics;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Engine.Tests.Multiplayer;

public sealed class MatchTests : HostTest
{
    /// <summary>
    /// The id of messages that carry one piece of a larger message; Shout is the tests' own message
    /// id.
    /// </summary>
    private const ushort Piece = 3;
    private const ushort Shout = 1470;

    /// <summary>
    /// Make puts this template id on the server's tanks, and the client registers its spawn handler
    /// under it. The two must match for a tank to appear.
    /// </summary>
    private static readonly Guid _tank = Guid.Parse("00112233-4455-6677-8899-aabbccddeeff");

    private readonly MemoryNetwork _network = new();
    private readonly Host _serverHost;
    private readonly Manager _server;

    public MatchTests()
    {
        _serverHost = new Host(Time);
        _server = Add(_serverHost, "server");
        _server.StartServer();
    }

    public override void Dispose()
    {
        _serverHost.Dispose();
        base.Dispose();
    }

    [Fact]
    public void AnObjectIsWholeBeforeItsFirstStepAndGoesThroughItsHandler()
    {
        var client = Join();
        client.LocalClient!.AddPlayer();
        Step();
        // One Step is enough: the server's frame handles the request and the client's frame, right
        // after, reads the answer. The initial state comes before any start callback, so those can
        // rely on Energy.
        Assert.Equal(["server adds player 0", "server started", "created", "read initial 100", "client", "owner", "start"], Taken());
        var (theirs, mine) = (TankOf(_serverHost), TankOf(Host));
        Assert.Equal((true, false, false), (theirs.IsServer, theirs.IsClient, theirs.IsOwner));
        Assert.Equal((false, true, true), (mine.IsServer, mine.IsClient, mine.IsOwner));
        Assert.Equal(new Vector3(1, 2, 3), mine.Object.Position);

        theirs.Object.Destroy();
        Step();
        Step();
        // The component hears that it leaves before the handler destroys its object.
        Assert.Equal(["left", "unspawned"], Taken());
        Assert.Empty(_server.Server!.Objects);

        client.LocalClient!.AddPlayer();
        Step();
        Step();
        Taken();
        // Stopping the client must send its objects through the same handler. The server then
        // removes its own tank, as Keeps is false.
        client.StopClient();
        Step();
        Assert.Equal(["left", "unspawned"], Taken());
        Step();
        Assert.Null(_serverHost.Scenes.Find<Tank>());
    }

    [Fact]
    public void ChangesAreSentAtTheirIntervalAndTheNewestWins()
    {
        var client = Join();
        client.LocalClient!.AddPlayer();
        Step();
        Step();
        Taken();
        var (theirs, mine) = (TankOf(_serverHost), TankOf(Host));
        // Thirty changes in 0.3 seconds must arrive as 3 or 4 reads, so changes between two
        // sendings are merged and the latest value goes out.
        for (var i = 1; i <= 30; i++)
        {
            theirs.Energy = 100 - i;
            theirs.MarkDirty();
            Step(0.01);
        }
        Step();
        Assert.InRange(Taken().Count(n => n.StartsWith("read", StringComparison.Ordinal)), 3, 4);
        Step(0.2);
        Assert.Equal(theirs.Energy, mine.Energy);

        // The server runs two frames with no client frame between them, so both updates wait in
        // the client's queue, 40 ahead of 50. The client must then drop 50 as older, though it is
        // read last. The 0.2 seconds let each change go out on its own.
        _network.Reverses = true;
        foreach (var energy in new[] { 50, 40 })
        {
            theirs.Energy = energy;
            theirs.MarkDirty();
            Time.Advance(0.2);
            _serverHost.Step();
        }
        Step();
        Assert.Equal(40, mine.Energy);
        _network.Loses = () => true;
        theirs.MarkDirty();
        Step(0.2);
        Assert.Equal(40, mine.Energy);
    }

    /// <summary>A lost datagram holds up those behind it, but only on its own channel.</summary>
    [Fact]
    public void NoCallOvertakesItsObject()
    {
        var (client, line) = (Add(Host, "client"), new PoorLine(_network.Open(), Time) { Delay = TimeSpan.Zero });
        // Set before joining, because StartClient is what opens the transport. The line stays
        // perfect until then, as Join waits just a few frames.
        client.Transport = () => line;
        Join(client);
        (line.Delay, line.Loss) = (TimeSpan.FromMilliseconds(75), 0.3f);
        // Each call follows its spawn at once, while the delay of 75 ms outlasts a 50 ms frame, so
        // datagrams of several frames are under way together. A call that came before its tank
        // would find no target and leave fewer than 20 notes.
        for (var i = 0; i < 20; i++)
        {
            _server.Spawn().Explode();
            Step();
        }
        // A long last step lets datagrams that were held back arrive.
        Step(1);
        Assert.Equal(20, Taken().Count(static note => note == "exploded 7"));
    }

    [Fact]
    public void MessagesReachTheirHandlerWhole()
    {
        var client = Join();
        client.LocalClient!.Handle(Shout, m => Note($"{m.Read<Text>().Value.Length}"));
        _server.Server!.Handle(Shout, m => Note($"server got {m.Read<Text>().Value}"));
        var connection = client.LocalClient!.Connection!;
        connection.Send(Shout, new Text { Value = "hello" });
        // Without a payload, reading the Text fails. That costs one log line, and the message
        // after it still arrives.
        connection.Send(Shout);
        connection.Send(Shout, new Text { Value = "again" });
        _network.Sizes.Clear();
        _server.Server.SendToAll(Shout, new Text { Value = new string('x', 3000) }, Channels.Unreliable);
        // The text takes 3000 + 2 length bytes, plus 4 for the message header: 3006. Each datagram
        // spends 8 of its 1024 bytes on headers and holds 1016, so 3006 - 2 * 1016 = 974 remain,
        // and 974 + 8 = 982.
        Assert.Equal([1024, 1024, 982], _network.Sizes);
        Step();
        Assert.Equal(["server got hello", "server got again", "3000"], Taken());
        Assert.Contains("Message 1470 of connection 1 is malformed", _server.Lines.Single());
    }

    /// <summary>Anybody can forge a player's address, but only the player's own reliable messages are in order.</summary>
    [Theory]
    [InlineData(Channels.Reliable, false, 30)]
    [InlineData(Channels.Unreliable, true, 30)]
    [InlineData(Channels.Reliable, false, 400, "hi")]
    [InlineData(Channels.Unreliable, true, 400, "hi")]
    public void BadBehaviourDisconnectsOnlyWhoIsSurelyTheSender(int channel, bool isConnected, int count, string? text = null)
    {
        var client = Join();
        _server.Server!.Handle(Shout, static message => message.Read<Text>());
        // No Step runs in between, so the server meets the whole burst in one frame. Without text,
        // each of 30 messages is malformed; with text, 400 valid ones are simply too many. Either
        // ends the connection on the reliable channel alone.
        for (var i = 0; i < count; i++)
        {
            if (text == null)
                client.LocalClient!.Connection!.Send(Shout, channel);
            else
                client.LocalClient!.Connection!.Send(Shout, new Text { Value = text }, channel);
        }
        Step();
        Step();
        Assert.Equal(isConnected ? 1 : 0, _server.Server!.Connections.Count);
    }

    /// <summary>Nested fragments could expand a datagram a thousandfold.</summary>
    [Fact]
    public void PiecesInPiecesAreRefusedAndThoseOfAReliableChannelToo()
    {
        var client = Join();
        _server.Server!.Handle(Shout, m => Note(m.Read<Text>().Value));
        var connection = client.LocalClient!.Connection!;
        // A complete message: the payload is the string's length, 2, low byte first, and its
        // bytes; Frame puts the payload's length, 4, and the id before it.
        byte[] hello = [.. Frame(Shout, [2, 0, .. "hi"u8])];
        // The first, a plain piece on the unreliable channel, is accepted. The second goes out on
        // the default channel, and the third holds another piece; both must vanish. Their numbers
        // differ, so none passes for a repeat.
        connection.Send(Piece, new Raw(Single(1, hello)), Channels.Unreliable);
        connection.Send(Piece, new Raw(Single(2, hello)));
        connection.Send(Piece, new Raw(Single(3, [.. Frame(Piece, Single(4, hello))])), Channels.Unreliable);
        Step();
        Assert.Equal(["hi"], Taken());

        static byte[] Single(byte number, byte[] content) => [number, 0, 0, 1, .. content];
        // The length is cut to one byte, so payloads must stay below 256 bytes.
        static byte[] Frame(ushort id, byte[] payload) => [(byte)payload.Length, 0, (byte)id, (byte)(id >> 8), .. payload];
    }

    [Fact]
    public void ALatecomerSeesWhatIsThereAndARejoinerGetsHisObjectBack()
    {
        var first = Join();
        first.LocalClient!.AddPlayer();
        Step();
        Step();
        var tank = TankOf(_serverHost);
        tank.Energy = 30;
        // Must be set before the disconnect, or the base class would remove the tank along with
        // its player.
        _server.Keeps = true;
        first.LocalClient!.Connection!.Disconnect();
        Step();
        Step();
        Assert.Null(Host.Scenes.Find<Tank>());
        Assert.False(first.IsActive);
        Taken();

        var again = Join(first);
        // Energy was changed without MarkDirty, so 30 reaches the client with the state that a
        // spawn carries. The tank has no owner until the player is added again.
        Assert.Equal((30, false), (TankOf(Host).Energy, TankOf(Host).IsOwner));
        // The extra data selects the overload that hands over the existing tank instead of making
        // one.
        again.LocalClient!.AddPlayer(0, new Text { Value = "token" });
        Step();
        Step();
        Assert.Contains("server adds player 0 with token", Taken());
        Assert.True(TankOf(Host).IsOwner);
        tank.Explode();
        Step();
        Assert.Equal(["exploded 7"], Taken());
    }

    [Fact]
    public void WithoutAServerTheRoleReportsAnErrorAndOfflineNothingHasARole()
    {
        var client = Add(Host, "client");
        // No end listens on port 99, so MemoryNetwork reports failure 7 at the next poll.
        client.Port = 99;
        client.StartClient();
        Step();
        Assert.Equal(["client error 7"], Taken());
        var tank = Host.Scenes.Current.Add(new Tank(Note));
        tank.MarkDirty();
        Step();
        Assert.Equal((false, false, false), (tank.IsServer, tank.IsClient, tank.IsOwner));
    }

    /// <summary>
    /// Clear in its result only while the host has a single tank.
    /// </summary>
    private static Tank TankOf(Host host) => host.Scenes.Find<Tank>()!;

    private Manager Add(Host host, string name)
    {
        // Two hosts live in one test, so the manager is made with its own host entered; the scope
        // ends with the method.
        using var _ = host.Enter();
        var manager = host.Scenes.Lasting.Add(new Manager(Note, name) { Transport = _network.Open, Port = 1 });
        host.Logged += (_, line) => manager.Lines.Add(line);
        return manager;
    }

    private Manager Join(Manager? manager = null)
    {
        manager ??= Add(Host, "client");
        manager.StartClient();
        // Lets both sides learn of the connection before Ready is sent over it. The later steps
        // bring the objects already in the match.
        Step();
        manager.LocalClient!.Ready();
        Step();
        Step();
        return manager;
    }

    /// <summary>Runs a frame of the server, then one of the client.</summary>
    private void Step(double seconds = 0.05)
    {
        // With the server first, a client's request is answered within one Step, while its reply
        // to the server waits for the next.
        Time.Advance(seconds);
        _serverHost.Step();
        Host.Step();
    }

    /// <summary>
    /// Writes its bytes as they are, so that a test can send payloads the engine itself would not
    /// build.
    /// </summary>
    private sealed class Raw(byte[] bytes) : INetworkRecord
    {
        public void Serialize(NetworkWriter writer) => writer.Write(bytes);

        public void Deserialize(NetworkReader reader) => throw new NotSupportedException();
    }

    private sealed class Text : INetworkRecord
    {
        public string Value { get; set; } = "";

        public void Serialize(NetworkWriter writer) => writer.Write(Value);

        public void Deserialize(NetworkReader reader) => Value = reader.ReadString();
    }

    /// <summary>
    /// Plays server or client, depending on which start method a test calls, and collects the lines
    /// that its host logs.
    /// </summary>
    private sealed class Manager(Action<string> note, string name) : NetworkManager
    {
        public List<string> Lines { get; } = [];

        /// <summary>Whether a tank stays in the match when its player disconnects.</summary>
        public bool Keeps { get; set; }

        public Tank Spawn()
        {
            var tank = Make();
            Server!.Spawn(tank.Network);
            return tank;
        }

        protected internal override void OnClientStarted() => LocalClient!.RegisterSpawn(
            _tank,
            (_, _) => new Tank(note).Object,
            item =>
            {
                note("unspawned");
                item.Destroy();
            });

        protected internal override void OnClientError(NetworkConnection connection, int errorCode) => note($"{name} error {errorCode}");

        protected internal override void OnServerDisconnected(NetworkConnection connection)
        {
            // Skipping the base call is what leaves the player's objects in the match.
            if (!Keeps)
                base.OnServerDisconnected(connection);
        }

        protected internal override void OnServerAddPlayer(NetworkConnection connection, short player)
        {
            note($"server adds player {player}");
            Server!.AddPlayer(connection, Make().Network);
            note("server started");
        }

        protected internal override void OnServerAddPlayer(NetworkConnection connection, short player, NetworkReader extra)
        {
            note($"server adds player {player} with {extra.Read<Text>().Value}");
            // Needs a tank in the scene, as one is left there when Keeps is true.
            Server!.AddPlayer(connection, Host.Scenes.Find<Tank>()!.Network);
        }

        private Tank Make()
        {
            // The server's tanks report to nobody, so notes from a tank come from the client's
            // copy. The template id has to be set before spawning, since the client picks its
            // handler by it.
            var tank = Host.Scenes.Current.Add(new Tank(_ => { }) { Energy = 100 });
            tank.Object.Position = new(1, 2, 3);
            tank.Network.TemplateId = _tank;
            return tank;
        }
    }

    private sealed class Tank(Action<string> note) : NetworkComponent
    {
        public int Energy { get; set; }

        /// <summary>
        /// State goes out unreliably, so updates can be lost or overtaken, which the tests on
        /// sending rely on.
        /// </summary>
        public override int Channel => Channels.Unreliable;

        public void Explode()
        {
            // The argument 7 returns in the note "exploded 7", which shows that it crossed the
            // network intact.
            var arguments = new NetworkWriter();
            arguments.Write(7);
            SendRemoteCall(0x9BC2062C, arguments);
        }

        public override bool WriteState(NetworkWriter writer, bool initial)
        {
            // ReadState must read the same fields in the same order. Initial and later states have
            // one layout.
            writer.Write(Energy);
            return true;
        }

        public override void ReadState(NetworkReader reader, bool initial)
        {
            Energy = reader.ReadInt32();
            note($"read {(initial ? "initial " : "")}{Energy}");
        }

        protected internal override bool OnRemoteCall(uint call, NetworkReader arguments)
        {
            note($"exploded {arguments.ReadInt32()}");
            // The result tells whether the call's id was the expected one.
            return call == 0x9BC2062C;
        }

        protected override void OnCreated() => note("created");

        protected internal override void OnClientStart() => note("client");

        protected internal override void OnOwnerStart() => note("owner");

        protected override void OnStart() => note("start");

        protected internal override void OnNetworkDestroyed() => note("left");
    }
}
