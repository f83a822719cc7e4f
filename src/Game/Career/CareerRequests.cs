/*
 * Adds the career requests to App and passes each one to the metagame client. Results go back to
 * the caller, and ClaimLevelGift also updates the local profile on the way. The daily missions and
 * the VIP login points send the player's time zone, since their days depend on it.
 */
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Career;

/// <summary>Requests to the account server for missions and VIP levels. Days begin at midnight in the player's time zone.</summary>
public static class CareerRequests
{
    extension(App)
    {
        public static Task<Missions?> AskForMission() => Server.AskForMissions(App.GetMinutesTimeZone());

        public static Task<FullClanMission?> AskForClanMission() => Server.AskForClanMission();

        public static Task<DailyMissions?> CollectDailyMissionReward(UniqueId dmId) => Server.CollectDailyMissionReward(dmId);

        public static Task<ClanMissions?> CollectClanMissionReward() => Server.CollectClanMissionReward();

        [Unused]
        public static Task<ClanContribution?> GetClanMissionContribution() => Server.GetClanMissionContributions();

        /// <summary>Fetches which level gifts the player has claimed.</summary>
        public static Task<NewPlayerScoreEvent?> AskForLevelGifts() => Server.GetNewPlayerScoreActivity();

        public static Task<ClanWarRewards?> ClaimLevelGift(string target) => Server.ClaimNewPlayerScoreActivityReward(target).Then(_ =>
        {
            // Notes the claim in the local profile, so that it shows there without another
            // AskForLevelGifts. A missing list counts as empty: null and target "5" give a list
            // with "5" alone. Without a profile nothing is stored.
            if (App.UserProfile is { } profile)
                (profile.NewPlayerScoreData ??= new() { enabled = true }).claimedRewards =
                    [.. profile.NewPlayerScoreData.claimedRewards ?? [], target];
        });

        public static Task<VipLoginPoints?> GetVipLoginPoints() => Server.GetVipLoginPoints(App.GetMinutesTimeZone());
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();
}
