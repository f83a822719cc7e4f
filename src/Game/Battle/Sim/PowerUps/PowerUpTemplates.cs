/*
 * One table of names and factories serves both ends of the network. The first Register turns each
 * entry into a template that builds the controller's object with its id and visuals; the second
 * tells a client to build from that same template when the id arrives. A client therefore needs
 * both, with the templates registered before the first effect is spawned.
 */
using Duskroll.Battle.Sim.PowerUps.Support;
using Duskroll.Core.Managers;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Templates of the cards' effects, by the names in the card records.</summary>
public static class PowerUpTemplates
{
    /// <summary>Prefix of the templates with visuals and sounds, which exist only on clients.</summary>
    public const string Effects = "Card Effects/";

    /// <summary>
    /// A name determines both the template's name and the network id, so the authority and its
    /// clients need the same names. Factories give each played card a controller with its own
    /// state.
    /// </summary>
    private static readonly (string Name, Func<PowerUpControllerBase> Make)[] _all =
    [
        ("Shield", static () => new ShieldPowerUpController()),
        ("Nitro", static () => new NitroPowerUpController()),
        ("Penetration", static () => new PenetrationPowerUpController()),
        ("FrozenAmmo", static () => new FrozenAmmoPowerUpController()),
        ("InstantRecovery", static () => new InstantRecoverPowerUpController()),
        ("TeamRecovery", static () => new TeamInstantRecoverPowerUpController()),
        ("Emp", static () => new EmpPowerUpController()),
        ("Uav", static () => new UavPowerUpController()),
        ("Cloak", static () => new CloakPowerUpController()),
        ("RandomDrop", static () => new RandomDropPowerUpController()),
        ("Drone", static () => new DronePowerUpController()),
        ("Turret", static () => new TurretPowerUpController()),
        ("Helicopter", static () => new HelicopterPowerUpController()),
        ("Airstrike", static () => new AirstrikePowerUpController()),
        ("Seeker", static () => new SeekerPowerUpController()),
        ("Extermination", static () => new ExterminationPowerUpController()),
        ("Zone", static () => new AreaPowerUpController()),
    ];

    public static void Register(Templates templates)
    {
        foreach (var (name, make) in _all)
        {
            templates.Register(new Template($"Cards/{name}", () =>
            {
                var made = make();
                made.Network.TemplateId = IdOf(name);
                // Looked up when an effect is made, not at registration, so the visuals may be
                // registered later. Without them the effect is made bare.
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
        {
            client.RegisterSpawn(IdOf(name), (position, _) =>
            {
                // The lookup relies on the other overload having registered the same table; a
                // missing template would fail here, on the spawn.
                var made = templates.Find($"Cards/{name}")!.Make();
                made.Position = position;
                return made;
            });
        }
    }

    /// <summary>
    /// Name-based ids come out equal on every machine and in every run, so none have to be
    /// exchanged. "Shield" always gives the id of "duskroll/cards/Shield"; a change of case gives
    /// another.
    /// </summary>
    private static Guid IdOf(string name) => UniqueId.GenerateName(UniqueId.NamespaceURL, $"duskroll/cards/{name}").ToGuid();
}
