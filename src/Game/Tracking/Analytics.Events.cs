/*
 * Turns game happenings such as merit steps, check-ins, parties, cups and rating popups into named
 * analytics events with key-value details. Its methods are thin static wrappers: each picks an
 * event name, gathers values and hands them to Report, ReportOnce, SendToServices or Track. The
 * cup events share Describe for their common values and book money through CurrencyVariation,
 * which wants the balance after the change. The merit reach event alone keeps state here, a score
 * in Preferences that the next call compares with. Methods that need the player's profile read
 * App.UserProfile and send nothing, or fallback values, without it.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tracking;

// Events about login calendars, seasonal orders, cups, squads and ratings.
public static partial class Analytics
{
    /// <summary>
    /// Preferences key of the last score handled by TrackMilitaryReach. Changing it loses the
    /// baseline that the next call compares with.
    /// </summary>
    private const string MilitaryReachKey = "MilitaryReach";

    /// <summary>
    /// Sends a claim only if the target equals that of an existing step. The lookup and the literal
    /// 0 sent as category belong together, so a further category needs both changed.
    /// </summary>
    public static void TrackMilitaryClaim(string type, int target)
    {
        // Without a profile or step list the chain yields null, which also differs from true, so
        // nothing is sent.
        if (App.UserProfile?.GetMilitaryMeritContentsByVersion(Activity.MilitaryMeritCategory_0)?.Exists(step => step.target == target)
            != true)
            return;
        SendToServices($"MilitaryClaim_{type}_{target}");
        Track("military_claim", ("category", 0), ("target", target), ("claimType", type));
    }

    /// <summary>Reports each step that the score has passed since the last call.</summary>
    public static void TrackMilitaryReach(int totalScore)
    {
        var preferences = Host.Current.Get<Preferences>();
        var stored = preferences.GetInt(MilitaryReachKey);
        // Returning before the write matters: while the steps are not available, the stored score
        // stays as it was, and a later call can still report the steps passed meanwhile.
        if (App.UserProfile?.GetMilitaryMeritContentsByVersion(Activity.MilitaryMeritCategory_0) is not { } steps || stored == totalScore)
            return;
        preferences.Set(MilitaryReachKey, totalScore);
        // A lower score belongs to a new season.
        var previous = totalScore < stored ? 0 : stored;
        // The lower bound is exclusive and the upper inclusive, so a step is not repeated while
        // the score rises. With 100 stored and a score of 300, steps 200 and 300 are sent, but not
        // 100. If the score then falls to 150, counting restarts at 0 and step 100 is sent again.
        foreach (var step in steps.Where(step => previous < step.target && step.target <= totalScore))
            SendToServices($"MilitaryReach_{step.target}");
    }

    public static void TrackUnlockHighMilitary() => SendToServices("UnlockHighMilitary");

    public static void BuyMilitaryExtraReward(string start, string end, bool hasExtraReward, string version) =>
        Track(
            "buy_military_extrareward", ("military_start", start), ("military_end", end), ("has_extrarewards", hasExtraReward),
            ("version", version));

    public static void TrackComebackPack() => SendToServices("ClaimComebackPack");

    public static void SendShowSevenDayCheckinRuleThinkingLogEvent() => Track("show_seven_day_checkin_rule");

    public static void SendShowBuySevenDayCheckinExtraCardThinkingLogEvent() => Track("show_buy_seven_day_extracard");

    public static void SendBuySevenDayCheckinExtraCardThinkingLogEvent() => Track("buy_sevent_day_extracard");

    public static void SendSevenDayCheckInThinkingLogEvent(int day, bool costHardCurrency, bool isExtra) =>
        Track("seven_day", ("day", day), ("costHardCurrency", costHardCurrency), ("isExtra", isExtra));

    public static void SendSevenDayCheckInBigRewardThinkingLogEvent(bool isExtra) => Track("seven_day_bigReward", ("isExtra", isExtra));

    public static void SendWatchAdsLog(string placement, int count) => Track("watch_ads", ("placement", placement), ("watch_count", count));

    public static void SendPlayerLevelUpThinkingLogEvent(int level) => Track("level_up", ("new_level", level));

    public static void SendRankupThinkingLogEvent(RankData rank) =>
        Track("rank_up", ("new_rank", rank.TitleZhs), ("new_rank_id", rank.UniqueId));

    public static void TrackBattleMode(string type, string mode) => SendToServices($"BattleMode_{type}_{mode}");

    /// <summary>
    /// The event takes its name from the method through nameof, so renaming the method renames the
    /// event. Without a profile there is no ClanId to send and the call does nothing.
    /// </summary>
    public static void CreateParty()
    {
        if (App.UserProfile is { } profile)
            Report(nameof(CreateParty), ("UserId", PlayerId), ("ClanId", profile.ClanId.ToString()));
    }

    /// <summary>
    /// Needs both a profile and a current party, so call it while CurrentParty is still set.
    /// </summary>
    public static void StartedPartyBattle()
    {
        if (App.UserProfile is { CurrentParty: not null } profile)
            Report(nameof(StartedPartyBattle), ("UserId", PlayerId), ("ClanId", profile.ClanId.ToString()));
    }

    /// <summary>
    /// Reports the entry under the name Challenge, which the cup events here share. A paid entry
    /// also books the price as a negative change, so pass price as a positive number. Call it once
    /// the price has been deducted: with price 50 and 150 left, the balance before is worked out as
    /// 200.
    /// </summary>
    public static void EnteredTournament(TournamentData data, bool isFree, int price)
    {
        Report("EnteredChallenge", ("Challenge", data.Name), ("ChallengeId", data.UniqueId), ("IsFree", isFree));
        if (!isFree)
            CurrencyVariation(Store.Currency.Hard, "ChallengeEntry", -price, App.UserProfile?.HardCurrency ?? 0);
    }

    public static void StartedTournamentBattle(TournamentData data, UserTournament tournament) =>
        Report("StartedChallengeBattle", Describe(data, tournament));

    /// <summary>
    /// Reports the result of a cup, and books the reward as currency changes if there was one. The
    /// profile must already hold the reward, since its balances are sent as those after the change.
    /// </summary>
    public static void TournamentEnded(TournamentData data, UserTournament tournament, ChestRewards rewards)
    {
        // Only an error containing not_enough_wins marks the cup as unrewarded. A null error makes
        // the comparison null != true, which counts as paid.
        var isPaid = rewards.error?.Contains("not_enough_wins", StringComparison.Ordinal) != true;
        if (isPaid && App.UserProfile is { } profile)
        {
            CurrencyVariation(Store.Currency.Soft, "ChallengeReward", rewards.softCurrency, profile.SoftCurrency);
            CurrencyVariation(Store.Currency.Hard, "ChallengeReward", rewards.hardCurrency, profile.HardCurrency);
        }
        // The same keys are sent with or without a reward, with "none" and 0 filling the gaps.
        // Both win flags include their limit: with 3 wins, MinWins 3 and WinsNeeded 12,
        // WonMinPrize is true and WonChallenge false.
        Report("ChallengeEnded",
        [
            .. Describe(data, tournament),
            ("WonChallenge", tournament.currentWins >= data.WinsNeeded),
            ("WonMinPrize", tournament.currentWins >= data.MinWins),
            ("AcquiredCards", isPaid ? CardsOf(rewards) : "none"),
            ("PlayerCardsNew", isPaid && App.UserProfile is { } player ? CardsOf(player) : "none"),
            ("AcquiredGold", isPaid ? rewards.softCurrency : 0),
            ("AcquiredGems", isPaid ? rewards.hardCurrency : 0),
        ]);
    }

    [Unused]
    public static void ShowLikeGamePopup() => ReportOnce("LikeGamePopup:Show");

    [Unused]
    public static void LikeGameYesSelected() => ReportOnce("LikeGamePopup:YES");

    [Unused]
    public static void LikeGameNoSelected() => ReportOnce("LikeGamePopup:NO");

    public static void ShowReviewPopup() => ReportOnce("RatingPopup:Show");

    [Unused]
    public static void ReviewStarsGiven(int nStars) => Report("RatingPopup:StarsGiven", ("nStars", nStars));

    public static void ReviewComment(string comment, int nStars) =>
        Report("RatingPopup:ReviewComment", ("nStars", nStars), ("comment", comment));

    public static void ReviewAppSelected() => ReportOnce("RatingPopup:YES");

    public static void CancelReviewSelected() => ReportOnce("RatingPopup:NO");

    [Unused]
    public static void CrossRewardHasReward() => Report(nameof(CrossRewardHasReward));

    [Unused]
    public static void CrossRewardCollectReward() => Report(nameof(CrossRewardCollectReward));

    public static void WhatsNewForcedDisplay() => Report(nameof(WhatsNewForcedDisplay));

    [Unused]
    public static void RemoteNotificationsAccepted() => Report("ApplePopupPush:Yes");

    [Unused]
    public static void RemoteNotificationsRegistrationError(string error) =>
        Report(nameof(RemoteNotificationsRegistrationError), ("Error", error));

    [Unused]
    public static void RemoteNotificationTokenSent() => Report(nameof(RemoteNotificationTokenSent));

    /// <summary>
    /// A null userInfo sends the event without values, while a dictionary lacking "id" sends Id as
    /// "None", so the two cases stay distinguishable.
    /// </summary>
    [Unused]
    public static void RemoteNotificationReceived(IReadOnlyDictionary<string, string>? userInfo) =>
        Report(nameof(RemoteNotificationReceived), userInfo == null ? [] : [("Id", userInfo.GetValueOrDefault("id", "None"))]);

    /// <summary>
    /// Common values of the battle start and the cup's end. A key changed here changes in both
    /// events, which keeps them comparable.
    /// </summary>
    private static (string Key, object? Value)[] Describe(TournamentData data, UserTournament tournament) =>
        [("Challenge", data.Name), ("ChallengeId", data.UniqueId), ("Wins", tournament.currentWins), ("Loses", tournament.currentLoses)];
}
