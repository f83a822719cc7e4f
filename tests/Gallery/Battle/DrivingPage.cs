/*
 * Follows a circling tank with the battle camera while others circle and fire around it. TankDummy
 * does the driving; Make only places the tanks and starts repeated actions on them, one to turn
 * the camera and one per tank to fire. The number of other tanks is that of the ammo kinds, so
 * each kind is seen in use.
 */
using Duskroll.Battle.View.Cameras;
using Duskroll.Data;
using Duskroll.Engine.Drawing;

namespace Duskroll.Gallery.Battle;

/// <summary>The battle camera behind a tank that drives in a circle and fires, among others that do the same.</summary>
internal sealed class DrivingPage : GalleryPage
{
    private const float BetweenShots = 1.6f;

    public override string Name => "battle/driving";

    /// <summary>
    /// The player's tank fires at 1.6, 3.2 and 4.8 s, so the picture comes 0.06 s after the third
    /// shot.
    /// </summary>
    public override float ShotAfter => 4.86f;

    public override void Make(Scene scene)
    {
        Proving.Make(scene);
        var own = TankDummy.Place(scene, "hawthorn", new(-14, 0, 0), radius: 14, speed: 7);
        var camera =
            scene.Add(new GameCamera { MinDistance = 9, MaxDistance = 13.3f, YMinLimit = 13, YMaxLimit = 38, PosOffset = new(0, 1.5f, 0) });
        camera.Object.Tag = Camera.MainTag;
        camera.Components.Add(new Camera());
        camera.SetTarget(own.Visual.Turret);
        camera.InstantRotation(0, 13);
        // Turns the camera 60 times a second by hull plus turret angle, so it stays behind the gun
        // while the tank circles.
        own.Every(0, 1 / 60f, () => camera.SetRotation(own.Object.Angles.Y + own.TurretAngle, 13));
        own.Every(BetweenShots, BetweenShots, () =>
        {
            own.Fire(GameData.Current.StandardAmmo!);
            camera.ShotCamAnim();
        });
        var other = 0;
        foreach (var ammo in GameData.Current.Ammo)
        {
            var tank = TankDummy.Place(
                scene, other % 2 == 0 ? "bulwark" : "skimmer",
                Maths.Euler(0, 105 + (other * 10), 0).Rotate(new(0, 0, 34 + (other % 3 * 7))),
                other * 50, 5, 4);
            // First shots are 0.2 s apart, from 0.4 s on. The counter rises here, once per tank
            // and only after its last use in the placement.
            tank.Every(0.4f + (other++ * 0.2f), BetweenShots, () => tank.Fire(ammo));
        }
    }
}
