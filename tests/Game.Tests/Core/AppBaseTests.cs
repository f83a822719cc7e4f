/*
 * Checks how an AppBase changes scenes: the order of its callbacks, the fading overlay, the wait
 * for added scenes and the way it quits. The constructor registers three empty scenes and the
 * template for Application, and has each opened scene note its name in Logged. Scene names,
 * callbacks, progress and warnings thus share one list, and the tests step frames by hand and
 * compare it.
 */
using System.Globalization;
using Duskroll.Core.Assets;
using Duskroll.Engine.Interface;

namespace Duskroll.Tests.Core;

public sealed class AppBaseTests : RunTest
{
    private readonly Application _app;

    public AppBaseTests()
    {
        Host.Scenes.Lasting.Add(new AssetManager());
        foreach (var name in new[] { "Garage", "Battle", "Hud" })
            Host.Scenes.Register(name, _ => { });
        Host.Scenes.Loaded += scene => Logged.Add($"{scene.Name} open");
        // Must be registered before Instance is read on the next line, because this template is
        // the only place that creates an Application.
        Host.Get<Templates>().Register(new Template(typeof(Application).FullName!, () => new Application().Object));
        _app = Application.Instance!;
    }

    [Fact]
    public void ASceneTakesThePlaceOfTheOthersAndTellsItsProgress()
    {
        _app.Go("Garage", () => Logged.Add("loaded"), p => Logged.Add(p.ToString("0.0", CultureInfo.InvariantCulture)));
        Frames(6);
        // Progress stops at 0.9 until the scene is open, and 1.0 comes only after the loaded
        // callback.
        Assert.Equal(["0.9", "Garage open", "loaded", "1.0"], Logged);
        Assert.Equal(("Garage", false), (Host.Scenes.Current.Name, _app.IsChanging));
        Logged.Clear();

        // With unloadFirst an EmptyScene opens between the two. After 0.9 seconds the overlay is
        // more than 0.7 opaque and Garage is still current; the next second opens both scenes, and
        // 1.5 more bring the overlay back to 0.
        _app.Go("Battle", () => Logged.Add("loaded"), null, unloadFirst: true, fade: true);
        Frames(9, 0.1);
        Assert.Equal("Garage", Host.Scenes.Current.Name);
        Assert.True(Application.ScreenOverlay.Color.A > 0.7f);
        Frames(10, 0.1);
        Assert.Equal(["EmptyScene open", "Battle open", "loaded"], Logged);
        Frames(15, 0.1);
        Assert.Equal((0, false), (Application.ScreenOverlay.Color.A, Application.ScreenOverlay.IsFading()));
    }

    [Fact]
    public void WhatIsSeenAgainAfterAChangeCanBePressed()
    {
        var display = Host.Get<Display>();
        var centre = new Vector2(display.Width, display.Height) / 2;
        var behind = new Panel(Look.Window) { Size = new(200) };
        _app.Go("Garage", null, null, fade: true);
        FramesUntil(() => Host.Scenes.Current.Name == "Garage");
        Host.Scenes.Current.Add(new Canvas { Children = [behind] });
        Frame();
        // Right after the change the panel is not yet what a press at the centre would hit. It
        // must be as soon as the overlay's alpha falls below 1, without waiting for the fade to
        // end.
        Assert.NotEqual(behind.Object, display.GetTop(centre));
        FramesUntil(() => Application.ScreenOverlay.Color.A < 1);
        Assert.Equal(behind.Object, display.GetTop(centre));
    }

    [Fact]
    public void AFullChangeWaitsForTheScenesThatAreAdded()
    {
        // Holds the change open: in ten frames 1.0 must not be told, and once this is false again
        // two frames are enough. "Moon" was not registered, so it brings a warning but does not
        // block the end.
        Application.ExtraLoading = true;
        _app.Go("Battle", null, p => Logged.Add(p.ToString("0.0", CultureInfo.InvariantCulture)));
        Application.LoadSceneAdditiveAsync(new SceneAssetId("Hud", 0));
        Application.LoadSceneAdditiveAsync(new SceneAssetId("Moon", 0));
        Frames(10);
        Assert.DoesNotContain("1.0", Logged);
        Assert.Contains(Logged, l => l.StartsWith("Warning: Scene ", StringComparison.Ordinal));
        Application.ExtraLoading = false;
        Frames(2);
        Assert.Contains("1.0", Logged);
    }

    [Fact]
    public void AnUnknownSceneChangesNothingAndTheGameFadesOutAtItsEnd()
    {
        _app.Go("Moon", () => Logged.Add("loaded"), null);
        Frames(3);
        Assert.StartsWith("Warning: The bundles of scene ", Assert.Single(Logged));
        // With the clock's scale at 0 the fade must still run, or the game could not quit while
        // paused. It is not over after 0.9 seconds and is after 1.3.
        Host.Clock.Scale = 0;
        Application.Quit(fadeOut: true);
        Frames(9, 0.1);
        Assert.False(Host.IsQuitting);
        Frames(4, 0.1);
        Assert.True(Host.IsQuitting);
    }

    [Fact]
    public void ASceneThatIsAddedOnTheWayIsNotTheOneThatWasAskedFor()
    {
        // Hud is asked for first and opens first, so a callback tied to whichever scene opens next
        // would put "loaded" before "Battle open".
        Application.LoadSceneAdditiveAsync(new SceneAssetId("Hud", 0));
        _app.Go("Battle", () => Logged.Add("loaded"), null);
        Frames(8);
        Assert.Equal(["Hud open", "Battle open", "loaded"], Logged);
    }

    private sealed class Application : AppBase<Application>
    {
        public bool IsChanging => ChangingScene;

        /// <summary>
        /// The one fade flag fills two parameters of LoadSceneAsync, so a test switches both
        /// together.
        /// </summary>
        public void Go(string scene, Action? loaded, Action<float>? progress, bool unloadFirst = false, bool fade = false) =>
            LoadSceneAsync(new SceneAssetId(scene, 0), loaded, progress, unloadFirst, fade, 0, fade);
    }
}
