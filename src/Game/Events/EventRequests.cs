using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Events;

/// <summary>What events ask the account server. A day begins where the player is.</summary>
public static class EventRequests
{
    extension(App)
    {
        public static Task<PointsStoreData?> AskforPointsStoreMission() => Server.AskForPointsStoreMissions();

        public static Task<bool> claimPointsStoreReward(string rewardId) => Server.claimPointsStoreReward(rewardId);

        public static Task<CheckInEvent?> GetCheckInRewards() => Server.GetCheckInRewards(App.GetMinutesTimeZone());

        public static Task<ClanWarRewards?> ClaimCheckInRewards() => Server.ClaimCheckInRewards(isNew: false);

        public static Task<XmasEvent?> GetXmasEvent() => Server.GetXmasEvent();

        public static Task<XmasEventBigReward?> CollectXmasBigReward() => Server.CollectXmasBigReward();

        public static Task<ClanWarRewards?> ClaimXmasRewards() => Server.ClaimXmasRewards();
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
