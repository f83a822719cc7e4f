/*
 * Checks how cameras turn world points into screen points and back, and how the stage orders them.
 * The constructor fixes the display at 1600 by 800, and the expected pixels depend on that size.
 * Screen points count x to the right and y upwards in pixels, while z is the distance along the
 * view.
 */
using System.Numerics;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Engine.Tests.Drawing;

public sealed class CameraTests : HostTest
{
    public CameraTests() => Host.Get<Display>().Resize(1600, 800);

    [Fact]
    public void PointsOfTheWorldAreWhereTheyAreSeen()
    {
        var camera = Add(new Camera { FieldOfView = 90, Object = { Position = new(0, 2, -10) } });
        AssertNear(new(800, 400, 10), camera.WorldToScreen(new(0, 2, 0)));
        // At a distance of ten metres, a field of view of 90° shows ten metres above the centre.
        AssertNear(new(1200, 800, 10), camera.WorldToScreen(new(10, 12, 0)));
        Assert.True(camera.WorldToScreen(new(0, 2, -20)).Z < 0, "What lies behind has a negative distance");

        // The right half spans x from 800 to 1600, so its centre is at 1200.
        camera.Viewport = new Rect(0.5f, 0, 0.5f, 1);
        AssertNear(new(1200, 400, 10), camera.WorldToScreen(new(0, 2, 0)));
        // The turn makes the camera look along +X, where the point lies 5 ahead.
        camera.Object.Rotation = Maths.Euler(0, 90, 0);
        AssertNear(new(1200, 400, 5), camera.WorldToScreen(new(5, 2, -10)));
    }

    [Fact]
    public void WhatIsSeenIsFoundThere()
    {
        // Turned about all three axes, so that a wrong sign or order in either direction would
        // show.
        var camera = Add(new Camera { Object = { Position = new(3, 5, -7), Rotation = Maths.Euler(20, 70, 5) } });
        var point = camera.Object.Position + (camera.Object.Forward * 12) + (camera.Object.Right * 4) - (camera.Object.Up * 2);
        AssertNear(point, camera.ScreenToWorld(camera.WorldToScreen(point)));
    }

    [Fact]
    public void AnOverriddenViewMovesThePictureNotTheCamera()
    {
        var camera = Add(new Camera { FieldOfView = 90, Object = { Position = new(0, 0, -10) } });
        // At distance 10, 400 pixels show 10 units, which makes 40 pixels a unit. The shift by 2
        // moves the picture 80 pixels, from 800 to 880.
        camera.ShiftView(new(2, 0, 0));
        AssertNear(new(880, 400, 10), camera.WorldToScreen(default));
        // A view that was set doesn't follow the object until it is reset.
        camera.Object.Position = new(0, 0, -5);
        AssertNear(new(880, 400, 10), camera.WorldToScreen(default));
        camera.ResetView();
        AssertNear(new(800, 400, 5), camera.WorldToScreen(default));
    }

    [Fact]
    public void CamerasAreKnownByOrderAndTag()
    {
        Assert.Null(Camera.Main);
        // Added first but listed last: the stage sorts by Order, and changing it later sorts
        // again.
        var late = Add(new Camera { Order = 5 });
        var main = Add(new Camera { Object = { Tag = Camera.MainTag } });
        var stage = Host.Get<Stage>();
        Assert.Equal([main, late], stage.Cameras);
        late.Order = -1;
        Assert.Equal([late, main], stage.Cameras);
        // The tag decides, not the place in the list; a disabled camera drops out of both.
        Assert.Same(main, Camera.Main);
        main.Enabled = false;
        Assert.Null(Camera.Main);
        Assert.Equal([late], stage.Cameras);
    }

    private T Add<T>(T component) where T : Component => Host.Scenes.Current.Add(component);

    /// <summary>
    /// The tolerance grows with the size of the numbers, as float errors do: 0.01 up to a length of
    /// 100, about 0.14 for (1200, 800, 10).
    /// </summary>
    private static void AssertNear(Vector3 expected, Vector3 actual) =>
        Assert.True(
            Vector3.Distance(expected, actual) < 0.01f * MathF.Max(1, expected.Length() / 100),
            $"{expected} expected, {actual} found");
}
