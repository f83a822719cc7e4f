/*
 * Shows three effects on one stage: a flag animated by exchanging meshes, a crane that sets down a
 * crate, and barrels that rotate. Make prepares the stage and the camera, then AddFlag and
 * AddCrane build their objects from simple shapes. The flag plays frames that MakeCloth computes
 * in advance, while a CraneController moves the trolley and hook along a curve that must fit the
 * lengths chosen in AddCrane.
 */
using Duskroll.Battle.Maps.Motion;
using Duskroll.Battle.Unused;
using Duskroll.Data;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Gallery.Battle;

namespace Duskroll.Gallery.Maps;

/// <summary>A crane that lowers a crate, a waving flag, and rotating barrels.</summary>
internal sealed class SceneEffectsPage : GalleryPage
{
    private const int Columns = 14;
    /// <summary>
    /// Frames in one period of the wave. At 9 frames per second it lasts 8 / 9, or about 0.89 s.
    /// </summary>
    private const int Moments = 8;

    public override string Name => "scenes/effects";

    public override float ShotAfter => 5;

    public override void Make(Scene scene)
    {
        Proving.Make(scene);
        var camera = scene.Add(new Camera { FieldOfView = 50, Object = { Tag = Camera.MainTag, Position = new(0, 5, -17) } });
        camera.Object.LookAt(new(0, 3.4f, 0));
        AddFlag(scene);
        AddCrane(scene);
        for (var i = 0; i < 3; i++)
        {
            var barrel = scene.Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = SceneryDesign.Kind.Barrel, Seed = i });
            barrel.Position = new(4 + (i * 1.6f), 0, -3);
            barrel.Add(new EnhancedRotator { SpeedRange = new(20, 120) });
            scene.Add(barrel);
        }
    }

    private static void AddFlag(Scene scene)
    {
        var solid = new Material(Shader.Solid, "Cloth");
        scene.Add(new MeshRenderer(new MeshBuilder().Box(0.12f, 8, 0.12f).ToMesh("Pole"), solid) { Object = { Position = new(-9, 4, 0) } });
        var frames = Enumerable.Range(0, Moments).Select(MakeCloth).ToArray();
        scene.Add(new MeshRenderer(frames[0], solid)
        {
            Components = { new MeshAnimation(frames) { FramesPerSecond = 9 } }, Object = { Position = new(-9, 5.6f, 0) },
        });
    }

    /// <summary>The cloth at one moment of its wave; visible from both sides.</summary>
    private static Mesh MakeCloth(int moment)
    {
        var cloth = new MeshBuilder { Bevel = 0, Color = new(0xC0563A) };
        // Each side has its own vertices, since the normals of the two are opposite.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var corners = new int[Columns + 1, 2];
            for (var i = 0; i <= Columns; i++)
            {
                // The length holds 1.4 waves, and each moment shifts them by 1/8 of a period, so a
                // ninth frame would equal the first and the loop has no jump. The part runs from 0
                // at the pole to 1 at the free end and scales the swing, which keeps the cloth
                // fixed to the pole.
                var (part, phase) = ((float)i / Columns, MathF.Tau * ((i * 1.4f / Columns) - ((float)moment / Moments)));
                for (var row = 0; row < 2; row++)
                    corners[i, row] = cloth.AddVertex(
                        new(part * 3.4f, row * 2.2f, part * 0.4f * MathF.Sin(phase)),
                        Vector3.Normalize(new(-0.7f * part * MathF.Cos(phase), 0, 1)) * side);
            }
            for (var i = 0; i < Columns; i++)
            {
                cloth.AddTriangle(corners[i, 0], corners[i, 1], corners[i + 1, 1], Vector3.UnitZ * side);
                cloth.AddTriangle(corners[i, 0], corners[i + 1, 1], corners[i + 1, 0], Vector3.UnitZ * side);
            }
        }
        return cloth.ToMesh("Cloth");
    }

    private static void AddCrane(Scene scene)
    {
        var steel = new Material(Shader.Solid, "Steel") { Color = new(0xA5713A) };
        scene.Add(
            new MeshRenderer(new MeshBuilder().Box(16, 0.4f, 0.4f).ToMesh("Rail"), steel) { Object = { Position = new(3, 8.6f, 2) } });
        var trolley = scene.Add(new MeshRenderer(new MeshBuilder().Box(1.2f, 0.5f, 0.9f).ToMesh("Trolley"), steel)
        {
            Object = { Position = new(-3, 8.2f, 2) },
        });
        var hook = new SceneObject("Hook") { LocalPosition = new(0, -1, 0) };
        // The rod rises 6.8 from the hook, so its top still meets the trolley's centre when the
        // hook hangs 6.8 below it.
        hook.Add(new MeshRenderer(
            new MeshBuilder().At(0, 3.4f, 0).Box(0.1f, 6.8f, 0.1f).At(0, 0, 0).Box(0.5f, 0.3f, 0.3f).ToMesh("Rod"), steel));
        trolley.Object.AddChild(hook);
        var crate = scene.Host.Get<ModelKit>().MakeCrate(GameData.Current.Chests.First().Design);
        crate.LocalPosition = new(0, -1.4f, 0);
        hook.AddChild(crate);
        // The curve begins at the hook's own height, -1, and ends with the crate on the ground:
        // 8.2 for the trolley - 6.8 - 1.4 for the crate = 0. Changing one of these lengths means
        // changing the curve.
        var crane = scene.Add(new CraneController(trolley.Object, hook) { Curve = Curve.Smooth((0, -1), (0.4f, -1.2f), (2.2f, -6.8f)) });
        // Frees the crate from the hook, so that it no longer follows the crane.
        crane.EventFinishedCraneAnim += () => crate.SetParent(null);
        crane.After(0.5f, () => crane.PlayAnimation(new(5, 0, 2)));
    }
}
