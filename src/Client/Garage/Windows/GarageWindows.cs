using Duskroll.Data;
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

        /// <summary>Each of these replaces the current screen; the back button returns to it. The list of tanks opens at
        /// <paramref name="tank"/>, or at the one that was viewed last.</summary>
        public void OpenTanks(TankData? tank = null)
        {
            manager.ShowScreen(manager.TankList.Screen);
            if (tank != null)
                manager.TankList.SetUp(tank.CreateItem());
        }

        public void OpenUpgrades() => manager.ShowScreen(manager.UpgradeList.Screen);

        /// <summary>Opens the patterns and decals at <paramref name="custom"/>, or at the pattern that the tank wears.</summary>
        public void OpenCustoms(TankCustomsData? custom = null)
        {
            manager.ShowScreen(manager.CustomsList.Screen);
            if (custom != null)
                manager.CustomsList.ShowCustom(custom);
        }

        public void OpenLoadout() => manager.ShowScreen(manager.Inventory.Screen);

        public void OpenTechTree() => manager.ShowScreen(manager.TechTree.Screen);
    }
}
