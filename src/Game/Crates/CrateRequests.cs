using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Crates;

/// <summary>Requests to the account server for crates, lucky draws and the points store. Only the server knows the contents.</summary>
public static class CrateRequests
{
    extension(App)
    {
        public static Task<ChestSlots?> GetChestSlots() => Server.GetChestSlots();

        public static Task<UserProfile.ChestSlot?> StartOpeningChest(int slotIndex) => Server.StartOpeningChest(slotIndex);

        public static Task<ChestRewards?> OpenChest(int slotIndex) => Server.OpenChest(slotIndex);

        public static Task<ChestRewards?> OpenChestEarlier(int slotIndex) => Server.OpenChestEarlier(slotIndex);

        public static Task<BattlePack?> GetBattlePack() => Server.GetBattlePack();

        /// <summary>Draws once, or ten times at once, and deducts the price.</summary>
        public static Task<LuckDrawReward?> Draw(string type, bool isOnce, int gold, int tickets)
        {
            // A profile that is loaded meanwhile already includes the price and the prize.
            var payer = App.UserProfile!;
            return (isOnce ? Server.SingleLuckDraw(type) : Server.TenTimesLuckDraw()).Then(_ =>
            {
                payer.HardCurrency -= gold;
                payer.luckyTicket -= tickets;
            });
        }

        /// <summary>Claims the bonus for a number of draws.</summary>
        public static Task<ClanWarRewards?> ClaimDrawGift(string target)
        {
            // The week may have changed when the answer arrives.
            var week = App.UserProfile!.luckDrawStates;
            return Server.ClaimLuckDrawExtraRewards(target).Then(_ => week.receivedRewards.Add(target));
        }

        public static Task<PointsStoreData?> AskforPointsStoreMission() => Server.AskForPointsStoreMissions();

        [Unused]
        public static Task<bool> claimPointsStoreReward(string rewardId) => Server.claimPointsStoreReward(rewardId);
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
