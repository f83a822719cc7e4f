/*
 * Builds the effects of support cards: bursts of bullets and their hits, zones on the ground, gun
 * smoke and missile trails. These public methods return finished effects for the callers to place.
 * RegisterSupport adds the looks of the support units to the templates, each as a function that
 * creates a new component.
 */
using Duskroll.Battle.Sim.PowerUps;
using Duskroll.Battle.View.Cards;
using Duskroll.Core.Managers;
using Duskroll.Engine.Drawing;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Tanks;

// Effects of cards that call for support.
public static partial class BattleEffects
{
    /// <summary>Muzzle flash and tracers of a burst of bullets.</summary>
    public static ParticleEffect MakeBurst(int bullets)
    {
        var burst = new ParticleEffect
        {
            Name = "Burst",
            Duration = 0.3f,
            Shape = ParticleShape.Cone(1.5f),
            Speed = 110,
            Lifetime = 0.28f,
            Size = 0.12f,
            Stretch = 0.03f,
            Colors = [new(0xFFE9A8), new(0xFFB050)],
            Material = _light,
            Children = [Sparks(_flame, 8, 9, 20)],
        };
        // Each bullet is a burst of one particle, 0.05 seconds after the one before. Six bullets
        // leave between 0 and 0.25 seconds, within the duration of 0.3. With none, only the sparks
        // remain. A tracer flies 110 * 0.28 = 30.8 far.
        for (var i = 0; i < bullets; i++)
            burst.Bursts.Add(new(i * 0.05f, 1));
        return burst;
    }

    /// <summary>
    /// A smaller hit than that of a shell, without splinters. MakeHit also reserves its particles.
    /// </summary>
    public static TankHitEffect MakeBulletHit() =>
        MakeHit(Flash(_flame, 1.1f, 0.06f), Sparks(_steelSpark, 16, 11), Puffs(new(0x5E564C), 4, 0.4f, 0.8f));

    /// <summary>Circle of light on the ground, with rising lights inside. Colour and shape tell whose it is: hostile ones have teeth.
    /// Crosses rise where tanks are repaired.</summary>
    public static ParticleEffect MakeZone(float radius, bool isFriendly, bool repairs = false)
    {
        // Hostility comes first: a hostile zone that repairs has the enemy's colour, but still
        // shows crosses.
        var color = !isFriendly ? Look.Enemy : repairs ? Look.Good : Look.Ally;
        // The rate grows with the radius: 6 gives 30 lights per second.
        var lights = Upright(new ParticleEffect
        {
            Name = "Zone",
            Loops = true,
            PlaysWhenEnabled = true,
            Rate = radius * 5,
            Shape = ParticleShape.Cone(1, radius),
            Speed = new(0.4f, 1.6f),
            Lifetime = new(0.9f, 2),
            Size = repairs ? new(0.26f, 0.46f) : new(0.1f, 0.26f),
            Turn = 0,
            Colors = [color.Fade(0), color, color.Fade(0)],
            Material = repairs ? _cross : _light,
        }, new(0, 0.15f, 0));
        // Each zone needs its own material, since colour and border differ.
        var paint = new Material(Shader.Overlay, "Rim") { Color = color };
        paint.SetTexture("_MainTex", isFriendly ? Textures.Border : Textures.ToothedBorder);
        // The inverse cancels the upright rotation of the lights, so that the decal lies level. It
        // can be taken only after Upright has turned them.
        var rim = new SceneObject("Rim") { LocalRotation = Quaternion.Inverse(lights.Object.LocalRotation) };
        // The decal is five percent wider than the circle: a radius of 10 gives 21 instead of 20.
        rim.Add(new Decal { Size = new(2.1f * radius, 1, 2.1f * radius), Material = paint });
        lights.Object.AddChild(rim);
        return lights;
    }

    /// <summary>Thin smoke of an overheated gun.</summary>
    public static ParticleEffect MakeWear() => Above(Haze(new(0x4A4640), 10, 0.8f, 1.4f, 0.2f), 0.4f);

    /// <summary>
    /// The trail starts behind the missile and is turned by 180 degrees, so that its smoke leaves
    /// backwards.
    /// </summary>
    public static ParticleEffect MakeMissileTrail() => new()
    {
        Name = "Missile trail",
        Loops = true,
        Object = { LocalPosition = new(0, 0, -1.8f), LocalRotation = Maths.Euler(0, 180, 0) },
        Rate = 60,
        Shape = ParticleShape.Cone(6, 0.1f),
        Speed = new(1, 4),
        Lifetime = new(0.5f, 1.3f),
        Size = new(0.5f, 0.9f),
        Growth = [0.5f, 1.6f, 2.4f],
        Colors = [new(0xFFD070, 0.9f), new(0xC0B8B0, 0.5f), new(0xB0A8A0, 0)],
        Material = _smoke,
    };

    private static void RegisterSupport(Templates templates)
    {
        Add("Drone", static () => new DroneLook());
        Add("Turret", static () => new TurretLook());
        Add("Helicopter", static () => new HelicopterLook());
        Add("Airstrike", static () => new AirstrikeLook());
        Add("Seeker", static () => new SeekerLook());
        Add("Extermination", static () => new ExterminationLook());
        Add("Zone", static () => new ZoneLook());

        // The prefix is added here, so the calls above name only the unit.
        void Add(string name, Func<Component> make) =>
            templates.Register(new Template(PowerUpTemplates.Effects + name, () => make().Object));
    }
}
