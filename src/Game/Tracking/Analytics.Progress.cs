/*
 * Reports progress: currency changes, missions, VIP and player levels, ranks, and clan membership
 * and wars. CurrencyVariation is the common path for money, and the methods that claim rewards
 * call it after their own event. They take the new balance from App.UserProfile, so they must run
 * once the reward has been credited. Methods that need a profile, a clan or a war return silently
 * when it is missing. PlayerProfileInfo supplies the progress values for other events.
 */
using System.Globalization;
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records.Clans;
using Duskroll.Shop;

namespace Duskroll.Tracking;

// Events about levels, ranks, currency and legions.
public static partial class Analytics
{
    /// <summary>
    /// Books one change of a balance under two events. The variation is signed and newTotalCurrency
    /// is the balance after it; the first event's name is built from the currency's text, so
    /// renaming a currency changes that name.
    /// </summary>
    public static void CurrencyVariation(Store.Currency currency, string kind, int variation, int newTotalCurrency)
    {
        Report($"{currency}CurrencyVar", ("Kind", kind), ("Delta", variation), ("BalanceAfter", newTotalCurrency));
        // The balance before is derived, not passed: a variation of -50 that leaves 150 gives 200.
        // The change type is 获得 (gained) above zero and 消耗 (spent) otherwise.
        Track(
            "item_change",
            ("currency", currency.ToString()),
            ("change_reason", kind),
            ("change_type", variation > 0 ? "获得" : "消耗"),
            ("change_num", variation),
            ("change_after", newTotalCurrency),
            ("change_before", newTotalCurrency - variation));
    }

    /// <summary>Reports a claimed daily mission.</summary>
    public static void ClaimMission(MissionData.Item mission)
    {
        if (App.UserProfile is not { } profile)
            return;
        Report("CollectDailyMissionReward",
            ("Kind", mission.Data.Name),
            ("Value", mission.GoalAttribute),
            ("Reward", mission.Data.RewardValue),
            ("RankingPoints", profile.Stats.Score),
            ("PlayerLeague", profile.League.UniqueId),
            ("NumTotalMatches", profile.Stats.Battles));
        // The profile's balance must already include the reward. With a reward of 10 and a balance
        // of 110, the event shows 100 before; called too early, it would show 90.
        CurrencyVariation(Store.Currency.Hard, "DailyMissionReward", mission.Data.RewardValue, profile.HardCurrency);
    }

    /// <summary>Reports a claimed reward of the legion's weekly mission.</summary>
    public static void ClainClanMission(ClanMissionData.Item mission)
    {
        // Needs the clan's data as well as the profile, because the event compares the player's
        // contribution with the clan's progress and score.
        if (App.UserProfile is not { PlayerClan.Clan: { } clan } profile)
            return;
        Report("CollectClanMissionReward",
            ("Kind", mission.Data.Name),
            ("UserProgress", mission.UserContribution),
            ("ClanProgress", mission.AccumulatedProgress),
            ("ProgressToMaxLevel", mission.GetLevelTarget(mission.Data.MaxMissionLevel)),
            ("Level", mission.Level),
            ("Reward", mission.GetReward()),
            ("UserRankingPoints", profile.Stats.Score),
            ("UserLeague", profile.League.UniqueId),
            ("UserNumTotalMatches", profile.Stats.Battles),
            ("ClanRankingPoints", clan.score),
            ("ClanId", profile.ClanId));
        CurrencyVariation(Store.Currency.Hard, "ClanMissionReward", mission.GetReward(), profile.HardCurrency);
    }

    public static void VipPoinsVariation(int variation, int newTotalCurrency) =>
        Report("VipPoinsVar", ("Delta", variation), ("BalanceAfter", newTotalCurrency));

    /// <summary>
    /// The level is part of the name given to SendToServicesOnce, so each level counts as an event
    /// of its own there.
    /// </summary>
    public static void VipLevelUp(int newLevel)
    {
        Report(nameof(VipLevelUp), ("Level", newLevel));
        SendToServicesOnce($"VipLevelUp_{newLevel}");
        Track("vip_up", ("vip_new_level", newLevel));
    }

    /// <summary>
    /// Sends one level-up to several receivers, each with its own names and value types: AppsFlyer
    /// gets the level as text, while SendToServices gets it also as a long.
    /// </summary>
    public static void LevelUp(int oldLevel, int newLevel)
    {
        Report(nameof(LevelUp), ("PlayerLevelOld", oldLevel), ("PlayerLevelNew", newLevel));
        Recorders.AppsFlyer.SendEvent(
            "af_level_achieved", new Dictionary<string, string> { ["af_level"] = newLevel.ToString(CultureInfo.InvariantCulture) });
        // Depends on the new level alone, so a step from 3 to 4 sends it and one from 4 to 5 does
        // not.
        if (newLevel == 4)
            SendToServices("fb_mobile_level_achieved");
        SendToServices(
            nameof(LevelUp), ("PlayerLevelOld", oldLevel), ("PlayerLevelNew", newLevel), ("character", "player"),
            ("level", (long)newLevel));
    }

    public static void RankUp(UniqueId oldRank, UniqueId newRank) =>
        SendToServices(nameof(RankUp), ("PlayerRankOld", oldRank), ("PlayerRankNew", newRank));

    public static void GetClansSuggestion(bool viaTutorial) => Report(nameof(GetClansSuggestion), ("ViaTutorial", viaTutorial));

    public static void TryiedToJoinClanOnSuggestedClans(bool viaTutorial) =>
        Report(nameof(TryiedToJoinClanOnSuggestedClans), ("ViaTutorial", viaTutorial));

    public static void JoinedClan(PlayerClanData.PlayerClan clan) => Report(nameof(JoinedClan), ("Name", clan.name), ("Id", clan.publicId));

    public static void LeftClan() => Report(nameof(LeftClan));

    public static void SetClanWarParticipation(bool join)
    {
        if (App.UserProfile is { HasClan: true } profile)
            Report(nameof(SetClanWarParticipation), ("ClanId", profile.ClanId), ("Join", join));
    }

    public static void ClaimClanWarRewards(ClanWarRewards rewards, long warLevel)
    {
        // ClanId comes from the profile and the scores from the current war, so both must still be
        // there when the rewards are claimed.
        if (App.UserProfile is not { HasClan: true } profile || App.ClanWar is not { } war)
            return;
        // A null reward list is treated as empty: the claim is still reported, with ChestsAmount
        // 0.
        var won = rewards.rewards ?? [];
        (string, object?)[] values =
        [
            ("ClanId", profile.ClanId),
            ("RewardTier", warLevel),
            ("ClanScore", war.clanScore),
            ("OpponentScore", war.opponentScore),
            ("ChestsAmount", won.Count),
        ];
        Report("ClaimClanWarReward", values);
        Track("ClaimClanWarReward", values);
        // The chests are summed into one change per currency, because the profile only offers the
        // balance after all of them. Two chests with 5 and 10 give a single change of 15.
        CurrencyVariation(Store.Currency.Hard, "ClanWarReward", won.Sum(chest => chest.hardCurrency), profile.HardCurrency);
        CurrencyVariation(Store.Currency.Soft, "ClanWarReward", won.Sum(chest => chest.softCurrency), profile.SoftCurrency);
    }

    public static void BattleStatsChanged() => AnalyticsEventX.ScoreChanged();

    /// <summary>The player's progress, included in many events.</summary>
    internal static (string Key, object? Value)[] PlayerProfileInfo(LocalProfile? profile) => profile == null ? [] :
    [
        ("PlayerLeague", profile.League.UniqueId),
        ("PlayerLevel", profile.PlayerLevel.Level),
        ("RankingPoints", profile.Stats.Score),
    ];
}
