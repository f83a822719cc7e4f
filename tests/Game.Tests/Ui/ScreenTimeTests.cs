/*
 * Checks the time reported for each screen when the player leaves it. The constructor turns each
 * report into a line of text and loads a scene with a ScreenManager and UIScreenAnalytics. The
 * tests then let frames of known length pass, change screens, and compare the lines that Taken
 * returns.
 */
using Duskroll.Engine.Interface;
using Duskroll.Tests.Core;
using Duskroll.Tracking;
using Duskroll.Ui;

namespace Duskroll.Tests.Ui;

public sealed class ScreenTimeTests : RunTest
{
    /// <summary>
    /// The object's name ends with a space, but the reports below say "Garage" without it.
    /// </summary>
    private readonly ScreenManager _menus = new() { BootScreen = new SceneObject("Garage ").Add(new UIScreen()) };

    public ScreenTimeTests()
    {
        Host.Get<Analytics.Reports>().Reported += (name, values) => Note($"{name} {string.Join(' ', values)}");
        Host.Scenes.Register("Menus", scene =>
        {
            scene.Add(new Canvas { Children = [_menus] });
            scene.Add(_menus.BootScreen!);
            scene.Add(new UIScreenAnalytics());
        });
        Host.Scenes.Register("Battle", static _ => { });
        Host.Scenes.Load("Menus");
        // Frames of no length load the scene without adding to the time of the first screen.
        Frames(2, 0);
    }

    /// <summary>A window above a screen doesn't end its time; another screen does, and so does leaving the menus.</summary>
    [Fact]
    public void EachScreenIsReportedWithItsTime()
    {
        Frame(1.5);
        var shop = Host.Scenes.Current.Add(new SceneObject("Shop").Add(new UIScreen()));
        _menus.AppendWindow(new Window { Name = "Gift" });
        Frame(1);
        _menus.Back();
        Assert.Equal(["ScreenOpenTime AppendedScreenGift 1"], Taken());
        // The garage went on counting below the gift: 1.5 + 1 = 2.5 seconds.
        _menus.ShowScreen(shop);
        // Halves are rounded to the nearest even number.
        Assert.Equal(["ScreenOpenTime Garage 2"], Taken());
        // 5 frames of 0.7 make 3.5 seconds, which becomes 4.
        Frames(5, 0.7);
        _menus.Back();
        Assert.Equal(["ScreenOpenTime Shop 4"], Taken());
        // The garage counts from zero after its return, so the earlier 2.5 seconds aren't added.
        Frame(2);
        Host.Scenes.Load("Battle");
        Frames(3);
        Assert.Equal(["ScreenOpenTime Garage 2"], Taken());
    }

    /// <summary>The window is closed with its screen, not by the player.</summary>
    [Fact]
    public void AWindowThatGoesWithItsScreenIsReported()
    {
        _menus.AppendWindow(new Window { Name = "Gift" });
        Frame(1);
        _menus.ShowScreen(Host.Scenes.Current.Add(new SceneObject("Shop").Add(new UIScreen())));
        Assert.Equal(["ScreenOpenTime Garage 1", "ScreenOpenTime AppendedScreenGift 1"], Taken());
    }
}
