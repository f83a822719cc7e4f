/*
 * Packs a small content folder into bundles and checks what AssetManager loads, downloads, caches
 * and refuses. Write lays down the sources, Build packs them into Output and returns the
 * catalogue's id, and Start names the repository, adds a manager and loads that catalogue; only
 * then can bundles be asked for. The repository is either the Output folder itself or the address
 * of the local HTTP server. Loading goes through static calls, and the tests step frames until the
 * returned task is finished.
 */
using System.Collections.Concurrent;
using Duskroll.Core.Assets;
using Duskroll.Core.Assets.Unused;
using Duskroll.Engine.Assets;
using Duskroll.Engine.Models;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Microsoft.AspNetCore.Http;
using Answer = System.Threading.Tasks.Task;

namespace Duskroll.Tests.Core.Assets;

public sealed class AssetManagerTests : RunTest
{
    private static readonly ObjectTemplateId _gnat = new("TankVisuals/Gnat", 0);
    private static readonly ObjectTemplateId _ram = new("TankVisuals/Ram", 0);
    private static readonly SceneAssetId _quarry = new("Maps/Quarry", 0);

    private readonly HttpHost _server;

    public AssetManagerTests()
    {
        Host.Get<Preferences>().Set(Device.ReachabilityKey, nameof(Reachability.LocalNetwork));
        // The cache is given the test's Time, so a test that advances Time moves the cache's clock
        // too.
        Host.Put(new BundleCache(Path.Combine(Folder, "cache"), Time));
        // The design is read when the object is made, not when the template is registered. Its
        // Paint ends up in Tag, which lets a test see which version of the bundle it got.
        Host.Get<Templates>().Register(
            new Template("TankVisuals/Gnat", () => new SceneObject { Tag = Host.Get<AssetStore>().Load<TankDesign>("gnat").Paint }));
        Host.Get<Templates>().Register(new Template("TankVisuals/Ram", () => new SceneObject()));
        Host.Scenes.Register("Maps/Quarry", scene => scene.Add(new SceneObject("Stone")));
        Write("data/models/gnat.json", """{ "Paint": "#123456" }""");
        Write("data/models/ram.json", "{}");
        Write("maps/quarry.json", "{}");
        _server = new HttpHost(Time);
        // Serves Output under "assets", the address that tests pass to Start. A test can map a
        // longer path, such as "assets/tanks", to answer those requests itself.
        _server.MapFolder("assets", Output);
    }

    private string Output => Path.Combine(Folder, "bundles");

    public override void Dispose()
    {
        _server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void ABundleThatIsCutOffOrDamagedIsFetchedAgainUntilItIsWhole()
    {
        // Each request for a tank bundle takes one fault from the queue: the first answer is cut
        // off, the second damaged, and the third comes whole from the folder.
        var faults = new Queue<Func<HttpContext, byte[], Answer>>([CutOff, Damage]);
        _server.Map("assets/tanks", async (context, file) =>
        {
            if (faults.TryDequeue(out var fault))
                await fault(context, await File.ReadAllBytesAsync(Path.Combine(Output, "tanks", file)));
            else
                await FolderFile.Send(context, Output, $"tanks/{file}");
        });
        Start(Build(), _server.Address + "assets");

        using var cutOff = AssetManager.LoadBundlesTask(_gnat);
        FramesUntil(() => cutOff.IsFinished);
        Assert.IsType<WebRequestException>(cutOff.Exception);
        using var damaged = AssetManager.LoadBundlesTask(_gnat);
        FramesUntil(() => damaged.IsFinished);
        Assert.Contains("is damaged or another one", damaged.Exception!.Message);
        // A damaged bundle must neither give out assets nor count as available; otherwise the
        // third load would find it in the cache and download nothing.
        Assert.Null(damaged.LoadAsset(_gnat));
        Assert.False(AssetManager.AreAssetIdsAvailable(_gnat));

        using var whole = AssetManager.LoadBundlesTask(_gnat);
        Assert.True(whole.DownloadSize > 0);
        FramesUntil(() => whole.IsFinished);
        Assert.False(whole.IsFaulted);
        Assert.Equal((1f, whole.DownloadSize), (whole.Progress, whole.DownloadedBytes));
        Assert.Equal("#123456", whole.LoadAsset(_gnat)!.Make().Tag);

        static async Answer CutOff(HttpContext context, byte[] file)
        {
            // Announces the full length but sends half of it, so the client can tell that the rest
            // is missing. The flush sends that half out before the connection is broken.
            context.Response.ContentLength = file.Length;
            await context.Response.Body.WriteAsync(file.AsMemory(0, file.Length / 2));
            await context.Response.Body.FlushAsync();
            context.Abort();
        }

        static async Answer Damage(HttpContext context, byte[] file)
        {
            // Flips one bit and keeps the length. The answer itself ends normally, so only a check
            // of the content can find the damage.
            file[^30] ^= 1;
            await context.Response.Body.WriteAsync(file);
        }
    }

    [Fact]
    public void TheSameBundlesLoadFromAFolderAndOnlyChangedOnesArePackedAgain()
    {
        var first = Build();
        // Here the repository is a folder path and not an address, so the server takes no part.
        Start(first, Output);
        using (var task = AssetManager.LoadBundlesTask(_gnat, _quarry))
        {
            FramesUntil(() => task.IsFinished);
            Assert.False(task.IsFaulted);
            using var scene = task.LoadSceneTask(_quarry, SceneMode.Single)!;
            FramesUntil(() => scene.IsFinished);
            Assert.Equal("Stone", Assert.Single(Host.Scenes.Current.Roots).Name);
        }
        Assert.True(AssetManager.AreAssetIdsLoaded(_gnat));
        Host.Scenes.Load("Maps/Quarry");
        // The task was disposed at the end of its block and the scene has changed since, so
        // nothing in the test holds the bundle any more. The manager may need some frames to let
        // it go.
        FramesUntil(() => !AssetManager.AreAssetIdsLoaded(_gnat));

        Write("data/models/gnat.json", """{ "Paint": "#654321" }""");
        // Only gnat's source changed, so only its bundle is packed, yet the catalogue gets a new
        // id. Building once more without a change packs nothing and returns the same id.
        var second = Build("tanks/gnat");
        Assert.NotEqual(first, second);
        Assert.Equal(second, Build([]));
        // Load and not Start, because the manager is already there and only needs the new
        // catalogue.
        Load(second);
        using var again = AssetManager.LoadBundlesTask(_gnat);
        FramesUntil(() => again.IsFinished);
        Assert.Equal("#654321", again.LoadAsset(_gnat)!.Make().Tag);
    }

    [Fact]
    public void DownloadsInTheBackgroundFillTheCacheAndGiveWayToTheForeground()
    {
        Start(Build(), _server.Address + "assets");
        var loaded = new List<string>();
        AssetManager.AssetBundleLoaded += (name, stats) => loaded.Add($"{name} {stats.IsDownload} {stats.IsBackground}");
        AssetManager.AllowBackgroundDownloads = false;
        AssetManager.QueueBackgroundDownload([_gnat, _ram, _quarry]);
        Frames(20);
        Assert.Empty(loaded);
        AssetManager.AllowBackgroundDownloads = true;
        FramesUntil(() => AssetManager.AreAssetIdsAvailable(_gnat, _ram, _quarry));
        // Some more frames, so that a bundle downloaded twice would show up in the list.
        Frames(5);
        // Sorted, because the order in which the downloads end is not part of the test.
        Assert.Equal(["maps/quarry True True", "tanks/gnat True True", "tanks/ram True True"], loaded.Order());
        Assert.False(AssetManager.AreAssetIdsLoaded(_gnat));

        using var task = AssetManager.LoadBundlesTask(_gnat);
        // The bundle is in the cache but not loaded, so there is nothing to download and progress
        // is 1 from the start. The load that follows is reported as neither a download nor a
        // background one.
        Assert.Equal((0L, 1f), (task.DownloadSize, task.Progress));
        FramesUntil(() => task.IsFinished);
        Assert.Equal("tanks/gnat False False", loaded[^1]);
    }

    [Fact]
    public void NoMoreThanTwoBundlesAreDownloadedAtOnceAndAFailureInTheBackgroundRests()
    {
        var catalogue = Build();
        var asked = new ConcurrentQueue<string>();
        // Every handler waits for this, so started downloads stay open and the number of names in
        // asked shows how many run at once.
        var release = new System.Threading.Tasks.TaskCompletionSource();
        foreach (var folder in new[] { "tanks", "maps" })
        {
            _server.Map($"assets/{folder}", async (context, file) =>
            {
                // File names begin with the bundle's short name and an underscore, so "gnat_" with
                // hash and crc after it is noted as "gnat".
                asked.Enqueue(file.Split('_')[0]);
                await release.Task;
                if (file.StartsWith("ram", StringComparison.Ordinal))
                    context.Response.StatusCode = 500;
                else
                    await FolderFile.Send(context, Output, $"{folder}/{file}");
            });
        }
        Start(catalogue, _server.Address + "assets");
        AssetManager.QueueBackgroundDownload([_ram]);
        FramesUntil(() => asked.Count == 1);
        // Both gnat ids lie in the same bundle, and the quarry needs tanks/ram, which the
        // background is already fetching. That makes three bundles, of which only gnat and ram may
        // be under way; the quarry has to wait.
        using var wanted = AssetManager.LoadBundlesTask(_gnat, new AssetId("data/models/gnat", 0), _quarry);
        FramesUntil(() => asked.Count == 2);
        Frames(10);
        Assert.Equal(["gnat", "ram"], asked.Order());
        release.SetResult();
        FramesUntil(() => wanted.IsFinished);
        // The 500 was the answer for ram. It reaches this task because the quarry's bundle needs
        // ram, even though gnat and the quarry are served.
        Assert.Equal(500, Assert.IsType<WebRequestException>(wanted.Exception).StatusCode);

        asked.Clear();
        AssetManager.QueueBackgroundDownload([]);
        FramesUntil(
            () => Logged.Exists(l => l.StartsWith("Warning: Error downloading background bundle: tanks/ram", StringComparison.Ordinal)));
        // Emptied after the warning, so that a name found later can only come from a new request.
        // Fifty frames bring none; after another 60 seconds of Time ram is asked for again.
        asked.Clear();
        Frames(50);
        Assert.Empty(asked);
        Time.Advance(60);
        FramesUntil(() => asked.Contains("ram"));
    }

    [Fact]
    public void WhatCannotBeLoadedFails()
    {
        // No manager has been added yet. The refusal comes back inside a task and is not thrown at
        // the caller.
        Assert.Equal("Not ready", AssetManager.LoadBundlesTask(_gnat).Exception!.Message);
        Start(Build(), Output);
        Assert.Equal("Invalid Assets Ids", AssetManager.LoadBundlesTask(new AssetId("TankVisuals/Moon", 0)).Exception!.Message);
        // The catalogue still lists ram, so its id is known and the load begins; it fails only
        // when the file is not found.
        File.Delete(Directory.GetFiles(Path.Combine(Output, "tanks"), "ram*").Single());
        using var missing = AssetManager.LoadBundlesTask(_ram);
        FramesUntil(() => missing.IsFinished);
        Assert.IsType<InvalidDataException>(missing.Exception);

        var unknown = AssetManager.LoadAssetsDataTask(new AssetsDataId(new string('0', 32), 1));
        // Just one catalogue can be loading at a time, so this second request is refused at once
        // while the first is still running. The first one fails later and is not added, which
        // leaves only the catalogue from Start.
        Assert.Equal("Another loading still in progress", AssetManager.LoadAssetsDataTask(default).Exception!.Message);
        FramesUntil(() => unknown.IsFinished);
        Assert.IsType<InvalidDataException>(unknown.Exception);
        Assert.Single(AssetManager.AssetsDataIds);
    }

    /// <summary>The process may be killed, or the disk run full, while any of these files is written.</summary>
    [Fact]
    public void WhatWasHalfWrittenIsPackedAgain()
    {
        Start(Build(), Output);
        var ram = Directory.GetFiles(Path.Combine(Output, "tanks"), "ram*").Single();
        var whole = File.ReadAllBytes(ram);
        // Nine bytes are missing at the end though no source has changed. The build must notice
        // that and pack the same bytes again.
        File.WriteAllBytes(ram, whole[..^9]);
        Build("tanks/ram");
        Assert.Equal(whole, File.ReadAllBytes(ram));
        // The build's record breaks off in the middle and build.json.last is deleted, so nothing
        // tells which bundles are up to date and all three are packed. The last Build packs none,
        // which shows that the record is whole again.
        File.WriteAllText(Path.Combine(Output, "build.json"), """{ "tanks/gnat": { "signature": "x", "fi""");
        File.Delete(Path.Combine(Output, "build.json.last"));
        Build("tanks/gnat", "tanks/ram", "maps/quarry");
        Build();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnAssetBringsTheObjectsInsideItWhenTheyAreAskedFor(bool areAsked)
    {
        Host.Get<Templates>().Register(new Template("Garage/Crane", static () =>
        {
            var crane = new SceneObject("Crane");
            crane.AddChild(new SceneObject("Hook"));
            return crane;
        }));
        // The bundle's manifest holds only the name "Garage/Crane", so the store needs a way to
        // find the template behind it.
        Host.Get<AssetStore>().Templates = Host.Get<Templates>().Find;
        using var file = new MemoryStream();
        Bundle.Write(file, new BundleManifest { name = "crane", templates = ["Garage/Crane"] }, []);
        using var bundle = Bundle.Open(file.ToArray())!;
        var load = areAsked ? bundle.LoadAssetWithSubAssetsTask("Garage/Crane") : bundle.LoadAssetTask("Garage/Crane");
        FramesUntil(() => load.IsFinished);
        // Asked for with its sub-assets, the crane brings its child "Hook" as a second template,
        // after itself; otherwise it comes alone.
        Assert.Equal(
            areAsked ? ["Garage/Crane", "Hook"] : ["Garage/Crane"], load.AllAssets.Cast<Template>().Select(static made => made.Name));
    }

    [Fact]
    public void ACatalogueCannotNameFilesOutsideItsFolder()
    {
        Directory.CreateDirectory(Output);
        // The name climbs two folders up. Hash and crc are measured from the packed bytes below,
        // so they match and cannot be the reason for the refusal.
        var evil = new AssetsData("", [new("../../evil", "", 0, 1, false, false, [], [])]);
        var packed = new MemoryStream();
        Bundle.Write(
            packed, new BundleManifest(),
            [new("AssetsData.json", System.Text.Encoding.UTF8.GetBytes(Json.Text(Json.Write(evil, stored: true))))]);
        // Writing leaves the stream at its end, so it is set back before it is measured.
        packed.Position = 0;
        var (hash, crc) = Bundle.Measure(packed);
        var id = new AssetsDataId(hash, crc);
        File.WriteAllBytes(Path.Combine(Output, id.AssetBundleFileName), packed.ToArray());
        AssetManager.RepositoryProvider = () => Output;
        // Done by hand and not through Start, whose Load would assert that the catalogue has no
        // error.
        Host.Scenes.Lasting.Add(new AssetManager());
        var task = AssetManager.LoadAssetsDataTask(id);
        FramesUntil(() => task.IsFinished);
        Assert.Equal("Assets Data Bundle invalid", task.Exception!.Message);
    }

    private void Write(string file, string text)
    {
        var path = Path.Combine(Folder, "content", file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    /// <summary>Packs the content, and checks which bundles were packed anew.</summary>
    private AssetsDataId Build(params string[] packed)
    {
        var build = new ContentBuild(Path.Combine(Folder, "content"), Output);
        var id = build.Run(
        [
            new("tanks/gnat") { Files = ["data/models/gnat.json"], Templates = ["TankVisuals/Gnat"] },
            new("tanks/ram") { Files = ["data/models/ram.json"], Templates = ["TankVisuals/Ram"] },
            new("maps/quarry") { Files = ["maps/quarry.json"], Scenes = ["Maps/Quarry"], Needs = ["tanks/ram"] },
        ]);
        // Checked only once a manager has been added, so the first Build of a test can leave out
        // the names. Later calls must list just the bundles they expect to be packed, in the order
        // of packing.
        if (Host.Scenes.Find<AssetManager>() != null)
            Assert.Equal(packed, build.Packed);
        return id;
    }

    /// <summary>
    /// Each call adds another manager, so a test calls this once and brings later catalogues in
    /// through Load.
    /// </summary>
    private void Start(AssetsDataId catalogue, string repository)
    {
        AssetManager.RepositoryProvider = () => repository;
        Host.Scenes.Lasting.Add(new AssetManager());
        Load(catalogue);
    }

    /// <summary>
    /// Asserts that loading succeeds; a test that expects a failure calls LoadAssetsDataTask
    /// itself.
    /// </summary>
    private void Load(AssetsDataId catalogue)
    {
        var task = AssetManager.LoadAssetsDataTask(catalogue);
        FramesUntil(() => task.IsFinished);
        Assert.Null(task.Exception);
    }
}
