/*
 * Opens the windows of the garage, each in a state worth a picture. Pages derived from StagePage
 * take the window from the screen manager, show its screen and then call Fill, where a page sets
 * the profile or the server's activity data before it hands the window its tank, item or part. The
 * other pages derive from WindowPage and pass their content the same way. All state lives in the
 * shared App and GameData objects, so what a page changes there must be in place before the window
 * call that reads it.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Gallery.Windows;
using Duskroll.Garage.Windows;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Gallery.Garage;

/// <summary>Shows a window of the garage with only the hangar behind it.</summary>
public abstract class StagePage<T> : WindowPage where T : StageWindow, new()
{
    /// <summary>
    /// Comes from the window's type alone, so a second page for the same window has to override it,
    /// as the sale and offer pages do.
    /// </summary>
    public override string Name => $"windows/{typeof(T).Name}";

    public override Type Window => typeof(T);

    /// <summary>When the camera has stopped.</summary>
    public override float ShotAfter => 2.5f;

    protected override bool HasHome => false;

    /// <summary>
    /// Shows the screen before Fill, so Fill works on a window that is already on display.
    /// Preparations that must come earlier belong in an override of this method, before the base
    /// call.
    /// </summary>
    protected override void Open(ScreenManager manager)
    {
        var window = manager.Take<T>();
        manager.ShowScreen(window.Screen);
        Fill(window);
    }

    protected virtual void Fill(T window)
    {
    }
}

/// <summary>With a tank in front that the player could buy. README.md has a picture of it.</summary>
public sealed class TankListPage : StagePage<TankListWindow>
{
    protected override void Fill(TankListWindow window) =>
        window.SetUp(GameData.Current.Tanks.First(tank => tank.Name == "Citadel").CreateItem());
}

/// <summary>During a sale, when most tanks have a tag.</summary>
public sealed class TankListInSalePage : StagePage<TankListWindow>
{
    public override string Name => "windows/TankListWindow-sale";

    protected override void Fill(TankListWindow window)
    {
        App.UserProfile!.ActivityLogs = new() { activityLogs = [] };
        // The start lies far in the past and the end 2.1 days after the server's time, so the sale
        // is running whenever the page is opened. It has to be set before SetUp.
        App.ActivityData.tankDiscountActivity = new()
        {
            startDate = "2000-01-01", endDate = $"{App.ServerTime.AddDays(2.1):yyyy-MM-dd HH:mm:ss}", discount = 0.7f,
        };
        window.SetUp(GameData.Current.Tanks.First(static tank => tank.Name == "Citadel").CreateItem());
    }
}

/// <summary>With an offer for the tank in front, beside the player's own.</summary>
public sealed class TankListWithOfferPage : StagePage<TankListWindow>
{
    public override string Name => $"{base.Name}-offer";

    protected override void Fill(TankListWindow window)
    {
        // Starts the offer before the window is set up with its tank.
        SetSalePage.Begin();
        window.SetUp(GameData.Current.Tanks.First(static tank => tank.Name == "Bramble Mk II").CreateItem());
    }
}

public sealed class CustomsListPage : StagePage<CustomsListWindow>
{
    protected override void Fill(CustomsListWindow window) =>
        window.ShowCustom(GameData.Current.Patterns.First(pattern => pattern.Name == "Frost"));
}

public sealed class InventoryPage : StagePage<InventoryWindow>;

/// <summary>The selected item is shown on the tank.</summary>
public sealed class InventoryPaintPage : StagePage<InventoryWindow>
{
    public override string Name => "windows/InventoryWindow-paint";

    /// <summary>
    /// First throws if the inventory holds no pattern, so the profile must come with at least one.
    /// </summary>
    protected override void Fill(InventoryWindow window) => window.ShowConsumable(
        App.UserProfile!.ConsumableInventory.First(static item => item.type == UserProfile.InventoryItem.ConsumableType.Pattern));
}

/// <summary>After the last free fuel has been used.</summary>
public sealed class InventoryFuelPage : StagePage<InventoryWindow>
{
    public override string Name => "windows/InventoryWindow-fuel";

    protected override void Fill(InventoryWindow window)
    {
        var waiting = App.UserProfile!.ConsumableInventory;
        // The item has to be found and shown while it is still in the inventory, which the loop
        // then empties completely, not only of fuel. The loop runs over a copy because it removes
        // from the collection itself.
        window.ShowConsumable(waiting.First(static item => item.type == UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy));
        foreach (var item in waiting.ToList())
            waiting.Remove(item);
    }
}

public class TechTreePage : StagePage<TechTreeWindow>
{
    /// <summary>
    /// Picks the last node that has a skill and throws if the equipped tank's tree has none.
    /// </summary>
    protected override void Fill(TechTreeWindow window) =>
        window.SelectNode(App.UserProfile!.EquippedTank!.TechTreeInfo.AllNodes.Last(static node => node.Skill != null));
}

/// <summary>With snow behind it, which must not outshine the text.</summary>
public sealed class WinterTechTreePage : TechTreePage
{
    public override string Name => "windows/TechTreeWindow-winter";

    protected override void Open(ScreenManager manager)
    {
        // Season and snow are set before the base call opens the window. The hangar must already
        // be in a scene by then, or the lookup yields null and this line throws.
        ChristmasPage.Prepare();
        manager.Host.Scenes.Find<Hangar>()!.HasSnow = true;
        base.Open(manager);
    }
}

public sealed class UpgradeListPage : StagePage<UpgradeListWindow>
{
    protected override void Fill(UpgradeListWindow window) => window.ShowPart(TankData.PartName.Turret);
}

/// <summary>A tank whose parts a pack upgrades all at once.</summary>
public sealed class UpgradeOfferPage : StagePage<UpgradeListWindow>
{
    public override string Name => $"{base.Name}-offer";

    protected override void Fill(UpgradeListWindow window)
    {
        var profile = App.UserProfile!;
        // Any Rampart the player owns goes first, so that exactly one remains. The new item is
        // then both equipped and added to the inventory as the same object, before the window is
        // asked for the turret.
        profile.Inventory.RemoveWhere(static item => item is TankData.Item { Name: "Rampart" });
        profile.EquippedTank = GameData.Current.Tanks.First(static tank => tank.Name == "Rampart").CreateItem();
        profile.Inventory.Add(profile.EquippedTank, init: true);
        window.ShowPart(TankData.PartName.Turret);
    }
}

/// <summary>The player's tank beside one that he could buy.</summary>
public sealed class ComparePage : WindowPage<AttributesInfoCompareWindow>
{
    protected override void Fill(AttributesInfoCompareWindow window) =>
        window.Setup(GameData.Current.Tanks.First(tank => tank.Name == "Citadel").CreateItem());
}

public sealed class TankInfoPage : WindowPage<TankInfoWindow>
{
    protected override void Fill(TankInfoWindow window) => window.Setup(App.UserProfile!.EquippedTank!);
}

public sealed class ConvertTechPointsPage : WindowPage<ConvertTechPointsWindow>
{
    protected override void Fill(ConvertTechPointsWindow window) => window.SetUp(App.UserProfile!.EquippedTank!.Data);
}

/// <summary>The choice of patterns before a battle.</summary>
public sealed class QuickPaintPage : WindowPage<QuickEquipPowerUpCards>
{
    public override string Name => $"{base.Name}-paint";

    protected override void Open(ScreenManager manager)
    {
        base.Open(manager);
        // Switches to the patterns only after the base call has opened the window.
        manager.Take<QuickEquipPowerUpCards>().PatternSelected();
    }

    protected override void Fill(QuickEquipPowerUpCards window)
    {
    }
}
