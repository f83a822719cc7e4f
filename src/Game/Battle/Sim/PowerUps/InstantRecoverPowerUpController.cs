using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Restores a share of the tank's energy and ends burning and freezing.</summary>
public sealed class InstantRecoverPowerUpController : RecoveryPowerUpController
{
    /// <summary>Ends burning and freezing.</summary>
    public static void CleanDebuff(TankController tank)
    {
        tank.Get<FlameDamageController>()?.PutOut();
        App.NetworkManager.BroadcastCured(tank, Ailment.Burning);
        tank.Get<FrozenPowerUpDamageController>()?.Thaw();
        App.NetworkManager.BroadcastCured(tank, Ailment.Frozen);
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        Heal(caster);
        if (((DefenseCardData)Card!).CleanDebuff)
            CleanDebuff(caster);
    }
}

/// <summary>Restores a share of the energy of all tanks in the team.</summary>
public sealed class TeamInstantRecoverPowerUpController : RecoveryPowerUpController
{
    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        foreach (var client in App.NetworkManager.SpawnedOnServer.Values)
        {
            // Destroyed tanks must wait for their respawn.
            if (client is { IsValid: true, TankController: { IsAlive: true } tank } && IsHelped(tank))
                Heal(tank);
        }
    }

    public override bool IsHelped(TankController tank) => IsFor(tank);
}

/// <summary>Restores energy at once.</summary>
public abstract class RecoveryPowerUpController : MomentaryPowerUpController
{
    /// <summary>True for tanks that show the effect.</summary>
    public virtual bool IsHelped(TankController tank) => tank == Caster;

    protected void Heal(TankController tank) =>
        tank.Energy += (int)MathF.Ceiling(((DefenseCardData)Card!).HealthRecoverFraction * tank.MaxEnergy);
}
