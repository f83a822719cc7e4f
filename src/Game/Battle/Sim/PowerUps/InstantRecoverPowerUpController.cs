using Duskroll.Battle.Net;
using Duskroll.Battle.Sim.Ammo;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Gives a part of the energy back, puts out fires and thaws the tracks.</summary>
public sealed class InstantRecoverPowerUpController : RecoveryPowerUpController
{
    /// <summary>Ends what burns and freezes the tank.</summary>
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

/// <summary>Gives everybody in the team a part of the energy back.</summary>
public sealed class TeamInstantRecoverPowerUpController : RecoveryPowerUpController
{
    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        foreach (var client in App.NetworkManager.SpawnedOnServer.Values)
        {
            // Who waits for his next life isn't brought back into the old one.
            if (client is { IsValid: true, TankController: { IsAlive: true } tank } && IsHelped(tank))
                Heal(tank);
        }
    }

    public override bool IsHelped(TankController tank) => Caster!.Team == GameTeam.None ? tank == Caster : tank.Team == Caster.Team;
}

/// <summary>Gives energy back at once.</summary>
public abstract class RecoveryPowerUpController : MomentaryPowerUpController
{
    /// <summary>On whom it is seen.</summary>
    public virtual bool IsHelped(TankController tank) => tank == Caster;

    protected void Heal(TankController tank) =>
        tank.Energy += (int)MathF.Ceiling(((DefenseCardData)Card!).HealthRecoverFraction * tank.MaxEnergy);
}
