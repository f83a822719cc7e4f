using Duskroll.Core.Assets;

namespace Duskroll.Tests.Core;

public sealed class AppBaseTests : IDisposable
{
    private readonly ManualTime _time = new();
    private readonly Host _host;
    private readonly List<string> _log = [];
    private readonly Application _app;

    public AppBaseTests()
    {
        _host = new Host(_time);
        _host.Logged += (_, text) => _log.Add(text);
        _host.Scenes.Lasting.Add(new AssetManager());
        foreach (var name in new[] { "Garage", "Battle", "Hud" })
            _host.Scenes.Register(name, _ => { });
        _host.Scenes.Loaded += scene => _log.Add($"{scene.Name} open");
        _host.Get<Templates>().Register(new Template(typeof(Application).FullName!, () => new Application().Object));
        _app = Application.Instance!;
    }

    public void Dispose() => _host.Dispose();

    [Fact]
    public void ASceneTakesThePlaceOfTheOthersAndTellsItsProgress()
    {
        _app.Go("Garage", () => _log.Add("loaded"), p => _log.Add($"{p:0.0}"));
        Frames(6);
        Assert.Equal(["0.9", "Garage open", "loaded", "1.0"], _log);
        Assert.Equal(("Garage", false), (_host.Scenes.Current.Name, _app.IsChanging));
        _log.Clear();

        _app.Go("Battle", () => _log.Add("loaded"), null, unloadFirst: true, fade: true);
        Frames(9, 0.1);
        Assert.Equal("Garage", _host.Scenes.Current.Name);
        Assert.True(Application.ScreenOverlay.Color.A > 0.7f);
        Frames(10, 0.1);
        Assert.Equal(["EmptyScene open", "Battle open", "loaded"], _log);
        Frames(15, 0.1);
        Assert.Equal((0, false), (Application.ScreenOverlay.Color.A, Application.ScreenOverlay.IsFading()));
    }

    [Fact]
    public void AFullChangeWaitsForTheScenesThatAreAdded()
    {
        Application.ExtraLoading = true;
        _app.Go("Battle", null, p => _log.Add($"{p:0.0}"));
        Application.LoadSceneAdditiveAsync(new SceneAssetId("Hud", 0));
        Application.LoadSceneAdditiveAsync(new SceneAssetId("Moon", 0));
        Frames(10);
        Assert.DoesNotContain("1.0", _log);
        Assert.Contains(_log, l => l.StartsWith("Scene load faulted: System.ArgumentException: Invalid Assets Ids", StringComparison.Ordinal));
        Application.ExtraLoading = false;
        Frames(2);
        Assert.Contains("1.0", _log);
    }

    [Fact]
    public void AnUnknownSceneChangesNothingAndTheGameFadesOutAtItsEnd()
    {
        _app.Go("Moon", () => _log.Add("loaded"), null);
        Frames(3);
        Assert.StartsWith("Scene bundles load faulted: ", Assert.Single(_log));
        _host.Clock.Scale = 0;
        Application.Quit(fadeOut: true);
        Frames(9, 0.1);
        Assert.False(_host.IsQuitting);
        Frames(4, 0.1);
        Assert.True(_host.IsQuitting);
    }

    private void Frames(int count, double seconds = 0.01)
    {
        for (var i = 0; i < count; i++)
        {
            _time.Advance(seconds);
            _host.Step();
        }
    }

    private sealed class Application : AppBase<Application>
    {
        public bool IsChanging => ChangingScene;

        public void Go(string scene, Action? loaded, Action<float>? progress, bool unloadFirst = false, bool fade = false) =>
            LoadSceneAsync(new SceneAssetId(scene, 0), loaded, progress, unloadFirst, fade, 0, fade);
    }
}
