/*
 * Supplies the effects of power-up cards as templates, named by PowerUpTemplates.Effects plus a
 * card name. RegisterCards only stores factories; particles, models and controllers are created
 * when a template calls its factory. Most factories wrap a finished particle effect in a
 * controller that also gets the names of its sounds, while nitro and recovery controllers receive
 * a builder method that they can call themselves. The builders share the colours, materials and
 * shield mesh held in static fields, so a change to one of these shows in several effects.
 */
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.View.Cards;
using Duskroll.Core.Managers;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Models;

namespace Duskroll.Battle.View.Tanks;

// Effects of power-up cards that change a tank or what others can see of it.
public static partial class BattleEffects
{
    private static readonly Color _frost = new(0xBFEBFF);
    private static readonly Color _radio = new(0xB79CFF);
    private static readonly Material _cross = Make(Shader.Glow, Textures.Cross);
    /// <summary>
    /// One mesh for all shields. MakeBubble reads no other static field, which matters because C#
    /// doesn't define the initialisation order between the declarations of a partial class.
    /// </summary>
    private static readonly Mesh _bubble = MakeBubble();

    private static void RegisterCards(Templates templates)
    {
        Add("Shield", static () => MakeShield());
        // Slipstream() is called here, but Afterburner is passed as a method, so that the
        // controller can create flames itself. The slipstream emits per metre: at 10 metres a
        // second it makes 16 streaks a second, and none while the tank stands. The flames have a
        // fixed rate and burn in both cases.
        Add(
            "Nitro",
            static () => new NitroAudio(Slipstream(), Afterburner)
            {
                FirstSound = "nitro-starts", LastingSound = "nitro", LastSound = "nitro-ends",
            });
        Add("Penetration", static () => new CardEffectController(HotGun()) { IsAtMuzzle = true, FirstSound = "gun-loads" });
        // Two separate looks: frost for the gun that has the ammunition loaded, and mist with
        // shards in a controller of their own for a frozen hull.
        Add(
            "FrozenAmmo",
            static () => new FrozenAmmoEffectController(Frost(), new FrozenController(ColdMist(), IceShards()))
            {
                IsAtMuzzle = true, FirstSound = "gun-loads",
            });
        // Both recovery cards use the same look under different names. Mending is passed uncalled,
        // so each call yields a new controller with its own particles.
        Add("InstantRecovery", static () => new RecoveryEffectController(Mending));
        Add("TeamRecovery", static () => new RecoveryEffectController(Mending));
        // The waves repeat every 1.2 seconds: one starts at 0 and one at 0.2, each lasts 0.6, so
        // the second ends at 0.8 and a pause of 0.4 follows.
        Add("Emp", static () => new CardEffectController(Pulses()) { FirstSound = "pulse" });
        Add("Uav", static () => new ScoutLook());
        Add("Cloak", static () => new CloakEffectController(Vanishing()) { FirstSound = "cloak", LastSound = "cloak" });
        // The flare stands beside the tank, at 3.4 sideways and -2.5 lengthwise, so that its smoke
        // doesn't rise from the hull.
        Add("RandomDrop", static () => new CardEffectController(Flare()) { FirstSound = "plane", Volume = 0.7f });

        // The outer lambda defers make until the template is used, and takes the component's
        // Object because templates deal in scene objects.
        void Add(string name, Func<Component> make) =>
            templates.Register(new Template(PowerUpTemplates.Effects + name, () => make().Object));
    }

    private static ShieldTankController MakeShield() => new(new ShieldAnimatorController(MakeShieldModel()));

    /// <summary>
    /// The mesh is shared but the material is new for each call, so a controller can change one
    /// shield's colour or values without affecting others.
    /// </summary>
    internal static MeshRenderer MakeShieldModel() =>
        new(_bubble, new Material(Shader.Bubble, "Shield") { Color = _current.Fade(0.75f) }) { CastsShadow = false };

    /// <summary>Flattened sphere for shields; its scale is its width.</summary>
    private static Mesh MakeBubble()
    {
        const int Rings = 14;
        // One more point than rings, because both poles belong to the outline.
        var outline = new Vector2[Rings + 1];
        for (var i = 0; i <= Rings; i++)
        {
            // Half a turn from pole to pole: i = 0 gives (0, -0.55), i = 7 gives (0.8, 0) and i =
            // 14 gives (0, 0.55) apart from rounding. Revolved, that is a body 1.6 wide and 1.1
            // high at scale 1.
            var (sin, cos) = MathF.SinCos(i * MathF.PI / Rings);
            outline[i] = new Vector2(0.8f * sin, -0.55f * cos);
        }
        // Lathe revolves the outline in 44 steps, with the first coordinate as the distance from
        // the axis; the turn by -90 degrees sets that axis upright.
        return new MeshBuilder { Bevel = 0 }.At(Vector3.Zero, new(-90, 0, 0)).Lathe(outline, 44).ToMesh("Shield");
    }

    /// <summary>Dust and air streaks behind a tank with a speed boost.</summary>
    private static ParticleEffect Slipstream() => new()
    {
        Name = "Slipstream",
        Loops = true,
        RatePerMetre = 1.6f,
        Shape = ParticleShape.Box(new(3.2f, 1.6f, 3)),
        Speed = 0.1f,
        Lifetime = new(0.25f, 0.5f),
        Size = new(0.05f, 0.1f),
        Colors = [_frost.Fade(0), _frost.Fade(0.6f), _frost.Fade(0)],
        Material = _light,
    };

    /// <summary>
    /// Speed times lifetime gives the length of the flame: from 7 * 0.1 = 0.7 to 11 * 0.24 = 2.6.
    /// StaysInWorld is false, so that the flame keeps to the exhaust of a moving tank and isn't
    /// left behind.
    /// </summary>
    private static ParticleEffect Afterburner() => new()
    {
        Name = "Afterburner",
        Loops = true,
        Rate = 120,
        Shape = ParticleShape.Cone(5, 0.07f),
        Speed = new(7, 11),
        Lifetime = new(0.1f, 0.24f),
        Size = new(0.22f, 0.4f),
        Growth = [0.7f, 1, 0.3f],
        Colors = [new(0x4F9CFF, 0.5f), new(0xFFA03A, 0.5f), new(0xFF6A14, 0.4f), new(0xE03A04, 0)],
        StaysInWorld = false,
        Material = _fire,
        Children = [Ashes(14, 0.1f)],
    };

    /// <summary>Glow of a gun that has special ammunition loaded.</summary>
    private static ParticleEffect HotGun() => new()
    {
        Name = "Hot gun",
        Loops = true,
        Rate = 34,
        Object = { LocalPosition = new(0, 0, -0.3f) },
        Shape = ParticleShape.Sphere(0.22f),
        Speed = new(0.1f, 0.9f),
        Gravity = -0.8f,
        Lifetime = new(0.25f, 0.6f),
        Size = new(0.06f, 0.16f),
        Colors = [Color.White, _flame, _ember, _ember.Fade(0)],
        Material = _light,
        Children = [Gleam(_ember, 1.1f)],
    };

    /// <summary>
    /// Soft glow under the sparks of HotGun and Frost. With 8 particles a second that live for 0.4,
    /// about three overlap, which hides that each one fades in and out. They move along with the
    /// gun.
    /// </summary>
    private static ParticleEffect Gleam(Color color, float size) => new()
    {
        Name = "Gleam",
        Loops = true,
        Rate = 8,
        Speed = 0,
        Shape = ParticleShape.Sphere(),
        Lifetime = 0.4f,
        Size = new(size * 0.7f, size),
        Colors = [color.Fade(0), color.Fade(0.4f), color.Fade(0)],
        StaysInWorld = false,
        Material = _light,
    };

    /// <summary>
    /// Positive gravity lets the crystals sink, whereas the sparks of HotGun have a negative value
    /// and rise. The growth values go up and down to make them twinkle.
    /// </summary>
    private static ParticleEffect Frost() => new()
    {
        Name = "Frost",
        Loops = true,
        Rate = 26,
        Object = { LocalPosition = new(0, 0, -0.3f) },
        Shape = ParticleShape.Sphere(0.2f),
        Speed = new(0.1f, 0.5f),
        Gravity = 1.2f,
        Lifetime = new(0.5f, 1.1f),
        Size = new(0.05f, 0.13f),
        Growth = [1, 0.4f, 1.2f, 0.3f, 0],
        Colors = [Color.White, _frost, _frost.Fade(0)],
        Material = _light,
        Children = [Gleam(new(0x7FD4FF), 1.1f)],
    };

    /// <summary>Cold air that sinks from a frozen hull.</summary>
    private static ParticleEffect ColdMist() => Above(new ParticleEffect
    {
        Name = "Cold mist",
        Loops = true,
        Rate = 16,
        Shape = ParticleShape.Box(new(3.2f, 5.4f, 0.4f)),
        Speed = new(0.1f, 0.5f),
        Gravity = 0.25f,
        Lifetime = new(1, 1.9f),
        Size = new(0.9f, 1.6f),
        Growth = [0.6f, 1.2f, 1.6f],
        Colors = [_frost.Fade(0), _frost.Fade(0.22f), _frost.Fade(0)],
        Spin = new(-25, 25),
        Material = _smoke,
    }, 0.7f);

    /// <summary>
    /// A single burst without Loops, unlike ColdMist, which lasts as long as it is played.
    /// FrozenController takes the mist first and the shards second; both have the same type, so the
    /// compiler wouldn't notice a swap.
    /// </summary>
    private static ParticleEffect IceShards() => Above(new ParticleEffect
    {
        Name = "Ice shards",
        Duration = 0.05f,
        Bursts = { new(0, 60) },
        Shape = ParticleShape.Box(new(3.2f, 5.6f, 0.7f)),
        Speed = new(1.5f, 5),
        Gravity = 9.81f,
        Lifetime = new(0.4f, 0.9f),
        Size = new(0.08f, 0.24f),
        Spin = new(-500, 500),
        Colors = [new(0xE4F7FF), new(0xBFE6F8), new(0x8CCBEA, 0)],
        Material = _solid,
    }, 0.5f);

    /// <summary>Instant repair: rising crosses in a ring of light.</summary>
    private static CardEffectController Mending()
    {
        // Emits 12 crosses at once and about 26 more over 1.6 seconds; the last ones are gone
        // after 1.6 + 1.5 = 3.1 seconds.
        var crosses = Above(new ParticleEffect
        {
            Name = "Mending",
            Duration = 1.6f,
            Rate = 16,
            Bursts = { new(0, 12) },
            Shape = ParticleShape.Box(new(3.2f, 4.6f, 0.8f)),
            Speed = new(0.9f, 2),
            Lifetime = new(0.8f, 1.5f),
            Size = new(0.32f, 0.56f),
            Turn = 0,
            Growth = [0.3f, 1.15f, 1, 0.9f],
            Colors = [_mend, _mend, _mend.Fade(0.8f), _mend.Fade(0)],
            Material = _cross,
        }, 1);
        // Ring and glimmer take the colour of the crosses, so _mend alone sets the tone of the
        // whole repair.
        crosses.Children = [Ring(_mend, 8), Glimmer(_mend, 30)];
        return new CardEffectController(crosses) { FirstSound = "mends" };
    }

    /// <summary>EMP: a wave that spreads from the tank, then sparks at its antenna.</summary>
    private static ParticleEffect Pulses() => Above(new ParticleEffect
    {
        Name = "Pulses",
        Loops = true,
        Duration = 1.2f,
        Bursts = { new(0, 1), new(0.2f, 1) },
        Speed = 0,
        Shape = ParticleShape.Sphere(),
        Lifetime = 0.6f,
        Size = 2.6f,
        Growth = [0.1f, 0.6f, 0.85f, 1],
        Colors = [_radio.Fade(0.7f), _radio.Fade(0.4f), _radio.Fade(0)],
        StaysInWorld = false,
        Material = _wave,
        Children = [Ring(_radio, 12, 0.8f), Sparks(_radio, 24, 9, 80)],
    }, 3.2f);

    /// <summary>
    /// About 0.7 * 130 = 91 sparks that are gone after 1.4 seconds at most. Their colour equals the
    /// default in TankCloakSettings, so change both together; emission also ends within the default
    /// transition time of 1 second.
    /// </summary>
    private static ParticleEffect Vanishing() => Above(new ParticleEffect
    {
        Name = "Vanishing",
        Duration = 0.7f,
        Rate = 130,
        Shape = ParticleShape.Box(new(3, 5, 1.8f)),
        Speed = new(0.2f, 1.4f),
        Gravity = -0.6f,
        Lifetime = new(0.2f, 0.7f),
        Size = new(0.05f, 0.16f),
        Growth = [1, 0.3f, 1.2f, 0],
        Colors = [Color.White, new(0x9FD8E8), new(0x9FD8E8, 0)],
        Material = _light,
    }, 1.4f);

    /// <summary>Coloured smoke that marks the target of an airdrop.</summary>
    private static ParticleEffect Flare() => Upright(new ParticleEffect
    {
        Name = "Flare",
        Loops = true,
        Rate = 18,
        Shape = ParticleShape.Cone(9, 0.15f),
        Speed = new(2.5f, 4.5f),
        Drag = 0.5f,
        Lifetime = new(1.6f, 2.8f),
        Size = new(0.5f, 0.9f),
        Growth = [0.5f, 1.3f, 1.9f, 2.4f],
        Colors = [new(0xFF9A3A, 0), new(0xFF8A24, 0.5f), new(0xF2752A, 0.3f), new(0xE0703A, 0)],
        Spin = new(-40, 40),
        Material = _smoke,
    }, new(3.4f, 0.2f, -2.5f));
}
