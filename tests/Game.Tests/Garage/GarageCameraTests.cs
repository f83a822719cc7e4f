using Duskroll.Data;
using Duskroll.Engine.Tests;
using Duskroll.Garage.Windows;
using Duskroll.Shell;

namespace Duskroll.Tests.Garage;

public sealed class GarageCameraTests : HostTest
{
    /// <summary>The panels begin half the picture's height from the right.</summary>
    [Fact]
    public void NoPanelHidesAGun()
    {
        GameRun.Prepare(Host);
        GameRun.KnowContent();
        GameRun.SignIn();
        var hangar = Host.Scenes.Current.Add(new Hangar());
        Frame();
        var garage = GarageTankSelectController.Current!;
        garage.HasPanels = true;
        foreach (var tank in GameData.Current.Tanks)
        {
            garage.SelectTank(tank.CreateItem());
            Frames(60);
            var muzzle = hangar.Camera.WorldToViewport(garage.TankInstance!.Muzzle.Position);
            Assert.True(muzzle.X < 1 - (0.51f / hangar.Camera.Aspect), $"{tank.Name}: {muzzle}");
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
        Assert.True(MathF.Abs(Maths.DeltaAngle(camera.Yaw, 100)) > 45);
        camera.LookFrom(300, 8);
        garage.LookFromAbove();
        Frames(20);
        // From the board straight home: what lay between is forgotten.
        garage.SpawnCurrent();
        garage.HasPanels = false;
        Assert.Equal(0, Maths.DeltaAngle(camera.Yaw, 100), 1f);
        Assert.Equal(10, camera.Pitch);
    }
}
