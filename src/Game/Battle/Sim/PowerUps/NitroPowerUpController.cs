using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Increases the tank's speed. Also applied on the player's client, whose prediction must match the authority.</summary>
public sealed class NitroPowerUpController : PowerUpControllerBase
{
    /// <summary>Seconds that the effect lasts longer on the authority, since the player's inputs arrive late.</summary>
    private const float Grace = 1;

    private float _movementIncrease;
    private float _time;

    protected override void WriteSetUp(NetworkWriter writer)
    {
        writer.Write(Id);
        base.WriteSetUp(writer);
        writer.Write(_movementIncrease);
        writer.Write(_time);
    }

    protected override void ReadSetUp(NetworkReader reader)
    {
        Id = reader.ReadInt16();
        base.ReadSetUp(reader);
        _movementIncrease = reader.ReadFloat();
        _time = reader.ReadFloat();
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        (_movementIncrease, _time) = (((SupportCardData)Card!).MovementIncrease, Duration);
        if (!caster.Role.Presents)
            Duration += Grace;
        caster.Effects.MovementModifier.Put(Id, _movementIncrease);
    }

    protected override void BeginShowing(TankController caster) => caster.Effects.MovementModifier.Put(Id, _movementIncrease);

    protected override void OnPhysicsStep()
    {
        base.OnPhysicsStep();
        if (!RunSimulation && Timer >= _time)
            Caster?.Effects.MovementModifier.Remove(Id);
    }

    protected override void End() => Caster?.Effects.MovementModifier.Remove(Id);
}
