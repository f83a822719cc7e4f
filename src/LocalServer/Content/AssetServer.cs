using System.Threading;
using Duskroll.Core;
using Duskroll.Core.Assets;
using Duskroll.LocalServer.Http;
using Packing = System.Threading.Tasks.Task<
    (Duskroll.Core.Assets.AssetsDataId Catalogue, System.Collections.Generic.IReadOnlySet<string> Files)>;

namespace Duskroll.LocalServer.Content;

/// <summary>Serves asset bundles for download, after packing those that have changed, and with them maintenance notices and web
/// pages.</summary>
public sealed class AssetServer : IDisposable
{
    /// <summary>Default name of the bundles' folder.</summary>
    public const string FolderName = "content";

    private const string Platform = "android/";
    private const string Notice = "Maintenance.json";

    private readonly CancellationTokenSource _end = new();
    private readonly Packing _build;

    /// <summary>Packs in the background; requests for bundles wait until it is done. Only files that the catalogue names are
    /// served.</summary>
    public AssetServer(HttpHost http, string folder)
    {
        Url = http.Address + "assets/";
        _build = System.Threading.Tasks.Task.Run(() => Pack(folder, _end.Token));
        http.Map("assets", async (context, file) =>
        {
            var (_, files) = await _build;
            // The game's requests begin with its version and platform.
            var platform = file.IndexOf(Platform, StringComparison.Ordinal);
            var name = platform < 0 ? file : file[(platform + Platform.Length)..];
            await FolderFile.Send(context, folder, files.Contains(name) ? name : "");
        });
        // Operators put a maintenance notice into the server's content.
        http.Map($"assets/{Notice}", static (context, _) => FolderFile.Send(context, ContentFolder.Find("server") ?? "", Notice));
        http.MapFolder("assets/pages", ContentFolder.Find("server/pages") ?? "");
    }

    /// <summary>Base address, with a trailing slash.</summary>
    public string Url { get; }

    /// <summary>Id of the served catalogue. Blocks until the packing is done.</summary>
    public AssetsDataId Catalogue => _build.GetAwaiter().GetResult().Catalogue;

    /// <summary>Cancels the packing, and returns once nothing more is written.</summary>
    public void Dispose()
    {
        _end.Cancel();
        System.Threading.Tasks.Task.WaitAny(_build);
    }

    private static (AssetsDataId Catalogue, IReadOnlySet<string> Files) Pack(string folder, CancellationToken end)
    {
        var content = ContentFolder.Find("")
            ?? throw new DirectoryNotFoundException("There is no folder content beside the program or above it");
        var build = new ContentBuild(content, folder);
        var id = build.Run(GameContent.Plan(GameContent.Read(), content), end);
        Log.Debug($"{build.Packed.Count} bundles packed; the catalogue is {id}");
        return (id, build.Served);
    }
}
