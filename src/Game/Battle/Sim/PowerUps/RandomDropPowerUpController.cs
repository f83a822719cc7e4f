using Duskroll.Battle.Sim.Pickups;
using Duskroll.Data;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Sim.PowerUps;

/// Lets something useful fall from the sky beside the tank.
public sealed class RandomDropPowerUpController : PowerUpControllerBase
{
    private const float Lifetime = 3;

    /// The last one is never drawn.
    private static readonly ItemType[] _possibleDrops =
        [ItemType.FixPackItem, ItemType.DamagePowerUpItem, ItemType.FireRatePowerUpItem, ItemType.SoftCurrencyItem, ItemType.GasItem];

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
        LookForCaster();
    }

    protected override void Begin(TankController caster, Vector3 position)
    {
        Duration = Lifetime;
        var type = _possibleDrops[Host.Random.Range(0, Math.Max(1, _possibleDrops.Length - 1))];
        ItemTemplates.Spawn(type, Item.SpawnType.ParachuteDrop, caster.Object.Position + Item.Offset, caster.Object.Rotation);
    }
}
