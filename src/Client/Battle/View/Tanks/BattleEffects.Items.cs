/*
 * Builds the particle effects of items that wait to be collected, land or are taken. Each method
 * returns a new effect that plays when enabled and has its z axis turned upwards, because the
 * building blocks it is made of face along z.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

// Effects of items to collect.
public static partial class BattleEffects
{
    private static readonly Quaternion _upwards = Maths.Euler(-90, 0, 0);

    /// <summary>Highlights an item with rising lights and a ring on the ground.</summary>
    public static ParticleEffect MakeLure(Color light) => new()
    {
        Name = "Lure",
        Loops = true,
        PlaysWhenEnabled = true,
        Object = { LocalRotation = _upwards },
        Rate = 9,
        Shape = ParticleShape.Cone(4, 1.1f),
        Speed = new(0.8f, 2),
        Lifetime = new(0.9f, 1.9f),
        Size = new(0.1f, 0.24f),
        Growth = [0.4f, 1, 0.7f, 0],
        Colors = [light.Fade(0), light, light.Fade(0)],
        Material = _light,
        Children =
        [
            new ParticleEffect
            {
                // The halo has no speed, so it stays where it appears. At 1.4 per second and a
                // life of 1.6 seconds about two overlap (1.4 * 1.6 = 2.24), so the light doesn't
                // go out between them.
                Name = "Halo",
                Loops = true,
                PlaysWhenEnabled = true,
                Object = { LocalPosition = new(0, 0, 1.1f) },
                Rate = 1.4f,
                Shape = ParticleShape.Cone(0),
                Speed = 0,
                Lifetime = 1.6f,
                Size = 4.6f,
                Growth = [0.8f, 1, 0.8f],
                Colors = [light.Fade(0), light.Fade(0.22f), light.Fade(0)],
                Material = _light,
            },
        ],
    };

    /// <summary>Dust of an item that lands.</summary>
    public static ParticleEffect MakeLanding()
    {
        // The next step replaces the cone that Puffs sets by a wider one, so that the dust spreads
        // along the ground.
        var dust = Puffs(_dust, 16, 1.1f, 1.3f);
        (dust.PlaysWhenEnabled, dust.Object.LocalRotation, dust.Shape) = (true, _upwards, ParticleShape.Cone(80, 0.8f));
        return dust;
    }

    /// <summary>Flash at the place of a collected item.</summary>
    public static ParticleEffect MakeTaken(Color light)
    {
        var flash = Flash(light, 3.4f, 0.16f);
        flash.PlaysWhenEnabled = true;
        flash.Object.LocalRotation = _upwards;
        // Children follow the rotation of the flash, so they need none of their own.
        flash.Children = [Sparks(light, 22, 9, 35), Ring(light, 4.5f), Glimmer(light, 20)];
        return flash;
    }
}
