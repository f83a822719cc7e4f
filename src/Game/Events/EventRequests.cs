using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Events;

/// <summary>What missions and events ask the account server. A day begins where the player is.</summary>
public static class EventRequests
{
    extension(App)
    {
        public static Task<Missions?> AskForMission() => Server.AskForMissions(App.GetMinutesTimeZone());

        public static Task<FullClanMission?> AskForClanMission() => Server.AskForClanMission();

        public static Task<DailyMissions?> CollectDailyMissionReward(UniqueId dmId) => Server.CollectDailyMissionReward(dmId);

        public static Task<ClanMissions?> CollectClanMissionReward() => Server.CollectClanMissionReward();

        public static Task<ClanContribution?> GetClanMissionContribution() => Server.GetClanMissionContributions();

        public static Task<PointsStoreData?> AskforPointsStoreMission() => Server.AskForPointsStoreMissions();

        public static Task<bool> claimPointsStoreReward(string rewardId) => Server.claimPointsStoreReward(rewardId);

        public static Task<CheckInEvent?> GetCheckInRewards() => Server.GetCheckInRewards(App.GetMinutesTimeZone());

        public static Task<ClanWarRewards?> ClaimCheckInRewards() => Server.ClaimCheckInRewards(isNew: false);

        public static Task<XmasEvent?> GetXmasEvent() => Server.GetXmasEvent();

        public static Task<XmasEventBigReward?> CollectXmasBigReward() => Server.CollectXmasBigReward();

        public static Task<ClanWarRewards?> ClaimXmasRewards() => Server.ClaimXmasRewards();

        public static Task<VipLoginPoints?> GetVipLoginPoints() => Server.GetVipLoginPoints(App.GetMinutesTimeZone());

        public static Task<HcRewardCouponInfo?> ClaimHcRewardCoupon(UniqueId rewardId) => Server.ClaimHcRewardCoupon(rewardId);
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
