using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Crates;

/// <summary>What crates ask the account server, which alone knows what is in them.</summary>
public static class CrateRequests
{
    extension(App)
    {
        public static Task<ChestSlots?> GetChestSlots() => Server.GetChestSlots();

        public static Task<UserProfile.ChestSlot?> StartOpeningChest(int slotIndex) => Server.StartOpeningChest(slotIndex);

        public static Task<ChestRewards?> OpenChest(int slotIndex) => Server.OpenChest(slotIndex);

        public static Task<ChestRewards?> OpenChestEarlier(int slotIndex) => Server.OpenChestEarlier(slotIndex);

        public static Task<BattlePack?> GetBattlePack() => Server.GetBattlePack();
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
