/*
 * Groups plain data shapes for leaderboards of players and of clans, with no logic of its own. A
 * player's score and position are text, whereas a clan's score and ranks are numbers. Both clan
 * lists are nullable and sit beside a success flag.
 */
namespace Duskroll.Players.Records;

/// <summary>The records of the leaderboards.</summary>
public sealed class Rankings
{
    public Dictionary<string, PlayerStats>? ranking;

    public sealed class PlayerStats
    {
        public UniqueId userId;
        /// <summary>
        /// Text, so it has to be parsed before it is compared by size: as strings, 1000 sorts
        /// before 900.
        /// </summary>
        public string? score;
    }

    public sealed class UserInRank
    {
        public string? position, score;
    }

    public sealed class PlayerInfosInRank
    {
        public List<PlayerInfoInRank>? users;
    }

    public sealed class PlayerInfoInRank
    {
        public UniqueId publicId, countryFlagId, rankId;
        public string? name;
    }

    public sealed class LegionInfos
    {
        public List<LegionInfoInRank>? clans;
        public bool success;
    }

    public sealed class LegionInfoInRank
    {
        public UniqueId clanId;
        public long score;
        public int rank;
        public string? name;
        public int lastWarResult, currentRank, previousRank;
        public Clans.Metadata? metadata;
    }

    public sealed class LegionsExtraInfos
    {
        public List<UserLegionInfo>? clans;
        public bool success;
    }

    public sealed class UserLegionInfo
    {
        public UniqueId publicID;
        public string? name;
        public Clans.Metadata? metadata;
        public int membershipCount;
        public bool allowApplication, autoJoin;
    }
}
