/*
 * Stages one shot between two tanks 50 units apart and films it with a kill camera. The base page
 * builds the ground, both tanks, two bystanders and the main camera, then passes shooter and
 * target to Show, where each derived page sets up its own camera component. Both hand the target's
 * Explode to that component, so the camera, not the shell, decides when the target blows up.
 */
using Duskroll.Battle.View.Cameras;
using Duskroll.Battle.View.Unused;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Gallery.Battle;

/// <summary>One tank destroys another in the open, shown by a kill camera.</summary>
internal abstract class ShotForShowPage : GalleryPage
{
    public override void Make(Scene scene)
    {
        Proving.Make(scene);
        var (shooter, target) = (TankDummy.Place(scene, "anvil", new(0, 0, -4), 0), TankDummy.Place(scene, "hawthorn", new(0, 0, 46), 130));
        TankDummy.Place(scene, "thistle", new(-14, 0, 20), 60);
        TankDummy.Place(scene, "bulwark", new(16, 0, 62), 220);
        var camera = scene.Add(new Camera { FieldOfView = 60, Object = { Tag = Camera.MainTag } });
        camera.Object.Position = new(0, 5, -15);
        camera.Object.LookAt(new(0, 2, 6));
        Show(scene, shooter, target);
    }

    protected abstract void Show(Scene scene, TankDummy shooter, TankDummy target);
}

/// <summary>The camera follows the shell. H replays the shot from the camera's position.</summary>
internal sealed class FollowedShotPage : ShotForShowPage
{
    public override string Name => "cameras/new-kill-cam";

    public override float ShotAfter => 2.6f;

    protected override void Show(Scene scene, TankDummy shooter, TankDummy target)
    {
        // The time scale starts and ends at 1 and stays near a quarter between 0.15 and 0.85 of
        // the curve, which slows the middle of the flight.
        var killCam = scene.Add(new NewKillCam
        {
            MoveFrom = shooter.Visual.Turret, MoveTo = target.Visual.Turret,
            TimeScaleCurve = Curve.Smooth((0, 1), (0.15f, 0.22f), (0.85f, 0.25f), (1, 1)),
        });
        killCam.After(1, () =>
        {
            // Shot and camera start in the same callback, so that they stay in step.
            shooter.Fire(GameData.Current.StandardAmmo!);
            killCam.StartKillCam(killCam.MoveFrom!.Position, killCam.MoveTo!.Position, true, target.Explode);
        });
    }
}

/// <summary>The camera chases the shell, is thrown back, and circles the wreck. Starts after five seconds.</summary>
internal sealed class ChasePage : ShotForShowPage
{
    public override string Name => "cameras/kill-cam";

    public override float ShotAfter => 6.8f;

    protected override void Show(Scene scene, TankDummy shooter, TankDummy target)
    {
        var killCam = scene.Add(new KillCam { Active = false });
        killCam.Finished += target.Explode;
        scene.Add(new StartKillCam(killCam, shooter.Visual.Turret!, target.Visual.Turret!));
        // Fires just before the five-second start named above, so the shell is already under way
        // when the camera sets off.
        shooter.After(4.98f, () => shooter.Fire(GameData.Current.StandardAmmo!));
    }
}
