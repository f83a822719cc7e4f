using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Storage;
using Duskroll.Services;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Services;

public sealed class QualityTests : RunTest
{
    private const int Ultra = 3;

    /// <summary>The first battle on a desktop shows what it can draw; the player's own choice stands above that.</summary>
    [Theory]
    [InlineData(0.016, 60, null, Ultra)]
    [InlineData(0.033, 60, null, 0)]
    [InlineData(0.033, 60, 2, 2)]
    [InlineData(0.033, 30, null, Ultra)]
    [InlineData(0.066, 30, null, 0)]
    [InlineData(0.016, 144, null, Ultra)]
    public void ADesktopFindsItsLevel(double frame, float displayed, int? chosen, int expected)
    {
        var graphics = Host.Get<Graphics>();
        (graphics.Level, graphics.DisplayRate) = (Ultra, displayed);
        if (chosen is { } level)
            Host.Get<Preferences>().Set("QualityOptions", level);
        var quality = new Quality();
        Host.Scenes.Lasting.Add(quality);
        App.State = App.AppState.Battle;
        Frames(3000, frame);
        Assert.Equal(expected, quality.CurrentLevelNumber);
        // It isn't looked for again.
        quality.Object.Destroy();
        graphics.Level = Ultra;
        Host.Scenes.Lasting.Add(quality = new Quality());
        Assert.Equal(expected, quality.CurrentLevelNumber);
    }

    /// <summary>Who sees two pictures a second can't wait for hundreds of them, nor for each level between. One long wait is no
    /// slowness.</summary>
    [Theory]
    [InlineData(0.5, 0)]
    [InlineData(0.06, 1)]
    [InlineData(0.04, 2)]
    [InlineData(0.016, 3)]
    public void FarTooSlowItFallsSoonAndFar(double frame, int expected)
    {
        var graphics = Host.Get<Graphics>();
        (graphics.Level, graphics.DisplayRate) = (Ultra, 60);
        var quality = new Quality();
        Host.Scenes.Lasting.Add(quality);
        App.State = App.AppState.Battle;
        Frames((int)(3 / frame), frame);
        Frames(1, 20);
        Frames((int)(5 / frame), frame);
        Assert.Equal(expected, quality.CurrentLevelNumber);
    }

    /// <summary>However it was asked for: by a key of the window, or in the options.</summary>
    [Fact]
    public void TheWholeScreenIsRemembered()
    {
        var graphics = Host.Get<Graphics>();
        var quality = new Quality();
        Host.Scenes.Lasting.Add(quality);
        foreach (var wished in new[] { true, false })
        {
            graphics.FullScreen = wished;
            Frames(1, 0.1);
            quality.Object.Destroy();
            graphics.FullScreen = !wished;
            Host.Scenes.Lasting.Add(quality = new Quality());
            Assert.Equal(wished, graphics.FullScreen);
        }
    }

    /// <summary>A battle never is, however long one only watches.</summary>
    [Fact]
    public void AnUntouchedMenuIsAtRest()
    {
        var graphics = Host.Get<Graphics>();
        Host.Scenes.Lasting.Add(new Quality());
        App.State = App.AppState.Menus;
        Assert.False(IsAtRestAfter(4));
        Assert.True(IsAtRestAfter(2));
        Devices.Current.Post(InputEvent.MouseMove(new(3, 3)));
        Assert.False(IsAtRestAfter(0));
        Assert.True(IsAtRestAfter(6));
        App.State = App.AppState.Battle;
        Assert.False(IsAtRestAfter(6));

        bool IsAtRestAfter(int seconds)
        {
            Frames((seconds * 10) + 1, 0.1);
            return graphics.IsAtRest;
        }
    }
}
