/*
 * Adds winter to the hangar scene as one removable object, which Hangar creates and destroys
 * through HasSnow. Build makes a single mesh for the ground sheet, roof snow and mounds, then
 * three looping flake effects grouped under one object with a SnowController. The roof snow is
 * derived from Hangar.Halls, so it follows the buildings.
 */
using Duskroll.Battle.Maps.Motion;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Garage.Windows;

/// <summary>Winter decoration of the hangar scene: snow on the ground and roofs, and snowfall.</summary>
public sealed class HangarSnow : Component
{
    /// <summary>
    /// Height of the snow above the apron. It must stay above 0 to cover the concrete, and below
    /// 0.02 and 0.03, where the light spot and the tank's shade lie.
    /// </summary>
    private const float Depth = 0.01f;

    private static readonly Color _white = new(0xAEB7CC);

    protected override void Build()
    {
        var snow = new Material(Shader.Solid, "Snow") { Color = _white };
        snow.SetFloat("_Grain", 0.05f);
        snow.SetFloat("_RimIntensity", 0.1f);
        Object.AddChild(new MeshRenderer(MakeGround(), snow) { CastsShadow = false }.Object);
        var kinds = new SceneObject("Falling snow");
        // Three strengths of snowfall.
        foreach (var (rate, wind) in (ReadOnlySpan<(float, float)>)[(60, 0.5f), (110, 1.6f), (25, 0.2f)])
            kinds.AddChild(MakeFlakes(rate, wind).Object);
        kinds.Add(new SnowController());
        Object.AddChild(kinds);
    }

    private static Mesh MakeGround()
    {
        // The fixed seed gives the same mounds every time; adding or reordering random calls
        // reshapes them.
        var random = new RandomSource(12);
        var ground = new MeshBuilder { Bevel = 0, Color = Color.White };
        ground.At(0, Depth - 0.5f, 240).Box(900, 1, 600);
        foreach (var (x, z, width, height) in Hangar.Halls)
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // Each side covers one roof slope from 0.3 outside the wall up to the ridge. On a
                // hall 9 high the snow starts at 6.21, just under the eaves at 6.3.
                ground.Add(Solid.Extrude(
                    [new(side * 12.3f, height * 0.69f), new(side * 12.3f, (height * 0.69f) + 0.5f), new(0, height + 0.55f), new(0, height)],
                    width + 0.6f)
                    .Moved(Matrix4x4.CreateTranslation(x, 0, z)));
            }
        }
        // The mounds are centred at z 42 to 104, in front of the nearest halls at 112.
        for (var i = 0; i < 26; i++)
            ground.At(random.Range(-110f, 110f), 0, random.Range(42f, 104f)).Blob(
                new(random.Range(9f, 26f), random.Range(0.8f, 2.6f), random.Range(6f, 12f)), 0.1f, random);
        return ground.ToMesh("Snow");
    }

    /// <summary>
    /// More wind moves the source further to the side and tilts it more: 1.6 gives an offset of
    /// -4.8 and an angle of 77.2 degrees. The opening burst is six seconds' worth of flakes, the
    /// shortest lifetime, so a rate of 110 starts with 660.
    /// </summary>
    private static ParticleEffect MakeFlakes(float rate, float wind)
    {
        var flake = new Material(Shader.Clear, "Flake") { Color = Color.White };
        flake.SetTexture("_MainTex", Textures.Spot);
        return new ParticleEffect
        {
            Loops = true,
            PlaysWhenEnabled = true,
            Rate = rate,
            // Starts with the air already full of flakes.
            Bursts = { new(0, (int)(rate * 6)) },
            Duration = 1000,
            Shape = ParticleShape.Box(new(22, 26, 6)),
            Lifetime = new(6, 9),
            Speed = new(0.8f, 1.5f),
            Size = new(0.04f, 0.13f),
            Colors = [Color.White.Fade(0), Color.White.Fade(0.9f), Color.White.Fade(0.9f), Color.White.Fade(0)],
            Material = flake,
            // Falls downwards and sideways with the wind.
            Object = { LocalPosition = new(-wind * 3, 4, 0), LocalRotation = Maths.Euler(90 - (wind * 8), 90, 0) },
        };
    }
}
