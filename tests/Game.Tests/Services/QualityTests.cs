using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Storage;
using Duskroll.Services;
using Duskroll.Tests.Core;

namespace Duskroll.Tests.Services;

public sealed class QualityTests : RunTest
{
    private const int Ultra = 3;

    /// <summary>On a desktop, the first battle measures the frame rate and chooses the quality. The player's own choice has
    /// priority.</summary>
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
        // The next start keeps the level without measuring.
        quality.Object.Destroy();
        graphics.Level = Ultra;
        Host.Scenes.Lasting.Add(quality = new Quality());
        Assert.Equal(expected, quality.CurrentLevelNumber);
    }

    /// <summary>With a very low frame rate, the quality drops quickly and by several levels. A single long frame doesn't count.</summary>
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

    /// <summary>The setting is saved whether it was changed by a key or in the options.</summary>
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

    /// <summary>The frame rate may drop in idle menus, but never in a battle.</summary>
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
