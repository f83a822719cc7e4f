/*
 * Checks what programs other than the game can get from the local servers: how many connections
 * they may hold, how fast they may open them, and which files they can fetch. The first and last
 * tests talk to running servers over real sockets; the second asks a ConnectionLimiter directly
 * and moves the clock by hand.
 */
using System.Net;
using System.Net.Http;
using System.Net.Sockets;
using Duskroll.Core.Assets;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Http;
using Duskroll.Server;
using Duskroll.Server.Pomelo;
using Duskroll.Tests.Core;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Server;

/// <summary>Requests from other programs on the same network or machine.</summary>
public sealed class StrangerTests : RunTest
{
    /// <summary>Each open connection takes memory. When others have ended, new ones are admitted again.</summary>
    [Fact]
    public void NobodyOpensAnyNumberOfConnections() => Complete(async () =>
    {
        using var accounts = new Connector(static session => new ScriptedHandler(session), Time);
        using var pages = new HttpHost(Time);
        // The greeting must be one that the server answers, since a reply is how Fill recognises
        // an admitted connection.
        await Fill(accounts.Port, PackageProtocol.Encode(PackageType.PKG_HANDSHAKE, "{}"u8.ToArray()));
        await Fill(new Uri(pages.Address).Port, "GET / HTTP/1.1\r\nHost: localhost\r\n\r\n"u8.ToArray());

        static async Answer Fill(int port, byte[] greeting)
        {
            var lines = new List<TcpClient>();
            // Each call adds its line before the outcome is known. A refusal before MaxEach lines
            // are open therefore ends the loop with too small a count.
            while (lines.Count <= ConnectionLimiter.MaxEach && await IsAnswered())
            {
            }
            Assert.Equal(ConnectionLimiter.MaxEach + 1, lines.Count);
            lines.ForEach(static line => line.Dispose());
            // The servers notice the closed lines only after a while, so admission is tried up to
            // 1000 times.
            for (var left = 1000; !await IsAnswered(); left--)
                Assert.True(left > 0, "Nobody is admitted any more");
            lines.ForEach(static line => line.Dispose());

            async System.Threading.Tasks.Task<bool> IsAnswered()
            {
                lines.Add(new TcpClient("127.0.0.1", port));
                try
                {
                    await lines[^1].GetStream().WriteAsync(greeting);
                    // Reading 0 bytes means that the server closed the line. A reset surfaces as
                    // an IOException and counts as refused too.
                    return await lines[^1].GetStream().ReadAsync(new byte[1]) > 0;
                }
                catch (IOException)
                {
                    return false;
                }
            }
        }
    });

    /// <summary>A TLS handshake takes milliseconds, of which others have fewer then.</summary>
    [Fact]
    public void NobodyOpensOneConnectionAfterTheOther()
    {
        var limiter = new ConnectionLimiter(Time);
        // Each address has its own allowance of 300, while the local machine gets all 1000 calls
        // through. Advancing the clock by 5 gives back 100.
        Assert.Equal((300, 300, 1000), (Call("203.0.113.7"), Call("203.0.113.8"), Call("127.0.0.1")));
        Time.Advance(5);
        Assert.Equal(100, Call("203.0.113.7"));

        int Call(string from) => Enumerable.Range(0, 1000).Count(_ =>
        {
            // Left at once, so the number of simultaneous connections never matters here, only
            // their rate.
            var isIn = limiter.TryEnter(IPAddress.Parse(from));
            if (isIn)
                limiter.Leave(IPAddress.Parse(from));
            return isIn;
        });
    }

    /// <summary>Private ids and the server's key grant access, so the file server must never hand out the files that hold them.</summary>
    [Fact]
    public void OnlyContentIsHandedOut()
    {
        using var servers = new LocalServers(Host, Folder);
        FramesUntil(() => App.HasEnv && AssetManager.AssetsDataIds.Any());
        // Opened before the folder is listed, so that the certificate's files are among those
        // asked for.
        using (ServerCertificate.Open(Folder))
        {
        }
        using var client = new HttpClient();
        HttpStatusCode Ask(string file)
        {
            using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, App.Env.OriginalAssetsUrl + file));
            return answer.StatusCode;
        }
        foreach (var path in Directory.GetFiles(Folder))
        {
            var name = Path.GetFileName(path);
            // The slash is written as %2F because the client would resolve a plain "../" itself
            // and never send it.
            Assert.All(
                (string[])[name, $"..%2F{name}", $"android/..%2F{name}", $"pages/..%2F{name}", $"android/{path}"],
                file => Assert.Equal(HttpStatusCode.NotFound, Ask(file)));
            // Only the owner may read or write these files, except for the public one. Windows has
            // no such modes.
            if (!OperatingSystem.IsWindows() && name != ServerCertificate.PublicFile)
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(path));
        }
        Assert.Equal(HttpStatusCode.NotFound, Ask("build.json"));
        // Shows that the address is right and content is served, so the refusals above mean
        // something.
        Assert.Equal(HttpStatusCode.OK, Ask($"1.0.0/android/{AssetManager.AssetsDataIds.First().AssetBundleFileName}"));
    }
}
