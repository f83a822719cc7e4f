/*
 * Films a tank from close by as it circles over a ring of planks. The tank starts at x = -30 with
 * a radius of 30, and the planks lie on that same circle round the origin, so both must change
 * together.
 */
using Duskroll.Battle.View.Cameras;
using Duskroll.Data;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Gallery.Battle;

/// <summary>A close-up of a tank that drives over planks and fires.</summary>
internal sealed class RunningGearPage : GalleryPage
{
    public override string Name => "battle/running-gear";

    public override float ShotAfter => 3.1f;

    public override void Make(Scene scene)
    {
        Proving.Make(scene);
        var tank = TankDummy.Place(scene, "hawthorn", new(-30, 0, 0), radius: 30, speed: 5);
        var camera = scene.Add(new Orbitable { MinDistance = 7.5f, MaxDistance = 7.5f, YMinLimit = 4, YMaxLimit = 38 });
        camera.Object.Tag = Camera.MainTag;
        camera.Components.Add(new Camera());
        camera.SetTarget(tank.Visual.Object);
        // Updated 60 times a second, so the camera stays 68 degrees off the heading and keeps the
        // same side in view.
        tank.Every(0, 1 / 60f, () => camera.InstantRotation(tank.Object.Angles.Y - 68, 4));
        tank.Every(1.5f, 1.5f, () => tank.Fire(GameData.Current.StandardAmmo!));
        var wood = new Material(Shader.Solid) { Color = new(0x7A6548) };
        for (var i = 0; i < 60; i++)
        {
            var plank = scene.Add(new MeshRenderer(new MeshBuilder().Box(5, 0.14f, 0.25f).ToMesh("Plank"), wood));
            var way = Maths.Euler(0, i * 6, 0);
            // Sixty planks at 6 degrees close the circle. Each is 0.14 high and centred at 0.03,
            // so it rises 0.1 above the ground.
            plank.Object.SetPose(way.Rotate(new Vector3(-30, 0.03f, 0)), way);
            plank.Object.Layer = Layers.Bump;
            plank.Object.Add(new BoxCollider { Size = new(5, 0.14f, 0.25f) });
        }
    }
}
