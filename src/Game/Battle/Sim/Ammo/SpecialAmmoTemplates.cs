using Duskroll.Core.Managers;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.Ammo;

/// What special shells do, by the names under which skills ask for it.
public static class SpecialAmmoTemplates
{
    /// What is seen and heard of it is registered under this and its own name, where somebody looks.
    public const string Effects = "Ammo Effects/";

    private static readonly (string Name, Func<SpecialAmmoController> Make)[] _all =
    [
        ("Fire", static () => new FlameAmmoController { Duration = 4.2f, DamageInterval = 1, DamageRatio = 0.02f }),
        ("Embers", static () => new FlameAmmoController { Duration = 2.2f, DamageInterval = 1, DamageRatio = 0.01f }),
        ("Electromagnetic", static () => new ElectroMagneticAmmoController { Duration = 6.2f, DamageInterval = 2, DamageRatio = 0.025f }),
        ("HighExplosive", static () => new HightBoomAmmoController { BurnTime = 4.2f, ClientEffectTime = 5, DamageInterval = 1, DamagePercent = 0.025f, Radius = 7 }),
        ("Smoke", static () => new SmokeboobAmmoController { Lifetime = 3 }),
    ];

    public static void Register(Templates templates)
    {
        foreach (var (name, make) in _all)
        {
            templates.Register(new Template($"SpecialAmmo/{name}", () =>
            {
                var made = make();
                made.Network.TemplateId = IdOf(name);
                if (templates.Find(Effects + name)?.Make() is { } effects)
                    made.Object.AddChild(effects);
                return made.Object;
            }));
        }
    }

    /// Lets a player's run make what the authority tells of.
    public static void Register(Templates templates, NetworkClient client)
    {
        foreach (var (name, _) in _all)
            client.RegisterSpawn(IdOf(name), (_, _) => templates.Find($"SpecialAmmo/{name}")!.Make());
    }

    private static Guid IdOf(string name) => UniqueId.GenerateName(UniqueId.NamespaceURL, $"duskroll/special-ammo/{name}").ToGuid();
}
