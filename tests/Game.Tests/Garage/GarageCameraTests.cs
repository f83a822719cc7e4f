/*
 * Checks what the garage camera shows, by projecting points of the tank into the viewport or by
 * reading the camera's field of view and angles. The tests add a Hangar to the scene, run a frame
 * or more so that the current GarageTankSelectController can be used, and then change its state.
 * The camera moves over several frames, so most checks wait before they measure.
 */
using Duskroll.Data;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Tests;
using Duskroll.Garage.Windows;
using Duskroll.Shell;
using Duskroll.Social.Chat.Windows;

namespace Duskroll.Tests.Garage;

public sealed class GarageCameraTests : HostTest
{
    /// <summary>No panel covers the tank's gun: neither the garage's panels, nor home's tiles beside the open chat. The zoom of the former
    /// tank doesn't matter.</summary>
    [Theory]
    [InlineData(false, 0.51f)]
    [InlineData(true, 0.36f)]
    public void NothingHidesAGun(bool isBesideChat, float covered)
    {
        Host.Get<Display>().Resize(1280, 720);
        GameRun.Prepare(Host);
        GameRun.RegisterContent();
        GameRun.SignIn();
        var hangar = Host.Scenes.Current.Add(new Hangar());
        Frame();
        var garage = GarageTankSelectController.Current!;
        if (isBesideChat)
            garage.Framed = ChatWindow.BesideIt;
        else
            garage.HasPanels = true;
        foreach (var tank in GameData.Current.Tanks)
        {
            // The wheel zooms in on the tank shown so far, before the next one is selected. A zoom
            // that carried over would shift the next muzzle on the screen.
            Host.Get<Devices>().Post(InputEvent.MouseWheel(new(400, 360), new(0, 5)));
            Frames(60);
            garage.SelectTank(tank.CreateItem());
            Frames(60);
            var muzzle = hangar.Camera.WorldToViewport(garage.TankInstance!.Muzzle.Position);
            // The covered strip at the right is given in viewport heights, so dividing by the
            // aspect turns it into a share of the width. At 1280 by 720, 0.51 / 1.78 is about
            // 0.29, and the muzzle must stay left of 0.71.
            Assert.True(muzzle.X < 1 - (covered / hangar.Camera.Aspect), $"{tank.Name}: {muzzle}");
        }
    }

    /// <summary>Portrait windows are possible, too.</summary>
    [Fact]
    public void ANarrowWindowShowsTheWholeTank()
    {
        GameRun.Prepare(Host);
        GameRun.RegisterContent();
        GameRun.SignIn();
        Host.Get<Display>().Resize(900, 1600);
        var hangar = Host.Scenes.Current.Add(new Hangar());
        Frame();
        var garage = GarageTankSelectController.Current!;
        garage.SelectTank(GameData.Current.Tanks.MaxBy(static tank => tank.Tier)!.CreateItem());
        foreach (var hasPanels in new[] { false, true })
        {
            garage.HasPanels = hasPanels;
            Frames(60);
            var tank = garage.TankInstance!;
            var (hull, muzzle) = (tank.Design.Hull, tank.Muzzle.Position);
            // The middle of the hull's rear end, from the tank's own space to the world. With the
            // muzzle it marks both ends of the tank.
            var tail = Vector3.Transform(new(0, hull.Height / 2, -hull.Length / 2), tank.Object.World);
            Assert.All([muzzle, tail], point => Assert.InRange(hangar.Camera.WorldToViewport(point).X, 0, 1));
        }
    }

    /// <summary>Over a list, the wheel scrolls the list instead.</summary>
    [Fact]
    public void TheWheelBringsTheTankNearer()
    {
        var hangar = Host.Scenes.Current.Add(new Hangar());
        GarageTankSelectController.Current!.HasPanels = true;
        GarageTankSelectController.Current!.HasPanels = false;
        Host.Get<Display>().Resize(1280, 720);
        Host.Scenes.Current.Add(new Canvas { Children = [new ScrollView { Anchor = Anchor.Left, Size = new(600, 400) }] });
        Frames(30);
        var usual = hangar.Camera.FieldOfView;
        // This point lies over the list, so the field of view must stay exactly as it was. The
        // point at 900 lies beside it.
        Assert.Equal(usual, Turn(at: new(100, 360), notches: 3));
        var near = Turn(at: new(900, 360), notches: 3);
        Assert.InRange(near, 0, usual - 5);
        // One notch back undoes only part of the three, so the view ends between the nearest and
        // the usual one.
        Assert.InRange(Turn(at: new(900, 360), notches: -1), near + 1, usual - 1);

        float Turn(Vector2 at, float notches)
        {
            Host.Get<Devices>().Post(InputEvent.MouseMove(at));
            Host.Get<Devices>().Post(InputEvent.MouseWheel(at, new(0, notches)));
            Frames(60);
            return hangar.Camera.FieldOfView;
        }
    }

    [Fact]
    public void WhoComesBackFindsTheTankAsHeHadTurnedIt()
    {
        Host.Scenes.Current.Add(new Hangar());
        Frame();
        var (garage, camera) = (GarageTankSelectController.Current!, Host.Scenes.Find<GarageCamera>()!);
        Frame();
        camera.LookFrom(100, 10);
        garage.HasPanels = true;
        Frames(20);
        // The garage has its own angle, so opening its panels must turn the camera well away from
        // home's 100 degrees.
        Assert.True(MathF.Abs(Maths.DeltaAngle(camera.Yaw, 100)) > 45);
        // Turning the camera while the panels are open must not replace the angle kept for home.
        camera.LookFrom(300, 8);
        garage.LookFromAbove();
        Frames(20);
        // Returning home directly from the view from above restores the angle that home had.
        garage.SpawnCurrent();
        garage.HasPanels = false;
        // No frame has run since the panels closed, so the angle must be back at once. DeltaAngle
        // treats yaws a full turn apart as equal.
        Assert.Equal(0, Maths.DeltaAngle(camera.Yaw, 100), 1f);
        Assert.Equal(10, camera.Pitch);
    }
}
