using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>Templates of the special ammo's effects, by the names in the skill records.</summary>
public static class SpecialAmmoTemplates
{
    /// <summary>Prefix of the templates with visuals and sounds, which exist only on clients.</summary>
    public const string Effects = "Ammo Effects/";

    private const string Prefix = "SpecialAmmo/";

    private static readonly (string Name, Func<SpecialAmmoController> Make)[] _all =
    [
        ("Fire", static () => new FlameAmmoController { Duration = 4.2f, DamageInterval = 1, DamageRatio = 0.02f }),
        ("Embers", static () => new FlameAmmoController { Duration = 2.2f, DamageInterval = 1, DamageRatio = 0.01f }),
        ("Electromagnetic", static () => new ElectroMagneticAmmoController { Duration = 6.2f, DamageInterval = 2, DamageRatio = 0.025f }),
        ("HighExplosive", static () => new HightBoomAmmoController
        {
            BurnTime = 4.2f, ClientEffectTime = 5, DamageInterval = 1, DamagePercent = 0.03f, Radius = 7,
        }),
        ("Smoke", static () => new SmokeboobAmmoController { Lifetime = 3 }),
    ];

    /// <summary>One instance of each, for <see cref="WorthOf"/>.</summary>
    private static readonly Dictionary<string, SpecialAmmoController> _examples = _all.ToDictionary(
        ammo => Prefix + ammo.Name,
        ammo => ammo.Make());

    /// <summary>Estimated additional damage by the shell's special effect, as a share of the target's maximum energy.</summary>
    public static float WorthOf(AmmoData ammo, TankController target) =>
        ammo.AmmoSkill?.SpecialAmmo.AmmoPrefab is { } template && _examples.TryGetValue(template.Name, out var example)
            ? example.WorthAgainst(target)
            : 0;

    public static void Register(Templates templates)
    {
        foreach (var (name, make) in _all)
        {
            templates.Register(new Template(Prefix + name, () =>
            {
                var made = make();
                made.Network.TemplateId = IdOf(name);
                if (templates.Find(Effects + name)?.Make() is { } effects)
                    made.Object.AddChild(effects);
                return made.Object;
            }));
        }
    }

    /// <summary>Lets a client create the effects that the authority spawns.</summary>
    public static void Register(Templates templates, NetworkClient client)
    {
        foreach (var (name, _) in _all)
            client.RegisterSpawn(IdOf(name), (_, _) => templates.Find(Prefix + name)!.Make());
    }

    private static Guid IdOf(string name) => UniqueId.GenerateName(UniqueId.NamespaceURL, $"duskroll/special-ammo/{name}").ToGuid();
}
