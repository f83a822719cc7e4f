using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Garage;

/// <summary>Consumables for later use: free fuel, patterns and decals. Entries expire; enumerating skips expired ones.</summary>
public sealed class ConsumableInventory : IEnumerable<UserProfile.InventoryItem>
{
    private const int BattlesToEnable = 5;

    private readonly Dictionary<UniqueId, UserProfile.InventoryItem> _items = [];

    public event Action<UserProfile.InventoryItem>? Added;

    public event Action<UserProfile.InventoryItem>? Removed;

    /// <summary>Raised once after a bulk change.</summary>
    public event Action? InventoryChanged;

    /// <summary>Increases with every change.</summary>
    public int Revision { get; private set; }

    /// <summary>True when the garage shows the inventory.</summary>
    public bool Enabled => App.UserProfile is { } profile && (profile.Stats.Battles > BattlesToEnable || _items.Count > 0);

    [Unused]
    public bool Empty => Count == 0;

    /// <summary>Includes expired entries.</summary>
    [Unused]
    public int Count => _items.Count;

    /// <summary>True when the player has no free fuel, or neither patterns nor decals.</summary>
    [Unused]
    public bool IsAnyTypeCountNull =>
        CountByType(UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy) == 0
        || CountByType(UserProfile.InventoryItem.ConsumableType.Pattern) + CountByType(UserProfile.InventoryItem.ConsumableType.Decal) == 0;

    /// <summary>Adds an entry. Its type comes from the game's data instead of the server.</summary>
    public void Add(UserProfile.InventoryItem? item)
    {
        if (item == null)
            return;
        item.type = GetItemTypeById(item.itemId);
        _items.Add(item.id, item);
        Revision++;
        Added?.Invoke(item);
    }

    public void AddBulk(IEnumerable<UserProfile.InventoryItem> items)
    {
        foreach (var item in items)
            Add(item);
        InventoryChanged?.Invoke();
    }

    public bool Remove(UserProfile.InventoryItem? item)
    {
        if (item == null || !_items.Remove(item.id))
            return false;
        Revision++;
        Removed?.Invoke(item);
        return true;
    }

    public void Clear()
    {
        _items.Clear();
        Revision++;
    }

    public bool Contains(UserProfile.InventoryItem? item) => item != null && _items.ContainsKey(item.id);

    public UserProfile.InventoryItem.ConsumableType GetItemTypeById(UniqueId id) =>
        !App.IsValid ? UserProfile.InventoryItem.ConsumableType.None
        : App.UnlimitedEnergyPacks.Contains(id) ? UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy
        : GameData.Current.Patterns.Contains(id) ? UserProfile.InventoryItem.ConsumableType.Pattern
        : GameData.Current.Decals.Contains(id) ? UserProfile.InventoryItem.ConsumableType.Decal
        : UserProfile.InventoryItem.ConsumableType.None;

    /// <summary>Valid entries by type, with an empty list for types without any.</summary>
    [Unused]
    public Dictionary<UserProfile.InventoryItem.ConsumableType, List<UserProfile.InventoryItem>> ToDictionary() =>
        Enum.GetValues<UserProfile.InventoryItem.ConsumableType>().ToDictionary(type => type, type => Live(type).ToList());

    /// <summary>Number of expired entries.</summary>
    public int CountExpired()
    {
        var count = 0;
        foreach (var item in _items.Values)
            count += item.expiresAt > App.ServerTime ? 0 : 1;
        return count;
    }

    [Unused]
    public int CountByType(UserProfile.InventoryItem.ConsumableType type) => Live(type).Count();

    /// <summary>Valid entries in display order: fuel by duration, then patterns, then decals, both by rank, price and id.</summary>
    public List<UserProfile.InventoryItem> OrderItems() =>
    [
        .. Live(UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy).OrderBy(item => App.UnlimitedEnergyPacks[item.itemId].Duration),
        .. Order(Live(UserProfile.InventoryItem.ConsumableType.Pattern), GameData.Current.Patterns),
        .. Order(Live(UserProfile.InventoryItem.ConsumableType.Decal), GameData.Current.Decals),
    ];

    public IEnumerator<UserProfile.InventoryItem> GetEnumerator() => OrderItems().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private static IEnumerable<UserProfile.InventoryItem> Order<T>(
        IEnumerable<UserProfile.InventoryItem> items, UniquelyIdentifiedList<T> definitions)
        where T : TankCustomsData =>
        items.OrderBy(item => definitions[item.itemId].UnlockedRank)
            .ThenBy(item => definitions[item.itemId].BaseStoreInfo.HardCurrency.Value)
            .ThenBy(item => item.itemId);

    private IEnumerable<UserProfile.InventoryItem> Live(UserProfile.InventoryItem.ConsumableType type) =>
        _items.Values.Where(item => item.type == type && item.expiresAt > App.ServerTime);
}
