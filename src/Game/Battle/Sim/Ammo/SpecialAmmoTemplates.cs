using Duskroll.Core.Managers;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// <summary>What special shells do, by the names under which skills ask for it.</summary>
public static class SpecialAmmoTemplates
{
    /// <summary>What is seen and heard of it is registered under this and its own name, where somebody looks.</summary>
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

    /// <summary>One of each, to ask what it would do.</summary>
    private static readonly Dictionary<string, SpecialAmmoController> _examples = _all.ToDictionary(
        ammo => Prefix + ammo.Name,
        ammo => ammo.Make());

    /// <summary>What a shell's special effect is worth beside the shot, as a share of the target's whole energy.</summary>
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

    /// <summary>Lets a player's run make what the authority tells of.</summary>
    public static void Register(Templates templates, NetworkClient client)
    {
        foreach (var (name, _) in _all)
            client.RegisterSpawn(IdOf(name), (_, _) => templates.Find(Prefix + name)!.Make());
    }

    private static Guid IdOf(string name) => UniqueId.GenerateName(UniqueId.NamespaceURL, $"duskroll/special-ammo/{name}").ToGuid();
}
