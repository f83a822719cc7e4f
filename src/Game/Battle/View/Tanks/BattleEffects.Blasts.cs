/*
 * Builds the particle effects for a tank's end and for festive days, anew at each call. The larger
 * ones are trees: one effect is the root and the others hang below it as children. Each public
 * method passes its result through Ready as the last step, when the tree is complete.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Battle.View.Tanks;

// The end of a tank, and the effects of festive days.
public static partial class BattleEffects
{
    /// A fireball, what it throws, and the smoke that stands over the place for a while. The wreck goes after two seconds:
    /// then the smoke is thickest.
    public static TankBlast MakeBlast(float size)
    {
        // The flash is the root of the rest. Size scales reach and puff size but not the counts:
        // at size 2 the flash grows from 9 to 18 and the ring from 11 to 22, while the splinters
        // stay 30. The black smoke is emitted for 6.5 seconds and a puff lives up to 4.6, so the
        // last may fade after about 11; its bursts at 1.75 and 2 seconds cover the moment the
        // wreck goes.
        var first = Flash(new(0xFFE3AC), 9 * size, 0.16f);
        first.Children =
        [
            Upright(Flames(_flame, _ember, 22, 2 * size)),
            Upright(Sparks(_flame, 46, 24, 75)),
            Upright(Drops(new(0xFF8A30), 16)),
            Upright(Splinters(30)),
            Ring(_ember, 11 * size),
            new ParticleEffect
            {
                Name = "Ground dust",
                Duration = 0.08f,
                Bursts = { new(0, 26) },
                Shape = ParticleShape.Sphere(size),
                Speed = new(3, 11 * size),
                Drag = 3,
                Lifetime = new(0.9f, 2),
                Size = new(0.8f, 1.5f * size),
                Growth = [0.5f, 1.6f, 2.2f, 2.6f],
                Colors = [_dust.Fade(0), _dust.Fade(0.4f), _dust.Fade(0.2f), _dust.Fade(0)],
                Spin = new(-30, 30),
                Material = _smoke,
            },
            Upright(new ParticleEffect
            {
                Name = "Black smoke",
                Duration = 6.5f,
                Rate = 8,
                Bursts = { new(0.06f, 14), new(1.75f, 18), new(2, 10) },
                Shape = ParticleShape.Cone(24, 1.3f * size),
                Speed = new(0.8f, 3.4f),
                Drag = 0.5f,
                Gravity = -0.35f,
                Lifetime = new(2.4f, 4.6f),
                Size = new(1.1f * size, 2 * size),
                Growth = [0.5f, 1.3f, 1.9f, 2.6f],
                Colors = [new(0x241F1B, 0), new(0x241F1B, 0.78f), new(0x38322D, 0.55f), new(0x554E48, 0.25f), new(0x6A635C, 0)],
                Spin = new(-18, 18),
                Material = _smoke,
            }),
        ];
        return Ready(new TankBlast(first, size) { Children = [first] });
    }

    /// Stars that a driving tank leaves behind.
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

    public static ParticleEffect MakeFestiveHit() => Ready(Confetti("Festive hit", 26, 5));

    public static ParticleEffect MakeFestiveEnd()
    {
        // Confetti comes back without Ready, so the children can be hung on it first.
        var rocket = Confetti("Festive end", 60, 11);
        rocket.Children = [Upright(Sparks(new(0xF7D03E), 40, 16, 80)), Glimmer(new(0xFF8AD8), 40), Ring(new(0xF7D03E), 7)];
        return Ready(rocket);
    }

    /// <summary>
    /// Speed is the upper limit and 0.3 of it the lower: a hit with 5 throws its pieces at 1.5 to
    /// 5, the end with 11 at 3.3 to 11.
    /// </summary>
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

    /// <summary>
    /// Turns an effect a quarter about X, so that what it throws forward goes up. It replaces the
    /// angles the effect had and returns the same object, which lets it stand inside a list of
    /// children.
    /// </summary>
    private static ParticleEffect Upright(ParticleEffect effect)
    {
        effect.Object.LocalAngles = new(-90, 0, 0);
        return effect;
    }
}
