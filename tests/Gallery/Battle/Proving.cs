/*
 * Builds a flat ground with light, sky and a ring of scenery, leaving the middle open for the
 * tanks and cameras of the pages that call it. Positions, kinds and seeds follow from the loop
 * index, so each call lays out the same scene.
 */
using Duskroll.Battle.Sim;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Gallery.Battle;

/// <summary>A test ground that shows tracks, with objects to drive past and to hit.</summary>
internal static class Proving
{
    public static void Make(Scene scene)
    {
        scene.Add(new MapInfo());
        scene.Add(new Light { Object = { Rotation = Maths.Euler(26, 62, 0) } });
        scene.Add(new Sky
        {
            Zenith = new(0x3A4A66), Dusk = new(0x8C6F6C), Horizon = new(0xE29A62), Ground = new(0x5A5236), Ambient = new(0x7488AC),
            Steepness = 1.4f,
        });
        var grass = new Material(Shader.Solid, "Dry grass") { Color = new(0x6E7048) };
        grass.SetFloat("_Grain", 0.35f);
        grass.SetFloat("_RimIntensity", 0);
        var ground =
            scene.Add(new MeshRenderer(new MeshBuilder { Bevel = 0 }.Box(600, 1, 600).ToMesh("Ground"), grass) { CastsShadow = false });
        // The slab is 1 unit thick, so lowering it by half puts its top at height 0.
        ground.Object.Position = new(0, -0.5f, 0);
        ground.Object.Add(new BoxCollider { Size = new(600, 1, 600) });
        for (var i = 0; i < 18; i++)
        {
            var type = (SceneryDesign.Kind)(i * 5 % Enum.GetValues<SceneryDesign.Kind>().Length);
            var thing = scene.Host.Get<ModelKit>().MakeScenery(new SceneryDesign { Type = type, Seed = i });
            var way = Maths.Euler(0, i * 20, 0);
            // Objects stand 20 degrees apart at radius 58, 67 or 76 in turn: i = 4 is at 80
            // degrees and radius 67.
            thing.SetPose(way.Rotate(new Vector3(0, 0, 58 + (i % 3 * 9))), way);
            scene.Add(thing);
        }
    }
}
