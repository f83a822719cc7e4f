using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Career;

/// <summary>What missions and VIP levels ask the account server. A day begins where the player is.</summary>
public static class CareerRequests
{
    extension(App)
    {
        public static Task<Missions?> AskForMission() => Server.AskForMissions(App.GetMinutesTimeZone());

        public static Task<FullClanMission?> AskForClanMission() => Server.AskForClanMission();

        public static Task<DailyMissions?> CollectDailyMissionReward(UniqueId dmId) => Server.CollectDailyMissionReward(dmId);

        public static Task<ClanMissions?> CollectClanMissionReward() => Server.CollectClanMissionReward();

        public static Task<ClanContribution?> GetClanMissionContribution() => Server.GetClanMissionContributions();

        public static Task<VipLoginPoints?> GetVipLoginPoints() => Server.GetVipLoginPoints(App.GetMinutesTimeZone());

        public static Task<HcRewardCouponInfo?> ClaimHcRewardCoupon(UniqueId rewardId) => Server.ClaimHcRewardCoupon(rewardId);
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
