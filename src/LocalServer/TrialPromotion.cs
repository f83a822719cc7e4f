using Duskroll.Core;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Http;

namespace Duskroll.LocalServer;

/// <summary>A sample page for rating the game and another game to recommend, to try promotions out. This machine serves both, always at the
/// same addresses.</summary>
public sealed class TrialPromotion : IDisposable
{
    private const int Port = 8075;

    private const string Folder = "trial";

    private static readonly string _address = $"http://127.0.0.1:{Port}/{Folder}/";

    private readonly HttpHost? _http;

    public TrialPromotion(AccountServer server)
    {
        server.Promotion = new()
        {
            googlePlayUrl = _address + "store.html",
            games = new()
            {
                ["default"] = new() { name = "Lantern Bay", icon = _address + "lantern-bay.svg", url = _address + "lantern-bay.html" },
            },
        };
        try
        {
            _http = new HttpHost(TimeProvider.System, Port);
            _http.MapFolder(Folder, ContentFolder.Find("server/trial") ?? "");
        }
        catch (IOException e)
        {
            // The port is in use: another game on this machine already serves the pages.
            Log.Info(e.Message);
        }
    }

    public void Dispose() => _http?.Dispose();
}
