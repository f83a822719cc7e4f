using Duskroll.Core;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Starting = System.Threading.Tasks.Task<Duskroll.LocalServer.Http.HttpHost>;

namespace Duskroll.LocalServer;

/// What a run on this machine talks to. The servers start beside the game, which hears of each once it is ready.
public sealed class LocalServers : IDisposable
{
    private readonly Starting _start;

    /// Packed bundles are kept in the folder.
    public LocalServers(Host game, string folder) => _start = System.Threading.Tasks.Task.Run(() =>
    {
        var http = new HttpHost(game.Clock.Source);
        game.Post(() => App.UseTimeServer(http.Address));
        _ = System.Threading.Tasks.Task.Run(() => OfferAssets(game, http, folder));
        return http;
    });

    public void Dispose() => _start.GetAwaiter().GetResult().Dispose();

    private static void OfferAssets(Host game, HttpHost http, string folder)
    {
        try
        {
            var server = new AssetServer(http, folder);
            var catalogue = server.Catalogue;
            game.Post(() => App.UseAssetServer(server.Url, catalogue));
        }
        catch (Exception e)
        {
            // Nobody waits for this task who could tell it otherwise.
            Log.Error("The content can't be packed", e);
        }
    }
}
