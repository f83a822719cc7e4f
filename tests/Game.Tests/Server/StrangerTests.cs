using System.Net;
using System.Net.Http;
using Duskroll.Core.Assets;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Server;

/// <summary>Requests from other programs on the same network or machine.</summary>
public sealed class StrangerTests : RunTest
{
    /// <summary>Private ids and the server's key grant access, so the file server must never hand out the files that hold them.</summary>
    [Fact]
    public void OnlyContentIsHandedOut()
    {
        using var servers = new LocalServers(Host, Folder);
        FramesUntil(() => App.HasEnv && AssetManager.AssetsDataIds.Any());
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
            Assert.All(
                (string[])[name, $"..%2F{name}", $"android/..%2F{name}", $"pages/..%2F{name}", $"android/{path}"],
                file => Assert.Equal(HttpStatusCode.NotFound, Ask(file)));
            if (!OperatingSystem.IsWindows() && name != ServerCertificate.PublicFile)
                Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(path));
        }
        Assert.Equal(HttpStatusCode.NotFound, Ask("build.json"));
        Assert.Equal(HttpStatusCode.OK, Ask($"1.0.0/android/{AssetManager.AssetsDataIds.First().AssetBundleFileName}"));
    }
}
