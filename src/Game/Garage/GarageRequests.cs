using Duskroll.Data;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tracking;

namespace Duskroll.Garage;

/// <summary>What the garage tells the account server.</summary>
public static class GarageRequests
{
    extension(App)
    {
        public static void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos) => Server.UpdateEquippedAmmos(ammos);

        /// <summary>The squad takes the cards that the server has for the player.</summary>
        public static Task<bool> UpdatePartyEquippedPowerUps(UniqueId partyId) => Server.UpdateEquippedPowerUps(partyId);

        /// <summary>Makes points that belong to one tank points for all, for gold. Whoever asks has seen that there is enough of
        /// both.</summary>
        public static void ConvertTechPoints(TankData.Item tank, int amount, int hcCost)
        {
            Server.ConvertTechPoints(tank.Data.UniqueId, amount);
            tank.TechPoints -= amount;
            var player = App.UserProfile!;
            player.TechPoints += amount;
            player.HardCurrency -= hcCost;
            Analytics.ConvertedTechPoints(tank, amount, hcCost);
        }
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
