using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Crates;

/// <summary>The slots in which won crates wait and are unlocked. The last one is reserved for VIPs.</summary>
public sealed class UserChestSlots
{
    private List<UserChestSlot?>? _userChestSlots;

    /// <summary>Raised when any slot has changed.</summary>
    public event Action? EventChestsUpdated;

    public int Count => _userChestSlots?.Count ?? 0;

    public int CountOccupied => _userChestSlots?.Count(slot => slot != null) ?? 0;

    /// <summary>The last crate won, until a slot shows it.</summary>
    public ChestPrize? Prize { get; internal set; }

    [Unused]
    public bool HasEmptySlot => Count - CountOccupied > (HasVip ? 0 : 1);

    public bool AllSlotsEmpty => _userChestSlots != null && CountOccupied == 0;

    /// <summary>True while a crate is being unlocked or is ready.</summary>
    public bool IsAnyChestDelivering => GetDeliveringChest() != null;

    public bool IsAnyChestDeliverInProgress => ChestInProgress != null;

    /// <summary>The crate that is being unlocked and not ready yet. A ready one may be in an earlier slot.</summary>
    public UserChestSlot? ChestInProgress => _userChestSlots?.Find(slot => slot is { OpenTime: not null, Delivering: true });

    private static bool HasVip => App.UserProfile is { HasVip: true };

    public UserChestSlot? this[int index]
    {
        get => _userChestSlots?[index];
        set => UpdateChestSlot(index, value);
    }

    /// <summary>Sets the server's slots; null for empty ones.</summary>
    public void InitializeChestSlots(IEnumerable<UserProfile.ChestSlot?> slots)
    {
        _userChestSlots = [.. slots.Select(slot => slot == null ? null : new UserChestSlot(slot))];
        EventChestsUpdated?.Invoke();
    }

    public void UpdateChestSlot(int index, UserChestSlot? slot)
    {
        _userChestSlots![index] = slot;
        EventChestsUpdated?.Invoke();
    }

    /// <summary>Reserves the first free slot for a won crate. The server's next answer fills it.</summary>
    public ChestPrize AddPrize(ChestData chest) => Prize = new ChestPrize(chest, GetEmpty(-1));

    public void ClearPrize() => Prize = null;

    /// <summary>The first free slot that the player may use, or <paramref name="defaultValue"/>.</summary>
    public int GetEmpty(int defaultValue)
    {
        var usable = Math.Min(Count, App.UserProfileData.ChestSlots - (HasVip ? 0 : 1));
        for (var i = 0; i < usable; i++)
        {
            if (_userChestSlots![i] == null)
                return i;
        }
        return defaultValue;
    }

    public UserChestSlot? GetDeliveringChest() => _userChestSlots?.Find(slot => slot is { OpenTime: not null });

    /// <summary>Slot of the crate that is being unlocked, or -1.</summary>
    [Unused]
    public int GetDeliveringChestIndex() => _userChestSlots?.FindIndex(slot => slot is { OpenTime: not null }) ?? -1;

    public sealed class ChestPrize(ChestData chest, int slot)
    {
        public ChestData Chest { get; } = chest;

        /// <summary>-1 when no slot was free.</summary>
        public int Slot { get; } = slot;

        public bool Succeeded => Slot >= 0;
    }

    /// <summary>A crate in its slot. Immutable.</summary>
    public sealed class UserChestSlot(
        UniqueId itemId, DateTime? openTime, DateTime? deliverTime, DateTime? deliverTimeNoVip, ChestData.Type chestType)
    {
        private readonly DateTime? _deliverTime = deliverTime;
        private readonly DateTime? _deliverTimeNoVip = deliverTimeNoVip;

        internal UserChestSlot(UserProfile.ChestSlot slot)
            : this(
                slot.itemId, slot.timeOpened, slot.deliverTime, slot.deliverTimeNoVip,
                Enum.TryParse<ChestData.Type>(slot.rarity, out var type) ? type : default)
        {
        }

        public UniqueId ItemId { get; } = itemId;

        public ChestData.Type ChestType { get; } = chestType;

        /// <summary>Start of the unlocking, or null.</summary>
        public DateTime? OpenTime { get; } = openTime;

        public TimeSpan DeliveryTime { get; } = App.Chests.Get(itemId)?.BaseStoreInfo.DeliveryTime ?? TimeSpan.Zero;

        public DateTime DeliverTime => OpenTime is { } opened ? _deliverTime ?? opened + DeliveryTime : App.ServerTime + DeliveryTime;

        public DateTime DeliverTimeNoVip => OpenTime is { } opened ? _deliverTimeNoVip ?? opened + DeliveryTime : App.ServerTime;

        public TimeSpan RemainingTime => DeliverTime - App.ServerTime is var left && left > TimeSpan.Zero ? left : TimeSpan.Zero;

        public bool Claimable => DeliverTime < App.ServerTime;

        public bool Delivering => DeliverTime > App.ServerTime;

        public float TimeLeftPercentage =>
            OpenTime == null ? 1
            : Claimable || DeliveryTime == TimeSpan.Zero ? 0
            : (float)((DeliverTime - App.ServerTime).TotalSeconds / DeliveryTime.TotalSeconds);
    }
}
