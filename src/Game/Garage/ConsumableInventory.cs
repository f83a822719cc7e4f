using System.Collections;
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Garage;

/// <summary>What the server keeps for the player to use up later: unlimited energy, patterns and decals. Each entry has an end;
/// listing them leaves out those that are over.</summary>
public sealed class ConsumableInventory : IEnumerable<UserProfile.InventoryItem>
{
    private const int BattlesToEnable = 5;

    private readonly Dictionary<UniqueId, UserProfile.InventoryItem> _items = [];

    public event Action<UserProfile.InventoryItem>? Added;

    public event Action<UserProfile.InventoryItem>? Removed;

    /// <summary>Raised once after many entries came together.</summary>
    public event Action? InventoryChanged;

    /// <summary>Goes up with every change.</summary>
    public int Revision { get; private set; }

    /// <summary>Whether the garage offers the inventory at all.</summary>
    public bool Enabled => App.UserProfile is { } profile && (profile.Stats.Battles > BattlesToEnable || _items.Count > 0);

    public bool Empty => Count == 0;

    /// <summary>All entries, those that are over included.</summary>
    public int Count => _items.Count;

    /// <summary>Whether the player lacks unlimited energy, or both patterns and decals.</summary>
    [Unused]
    public bool IsAnyTypeCountNull =>
        CountByType(UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy) == 0
        || CountByType(UserProfile.InventoryItem.ConsumableType.Pattern) + CountByType(UserProfile.InventoryItem.ConsumableType.Decal) == 0;

    /// <summary>Files the entry under what its definition is, whatever the server called it.</summary>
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

    /// <summary>The live entries by type; every type is there.</summary>
    [Unused]
    public Dictionary<UserProfile.InventoryItem.ConsumableType, List<UserProfile.InventoryItem>> ToDictionary() =>
        Enum.GetValues<UserProfile.InventoryItem.ConsumableType>().ToDictionary(type => type, type => Live(type).ToList());

    /// <summary>The entries that are over and still kept.</summary>
    public int CountExpired()
    {
        var count = 0;
        foreach (var item in _items.Values)
            count += item.expiresAt > App.ServerTime ? 0 : 1;
        return count;
    }

    [Unused]
    public int CountByType(UserProfile.InventoryItem.ConsumableType type) => Live(type).Count();

    /// <summary>The live entries as players see them: energy by length, then patterns, then decals by rank, price and identifier.</summary>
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
