/*
 * Supplies the shared materials and the small particle effects from which shots, hits, skills and
 * support effects are composed. Each factory returns a new effect, so a caller may move it, change
 * it or give it children without touching another one. Ready comes last, when a tree of effects is
 * complete, because it reserves particles only for the parts that it finds below the given
 * component. Track dust and exhaust are complete effects for use outside the class.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

// Building blocks of the effects. They face along the z axis, away from a surface; large particles keep a distance so that the surface
// doesn't cut them.
public static partial class BattleEffects
{
    /// <summary>
    /// These materials are created once and handed to many effects, so they carry no colour; the
    /// tint comes from the Colors of each effect. A colour set on one of them would concern all its
    /// users. Lights and fire use the glowing shader, smoke and debris the clear one.
    /// </summary>
    private static readonly Material _light = Make(Shader.Glow, Textures.Spot);
    private static readonly Material _fire = Make(Shader.Glow, Textures.Smoke);
    private static readonly Material _smoke = Make(Shader.Clear, Textures.Smoke);
    private static readonly Material _solid = Make(Shader.Clear, Textures.White);
    private static readonly Material _wave = Make(Shader.Glow, Textures.Ring);

    /// <summary>
    /// The material takes the name of its texture, so _fire and _smoke have the same name and
    /// differ only in their shader.
    /// </summary>
    private static Material Make(Shader shader, Texture texture)
    {
        var material = new Material(shader, texture.Name);
        material.SetTexture("_MainTex", texture);
        return material;
    }

    /// <summary>Preallocates the particles of three overlapping plays, so that none are allocated during a battle.</summary>
    private static T Ready<T>(T effect) where T : Component
    {
        // Inactive objects count too, since a template's parts needn't be active when it is built.
        foreach (var part in effect.GetAllBelow<ParticleEffect>(inactive: true))
        {
            // One play needs its bursts plus the continuous particles that live at the same time.
            // That time is limited by the shorter of duration and lifetime: either the emission
            // ends or the first particles die. The 1 makes up for rounding down. Glimmer with a
            // count of 26 has a burst of 8 and 52 per second for 0.35 seconds: 3 * (8 + 18 + 1) =
            // 81.
            part.Emit(3 * (part.Bursts.Sum(burst => burst.Count) + (int)(part.Rate * MathF.Min(part.Duration, part.Lifetime.Max)) + 1));
            // The emitted particles must not be seen, so they are removed at once. Children are
            // left out because the loop reaches each part itself.
            part.Clear(withChildren: false);
        }
        return effect;
    }

    /// <summary>
    /// Two spots that stand still, one over the other. The distance from the surface grows with the
    /// size, so that a large flash isn't cut: a size of 3 is placed 0.84 away. The lifetime varies
    /// between 80 and 100 percent of the given seconds.
    /// </summary>
    private static ParticleEffect Flash(Color color, float size, float seconds = 0.07f) => new()
    {
        Name = "Flash",
        Object = { LocalPosition = new(0, 0, size * 0.28f) },
        Duration = 0.05f,
        Bursts = { new(0, 2) },
        Speed = 0,
        Lifetime = new(seconds * 0.8f, seconds),
        Size = new(size * 0.7f, size),
        Growth = [0.8f, 1.1f, 1],
        Colors = [color, color.Fade(0.7f), color.Fade(0)],
        Material = _light,
    };

    /// <summary>
    /// The speed is that of the fastest spark; the slowest has 30 percent of it, so 22 gives 6.6 to
    /// 22. The spread is the angle of the cone in degrees. Positive gravity pulls the sparks down,
    /// whereas smoke and flames have a negative one and rise.
    /// </summary>
    private static ParticleEffect Sparks(Color color, int count, float speed, float spread = 55) => new()
    {
        Name = "Sparks",
        Duration = 0.05f,
        Bursts = { new(0, count) },
        Shape = ParticleShape.Cone(spread),
        Speed = new(speed * 0.3f, speed),
        Gravity = 9.81f,
        Drag = 1.2f,
        Stretch = 0.035f,
        Lifetime = new(0.15f, 0.55f),
        Size = new(0.04f, 0.085f),
        Colors = [color, color, color.Fade(0)],
        Material = _light,
    };

    /// <summary>
    /// The size sets both the particles and their distance from the surface, 0.4 of the size.
    /// Colours begin and end transparent, so that puffs neither pop up nor vanish suddenly. Drag
    /// stops the fast ones early, and the slightly negative gravity then lets them rise.
    /// </summary>
    private static ParticleEffect Puffs(Color color, int count, float size, float seconds) => new()
    {
        Name = "Smoke",
        Duration = 0.1f,
        Bursts = { new(0, count) },
        Object = { LocalPosition = new(0, 0, size * 0.4f) },
        Shape = ParticleShape.Cone(60, 0.25f),
        Speed = new(0.6f, 5),
        Drag = 3,
        Gravity = -0.5f,
        Lifetime = new(seconds * 0.6f, seconds),
        Size = new(size * 0.6f, size),
        Growth = [0.7f, 1.9f, 2.6f, 3.2f],
        Colors = [color.Fade(0), color.Fade(0.55f), color.Fade(0.3f), color.Fade(0)],
        Spin = new(-40, 40),
        Material = _smoke,
    };

    /// <summary>Debris of earth, stone and paint.</summary>
    private static ParticleEffect Splinters(int count) => new()
    {
        Name = "Splinters",
        Duration = 0.05f,
        Bursts = { new(0, count) },
        Shape = ParticleShape.Cone(45, 0.25f),
        Speed = new(2, 8),
        Gravity = 9.81f,
        Lifetime = new(0.4f, 0.9f),
        Size = new(0.04f, 0.11f),
        Spin = new(-500, 500),
        Colors = [new(0x2E2822), new(0x2E2822), new(0x2E2822, 0)],
        Material = _solid,
    };

    /// <summary>
    /// The size scales distance, radius, speed and particles together, so a larger fire keeps its
    /// form: 1.5 gives a distance of 0.9, a radius of 0.45 and a top speed of 7.5. The second burst
    /// has half the count, rounded down, and must lie within the duration: 0.06 is before 0.12.
    /// </summary>
    private static ParticleEffect Flames(Color inner, Color outer, int count, float size) => new()
    {
        Name = "Flames",
        Object = { LocalPosition = new(0, 0, size * 0.6f) },
        Duration = 0.12f,
        Bursts = { new(0, count), new(0.06f, count / 2) },
        Shape = ParticleShape.Cone(70, 0.3f * size),
        Speed = new(0.5f, 5 * size),
        Drag = 4,
        Gravity = -1.5f,
        Lifetime = new(0.25f, 0.55f),
        Size = new(0.6f * size, 1.1f * size),
        Growth = [0.5f, 1.5f, 1.7f, 1.3f],
        Colors = [inner, inner.Fade(0.85f), outer.Fade(0.6f), outer.Fade(0)],
        Spin = new(-90, 90),
        Material = _fire,
    };

    /// <summary>Burning drops that fall to the ground.</summary>
    private static ParticleEffect Drops(Color color, int count) => new()
    {
        Name = "Drops",
        Duration = 0.05f,
        Bursts = { new(0, count) },
        Shape = ParticleShape.Cone(60),
        Speed = new(3, 9),
        Gravity = 9.81f,
        Lifetime = new(0.5f, 1),
        Size = new(0.08f, 0.18f),
        Stretch = 0.02f,
        Colors = [color, color, color.Fade(0.8f), color.Fade(0)],
        Material = _light,
    };

    /// <summary>A small fire of about two seconds.</summary>
    private static ParticleEffect Burning() => new()
    {
        Name = "Burning",
        Duration = 1.6f,
        Rate = 22,
        Shape = ParticleShape.Sphere(0.5f),
        Speed = new(0.1f, 0.5f),
        Gravity = -2.5f,
        Lifetime = new(0.35f, 0.6f),
        Size = new(0.3f, 0.6f),
        Growth = [0.6f, 1.1f, 0.5f],
        Colors = [new(0xFFC050, 0.6f), new(0xFF5A10, 0.6f), new(0xA02808, 0)],
        Material = _fire,
    };

    /// <summary>
    /// A single particle without speed; only its growth makes the wave spread. Its distance from
    /// the surface is fixed at 0.7, unlike that of a flash, which depends on the size.
    /// </summary>
    private static ParticleEffect Ring(Color color, float size, float seconds = 0.22f) => new()
    {
        Name = "Wave",
        Object = { LocalPosition = new(0, 0, 0.7f) },
        Duration = 0.05f,
        Bursts = { new(0, 1) },
        Speed = 0,
        Lifetime = seconds,
        Size = size,
        Growth = [0.15f, 0.7f, 0.95f, 1.1f],
        Colors = [color.Fade(0.7f), color.Fade(0.4f), color.Fade(0)],
        Material = _wave,
    };

    /// <summary>Sparks that hover and tremble.</summary>
    private static ParticleEffect Glimmer(Color color, int count) => new()
    {
        Name = "Glimmer",
        Duration = 0.35f,
        Rate = count * 2,
        Bursts = { new(0, count / 3) },
        Shape = ParticleShape.Sphere(1.1f),
        Speed = new(0.3f, 1.6f),
        Lifetime = new(0.15f, 0.5f),
        Size = new(0.06f, 0.2f),
        Growth = [1, 0.3f, 1.2f, 0.2f, 0.9f, 0],
        Colors = [color, Color.White, color, color.Fade(0)],
        Material = _light,
    };

    /// <summary>
    /// The burst of 16 hides the place at once, and 20 per second over 0.6 seconds add 12 more. As
    /// a particle lives for up to 3.4 seconds, the last ones are gone about 4 seconds after the
    /// hit.
    /// </summary>
    private static ParticleEffect Cloud(Color color) => new()
    {
        Name = "Cloud",
        Object = { LocalPosition = new(0, 0, 0.8f) },
        Duration = 0.6f,
        Rate = 20,
        Bursts = { new(0, 16) },
        Shape = ParticleShape.Cone(75, 0.4f),
        Speed = new(0.8f, 4.5f),
        Drag = 2.4f,
        Gravity = -0.12f,
        Lifetime = new(1.8f, 3.4f),
        Size = new(0.9f, 1.5f),
        Growth = [0.5f, 1.7f, 2.2f, 2.6f],
        Colors = [color.Fade(0), color.Fade(0.55f), color.Fade(0.45f), color.Fade(0.2f), color.Fade(0)],
        Spin = new(-20, 20),
        Material = _smoke,
    };

    /// <summary>Dust behind a track, in proportion to the distance driven.</summary>
    public static ParticleEffect MakeTrackDust(float width) => new()
    {
        Name = "Track dust",
        Loops = true,
        PlaysWhenEnabled = true,
        RatePerMetre = 1.6f,
        Shape = ParticleShape.Cone(35, width / 2),
        Speed = new(0.3f, 1.6f),
        Drag = 1.5f,
        Gravity = -0.12f,
        Lifetime = new(0.9f, 2.2f),
        Size = new(0.5f, 1),
        Growth = [0.5f, 1.5f, 2.2f, 2.8f],
        Colors = [_dust.Fade(0), _dust.Fade(0.5f), _dust.Fade(0.26f), _dust.Fade(0)],
        Spin = new(-30, 30),
        Material = _smoke,
    };

    /// <summary>Adjusts an exhaust effect. Its puffs are thin, since many overlap.</summary>
    public static void TuneExhaust(ParticleEffect exhaust)
    {
        // The effect belongs to the caller and is changed in place. What isn't set here, such as
        // its rate, gravity and growth, stays as the caller made it.
        exhaust.PlaysWhenEnabled = true;
        exhaust.Material = _smoke;
        exhaust.Shape = ParticleShape.Cone(16, 0.05f);
        exhaust.Speed = new(0.5f, 2.4f);
        exhaust.Drag = 1.4f;
        exhaust.Lifetime = new(0.4f, 1.1f);
        exhaust.Size = new(0.12f, 0.24f);
        exhaust.Spin = new(-60, 60);
        // The opacity rises from 0.1 to 0.12 and then falls to zero, so that a puff doesn't end
        // with a visible jump.
        exhaust.Colors = [new(0x4A4640, 0.1f), new(0x5A554E, 0.12f), new(0x7A746C, 0.06f), new(0x8A847C, 0)];
    }
}
