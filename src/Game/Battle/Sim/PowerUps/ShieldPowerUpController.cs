/*
 * Puts an armour modifier on the caster under the card's Id and listens to the shots it receives,
 * until End undoes both. A shot moves Timer forward where the simulation runs and signals damage
 * where the caster is presented.
 */
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Reduces damage to the tank. Each hit shortens the duration.</summary>
public sealed class ShieldPowerUpController : PowerUpControllerBase
{
    private float _hitTimePenalty;

    protected override void WriteSetUp(NetworkWriter writer)
    {
        base.WriteSetUp(writer);
        writer.Write(Id);
    }

    protected override void ReadSetUp(NetworkReader reader)
    {
        base.ReadSetUp(reader);
        Id = reader.ReadInt16();
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        var card = (DefenseCardData)Card!;
        _hitTimePenalty = card.HitTimePenalty;
        caster.Effects.ArmorModifier.Put(Id, card.Shield.Armor);
        caster.EventShotReceived += ReceivedShot;
    }

    protected override void BeginShowing(TankController caster)
    {
        // Where the simulation runs, Begin has already subscribed; a second subscription would
        // charge each hit twice.
        if (!RunSimulation)
            caster.EventShotReceived += ReceivedShot;
    }

    protected override void End()
    {
        if (Caster == null)
            return;
        Caster.EventShotReceived -= ReceivedShot;
        Caster.Effects.ArmorModifier.Remove(Id);
    }

    private void ReceivedShot(TankController who, TankController.TankArea area)
    {
        // Timer counts up, so a penalty of 0.5 ends the shield half a second sooner.
        if (RunSimulation)
            Timer += _hitTimePenalty;
        if (Caster!.Role.Presents)
            NotifyDamage();
    }
}
