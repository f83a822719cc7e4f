/*
 * Composes explosions and festive effects from small particle builders, some of which serve other
 * effects, too. Each composition has a root effect whose children are placed relative to it, so
 * moving the root moves the whole. Upright turns and places a child, while effects with a
 * spherical shape can do without the turn. The private builders return plain effects, and the
 * methods that hand out a finished effect pass it through Ready once its children are set.
 */
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Battle.View.Tanks;

// Explosions of tanks, and seasonal effects.
public static partial class BattleEffects
{
    /// <summary>Explosion with fireball, debris and smoke. The smoke is thickest after two seconds, when the wreck is removed.</summary>
    public static TankBlast MakeBlast(float size)
    {
        // Height of the explosion's centre. The root is raised by it, so children that belong on
        // the ground, dust and black smoke, are moved back by -middle: for size 2 the root is at
        // 2.8 and they are at -2.8 below it.
        var middle = new Vector3(0, 1.4f * size, 0);
        // Size scales distances and speeds but not particle counts. Fireball(34) emits 34 + 17 +
        // 11 = 62 clouds, as the integer divisions round down. By second 2 the black smoke has
        // emitted 2 * 13 = 26 puffs by rate and 48 by bursts; the shortest lifetime is 2.4, so all
        // 74 still exist and can cover the wreck's removal. Changing burst times or lifetimes
        // moves that peak.
        var first = Flash(new(0xFFE3AC), 8 * size, 0.1f);
        first.Children =
        [
            Upright(Fireball(34, size)),
            Upright(Flames(new(0xC4581A, 0.4f), new(0xB02C04), 9, 2 * size)),
            Upright(Sparks(_flame, 50, 26, 75)),
            Upright(Drops(new(0xFF8A30), 22)),
            Upright(Splinters(34)),
            new ParticleEffect
            {
                Name = "Ground dust",
                Object = { LocalPosition = -middle },
                Duration = 0.08f,
                Bursts = { new(0, 30) },
                Shape = ParticleShape.Sphere(size),
                Speed = new(4, 13 * size),
                Drag = 3,
                Lifetime = new(0.9f, 2),
                Size = new(0.9f, 1.7f * size),
                Growth = [0.5f, 1.6f, 2.2f, 2.6f],
                Colors = [_dust.Fade(0), _dust.Fade(0.45f), _dust.Fade(0.22f), _dust.Fade(0)],
                Spin = new(-30, 30),
                Material = _smoke,
            },
            Upright(new ParticleEffect
            {
                Name = "Black smoke",
                Object = { Layer = Layers.Smoke },
                Duration = 7,
                Rate = 13,
                Bursts = { new(0.45f, 16), new(1.7f, 20), new(1.95f, 12) },
                Shape = ParticleShape.Cone(22, 1.5f * size),
                Speed = new(0.1f, 3.4f),
                Drag = 0.4f,
                Gravity = -0.4f,
                Lifetime = new(2.4f, 4.8f),
                Size = new(1.3f * size, 2.4f * size),
                Growth = [0.5f, 1.3f, 1.9f, 2.6f],
                Colors = [new(0x241F1B, 0), new(0x241F1B, 0.6f), new(0x38322D, 0.45f), new(0x554E48, 0.22f), new(0x6A635C, 0)],
                Spin = new(-18, 18),
                Material = _smoke,
            }, -middle),
        ];
        // Moves only the root; the children follow, as their positions are relative to it.
        first.Object.LocalPosition = middle;
        return Ready(new TankBlast(first, size) { Children = [first] });
    }

    /// <summary>Stars behind a moving tank.</summary>
    public static ParticleEffect MakeFestiveTrail() => Ready(new ParticleEffect
    {
        Name = "Festive trail",
        Loops = true,
        RatePerMetre = 5,
        Shape = ParticleShape.Box(new(1.8f, 0.4f, 0.2f)),
        Speed = new(0, 0.6f),
        Gravity = -0.3f,
        Lifetime = new(0.5f, 1.3f),
        Size = new(0.07f, 0.2f),
        Growth = [0.5f, 1.2f, 0.6f, 1.1f, 0],
        Colors = [new(0xF7D03E), new(0xFF8A5A), new(0x30D7FF, 0)],
        Material = _light,
    });

    /// <summary>
    /// Lower count and speed than the final effect, since Confetti derives its slowest pieces from
    /// the speed: 5 gives 1.5 to 5, and 11 gives 3.3 to 11.
    /// </summary>
    public static ParticleEffect MakeFestiveHit() => Ready(Confetti("Festive hit", 26, 5));

    public static ParticleEffect MakeFestiveEnd()
    {
        // The confetti itself is the root, and assigning Children is safe for MakeFestiveHit
        // because Confetti returns a new effect for each call.
        var rocket = Confetti("Festive end", 60, 11);
        rocket.Children = [Upright(Sparks(new(0xF7D03E), 40, 16, 80)), Glimmer(new(0xFF8AD8), 40), Ring(new(0xF7D03E), 7)];
        return Ready(rocket);
    }

    private static ParticleEffect Confetti(string name, int count, float speed) => new()
    {
        Name = name,
        Duration = 0.06f,
        Bursts = { new(0, count) },
        Shape = ParticleShape.Sphere(0.6f),
        Speed = new(speed * 0.3f, speed),
        Drag = 2,
        Gravity = 3,
        Lifetime = new(0.8f, 2),
        Size = new(0.07f, 0.15f),
        Spin = new(-600, 600),
        Colors = [new(0xF7D03E), new(0xFF5D00), new(0x30D7FF), new(0x7BC043, 0)],
        Material = _solid,
    };

    /// <summary>Burning clouds that turn into smoke.</summary>
    private static ParticleEffect Fireball(int count, float size) => new()
    {
        Name = "Fireball",
        Duration = 0.2f,
        Bursts = { new(0, count), new(0.07f, count / 2), new(0.14f, count / 3) },
        Shape = ParticleShape.Cone(48, 0.9f * size),
        Speed = new(2, 17 * size),
        Drag = 4.2f,
        Gravity = -3.5f,
        Lifetime = new(0.6f, 1.4f),
        Size = new(1.5f * size, 2.9f * size),
        Growth = [0.4f, 1.2f, 1.5f, 1.8f, 2],
        Colors = [new(0xFFDA8C), new(0xFFAA44, 0.95f), new(0xD8561A, 0.85f), new(0x4A2C1C, 0.6f), new(0x2C2622, 0.3f), new(0x2C2622, 0)],
        Spin = new(-70, 70),
        Material = _smoke,
    };

    /// <summary>
    /// Turns the effect so that its emission direction points up. It overwrites position and
    /// rotation, so a LocalPosition from the initializer would be lost; pass it as place instead.
    /// Other settings, such as the layer of the black smoke, remain.
    /// </summary>
    private static ParticleEffect Upright(ParticleEffect effect, Vector3 place = default)
    {
        effect.Object.SetPose(place, Maths.Euler(-90, 0, 0));
        return effect;
    }
}
