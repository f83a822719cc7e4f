using Duskroll.Data;
using Duskroll.Garage;

namespace Duskroll.Players;

// Equips new items and removes expired ones.
public sealed partial class LocalProfile
{
    private static readonly Predicate<Inventory.IItem> _isExpired =
        static item => item is IExpirable rented && rented.ExpireTime < App.ServerTime;

    private readonly Dictionary<TankData.Item, TankDelegates> _tankChangedDelegates = [];

    /// <summary>A rented item.</summary>
    public interface IExpirable
    {
        DateTime ExpireTime { get; set; }

        TimeSpan Duration { get; }
    }

    /// <summary>Raised for an expired item before it is removed.</summary>
    public event Action<IExpirable>? ItemExpired;

    /// <summary>Raised when the skill of the equipped tank has changed.</summary>
    public event Action? EquippedTechNodeChanged;

    /// <summary>Raised when the skill of any owned tank has changed.</summary>
    public event Action<TankData.Item, TankData.TechTree.Node?>? TankSkillNodeChanged;

    /// <summary>Raised when the tech points of any owned tank have changed.</summary>
    public event Action<TankData.Item>? TankTechPointsChanged;

    public Inventory Inventory { get; }

    /// <summary>Items that the server stores until the player uses them.</summary>
    public ConsumableInventory ConsumableInventory { get; } = new();

    /// <summary>Highest tier of all owned tanks.</summary>
    public int MaxTankTier => Inventory.OfType<TankData.Item>().Select(tank => tank.Tier).DefaultIfEmpty(1).Max();

    public bool HasTank(TankData tank) => Inventory.OfData(tank).Any();

    /// <summary>Call this once, after the server's items have been added: only later items are equipped and get an expiry.</summary>
    public void StartInventoryMonitor()
    {
        Inventory.Added += OnInventoryItemAdded;
        Inventory.Removed += OnInventoryItemRemoved;
        foreach (var tank in Inventory.OfType<TankData.Item>())
            MonitorTankChanges(tank);
    }

    public void MonitorTankChanges(TankData.Item tank)
    {
        var delegates = new TankDelegates(OnSkillChanged, OnTechPointsChanged);
        if (!_tankChangedDelegates.TryAdd(tank, delegates))
            return;
        tank.TechTreeState.TechSkillNodeChanged += delegates.SkillChanged;
        tank.TechPointsChanged += delegates.TechPointsChanged;

        void OnSkillChanged()
        {
            Touch();
            TankSkillNodeChanged?.Invoke(tank, tank.EquippedTechNode);
            if (tank == EquippedTank)
                EquippedTechNodeChanged?.Invoke();
        }

        void OnTechPointsChanged()
        {
            Touch();
            TankTechPointsChanged?.Invoke(tank);
            if (tank == EquippedTank)
                TechPointsChanged?.Invoke();
        }
    }

    public void UnmonitorTankChanges(TankData.Item tank)
    {
        if (!_tankChangedDelegates.Remove(tank, out var delegates))
            return;
        tank.TechTreeState.TechSkillNodeChanged -= delegates.SkillChanged;
        tank.TechPointsChanged -= delegates.TechPointsChanged;
    }

    /// <summary>Rental time of an item that is added now. Patterns and decals last longer with VIP.</summary>
    public TimeSpan GetExpirableDuration(IExpirable item) =>
        item is TankCustomsData.Item && HasVip ? GetExpirableDurationWithVip(item) : GetExpirableDurationNoVip(item);

    public TimeSpan GetExpirableDurationNoVip(IExpirable item) => item.Duration;

    public TimeSpan GetExpirableDurationWithVip(IExpirable item) => item.Duration.Times(VipLevel.CustomBonusTime);

    public DateTime GetExpirableExpireTime(IExpirable item) => App.ServerTime + GetExpirableDuration(item);

    public DateTime GetExpirableExpireTimeNoVip(IExpirable item) => App.ServerTime + GetExpirableDurationNoVip(item);

    private void OnInventoryItemAdded(Inventory.IItem item)
    {
        if (item is IExpirable rented)
            rented.ExpireTime = GetExpirableExpireTime(rented);
        if (item is TankCustomsData.Item custom)
        {
            custom.BoughtTime = App.ServerTime;
            custom.ExpireTimeNoVip = GetExpirableExpireTimeNoVip(custom);
        }
        if (item is TankData.Item tank)
        {
            EquippedDecal = null;
            EquippedPattern = null;
            EquippedTank = tank;
            MonitorTankChanges(tank);
        }
        if (item is TankDecalData.Item decal)
            EquippedDecal = decal;
        if (item is TankPatternData.Item pattern)
            EquippedPattern = pattern;
    }

    private void OnInventoryItemRemoved(Inventory.IItem item)
    {
        if (item is TankData.Item tank)
        {
            UnmonitorTankChanges(tank);
            if (tank == EquippedTank)
            {
                EquippedDecal = null;
                EquippedPattern = null;
                EquippedTank = null;
            }
        }
        if (item == EquippedDecal)
            EquippedDecal = null;
        if (item == EquippedPattern)
            EquippedPattern = null;
    }

    private void CheckExpiringItems()
    {
        var expired = Inventory.FindAll(_isExpired);
        for (var i = 0; i < expired.Count; i++)
            ItemExpired?.Invoke((IExpirable)expired[i]);
        for (var i = 0; i < expired.Count; i++)
            Inventory.RemoveAll(expired[i]);
    }

    /// <summary>Event handlers of an owned tank, stored to unsubscribe them.</summary>
    private readonly record struct TankDelegates(Action SkillChanged, Action TechPointsChanged);
}
