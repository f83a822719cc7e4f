using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Events;

/// <summary>What events ask the account server, and what its answer changes in the profile. A day begins where the player is.</summary>
public static class EventRequests
{
    extension(App)
    {
        public static Task<PointsStoreData?> AskforPointsStoreMission() => Server.AskForPointsStoreMissions();

        [Unused]
        public static Task<bool> claimPointsStoreReward(string rewardId) => Server.claimPointsStoreReward(rewardId);

        /// <summary>The week's calendar, as it is now.</summary>
        public static Task<NewCheckInEvent?> AskForCheckIn() => CheckIn(-1, claimsToday: false);

        public static Task<NewCheckInEvent?> ClaimTodaysCheckIn() => CheckIn(-1, claimsToday: true);

        public static Task<NewCheckInEvent?> BuyMissedCheckIn(int day, int cost)
        {
            var payer = App.UserProfile!;
            return CheckIn(day, claimsToday: true).Then(_ => payer.HardCurrency -= cost);
        }

        public static Task<NewCheckInEvent?> ClaimExtraCheckIn(int day) => CheckIn(day, claimsToday: false, isExtra: true);

        /// <summary>Takes what all days of a row bring.</summary>
        public static Task<ClanWarRewards?> ClaimFullCheckIn(bool isExtra) =>
            (isExtra ? Server.GetNewCheckinExtraBigReward() : Server.GetNewCheckInBigReward()).Then(_ =>
            {
                if (App.UserProfile?.CheckIn is not { } calendar)
                    return;
                if (isExtra)
                    calendar.extraBigRewardCollected = true;
                else
                    calendar.bigRewardCollected = true;
            });

        public static Task<MilitaryMerit?> AskForMilitaryMerit(int category) => Server.GetMilitaryMerit(category);

        public static Task<MilitaryMerit?> AddMilitaryScore(int category, int score) => Server.UpadteMilitaryMerit(category, score);

        /// <summary>Takes a step's rewards: "base", "extra", or "all" of them.</summary>
        public static Task<MilitaryMerit?> ClaimMilitaryMerit(int category, int target, string rewardType) =>
            Server.ClaimMilitaryMerit(category, target, rewardType);

        /// <summary>Buys the points that a step still lacks.</summary>
        public static Task<MilitaryMerit?> BuyMilitaryScore(int category, int target, int cost)
        {
            var payer = App.UserProfile!;
            return Server.ConvertMilitaryMerit(category, target).Then(_ => payer.HardCurrency -= cost);
        }

        /// <summary>Takes what a sum of payments brings.</summary>
        public static Task<ClanWarRewards?> ClaimRecharge(string target) =>
            Server.ClaimAccumulativeActivityReward(target).Then(_ => App.UserProfile?.CurrentAccRecharge.receivedRewards.Add(target));

        public static Task<FortuneTower?> StartFortuneTower(string type, int fee)
        {
            var payer = App.UserProfile!;
            return Server.StartFortuneTower(type).Then(_ => payer.HardCurrency -= fee);
        }

        /// <summary>Turns a card of the floor over.</summary>
        public static Task<FortuneTower?> UpadteFortuneTower(int index) => Server.UpadteFortuneTower(index);

        /// <summary>Repairs the tank in the tower, so that it can climb on.</summary>
        public static Task<FortuneTower?> ResurgenceFortuneTower(string type, int cost)
        {
            var payer = App.UserProfile!;
            return Server.ResurgenceFortuneTower(type).Then(_ => payer.HardCurrency -= cost);
        }

        /// <summary>Ends the climb, with what was found or without.</summary>
        public static Task<FortuneTower?> CompleteFortuneTower(string type) => Server.CompleteFortuneTower(type);

        /// <summary>Takes what the weekend adds to a battle. When the line is lost meanwhile, his next start asks again.</summary>
        public static void ClaimWeekendReward(LocalProfile player, Email.Annex battle)
        {
            (player.WeekendActivityReward, player.WeekendActivityBattleReward) = (null, null);
            Server.ClaimResourcesActivity(player.ResourcesActivityWeek, battle).OnFinished(claim =>
            {
                if (claim.Failure is null or RefusedException)
                    player.ClearWeekendReward();
            });
        }

        [Unused]
        public static Task<CheckInEvent?> GetCheckInRewards() => Server.GetCheckInRewards(App.GetMinutesTimeZone());

        [Unused]
        public static Task<ClanWarRewards?> ClaimCheckInRewards() => Server.ClaimCheckInRewards(isNew: false);

        public static Task<XmasEvent?> GetXmasEvent() => Server.GetXmasEvent();

        public static Task<XmasEventBigReward?> CollectXmasBigReward() => Server.CollectXmasBigReward();

        public static Task<ClanWarRewards?> ClaimXmasRewards() => Server.ClaimXmasRewards();
    }

    private static MetagameHandlerClient Server => App.GetMetagameHandlerClient();

    /// <summary>Each answer is the whole calendar.</summary>
    private static Task<NewCheckInEvent?> CheckIn(int day, bool claimsToday, bool isExtra = false) =>
        Server.GetNewCheckInRewards(App.GetMinutesTimeZone(), day, claimsToday, isExtra)
            .Then(static told => App.UserProfile?.CheckIn = told);
}
