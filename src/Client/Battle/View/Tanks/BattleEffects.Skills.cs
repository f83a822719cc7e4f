/*
 * Registers the effects of skills and special ammunition, and builds their particles.
 * RegisterSkills stores a function for each name; when a template runs it, the function builds a
 * tree of particle effects and hands it to a controller component. The looping effects aren't set
 * to play when enabled, which leaves the start to their controllers; the cloud over a blinded tank
 * is the exception. Above turns an effect upright and lifts it, so inside such an effect z points
 * up, while an effect without it keeps the axes of the tank.
 */
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Battle.Sim.Skills;
using Duskroll.Battle.View.Effects;
using Duskroll.Core.Managers;
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

// Effects of skills and of special ammunition.
public static partial class BattleEffects
{
    private static readonly Color _mend = new(0x9BE36B);
    private static readonly Color _current = new(0x30D7FF);
    private static readonly Color _haze = new(0xA8AEB0);

    /// <summary>
    /// The names are keys: prefix and name together must equal what is asked for elsewhere, so a
    /// name can't be changed here alone. The functions are static and capture nothing, so each call
    /// builds an effect of its own and two tanks don't share particles.
    /// </summary>
    private static void RegisterSkills(Templates templates)
    {
        // Streak and effort are the same rising lights; only colour, rate and size tell the two
        // bonuses apart.
        Add(SkillTemplates.Effects + "HitBonus", static () => new HitBonusEffectController(Rising("Streak", _ember, 20, 0.22f)));
        Add(SkillTemplates.Effects + "EnergyBonus", static () => new LastingSkillEffectController(Rising("Effort", _flame, 16, 0.2f)));
        Add(SkillTemplates.Effects + "Regeneration", static () => new LastingSkillEffectController(Repairs()));
        // Not a loop: one play gives a burst of 10 and 60 per second for 0.35 seconds, 31 sparks
        // in all.
        Add(SkillTemplates.Effects + "ChargeBonus", static () => new ChargeBonusEffectController(Above(Glimmer(_flame, 30), 1.4f)));
        // A single burst as well. The cone of 85 degrees is almost flat, so the sparks fly off to
        // all sides of the tank.
        Add(
            SkillTemplates.Effects + "Protection",
            static () => new ProtectionEffectController(Above(Sparks(new(0xFFFFFF), 40, 15, 85), 1.4f)));
        // These lights live for 0.9 seconds instead of 1.3, but at 46 per second about 41 are
        // visible at once, compared with 26 for repairs.
        Add(
            SkillTemplates.Effects + "LifeSaving",
            static () => new LifeSavingEffectController(Rising("Second wind", new(0xFFE3AC), 46, 0.24f, 0.9f), MakeShield()));
        // The controller gets two smokes of different size and density, and MakeCloud as a
        // function instead of a finished cloud, so it can create clouds itself.
        Add(
            SkillTemplates.Effects + "Blindness",
            static () => new BlindnessEffectController(Blinding(2.6f, 22, 0.62f), Blinding(1.4f, 9, 0.4f), MakeCloud));
        Add(SpecialAmmoTemplates.Effects + "Fire", static () => new FlameController(Blaze(1)) { Sound = "fire" });
        // The same fire as above at 0.6 of the size. The flames keep their rate and only get
        // smaller, while the ashes drop from 20 to 12 per second.
        Add(SpecialAmmoTemplates.Effects + "Embers", static () => new FlameController(Blaze(0.6f)) { Sound = "fire", Volume = 0.5f });
        // The only effect here that is passed on without Above, since its arcs start on the tank's
        // mesh.
        Add(SpecialAmmoTemplates.Effects + "Electromagnetic", static () => new ElectroEffectController(Discharges()) { Sound = "current" });
        // The first 7 is the radius of the visible flames, the second that of the controller. They
        // must be changed together, or the fire would be seen where it isn't in effect.
        Add(SpecialAmmoTemplates.Effects + "HighExplosive", static () => new AreaFireController(BurningGround(7), 7) { Sound = "fire" });

        // Wraps the function so that the template receives the scene object instead of the
        // component on it.
        void Add(string name, Func<Component> make) => templates.Register(new Template(name, () => make().Object));
    }

    /// <summary>Lights that rise around the hull.</summary>
    private static ParticleEffect Rising(string name, Color color, float rate, float size, float life = 1.3f) => Above(new ParticleEffect
    {
        Name = name,
        Loops = true,
        Rate = rate,
        Shape = ParticleShape.Box(new(2.6f, 4.2f, 0.6f)),
        Speed = new(0.3f, 1.1f),
        Gravity = -0.6f,
        Lifetime = life,
        Size = new(size * 0.6f, size),
        Growth = [0.4f, 1.2f, 0.8f, 0],
        Colors = [color, color, color.Fade(0.7f), color.Fade(0)],
        Material = _light,
    }, 0.9f);

    /// <summary>Repair over time: welding sparks and rising lights.</summary>
    private static ParticleEffect Repairs()
    {
        // Rising sets no children, so assigning them below loses nothing. The child shares its
        // upright rotation and its height.
        var mending = Rising("Repairs", _mend, 20, 0.26f);
        mending.Children =
        [
            new ParticleEffect
            {
                // Uneven times make the welding flicker: 12, 9 and 14 sparks at 0, 0.12 and 0.5
                // seconds, repeated every 0.9 seconds. A burst has to lie within the duration.
                Name = "Welding",
                Loops = true,
                Duration = 0.9f,
                Bursts = { new(0, 12), new(0.12f, 9), new(0.5f, 14) },
                Shape = ParticleShape.Cone(70, 0.9f),
                Speed = new(1, 3.6f),
                Gravity = 9.81f,
                Stretch = 0.03f,
                Lifetime = new(0.15f, 0.45f),
                Size = new(0.04f, 0.07f),
                Colors = [Color.White, _steelSpark, _steelSpark.Fade(0)],
                Material = _light,
            },
        ];
        return mending;
    }

    /// <summary>Flames and smoke on a hull.</summary>
    private static ParticleEffect Blaze(float size) => Above(new ParticleEffect
    {
        Name = "Flames",
        Loops = true,
        Rate = 60,
        Shape = ParticleShape.Box(new(2, 3.6f, 0.3f)),
        Speed = new(0.3f, 1.4f),
        Gravity = -3.6f,
        Drag = 0.8f,
        Lifetime = new(0.35f, 0.75f),
        Size = new(0.9f * size, 1.9f * size),
        Growth = [0.5f, 1.1f, 0.9f, 0.4f],
        Colors = [new(0xFFD070, 0.75f), new(0xFF8A24, 0.7f), new(0xE24A10, 0.45f), new(0xA02808, 0)],
        Spin = new(-90, 90),
        Material = _fire,
        Children = [Haze(new(0x2A2420), 12, 1.7f * size, 2.2f), Ashes(20 * size)],
    }, 1.7f);

    /// <summary>Burning ground; the radius is that of the damage.</summary>
    private static ParticleEffect BurningGround(float radius) => Above(new ParticleEffect
    {
        Name = "Ground fire",
        Loops = true,
        Rate = 240,
        Shape = ParticleShape.Cone(4, radius),
        Speed = new(0.2f, 1.2f),
        Gravity = -2.8f,
        Lifetime = new(0.4f, 0.85f),
        Size = new(0.6f, 1.25f),
        Growth = [0.5f, 1.1f, 0.9f, 0.4f],
        Colors = [new(0xFFD070, 0.7f), new(0xFF8A24, 0.7f), new(0xE24A10, 0.45f), new(0xA02808, 0)],
        Spin = new(-90, 90),
        Material = _fire,
        Children = [Haze(new(0x2A2420), 12, 2.2f, 2.4f, radius * 0.8f), Ashes(26, radius)],
    }, 0.1f);

    /// <summary>Electric arcs that start on the hull; the caller sets the shape to the tank's mesh.</summary>
    private static ParticleEffect Discharges() => new()
    {
        Name = "Discharges",
        Loops = true,
        Rate = 130,
        Speed = new(5, 15),
        Stretch = 0.09f,
        Lifetime = new(0.04f, 0.11f),
        Size = new(0.12f, 0.3f),
        Growth = [1, 0.5f, 1.3f, 0.4f],
        Colors = [Color.White, new(0xB8F2FF), _current, _current.Fade(0)],
        Material = _light,
        Children =
        [
            new ParticleEffect
            {
                // The parent isn't turned upright, so the height of the glow is on the y axis
                // here. The falling sparks after it go through Above for the same reason.
                Name = "Glow",
                Loops = true,
                Rate = 16,
                Object = { LocalPosition = new(0, 1.8f, 0) },
                Shape = ParticleShape.Sphere(1.6f),
                Speed = 0,
                Lifetime = new(0.05f, 0.16f),
                Size = new(1.8f, 4.6f),
                Growth = [0.8f, 1.1f, 0.9f],
                Colors = [_current.Fade(0.5f), _current.Fade(0.25f), _current.Fade(0)],
                Material = _light,
            },
            Above(new ParticleEffect
            {
                Name = "Falling sparks",
                Loops = true,
                Rate = 26,
                Shape = ParticleShape.Cone(75, 1.2f),
                Speed = new(1, 4.5f),
                Gravity = 9.81f,
                Stretch = 0.03f,
                Lifetime = new(0.25f, 0.7f),
                Size = new(0.05f, 0.1f),
                Colors = [Color.White, _current, _current.Fade(0)],
                Material = _light,
            }, 1.6f),
        ],
    };

    /// <summary>
    /// Lifetime and size are upper limits; the lower ones are 60 and 70 percent of them. Rate times
    /// life tells how many puffs overlap: 12 per second for 2.2 seconds are at most about 26. The
    /// distance of 0.8 along z puts the smoke above the flames when the parent is upright.
    /// </summary>
    private static ParticleEffect Haze(Color color, float rate, float size, float life, float radius = 0.8f) => new()
    {
        Name = "Haze",
        Loops = true,
        Rate = rate,
        Object = { LocalPosition = new(0, 0, 0.8f) },
        Shape = ParticleShape.Cone(14, radius),
        Speed = new(0.8f, 2),
        Gravity = -0.5f,
        Lifetime = new(life * 0.6f, life),
        Size = new(size * 0.7f, size),
        Growth = [0.5f, 1.4f, 2, 2.6f],
        Colors = [color.Fade(0), color.Fade(0.34f), color.Fade(0.2f), color.Fade(0)],
        Spin = new(-25, 25),
        Material = _smoke,
    };

    /// <summary>
    /// Negative gravity carries the glowing bits up. The radius is that of the area they start
    /// from: the default suits a hull, while burning ground passes its whole radius. Callers scale
    /// the rate, not the size.
    /// </summary>
    private static ParticleEffect Ashes(float rate, float radius = 1.2f) => new()
    {
        Name = "Ashes",
        Loops = true,
        Rate = rate,
        Shape = ParticleShape.Cone(30, radius),
        Speed = new(1, 3.4f),
        Gravity = -1.2f,
        Drag = 0.6f,
        Lifetime = new(0.6f, 1.5f),
        Size = new(0.04f, 0.1f),
        Colors = [_flame, _ember, _ember.Fade(0)],
        Material = _light,
    };

    /// <summary>Smoke that surrounds a tank and moves with it.</summary>
    private static ParticleEffect Blinding(float size, float rate, float density) => Above(new ParticleEffect
    {
        Name = "Blinding smoke",
        Loops = true,
        Rate = rate,
        Shape = ParticleShape.Sphere(size),
        Speed = new(0.2f, 0.9f),
        Gravity = -0.15f,
        Lifetime = new(1.1f, 2),
        Size = new(size * 0.7f, size * 1.2f),
        Growth = [0.5f, 1.1f, 1.5f, 1.8f],
        Colors = [_haze.Fade(0), _haze.Fade(density), _haze.Fade(density * 0.8f), _haze.Fade(0)],
        Spin = new(-20, 20),
        StaysInWorld = false,
        Material = _smoke,
    }, 2);

    /// <summary>Cloud above the hatch of a blinded tank.</summary>
    private static BlindnessEffectClass MakeCloud()
    {
        // Blinding has already turned the smoke upright and put it at height 2. Only the position
        // is replaced, so this has to come after that call; the rotation remains.
        var cloud = Blinding(0.7f, 8, 0.6f);
        cloud.Object.LocalPosition = new(0, 3.6f, 0);
        // This smoke starts by itself, unlike the two that the controller receives directly.
        cloud.PlaysWhenEnabled = true;
        return new BlindnessEffectClass { Children = [cloud] };
    }

    /// <summary>
    /// The height is measured along the y axis of the parent, not along the effect's own z axis.
    /// </summary>
    private static ParticleEffect Above(ParticleEffect effect, float height) => Upright(effect, new(0, height, 0));
}
