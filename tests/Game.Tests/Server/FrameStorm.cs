/*
 * Plays damaged packages to a server session and to a client, and counts the connections that
 * ended as they must. AtServer and AtClient each hand Run a list of sound packages and a delegate
 * that plays one connection to its end. Run makes up the bytes of each connection with Spoil and
 * plays the connections in parallel. The seed is taken from the connection's number alone, so the
 * same input comes again in each run, whichever thread plays it.
 */
using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Engine.Values;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server.Pomelo;

namespace Duskroll.Tests.Server;

/// <summary>A fuzzer for both ends of the account server's protocol. Every connection has to end, and every pending request has to
/// finish.</summary>
internal static class FrameStorm
{
    /// <summary>
    /// Packages per connection, without the handshake that most get in front. The division in Run
    /// drops a remainder.
    /// </summary>
    public const int FramesALine = 5;

    /// <summary>
    /// The handshake has to stay first, because Run puts element 0 in front. In the data bodies, 0,
    /// 1, 3 is a request with id 1 and a route of three bytes; 2, 3 is a notification, which has no
    /// id.
    /// </summary>
    private static readonly byte[][] _toServer =
    [
        PackageProtocol.Encode(PackageType.PKG_HANDSHAKE, """{"sys":{"version":"0.3.0"},"user":{"userId":"me"}}"""u8),
        PackageProtocol.Encode(PackageType.PKG_HEARTBEAT),
        PackageProtocol.Encode(PackageType.PKG_DATA, [0, 1, 3, .. "buy{\"list\":[1,2.5,null,{\"a\":\"b\"}]}"u8]),
        PackageProtocol.Encode(PackageType.PKG_DATA, [2, 3, .. "buy{}"u8]),
    ];

    /// <summary>
    /// The handshake comes first here too, and its dict and protos are what the later packages rely
    /// on: 7, 0, 1 is a push whose route is number 1, "push", and the bytes after "told" are field
    /// 1 with two values, 1 and 200 (written as 200, 1).
    /// </summary>
    private static readonly byte[][] _toClient =
    [
        PackageProtocol.Encode(PackageType.PKG_HANDSHAKE, """
            {"code":200,"sys":{"heartbeat":3,"dict":{"push":1},"protos":{"client":{},"server":{"told":{"n":{"option":"repeated","type":"uInt32","tag":1}}}}}}
            """u8),
        PackageProtocol.Encode(PackageType.PKG_HEARTBEAT),
        PackageProtocol.Encode(PackageType.PKG_DATA, [4, 1, .. "{\"code\":200}"u8]),
        PackageProtocol.Encode(PackageType.PKG_DATA, [7, 0, 1, .. "{\"x\":[[1]]}"u8]),
        PackageProtocol.Encode(PackageType.PKG_DATA, [6, 4, .. "told"u8, 8, 2, 1, 200, 1]),
        PackageProtocol.Encode(PackageType.PKG_KICK, "{\"reason\":\"x\"}"u8),
    ];

    /// <summary>Returns the number of connections that ended properly; each received <see cref="FramesALine"/> frames.</summary>
    public static int AtServer(int frames) => Run(frames, _toServer, async bytes =>
    {
        ScriptedHandler? handler = null;
        using var session = new Session(
            new Recording(bytes), IPAddress.Loopback, s => handler = new(s), TimeProvider.System, new(1 << 20), new(TimeProvider.System));
        await session.Running;
        // The end has to be reported exactly once; a second report counts as a failure just as a
        // missing one does.
        return handler!.Ended.Count == 1;
    });

    public static int AtClient(int frames) => Run(frames, _toClient, async bytes =>
    {
        var (client, heard, ended) = (new PomeloClient(TimeProvider.System), 0, new TaskCompletionSource());
        // Subscribed before the stream is handed over, so that an early end isn't missed. A second
        // event does no harm to TrySetResult.
        client.NetWorkStateChangedEvent += (_, _) => ended.TrySetResult();
        client.Use(new Recording(bytes));
        client.on("push", _ => { });
        // Asked before the handshake, so it is pending when the input starts. Together with the
        // callback of connect, exactly two calls are expected.
        client.request("early", [], _ => Interlocked.Increment(ref heard));
        client.connect([], _ => Interlocked.Increment(ref heard));
        await ended.Task;
        return heard == 2;
    });

    private static int Run(int frames, byte[][] sound, Func<byte[], ValueTask<bool>> line)
    {
        var good = 0;
        var lines = Parallel.ForAsync(0, frames / FramesALine, async (number, _) =>
        {
            var random = new RandomSource((ulong)number + 1);
            // Most connections get past the handshake.
            var bytes = new List<byte>(random.Range(0, 10) == 0 ? [] : sound[0]);
            for (var i = 0; i < FramesALine; i++)
                bytes.AddRange(Spoil(sound[random.Range(0, sound.Length)], random));
            if (await line([.. bytes]))
                Interlocked.Increment(ref good);
        });
        // A connection that never ends is missing in the sum.
        lines.Wait(TimeSpan.FromMinutes(10));
        // The result of Wait is dropped, so after the ten minutes the count so far is returned. An
        // exception from a connection comes out of Wait instead.
        return good;
    }

    private static byte[] Spoil(byte[] frame, RandomSource random)
    {
        // A copy, since the sound packages are shared by connections that run at the same time.
        byte[] spoiled = [.. frame];
        switch (random.Range(0, 5))
        {
            case 0:
                spoiled = new byte[random.Range(0, 40)];
                for (var i = 0; i < spoiled.Length; i++)
                    spoiled[i] = (byte)random.Next();
                break;
            case 1:
                // The upper bound is exclusive, so at least the last byte is lost.
                spoiled = spoiled[..random.Range(0, spoiled.Length)];
                break;
            case 2:
                // Hits either the type or the announced length.
                spoiled[random.Range(0, PackageProtocol.HEADER_LENGTH)] = (byte)random.Next();
                break;
            // Two of the five numbers lead here. With no round, or with an empty body like the
            // heartbeat's, the package stays sound.
            default:
                // Corrupts only some bytes of the body.
                for (var left = random.Range(0, 4); left > 0 && spoiled.Length > PackageProtocol.HEADER_LENGTH; left--)
                    spoiled[random.Range(PackageProtocol.HEADER_LENGTH, spoiled.Length)] = (byte)random.Next();
                break;
        }
        return spoiled;
    }

    /// <summary>A stream with the whole input recorded, which ignores all output.</summary>
    private sealed class Recording(byte[] bytes) : MemoryStream(bytes, writable: false)
    {
        /// <summary>
        /// The base stream is opened as read-only and would answer false, and its write methods
        /// would throw.
        /// </summary>
        public override bool CanWrite => true;

        public override void Write(byte[] buffer, int offset, int count)
        {
        }

        public override ValueTask WriteAsync(ReadOnlyMemory<byte> buffer, CancellationToken cancellationToken = default) => default;
    }
}
