/*
 * Draws an item type from the host's random source, spawns it as a parachute drop offset from the
 * caster, and registers it with a LootSpawner if one is found.
 */
using Duskroll.Battle.Sim.Pickups;
using Duskroll.Data;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Drops a random useful item next to the tank.</summary>
public sealed class RandomDropPowerUpController : MomentaryPowerUpController
{
    /// <summary>The last entry is never drawn.</summary>
    private static readonly ItemType[] _possibleDrops =
        [ItemType.FixPackItem, ItemType.DamagePowerUpItem, ItemType.FireRatePowerUpItem, ItemType.ScoreItem];

    protected override void Begin(TankController caster, Vector3 position)
    {
        base.Begin(caster, position);
        // With four entries the bound is Math.Max(1, 3) = 3; the 1 keeps the range non-empty for a
        // single-entry array.
        var type = _possibleDrops[Host.Random.Range(0, Math.Max(1, _possibleDrops.Length - 1))];
        var item = ItemTemplates.Spawn(type, Item.SpawnType.ParachuteDrop, caster.Object.Position + Item.Offset, caster.Object.Rotation);
        Utils.FindTypeTag<LootSpawner>()?.Register(item);
    }
}
