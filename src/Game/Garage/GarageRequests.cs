using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Garage;

/// <summary>Requests to the account server for the garage.</summary>
public static class GarageRequests
{
    extension(App)
    {
        public static void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos) => Server.UpdateEquippedAmmos(ammos);

        /// <summary>Sends the player's cards, as the server knows them, to his squad.</summary>
        public static Task<bool> UpdatePartyEquippedPowerUps(UniqueId partyId) => Server.UpdateEquippedPowerUps(partyId);

        /// <summary>Converts a tank's tech points into global ones for gold. The caller checks that there is enough of both.</summary>
        public static void ConvertTechPoints(TankData.Item tank, int amount, int hcCost)
        {
            Server.ConvertTechPoints(tank.Data.UniqueId, amount);
            tank.TechPoints -= amount;
            var player = App.UserProfile!;
            player.TechPoints += amount;
            player.HardCurrency -= hcCost;
            Analytics.ConvertedTechPoints(tank, amount, hcCost);
        }

        public static Task<bool> ConsumeInventoryItem(UniqueId inventoryItemId) => Server.ConsumeInventoryItem(inventoryItemId);
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
