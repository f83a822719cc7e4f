/*
 * Overwrites what players gain and need on their way up: ranks, levels, leagues, tournaments and
 * missions. Medals and required tournaments arrive as ids and are stored as references to records,
 * so it doesn't matter whether those records were written yet. Clan missions are put together from
 * two places, the mission's own entry and the metadata that all of them share.
 */
using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.Server.Configuration;

// Ranks, levels, leagues, tournaments and missions.
internal sealed partial class Injection
{
    private void Write(TournamentRewardData reward, Metagame.TournamentReward told)
    {
        reward.ToPosition = told.toPosition;
        reward.FromPosition = told.fromPosition;
        // Get gives null for an unknown id, which leaves the reward without a medal and logs
        // nothing.
        reward.Medal = _data.Medals.Get(told.medal);
        reward.HCReward = told.hardCurrency;
    }

    private void Write(TournamentData cup, Tournament told)
    {
        cup.Tier = told.tier;
        cup.EntryPrice = told.entryPrice;
        cup.RewardSoft = told.rewardSoft;
        cup.RewardCards = told.rewardCards;
        cup.MinRewardSoft = told.minRewardSoft;
        cup.MinRewardCards = told.minRewardCards;
        cup.WinsNeeded = told.winsNeeded;
        cup.MinWins = told.minWins;
        cup.MaxLoses = told.maxLoses;
        cup.RequiredTournament = _data.Tournaments.Get(told.requirement);
        cup.Medal = _data.Medals.Get(told.medal);
        // The interval counts days: 2 gives 48 hours.
        cup.FreeWaitTime = TimeSpan.FromDays(told.freeEntryInterval);
    }

    private static void Write(RankData rank, Metagame.Rank told)
    {
        rank.ScoreNeeded = told.scoreNeeded;
        rank.HardCurrencyReward = told.hardCurrencyReward;
    }

    private static void Write(PlayerLevelData level, Metagame.PlayerLevel told)
    {
        level.Level = told.level;
        level.BattlesNeeded = told.battlesNeeded;
        level.HardCurrencyReward = told.hardCurrencyReward;
    }

    private static void Write(LeagueData league, Metagame.League told)
    {
        league.Level = told.level;
        league.RewardWin = told.rewardWin;
        league.RewardLose = told.rewardLose;
        league.RewardDropSoft = told.rewardDropSoft;
        league.RewardDropHard = told.rewardDropHard;
        league.RewardDropScore = told.rewardDropScore;
        league.RewardDropGas = told.rewardDropGas;
        league.TechPointsWin = told.techPointWin;
        league.TechPointsLose = told.techPointsLose;
    }

    private static void Write(MissionData mission, Metagame.DailyMission told)
    {
        mission.RewardValue = told.hardCurrencyReward;
        mission.Rewards = MissionReward.GenerateMissionRewardFromMetajson(Required(told.rewards));
    }

    /// <summary>
    /// Reads the metadata again for each mission. Both sets of coefficients are checked before the
    /// first assignment, so a missing set throws with the mission unchanged.
    /// </summary>
    private void Write(ClanMissionData mission, Metagame.ClanMission told)
    {
        var common = Required(_told.clanMissions?.metadata);
        var (needs, pays) = (Required(told.progressEquationCoefficients), Required(common.rewardEquationCoefficients));
        // A coefficient that isn't named counts as zero, so an equation may leave terms out.
        mission.AProgressEquationCoefficient = needs.GetValueOrDefault("a");
        mission.BProgressEquationCoefficient = needs.GetValueOrDefault("b");
        mission.CProgressEquationCoefficient = needs.GetValueOrDefault("c");
        mission.ARewardEquationCoefficient = pays.GetValueOrDefault("a");
        mission.BRewardEquationCoefficient = pays.GetValueOrDefault("b");
        mission.CRewardEquationCoefficient = pays.GetValueOrDefault("c");
        // These two are the same for all clan missions, since they come from the metadata.
        mission.BeginClaimIsoWeekday = common.claimBeginIsoWeekday;
        mission.MaxMissionLevel = common.maxLevel;
    }
}
