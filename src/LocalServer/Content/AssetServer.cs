using System.Threading;
using Duskroll.Core;
using Duskroll.Core.Assets;
using Duskroll.LocalServer.Http;
using Packing = System.Threading.Tasks.Task<
    (Duskroll.Core.Assets.AssetsDataId Catalogue, System.Collections.Generic.IReadOnlySet<string> Files)>;

namespace Duskroll.LocalServer.Content;

/// <summary>Stands in for the host that the game downloads its bundles from: packs what has changed in the content, and serves it,
/// with the notice of the servers' keepers and the game's pages.</summary>
public sealed class AssetServer : IDisposable
{
    /// <summary>How the folder of the bundles is called where the servers keep more than them.</summary>
    public const string FolderName = "content";

    private const string Platform = "android/";
    private const string Notice = "Maintenance.json";

    private readonly CancellationTokenSource _end = new();
    private readonly Packing _build;

    /// <summary>The packing begins at once, on another thread; whoever asks for a bundle before its end waits. Nothing in the folder is
    /// handed out but what the catalogue names.</summary>
    public AssetServer(HttpHost http, string folder)
    {
        Url = http.Address + "assets/";
        _build = System.Threading.Tasks.Task.Run(() => Pack(folder, _end.Token));
        http.Map("assets", async (context, file) =>
        {
            var (_, files) = await _build;
            // The game asks below its version and its platform.
            var platform = file.IndexOf(Platform, StringComparison.Ordinal);
            var name = platform < 0 ? file : file[(platform + Platform.Length)..];
            await FolderFile.Send(context, folder, files.Contains(name) ? name : "");
        });
        // Whoever works on the servers puts his notice beside what they hand out.
        http.Map($"assets/{Notice}", static (context, _) => FolderFile.Send(context, ContentFolder.Find("server") ?? "", Notice));
        http.MapFolder("assets/pages", ContentFolder.Find("server/pages") ?? "");
    }

    /// <summary>Ends with a slash.</summary>
    public string Url { get; }

    /// <summary>The catalogue of what is served; waits for the end of the packing.</summary>
    public AssetsDataId Catalogue => _build.GetAwaiter().GetResult().Catalogue;

    /// <summary>Afterwards nothing is written into the folder any more.</summary>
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
