/*
 * Listens to the player's profile and works out the whole badge state anew on each change, so
 * subscribers get current values rather than differences. OnCreated subscribes to the profile, and
 * each ServerSyncDone does so again, as App.UserProfile may have changed. The profile's handlers
 * lead to UpdateReminders, which reports orders first, then part upgrades, tanks and research.
 * Subscribers that come later call OnScreenShown to get the state they missed.
 */
using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>Raises events for the garage's badges: finished orders to claim, and what the player can afford. All are raised whenever
/// orders, currency or the equipped tank change.</summary>
public sealed class StoreWarningsController : Component
{
    /// <summary>Battles before the badges appear.</summary>
    private const int BattlesBefore = 2;

    /// <summary>
    /// The profile that has the handlers, kept so that they are removed from the same object after
    /// App.UserProfile has changed; null while nothing is subscribed.
    /// </summary>
    private LocalProfile? _profile;

    public event Action<TankData.PartName>? UpgradeDelivered;

    /// <summary>
    /// Raised again on each update while the claimed order stays in Orders, so handlers must bear
    /// repetition.
    /// </summary>
    public event Action<TankData.PartName>? UpgradeClaimed;

    public event Action<TankData.PartName>? CanBuyUpgrade;

    public event Action<TankData.PartName>? CantBuyUpgrade;

    public event Action? CantBuyAnyUpgrade;

    public event Action? EquippedTankChanged;

    public event Action? CanBuyTank;

    public event Action? CantBuyTank;

    public event Action? CanBuyTech;

    public event Action? CantBuyTech;

    /// <summary>Number of finished orders to claim. Upgrades and research count only for the equipped tank.</summary>
    public event Action<int>? UpgradesArrived;

    public event Action<int>? DurozArrived;

    public event Action<int>? CustomsArrived;

    public event Action<int>? TechsArrived;

    /// <summary>The scene's instance; created on first use.</summary>
    public static StoreWarningsController Current =>
        Host.Current.Scenes.Find<StoreWarningsController>() ?? Host.Current.Scenes.Current.Add(new StoreWarningsController());

    /// <summary>Raises all events for a new subscriber.</summary>
    public void OnScreenShown() => UpdateReminders();

    protected override void OnCreated()
    {
        App.ServerSyncDone += RegisterEvents;
        RegisterEvents();
    }

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= RegisterEvents;
        UnRegisterEvents();
    }

    /// <summary>
    /// Null and any order error, such as too little currency, give false.
    /// </summary>
    private static bool IsSold(Store.IBuyable? buyable) => buyable != null && App.Store.CanBuy(buyable) == Store.OrderError.None;

    private void RegisterEvents()
    {
        // Without this, each sync would add the handlers once more, and one change would raise the
        // events several times.
        UnRegisterEvents();
        _profile = App.UserProfile;
        if (_profile == null)
            return;
        _profile.Orders.StateChanged += OnOrderStateChange;
        _profile.SoftCurrencyChanged += UpdateReminders;
        _profile.HardCurrencyChanged += UpdateReminders;
        _profile.EquippedTankChanged += OnEquippedTankChanged;
        UpdateReminders();
    }

    private void UnRegisterEvents()
    {
        if (_profile == null)
            return;
        _profile.Orders.StateChanged -= OnOrderStateChange;
        _profile.SoftCurrencyChanged -= UpdateReminders;
        _profile.HardCurrencyChanged -= UpdateReminders;
        _profile.EquippedTankChanged -= OnEquippedTankChanged;
        _profile = null;
    }

    private void OnOrderStateChange(Store.Order order) => UpdateReminders();

    private void OnEquippedTankChanged()
    {
        // Comes before the reminders, so that subscribers know of the new tank when its part
        // events arrive.
        EquippedTankChanged?.Invoke();
        UpdateReminders();
    }

    private void UpdateReminders()
    {
        // Fails without a profile too. With 0 or 1 battles nothing is raised, not even the Cant
        // events or counts of zero.
        if (App.UserProfile is not { Stats.Battles: >= BattlesBefore } profile)
            return;
        RaiseDelivered(profile);
        RaiseParts(profile, Store.OrderState.Claimed, UpgradeClaimed);
        RaiseUpgrades(profile.EquippedTank);
        (GameData.Current.Tanks.Any(static tank => IsSold(tank.CreateItem())) ? CanBuyTank : CantBuyTank)?.Invoke();
        (CanResearch(profile.EquippedTank) ? CanBuyTech : CantBuyTech)?.Invoke();
    }

    private void RaiseDelivered(LocalProfile profile)
    {
        // Flattens orders to their contents: one delivered order with a pattern and a decal adds 2
        // to CustomsArrived.
        var delivered = profile.Orders.Where(static order => order.State == Store.OrderState.Delivered)
            .SelectMany(static order => order.Buyable.Claimables).ToList();
        RaiseParts(profile, Store.OrderState.Delivered, UpgradeDelivered);
        UpgradesArrived?.Invoke(delivered.OfType<TankData.Item.BuyablePartUpgrade>().Count(upgrade => IsEquipped(upgrade.Tank)));
        DurozArrived?.Invoke(delivered.OfType<TankData.Item>().Count());
        CustomsArrived?.Invoke(delivered.OfType<TankCustomsData.Item>().Count());
        TechsArrived?.Invoke(delivered.OfType<TankData.Item.BuyableTechTreeUpgrade>().Count(upgrade => IsEquipped(upgrade.Tank)));

        bool IsEquipped(TankData.Item tank) => profile.Inventory.Comparer.Equals(tank, profile.EquippedTank);
    }

    /// <summary>Raises an event for each part upgrade of the equipped tank. Skips orders that a subscriber claims meanwhile.</summary>
    private static void RaiseParts(LocalProfile profile, Store.OrderState state, Action<TankData.PartName>? told)
    {
        if (told == null)
            return;
        // The copy keeps the loop valid when a subscriber changes the orders; since it can be
        // outdated by then, the state is checked again before each call.
        foreach (var order in profile.Orders.Where(order => order.State == state).ToList())
        {
            foreach (var upgrade in order.Buyable.Claimables.OfType<TankData.Item.BuyablePartUpgrade>())
            {
                if (upgrade.Tank == profile.EquippedTank && order.State == state)
                    told(upgrade.PartName);
            }
        }
    }

    /// <summary>
    /// Each part gets one of two events. With three parts of which one is affordable, CanBuyUpgrade
    /// comes once, CantBuyUpgrade twice and CantBuyAnyUpgrade not at all. Without a tank, only
    /// CantBuyAnyUpgrade is raised.
    /// </summary>
    private void RaiseUpgrades(TankData.Item? tank)
    {
        var canBuyAny = false;
        foreach (var (part, level) in tank?.PartsUpgrades.Select(static part => (part.Name, part.Level)) ?? [])
        {
            // The level check comes first, so no upgrade is requested for a part at its maximum.
            var canBuy = level < tank!.PartsUpgrades.GetMaxLevel(part) && IsSold(tank.GetBuyablePartUpgrade(part, 0));
            (canBuy ? CanBuyUpgrade : CantBuyUpgrade)?.Invoke(part);
            canBuyAny |= canBuy;
        }
        if (!canBuyAny)
            CantBuyAnyUpgrade?.Invoke();
    }

    /// <summary>
    /// One missing node that is both open for upgrade and affordable is enough; false without a
    /// tank or tech tree state.
    /// </summary>
    private static bool CanResearch(TankData.Item? tank) =>
        tank?.TechTreeState is { } state
            && state.MissingNodes.Any(node => state.CanUpgrade(node) && IsSold(tank.GetBuyableTechTreeUpgrade(node)));
}
