/*
 * Models a player's past battles as nested plain data. Each battle has its mode, map, end date and
 * a match result, which lists bots and human players separately beside the teams' scores. Each
 * list entry pairs a public id with that participant's figures.
 */
namespace Duskroll.Players.Records;

/// <summary>A player's last battles.</summary>
public sealed class UserBattleHistory
{
    public List<Battle>? battleHistories;

    public sealed class Battle
    {
        public UniqueId modeId, mapId;
        public MatchResult? matchResults;
        public DateTime matchEndDate;
    }

    public sealed class MatchResult
    {
        public List<Result>? botsResults, playersResults;
        public Dictionary<string, int>? teamsScores;
    }

    public sealed class Result
    {
        public UniqueId publicId;
        public PlayerBattleHistoryInfo? result;
    }

    public sealed class PlayerBattleHistoryInfo
    {
        public int battlefieldRank, battleHistoryScore, kills, deaths, team;
        public bool isBot;
        public UniqueId flagId, rankId, skillId;
        public string? nickname, clanName;
    }
}
