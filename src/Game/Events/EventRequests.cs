using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Players.Records.Clans;
using Duskroll.Server;

namespace Duskroll.Events;

/// <summary>Requests to the account server for events; successful answers update the profile. Days begin at midnight in the player's time
/// zone.</summary>
public static class EventRequests
{
    extension(App)
    {
        /// <summary>Fetches this week's login calendar.</summary>
        public static Task<NewCheckInEvent?> AskForCheckIn() => CheckIn(-1, claimsToday: false);

        public static Task<NewCheckInEvent?> ClaimTodaysCheckIn() => CheckIn(-1, claimsToday: true);

        public static Task<NewCheckInEvent?> BuyMissedCheckIn(int day, int cost)
        {
            var payer = App.UserProfile!;
            return CheckIn(day, claimsToday: true).Then(_ => payer.HardCurrency -= cost);
        }

        public static Task<NewCheckInEvent?> ClaimExtraCheckIn(int day) => CheckIn(day, claimsToday: false, isExtra: true);

        /// <summary>Claims the reward for a complete row of days.</summary>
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

        /// <summary>Claims rewards of a step: "base", "extra" or "all".</summary>
        public static Task<MilitaryMerit?> ClaimMilitaryMerit(int category, int target, string rewardType) =>
            Server.ClaimMilitaryMerit(category, target, rewardType);

        /// <summary>Buys the points missing for a step.</summary>
        public static Task<MilitaryMerit?> BuyMilitaryScore(int category, int target, int cost)
        {
            var payer = App.UserProfile!;
            return Server.ConvertMilitaryMerit(category, target).Then(_ => payer.HardCurrency -= cost);
        }

        /// <summary>Claims the reward for a total of payments.</summary>
        public static Task<ClanWarRewards?> ClaimRecharge(string target) =>
            Server.ClaimAccumulativeActivityReward(target).Then(_ => App.UserProfile?.CurrentAccRecharge.receivedRewards.Add(target));

        public static Task<FortuneTower?> StartFortuneTower(string type, int fee)
        {
            var payer = App.UserProfile!;
            return Server.StartFortuneTower(type).Then(_ => payer.HardCurrency -= fee);
        }

        /// <summary>Turns over a card of the current floor.</summary>
        public static Task<FortuneTower?> UpadteFortuneTower(int index) => Server.UpadteFortuneTower(index);

        /// <summary>Repairs the tank in the tower, so that the climb continues.</summary>
        public static Task<FortuneTower?> ResurgenceFortuneTower(string type, int cost)
        {
            var payer = App.UserProfile!;
            return Server.ResurgenceFortuneTower(type).Then(_ => payer.HardCurrency -= cost);
        }

        /// <summary>Ends the climb, keeping or abandoning the prizes.</summary>
        public static Task<FortuneTower?> CompleteFortuneTower(string type) => Server.CompleteFortuneTower(type);

        /// <summary>Claims the weekend's extra reward for a battle. After a lost connection, the next start tries again.</summary>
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

    /// <summary>Each answer contains the whole calendar.</summary>
    private static Task<NewCheckInEvent?> CheckIn(int day, bool claimsToday, bool isExtra = false) =>
        Server.GetNewCheckInRewards(App.GetMinutesTimeZone(), day, claimsToday, isExtra)
            .Then(static told => App.UserProfile?.CheckIn = told);
}
