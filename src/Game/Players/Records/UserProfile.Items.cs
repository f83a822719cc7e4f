/*
 * Defines the records of what a player owns, rents or has ordered: tanks, decals, patterns,
 * consumables, chest slots and orders. They are data only, apart from a display name for
 * consumables. Decal and Pattern share the rental times of RentedCustom, which lets
 * DeserializeLocal handle both with one helper.
 */
namespace Duskroll.Players.Records;

public sealed partial class UserProfile
{
    public sealed class Tank
    {
        public UniqueId tankId;
        public PartsLevels? partsLevels;
        public int techTreePoints;
        public UniqueId? techSkill;
        public List<TechUpgrade>? techUpgrades;
    }

    public sealed class PartsLevels : Email.PartsLevels;

    public sealed class TechUpgrade
    {
        public UniqueId upgradeId;
    }

    /// <summary>Older records lack the optional times; the server's client fills them in.</summary>
    public abstract class RentedCustom
    {
        public DateTime expiresAt;
        /// <summary>
        /// Both have to be set before DeserializeLocal adds the item to the inventory; it throws
        /// when either is null.
        /// </summary>
        public DateTime? expiresAtNoVip, boughtTime;
    }

    public sealed class Decal : RentedCustom
    {
        public UniqueId decalId;
    }

    public sealed class Pattern : RentedCustom
    {
        public UniqueId patternId;
    }

    public sealed class InventoryItem
    {
        public enum ConsumableType
        {
            None,
            UnlimitedEnergy,
            Pattern,
            Decal,
        }

        public ConsumableType type;
        public UniqueId id, itemId;
        public DateTime expiresAt;

        /// <summary>
        /// None and undefined numbers both read as "Unknown".
        /// </summary>
        public string TypeName => type switch
        {
            ConsumableType.UnlimitedEnergy => "Unlimited Energy",
            ConsumableType.Pattern => "Pattern",
            ConsumableType.Decal => "Decal",
            _ => "Unknown",
        };
    }

    public sealed class ChestSlot
    {
        public UniqueId itemId;
        public string? rarity;
        public DateTime? timeOpened, deliverTime, deliverTimeNoVip;
    }

    public sealed class Order
    {
        public UniqueId id, itemId;
        /// <summary>
        /// Chooses the lookup in FindBuyable, for instance "tank" or "pack". With text that matches
        /// no case there, the order is left out of the profile.
        /// </summary>
        public string? itemType;
        public bool claimed;
        public DateTime? claimedAt;
        public DateTime deliverTime, deliverTimeNoVip, timestamp;
    }

    public sealed class RemoteOfferState
    {
        public int count;
    }
}
