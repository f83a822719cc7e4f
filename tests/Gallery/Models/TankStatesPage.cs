/*
 * Puts three tanks of one design side by side to check their textures and their explosion. Make
 * gives the outer two a pattern and a decal, both computed pixel by pixel in Paint, and turns them
 * to opposite sides. The middle one stands further back, and Explode breaks it up shortly before
 * the picture is taken.
 */
using Duskroll.Engine.Assets;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;
using Duskroll.Engine.Physics;

namespace Duskroll.Gallery.Models;

/// <summary>A tank with a pattern and a decal from both sides, and one that has just exploded.</summary>
internal sealed class TankStatesPage : GalleryPage
{
    public override string Name => "models/tank-states";

    public override float ShotAfter => 1;

    public override void Make(Scene scene)
    {
        Outdoors.Make(scene, new(0, 4, 18), new(0, 1.6f, 0), 38);
        var design = scene.Host.Get<AssetStore>().Load<TankDesign>("bramble-mk-ii");
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var tank = scene.Add(scene.Host.Get<ModelKit>().MakeTank(design));
            tank.Object.SetPose(new(side * 6.5f, 0, 0), Maths.Euler(0, side * 78, 0));
            // Wavy stripes: alpha is 1 where the sine exceeds 0.2 and 0 elsewhere, so the colour
            // is the same throughout and only alpha draws the pattern.
            tank.BodyMaterial.SetTexture(
                "_PatternMap", Paint((x, y) => new(0x3B4630, MathF.Sin((x * 9) + (3 * MathF.Sin(y * 6))) > 0.2f ? 1 : 0)));
            tank.BodyMaterial.SetFloat("_PatternLerp", 0.8f);
            // An F in a ring reveals any mirroring.
            tank.BodyMaterial.SetTexture("_DecalMap", Paint((x, y) => new(0xEAE2C8,
                MathF.Abs(new Vector2(x - 0.5f, y - 0.5f).Length() - 0.42f) < 0.035f
                    || (x is > 0.36f and < 0.45f && y is > 0.26f and < 0.74f)
                || (x is > 0.36f and < 0.66f && y is > 0.26f and < 0.35f)
                    || (x is > 0.36f and < 0.58f && y is > 0.46f and < 0.54f) ? 1 : 0)));
        }
        var last = scene.Add(scene.Host.Get<ModelKit>().MakeTank(design));
        last.Object.Position = new(0, 0, -4);
        // Leaves the parts 0.7 s to fly until the picture at 1 s.
        last.After(0.3f, () => Explode(last));
    }

    private static void Explode(TankModel tank)
    {
        tank.Exploded.Active = true;
        // Loops over a copy, so that changes to the children cannot disturb the loop.
        foreach (var part in tank.Object.Children.ToList())
        {
            if (part.Get<RigidBody>() is { } body)
            {
                part.Layer = Layers.ExplodingTank;
                part.Get<BoxCollider>()!.Enabled = true;
                body.AngularDrag = 2;
                // Comes before the push, since a kinematic body does not respond to forces.
                body.Kinematic = false;
                body.AddExplosion(45, tank.Object.Position + new Vector3(0, 0, 0.5f), 0, lift: 2);
            }
            else if (part != tank.Exploded && part != tank.Effects)
            {
                // Parts without a body cannot fly off and would stay in place, so they are hidden,
                // except the exploded model and the effects.
                part.Active = false;
            }
        }
    }

    private static Texture Paint(Func<float, float, Color> color)
    {
        var pixels = new byte[256 * 256 * 4];
        for (var i = 0; i < 256 * 256; i++)
        {
            // Pixels run row by row: i = 300 gives x = 44 / 256 and y = 1 / 256, so both stay
            // below 1. The colour's components must lie between 0 and 1, as they are multiplied by
            // 255 and cut to bytes.
            var c = color(i % 256 / 256f, i / 256 / 256f);
            (pixels[4 * i], pixels[(4 * i) + 1], pixels[(4 * i) + 2], pixels[(4 * i) + 3]) =
                ((byte)(c.R * 255), (byte)(c.G * 255), (byte)(c.B * 255), (byte)(c.A * 255));
        }
        return new Texture(256, 256, pixels);
    }
}
