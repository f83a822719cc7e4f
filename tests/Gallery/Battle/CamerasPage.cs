/*
 * Lines up four copies of the same situation, 30 apart, and gives each a quarter of the picture.
 * Every round of the loop places a target and a tank, hangs a GameCamera on the tank's turret and
 * plans one shot. All four fire together, just before the picture is taken.
 */
using Duskroll.Battle.View.Cameras;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Gallery.Battle;

/// <summary>One shot seen by four cameras: from behind, with a wall behind the camera, and through both scopes.</summary>
internal sealed class CamerasPage : GalleryPage
{
    public override string Name => "battle/cameras";

    public override float ShotAfter => 2;

    public override void Make(Scene scene)
    {
        Proving.Make(scene);
        // Stands at x = 0 behind the second tank only, as the tanks are at 30, 0, -30 and -60. The
        // collider has the size of the mesh.
        scene.Add(new MeshRenderer(new MeshBuilder().Box(14, 5, 1).ToMesh("Wall"), new Material(Shader.Solid) { Color = new(0x75685A) })
        {
            Object = { Position = new(0, 2.5f, -6), Layer = Layers.Wall },
            Components = { new BoxCollider { Size = new(14, 5, 1) } },
        });
        string[] targets = ["bulwark", "skimmer", "anvil", "nettle"];
        for (var i = 0; i < 4; i++)
        {
            var x = (i - 1) * -30;
            TankDummy.Place(scene, targets[i], new(x + 1, 0, 45), 110 + (i * 40));
            var tank = TankDummy.Place(scene, "hawthorn", new(x, 0, 0));
            var orbit = scene.Add(
                new GameCamera { MinDistance = 9, MaxDistance = 13.3f, YMinLimit = 13, YMaxLimit = 38, PosOffset = new(0, 1.5f, 0) });
            orbit.Components.Add(new Camera { Viewport = new(i % 2 * 0.5f, i < 2 ? 0.5f : 0, 0.5f, 0.5f) });
            orbit.SetTarget(tank.Visual.Turret);
            orbit.Scope(i - 1);
            if (i == 0)
                orbit.Object.Tag = Camera.MainTag;
            // The last two cameras look through scopes, so their own tank is hidden.
            if (i > 1)
                tank.After(0.1f, () => tank.Visual.Render(false));
            // Fires 0.07 s before the picture, which thus catches the start of the shot.
            tank.After(ShotAfter - 0.07f, () =>
            {
                tank.Fire(GameData.Current.StandardAmmo!);
                orbit.ShotCamAnim();
            });
        }
    }
}
