using Duskroll.Core.Assets;
using Duskroll.Data;
using Duskroll.Engine.Assets;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;

namespace Duskroll.Tests.Core.Assets;

public sealed class AssetServerTests
{
    [Fact]
    public void TheGameFindsEveryTankAndMapOnTheServerOfThisMachine()
    {
        var folder = Directory.CreateTempSubdirectory("duskroll").FullName;
        using var host = new Host();
        using var http = new HttpHost(TimeProvider.System);
        var server = new AssetServer(http, folder);
        Assert.NotEqual(AssetsDataId.Invalid, server.Catalogue);
        host.Get<AssetStore>().Open(new AssetFolder(folder));
        AssetManager.RepositoryProvider = () => server.Url + "1.0.0/android/";
        host.Scenes.Lasting.Add(new AssetManager());

        var catalogue = AssetManager.LoadAssetsDataTask(AssetsDataId.LoadFromResources());
        Until(catalogue);
        Assert.Null(catalogue.Exception);
        var data = GameData.Current;
        Assert.All(data.Tanks.SelectMany(t => t.AssetsToDownload).Concat(data.Maps.Select(m => m.MapScene)), id => Assert.NotNull(AssetManager.GetAssetName(id!)));
        using var bundles = AssetManager.LoadBundlesTask(data.Maps[0].MapScene!, data.Tanks[0].PrefabVisual!);
        Until(bundles);
        Assert.Null(bundles.Exception);
        host.Dispose();
        Directory.Delete(folder, recursive: true);

        void Until(Task task)
        {
            for (var left = 2000; !task.IsFinished; left--)
            {
                Assert.True(left > 0);
                host.WaitForWork(TimeSpan.FromMilliseconds(5));
                host.Step();
            }
        }
    }
}
