/*
 * Runs the local server inside the test and talks to it over HTTP. One test checks that an
 * exception in a handler is logged and answered with 500. The other follows the game's own path,
 * where each step needs the one before: the server offers a catalogue, the manager loads it, and
 * then bundles and a battle's map can be loaded.
 */
using System.Net.Http;
using Duskroll.Battle.Maps;
using Duskroll.Battle.Net;
using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;

namespace Duskroll.Tests.Core.Assets;

public sealed class AssetServerTests : RunTest
{
    [Fact]
    public void AnAnswerThatFailsIsLoggedAndRefused()
    {
        using var http = new HttpHost(TimeProvider.System);
        http.Map("broken", static (_, _) => throw new InvalidOperationException("torn wire"));
        // The handler does not run on the test's thread, so its log line may arrive from another
        // one.
        var logged = new System.Collections.Concurrent.ConcurrentQueue<string>();
        void Note(Log.Level level, string text) => logged.Enqueue(text);
        Log.Written += Note;
        using var client = new HttpClient();
        using var answer = client.Send(new HttpRequestMessage(HttpMethod.Get, http.Address + "broken"));
        // Log.Written is static and would go on calling Note in later tests.
        Log.Written -= Note;
        Assert.Equal(System.Net.HttpStatusCode.InternalServerError, answer.StatusCode);
        Assert.Contains(logged, line => line.Contains("torn wire", StringComparison.Ordinal));
    }

    [Fact]
    public void TheGameFindsEveryTankAndMapOnTheServerOfThisMachine()
    {
        using var http = new HttpHost(TimeProvider.System);
        using var server = new AssetServer(http, Folder);
        Assert.NotEqual(AssetsDataId.Invalid, server.Catalogue);
        Host.Get<AssetStore>().Open(new AssetFolder(Folder));
        AssetManager.RepositoryProvider = () => server.Url + "1.0.0/android/";
        Host.Scenes.Lasting.Add(new AssetManager());

        // The id comes from LoadFromResources and not from server.Catalogue, so the test also
        // shows that the game finds this catalogue by itself.
        var catalogue = AssetManager.LoadAssetsDataTask(AssetsDataId.LoadFromResources());
        FramesUntil(() => catalogue.IsFinished);
        Assert.Null(catalogue.Exception);
        var data = GameData.Current;
        // A name for every id proves that the catalogue lists each tank and map, without
        // downloading them all.
        Assert.All(
            data.Tanks.SelectMany(t => t.AssetsToDownload).Concat(data.Maps.Select(m => m.MapScene)),
            id => Assert.NotNull(AssetManager.GetAssetName(id!)));
        using var bundles = AssetManager.LoadBundlesTask(data.Maps[0].MapScene!, data.Tanks[0].PrefabVisual!);
        FramesUntil(() => bundles.IsFinished);
        Assert.Null(bundles.Exception);

        // A battle's map is loaded the same way, and cached from then on.
        var play = data.Plays.First(play => play.MapSceneData != data.Maps[0]);
        // Not ready yet, because the play was chosen for a map other than Maps[0], whose bundles
        // were loaded above.
        Assert.False(play.Ready);
        BattleMaps.Register(Host, data.Maps);
        var loader = Host.Scenes.Current.Add(new MapLoader(play.MapSceneData));
        FramesUntil(() => loader.IsScenesLoaded);
        Assert.True(play.Ready && AssetManager.AreAssetIdsLoaded(play.SceneToDownload));
        Assert.Contains(Host.Scenes.Open, scene => scene.Name == play.SceneToDownload!.Guid);
    }
}
