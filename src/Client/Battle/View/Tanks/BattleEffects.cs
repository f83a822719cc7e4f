/*
 * Registers the templates of shots and hits, and calls the registration of skills, support and
 * cards with the same templates. Registering only stores functions; a shot or hit is built when
 * its template runs one. MakeShot turns the parameters of a Shot into a tree of particle effects,
 * and MakeHit joins finished building blocks. Both pass the result to Ready as their last step, so
 * that playing it needs no new memory for particles.
 */
using Duskroll.Engine.Animation;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

/// <summary>Templates for the effects of shots and hits, by the names that the ammunition's data uses.</summary>
public static partial class BattleEffects
{
    /// <summary>
    /// Used both for the speed of the tracer and for the time it lives, which have to agree for it
    /// to end at the right distance.
    /// </summary>
    private const float TracerSpeed = 260;

    /// <summary>
    /// Base colours for the effects of the whole class. They are also the defaults of a Shot, so a
    /// change here alters each ammunition type that doesn't set its own.
    /// </summary>
    private static readonly Color _flame = new(0xFFC46B);
    private static readonly Color _ember = new(0xFF7A24);
    private static readonly Color _steelSpark = new(0xFFE2A8);
    private static readonly Color _dust = new(0xB0A593);

    /// <summary>
    /// Has to run before a template is asked for. A Shot names only what differs from the defaults,
    /// and the names must match the ammunition's data exactly.
    /// </summary>
    public static void Register(Templates templates)
    {
        Add("Effects/Shot", () => MakeShot(new Shot()));
        Add(
            "Effects/Shot Short-Range",
            () => MakeShot(new Shot { Flame = new(0xFFD24A), Tracer = new(0xFFBE55), TracerWidth = 0.2f, Sparks = 16, Spread = 26 }));
        // A narrow, bluish flash with little smoke: 0.6 gives bursts of 7 and 3 puffs instead of
        // 11 and 5.
        Add(
            "Effects/Shot Long-Range",
            () => MakeShot(new Shot { Flame = new(0xCFE6FF), Edge = new(0x5B9BE8), Tracer = new(0x8FC4FF), Spread = 5, Smoke = 0.6f }));
        Add(
            "Effects/Shot Armour-Piercing",
            () => MakeShot(new Shot { Flame = new(0xFFF6E0), Tracer = new(0xFFFFFF), TracerWidth = 0.09f, Spread = 4, Length = 1.5f }));
        // The size of 1.35 enlarges flash, blast, star and smoke, but not the tracer, whose width
        // is set separately.
        Add(
            "Effects/Shot High-Explosive",
            () => MakeShot(new Shot { Tracer = new(0xFF8A24), TracerWidth = 0.26f, Size = 1.35f, Smoke = 1.4f }));
        Add(
            "Effects/Shot Electromagnetic",
            () => MakeShot(new Shot
            {
                Flame = new(0xD8FBFF), Edge = new(0x1FA8E8), Tracer = new(0x30D7FF), TracerWidth = 0.2f, Sparks = 14, Smoke = 0.35f,
            }));
        Add(
            "Effects/Shot Fire",
            () => MakeShot(new Shot
            {
                Flame = new(0xFFB03A), Edge = new(0xFF4A08), Tracer = new(0xFF5D00), TracerWidth = 0.3f, Size = 1.2f, Sparks = 18,
                Spread = 18,
            }));
        // Much smoke and few sparks: 2 gives bursts of 20 and 9 puffs.
        Add(
            "Effects/Shot Smoke",
            () => MakeShot(
                new Shot { Flame = new(0xE8E2D0), Edge = new(0x9A9488), Tracer = new(0xB8C4CA), Size = 0.8f, Smoke = 2, Sparks = 2 }));
        Add(
            "Effects/Hit",
            () => MakeHit(Flash(_flame, 3, 0.12f), Sparks(_steelSpark, 34, 22), Puffs(new(0x4A433B), 14, 0.9f, 2), Splinters(16)));
        // Sparks stay within 24 degrees instead of 55, and there are no splinters, which sets this
        // hit apart from the plain one.
        Add(
            "Effects/Hit Armour-Piercing",
            () => MakeHit(Flash(new(0xFFF2D0), 3.2f, 0.08f), Sparks(new(0xFFFFFF), 36, 26, 24), Puffs(new(0x8A847C), 5, 0.5f, 1)));
        // The 14 flames are followed by 7 more after 0.06 seconds.
        Add("Effects/Hit High-Explosive", () => MakeHit(
            Flash(_flame, 5.5f, 0.12f), Flames(_flame, _ember, 14, 1.5f), Sparks(_flame, 20, 15), Ring(_ember, 5),
            Puffs(new(0x3A332C), 12, 1.1f, 2.2f), Splinters(16)));
        Add("Effects/Hit Electromagnetic", () => MakeHit(
            Flash(new(0x8FF0FF), 3.6f, 0.14f), Sparks(new(0x7FEBFF), 34, 9, 80), Ring(new(0x30D7FF), 4.2f), Glimmer(new(0x30D7FF), 26)));
        // Burning emits for 1.6 seconds and its last flames live for up to 0.6, so it outlasts the
        // flash and the first flames by far.
        Add("Effects/Hit Fire", () => MakeHit(
            Flash(_ember, 3, 0.1f), Flames(new(0xFFB03A), new(0xFF4A08), 16, 1), Drops(new(0xFF7A18), 20), Burning(),
            Puffs(new(0x2E2824), 6, 0.8f, 1.9f)));
        Add("Effects/Hit Smoke", () => MakeHit(Flash(new(0xC8C0B0), 1.6f), Cloud(new(0xB4B9BA)), Sparks(_steelSpark, 6, 8)));

        RegisterSkills(templates);
        RegisterSupport(templates);
        RegisterCards(templates);

        void Add(string name, Func<Component> make) => templates.Register(new Template(name, () => make().Object));
    }

    /// <summary>Effect of a shot: muzzle flash, pressure wave, smoke, dust and tracer.</summary>
    private static TankShootEffect MakeShot(Shot shot)
    {
        // Kept in a variable because it is both a child of the flash and the Trail of the effect.
        // It has no lifetime here; the curve below supplies it.
        var tracer = new ParticleEffect
        {
            Name = "Tracer",
            Duration = 0.05f,
            Bursts = { new(0, 1) },
            Shape = ParticleShape.Cone(0),
            Speed = TracerSpeed,
            Size = shot.TracerWidth,
            Stretch = 0.03f * shot.Length,
            Colors = [shot.Tracer],
            Material = _light,
        };
        // Also needed twice, as a child and as the Dust of the effect. It starts from a sphere, so
        // it spreads in all directions and not along the gun.
        var dust = new ParticleEffect
        {
            Name = "Dust",
            Duration = 0.1f,
            Bursts = { new(0, 14) },
            Shape = ParticleShape.Sphere(0.7f),
            Speed = new(2.5f, 7),
            Drag = 2.6f,
            Lifetime = new(0.8f, 1.5f),
            Size = new(0.5f, 0.9f),
            Growth = [0.5f, 1.6f, 2.3f, 2.8f],
            Colors = [_dust.Fade(0), _dust.Fade(0.5f), _dust.Fade(0.26f), _dust.Fade(0)],
            Spin = new(-30, 30),
            Material = _smoke,
        };
        // The flash is the root of the tree, so the other parts take its position and rotation.
        var flash = Flash(shot.Flame, 2.6f * shot.Size, 0.1f);
        // Flash, blast and star move with the gun. Sparks, smoke, tracer and dust don't have this
        // setting, so they are left behind when the tank drives on.
        flash.StaysInWorld = false;
        flash.Children =
        [
            new ParticleEffect
            {
                // The blast keeps to 0.6 of the spread, 7.2 degrees for the default of 12, so it
                // forms a tongue inside the sparks. The star after it opens to 86 degrees, almost
                // across the gun. The smoke's counts are rounded down and then raised by 2 and 1,
                // so that even a small factor leaves some: 0.35 gives 5 and 2.
                Name = "Blast",
                Duration = 0.05f,
                Bursts = { new(0, 7) },
                Shape = ParticleShape.Cone(shot.Spread * 0.6f),
                Speed = new(12, 26),
                Stretch = 0.11f,
                Lifetime = new(0.07f, 0.12f),
                Size = new(0.5f * shot.Size, 0.85f * shot.Size),
                Growth = [1, 1.2f, 0.6f],
                Colors = [shot.Flame, shot.Edge.Fade(0.9f), shot.Edge.Fade(0)],
                Material = _light,
                StaysInWorld = false,
            },
            new ParticleEffect
            {
                Name = "Star",
                Duration = 0.05f,
                Bursts = { new(0, 9) },
                Shape = ParticleShape.Cone(86),
                Speed = new(9 * shot.Size, 25 * shot.Size),
                Stretch = 0.1f,
                Lifetime = new(0.06f, 0.1f),
                Size = new(0.3f * shot.Size, 0.55f * shot.Size),
                Colors = [shot.Flame, shot.Edge.Fade(0.8f), shot.Edge.Fade(0)],
                Material = _light,
                StaysInWorld = false,
            },
            Sparks(shot.Flame, shot.Sparks, 20, shot.Spread),
            new ParticleEffect
            {
                Name = "Smoke",
                Duration = 0.08f,
                Bursts = { new(0, (int)(9 * shot.Smoke) + 2), new(0.05f, (int)(4 * shot.Smoke) + 1) },
                Shape = ParticleShape.Cone(shot.Spread + 4, 0.05f),
                Speed = new(1, 13),
                Drag = 3.6f,
                Lifetime = new(0.7f, 1.6f),
                Size = new(0.45f * shot.Size, 0.85f * shot.Size),
                Growth = [0.8f, 2.1f, 3, 3.6f],
                Colors = [shot.Flame.Fade(0.8f), new(0xA0958A, 0.5f), new(0x9C948C, 0.26f), new(0x9C9890, 0)],
                Gravity = -0.35f,
                Spin = new(-40, 40),
                Material = _smoke,
            },
            tracer,
            dust,
        ];
        // The curve turns a distance into the time that the tracer needs for it: 130 takes 0.5
        // seconds, and 400 about 1.54. Ready has to wait until the flash and its children are
        // attached, as it would miss parts added later.
        return Ready(new TankShootEffect(flash)
        {
            Trail = tracer, TrailLifetimeCurve = Curve.Linear((0, 0), (400, 400 / TracerSpeed)), Dust = dust, Children = [flash],
        });
    }

    /// <summary>Effect of an impact. Its parts start on the surface, although the effect is placed slightly above it.</summary>
    private static TankHitEffect MakeHit(params ParticleEffect[] parts)
    {
        // Adding keeps the distance that a part has set for itself: a ring at 0.7 ends at 0.15, a
        // flash of size 3 at 0.29. As the parts are changed in place, they must be new for each
        // hit; one used twice would be moved twice.
        foreach (var part in parts)
            part.Object.LocalPosition += new Vector3(0, 0, -0.55f);
        // Emits nothing through bursts of its own. It only holds the parts together, so that the
        // component has one effect to play.
        var first = new ParticleEffect { Name = "Hit", Duration = 0.05f, Children = parts };
        return Ready(new TankHitEffect(first) { Children = [first] });
    }

    /// <summary>Parameters for the shot of an ammunition type.</summary>
    private readonly record struct Shot()
    {
        /// <summary>
        /// The empty parameter list of the struct makes new Shot() run these initialisers.
        /// default(Shot) would skip them and leave sizes and counts at zero.
        /// </summary>
        public Color Flame { get; init; } = _flame;

        /// <summary>
        /// Colour to which blast and star fade at their edges; the flash itself uses only Flame.
        /// </summary>
        public Color Edge { get; init; } = _ember;

        /// <summary>
        /// The tracer keeps this colour for its whole life.
        /// </summary>
        public Color Tracer { get; init; } = new(0xFFD9A0);

        public float TracerWidth { get; init; } = 0.15f;

        /// <summary>
        /// Factor for the stretch of the tracer: 1.5 gives 0.045 instead of 0.03.
        /// </summary>
        public float Length { get; init; } = 1;

        /// <summary>
        /// Factor for flash, blast, star and smoke particles; dust, sparks and tracer ignore it.
        /// </summary>
        public float Size { get; init; } = 1;

        /// <summary>
        /// Factor for the number of smoke particles, not for their size.
        /// </summary>
        public float Smoke { get; init; } = 1;

        /// <summary>
        /// Number of sparks in the one burst of a shot.
        /// </summary>
        public int Sparks { get; init; } = 8;

        /// <summary>Spread in degrees.</summary>
        public float Spread { get; init; } = 12;
    }
}
