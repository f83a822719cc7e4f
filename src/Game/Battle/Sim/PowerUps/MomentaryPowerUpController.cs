using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>A card with an instant effect; the network object only lives on for its visuals.</summary>
public abstract class MomentaryPowerUpController : PowerUpControllerBase
{
    private const float ShownTime = 3;

    protected override bool NeedsCaster => false;

    public override bool WriteState(NetworkWriter writer, bool initial)
    {
        if (initial)
            WriteSetUp(writer);
        return initial;
    }

    public override void ReadState(NetworkReader reader, bool initial)
    {
        if (initial)
            ReadSetUp(reader);
    }

    protected override void Begin(TankController caster, Vector3 position) => Duration = ShownTime;
}
