/*
 * Turns a participant's battle profile and stats into the result record used by the match report
 * and the offline result. The shorter overloads only unpack their argument; the last one builds a
 * bot's or a player's record, then fills in the fields both kinds share. Victory and crate follow
 * from the winning team, winner id and crate list, so the caller steers the outcome: no team, -1
 * and a null list make a player who gave up lose.
 */
using Duskroll.Data;

namespace Duskroll.Battle.Net;

// Creates the result of each participant.
public sealed partial class TankNetworkManager
{
    [Unused]
    public MatchEndBattleHistoryInfo GenerateUserInfo(
        PlayerStatsController.PlayerStats player, int rank, GameTeam victoryTeam, short winnerId, List<short>? chestIds) =>
        GenerateUserInfo(player.UserId, player.UserProfile, player.IsBot, rank, victoryTeam, winnerId, chestIds);

    public MatchEndBattleHistoryInfo GenerateUserInfo(
        Client player, int rank, GameTeam victoryTeam, short winnerId, List<short>? chestIds) =>
        GenerateUserInfo(player.UserId, player.UserProfile, player.IsBot, rank, victoryTeam, winnerId, chestIds);

    /// <summary>Rank is the place in the final scores. The winner id decides in modes without teams.</summary>
    public MatchEndBattleHistoryInfo GenerateUserInfo(
        UniqueId userId, BattleProfile profile, bool isBot, int rank, GameTeam victoryTeam, short winnerId, List<short>? chestIds)
    {
        var isTeams = GameRules is { IsTeams: true };
        // The outcome arguments reach players only: a bot's record gets no victory or crate here,
        // even when its team won.
        MatchEndBattleHistoryInfo info = isBot ? DescribeBot(profile) : DescribePlayer(profile, isTeams, victoryTeam, winnerId, chestIds);
        info.UserId = userId;
        // DescribeMatch replaces this with the client's own public id after the call.
        info.UserPublicId = profile.PublicId;
        info.ClanName = profile.ClanName;
        info.BattlefieldRank = rank;
        info.Kills = profile.Stats.Kills;
        info.Deaths = profile.Stats.Deaths;
        info.BattleHistoryScore = profile.Stats.Score;
        info.SkillId = profile.EquippedTechSkill?.UniqueId ?? UniqueId.Empty;
        info.Team = isTeams ? profile.Team : GameTeam.None;
        info.IsBot = isBot;
        return info;
    }

    private static MatchEndBotInfo DescribeBot(BattleProfile profile) => new()
    {
        FlagId = profile.CountryFlag?.UniqueId ?? UniqueId.Empty,
        RankId = profile.Rank?.UniqueId ?? UniqueId.Empty,
        Nickname = profile.Nickname,
    };

    private MatchEndUserInfo DescribePlayer(
        BattleProfile profile, bool isTeams, GameTeam victoryTeam, short winnerId, List<short>? chestIds)
    {
        var stats = profile.Stats;
        // On a draw the victory team is None, so neither A nor B has won.
        var teamWon = isTeams && victoryTeam == profile.Team;
        // A null list rules out a crate even for a winner. DescribeMatch passes an empty list in
        // team modes, so that victory alone decides, and the ids of the first three places
        // otherwise.
        var gainedChest = chestIds != null && (teamWon || chestIds.Contains(profile.PlayerId));
        var scorePacks = stats.GetCollected(ItemType.ScoreItem);
        // KillsScore leaves out the points for collected score items: a score of 500 with 4 items
        // at 25 points each gives 400.
        return new MatchEndUserInfo
        {
            KillsScore = stats.Score - (scorePacks * profile.Profile.League.RewardDropScore),
            ShotsFired = stats.Shots,
            ShotsHit = stats.Hits,
            DistanceDriven = (int)MathF.Round(stats.DistanceDriven),
            Victory = isTeams ? teamWon : winnerId == profile.PlayerId,
            SoftPacks = stats.GetCollected(ItemType.SoftCurrencyItem),
            HardPacks = stats.GetCollected(ItemType.HardCurrencyItem),
            ScorePacks = scorePacks,
            GasPacks = stats.GetCollected(ItemType.GasItem),
            DropsTotal = stats.TotalPacks,
            CommonPowerupsUsed = CountCards(stats, PowerUpCardData.Rarity.Common),
            RarePowerupsUsed = CountCards(stats, PowerUpCardData.Rarity.Rare),
            EpicPowerupsUsed = CountCards(stats, PowerUpCardData.Rarity.Legendary),
            HasFirstKill = stats.HasFirstKill,
            DamageInflicted = stats.DamageInflicted,
            HitsAtEnemyRear = stats.BackHits,
            MaxComboMultiplier = stats.MaxComboMultiplier,
            FFABattlePlayed = !isTeams,
            TeamBattlePlayed = isTeams,
            ConquestBattlePlayed = GameRules is { Mode: GameMode.Conquest },
            GainedChest = gainedChest,
            TournamentId = Tournament?.UniqueId,
            ClanWarSyncBattle = ClanWarSyncBattle,
            WinTournamentBattle = Tournament != null && gainedChest,
        };
    }

    /// <summary>
    /// Counts plays, so a card played twice counts twice; a card id without data matches no rarity.
    /// </summary>
    private int CountCards(BattleStats stats, PowerUpCardData.Rarity rarity) =>
        stats.ConsumedCards.Count(played => PowerUpCards.Get(played.CardId)?.CardRarity == rarity);
}
