using Duskroll.Ui;

namespace Duskroll.Garage.Windows;

/// <summary>Access to the garage's windows.</summary>
public static class GarageWindows
{
    extension(ScreenManager manager)
    {
        public TankListWindow TankList => manager.Take<TankListWindow>();

        public UpgradeListWindow UpgradeList => manager.Take<UpgradeListWindow>();

        public CustomsListWindow CustomsList => manager.Take<CustomsListWindow>();

        public InventoryWindow Inventory => manager.Take<InventoryWindow>();

        public TechTreeWindow TechTree => manager.Take<TechTreeWindow>();

        /// <summary>Each of these replaces the current screen; the back button returns to it.</summary>
        public void OpenTanks() => manager.ShowScreen(manager.TankList.Screen);

        public void OpenUpgrades() => manager.ShowScreen(manager.UpgradeList.Screen);

        public void OpenCustoms() => manager.ShowScreen(manager.CustomsList.Screen);

        public void OpenLoadout() => manager.ShowScreen(manager.Inventory.Screen);

        public void OpenTechTree() => manager.ShowScreen(manager.TechTree.Screen);
    }
}
