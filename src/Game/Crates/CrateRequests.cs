using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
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

        /// <summary>Draws once, as the type says, or as often as many draws at once are. What it costs is paid then.</summary>
        public static Task<LuckDrawReward?> Draw(string type, bool isOnce, int gold, int tickets)
        {
            // A profile that is fetched in the meantime has paid, and holds the prize.
            var payer = App.UserProfile!;
            return (isOnce ? Server.SingleLuckDraw(type) : Server.TenTimesLuckDraw()).Then(_ =>
            {
                payer.HardCurrency -= gold;
                payer.luckyTicket -= tickets;
            });
        }

        /// <summary>Takes what a number of draws brings.</summary>
        public static Task<ClanWarRewards?> ClaimDrawGift(string target)
        {
            // Another week may begin before the answer comes.
            var week = App.UserProfile!.luckDrawStates;
            return Server.ClaimLuckDrawExtraRewards(target).Then(_ => week.receivedRewards.Add(target));
        }
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
