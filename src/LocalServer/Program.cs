using System.Globalization;
using System.Threading;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;

namespace Duskroll.LocalServer;

/// The servers on their own: Duskroll.LocalServer [port] [folder of the bundles]
internal static class Program
{
    private const int UsualPort = 8070;

    private static void Main(string[] arguments)
    {
        var port = arguments is [var number, ..] ? int.Parse(number, CultureInfo.InvariantCulture) : UsualPort;
        var folder = arguments is [_, var named] ? named : Path.Combine(AppContext.BaseDirectory, "bundles");
        using var http = new HttpHost(TimeProvider.System, port);
        var assets = new AssetServer(http, folder);
        Log.Info($"{assets.Catalogue} is served at {assets.Url}");
        using var end = new ManualResetEventSlim();
        Console.CancelKeyPress += (_, press) =>
        {
            press.Cancel = true;
            end.Set();
        };
        end.Wait();
    }
}
