/*
 * Gathers unusual materials and renderers in one outdoor scene. Make places everything once;
 * afterwards only Orbiter moves, in OnFrame, and its child RibbonRenderer turns that movement into
 * a trail. The tracer is a ribbon too, but gets its two points directly.
 */
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Models;

namespace Duskroll.Gallery.Drawing;

/// <summary>Special surfaces: a half cloaked tank, an energy shield, a projected spot of light, trails and tracers.</summary>
internal sealed class SurfacesPage : GalleryPage
{
    public override string Name => "drawing/surfaces";

    /// <summary>
    /// Longer than the trail's lifetime of 1.1 seconds, so the trail has its full length in the
    /// screenshot.
    /// </summary>
    public override float ShotAfter => 1.5f;

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 5, -17), new(0, 1, 0), 50);
        var design = scene.Host.Get<AssetStore>().Load<TankDesign>("bramble-mk-ii");
        for (var i = 0; i < 3; i++)
        {
            // The tanks stand at x -9, -3 and 3, with charges of 0, 0.5 and 1.
            var tank = scene.Add(scene.Host.Get<ModelKit>().MakeTank(design));
            tank.Object.SetPose(new((i * 6) - 9, 0, 0), Maths.Euler(0, 60, 0));
            foreach (var renderer in tank.Renderers)
                Cloak(renderer, i / 2f);
        }

        // Thirteen points on a half circle of radius 2.2, from the bottom (0, -2.2) through (2.2,
        // 0) to the top (0, 2.2). Turned around the axis in 24 steps, they make a sphere.
        var shield = new MeshBuilder().Lathe(
            [.. Enumerable.Range(0, 13).Select(i => new Vector2(MathF.Sin(i * MathF.PI / 12), -MathF.Cos(i * MathF.PI / 12)) * 2.2f)],
            24).ToMesh("Shield");
        var shell = new Material(Shader.Bubble) { Color = new(0x30D7FF) };
        shell.SetFloat("_AlphaMin", 0.06f);
        scene.Add(new MeshRenderer(shield, shell) { Object = { Position = new(8, 1.2f, 0) } });
        // Stands inside the shield, so that there is something to see through it.
        scene.Add(
            new MeshRenderer(new MeshBuilder().Box(1.4f, 1.4f, 1.4f).ToMesh("Crate"), new Material(Shader.Solid) { Color = new(0x8A6A42) })
            {
                Object = { Position = new(8, 0.7f, 0) },
            });
        // Shares x 3 with the third tank, so the light meets a model as well as the ground.
        scene.Add(new Decal
        {
            IsProjected = true, Size = new(4, 5, 4), Material = new Material(Shader.Overlay) { Color = new(0xFFBE55, 0.8f) },
            Object = { Position = new(3, 1.5f, 0) },
        });

        var tracer = scene.Add(new RibbonRenderer
        {
            Width = 0.12f, EndWidth = 0.03f, Color = new(0xFFE0A0), EndColor = new(0xFF8030, 0), Material = new Material(Shader.Glow),
        });
        tracer.SetPoints([new(-10, 3.4f, 2), new(10, 3, 2)]);
        scene.Add(new Orbiter());
    }

    private static void Cloak(Renderer renderer, float charge)
    {
        // A fully charged tank keeps its normal shader, for comparison with the other two.
        if (charge >= 1)
            return;
        // Gives the renderer a material of its own first. The tanks have the same design, and a
        // change to a shared material would show on all of them.
        renderer.OwnMaterial()!.Shader = Shader.Cloak;
        renderer.Material!.SetFloat("_Charge", charge);
    }

    /// <summary>Leaves a trail.</summary>
    private sealed class Orbiter : Component
    {
        protected override void Build() => Children = [new RibbonRenderer
        {
            Width = 0.35f, EndWidth = 0.02f, Color = new(0x30D7FF), EndColor = new(0x30D7FF, 0), Lifetime = 1.1f,
            Material = new Material(Shader.Glow),
        }];

        protected override void OnFrame()
        {
            // Three radians per second make a round in about 2.1 seconds, so the trail covers
            // about half of it. The height swings twice per round, between 4.1 and 5.1.
            var turn = (float)Clock.Time * 3;
            Object.Position = new Vector3(MathF.Sin(turn) * 4, 4.6f + (MathF.Sin(turn * 2) * 0.5f), MathF.Cos(turn) * 3);
        }
    }
}
