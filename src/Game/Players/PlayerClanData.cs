using Duskroll.Data;

namespace Duskroll.Players;

/// <summary>A player's clan, applications and invitations.</summary>
public sealed class PlayerClanData
{
    /// <summary>Clans that the player is in: at most one in practice.</summary>
    public List<PlayerClans>? Approved { get; set; }

    public List<PlayerClans>? Denied { get; set; }

    public List<PlayerClans>? Banned { get; set; }

    public List<PlayerClans>? PendingApplications { get; set; }

    public List<PlayerClans>? PendingInvites { get; set; }

    /// <summary>The player's clan with its members; null without one.</summary>
    public PlayerClan? Clan { get; set; }

    [Unused]
    public bool HasPendingInvites => PendingInvites is { Count: > 0 };

    /// <summary>Returns a player's rank in this clan; the lowest for players who aren't members.</summary>
    public int GetPlayerLevel(UniqueId publicId) =>
        Clan == null ? ClanData.LowestLevel
        : publicId == Clan.ownerPublicID ? ClanData.OwnerLevel
        : Clan.members?.Find(m => m.publicId == publicId)?.level ?? ClanData.LowestLevel;

    public bool IsMember(UniqueId publicId) =>
        Clan != null && (publicId == Clan.ownerPublicID || Clan.members?.Exists(m => m.publicId == publicId) == true);

    /// <summary>Summary of a clan for lists.</summary>
    public sealed class PlayerClans
    {
        public UniqueId publicId;
        public string? name;
        public UniqueId minimumRank, pattern, background;
        public long score;
        public int membershipCount;
    }

    public sealed class PlayerClan
    {
        public UniqueId publicId;
        public string? name;
        public string description = "";
        public UniqueId pattern, background;
        public long score;
        public UniqueId minimumRank;
        public int membershipCount, clanType;
        public UniqueId ownerPublicID;
        public string? ownerName;
        public UniqueId ownerCountryFlagId, ownerRankId;
        public int ownerTotalScore, ownerLeagueScore;
        public UniqueId ownerLeagueId;
        public string? ownerSubLeague;
        public int ownerMissionContribution;
        public UniqueId ownerClanIdContributingTo;
        public DateTime ownerLastClanMissionContributionDate;
        public List<Member>? members;

        /// <summary>The member who becomes the owner when the owner leaves.</summary>
        public UniqueId? heirId;

        /// <summary>The signed-in player's rank in the clan.</summary>
        public int levelInClan;
        public bool participatingInClanWar, isClanWarBattleDay, isClanWarDefinitionDay;
        public List<MembershipsMember>? banned, denied, pendingApplications, pendingInvites;

        public sealed class Member : Mentionable
        {
            public int level;
            public UniqueId publicId;
            public string? name;
            public UniqueId countryFlagId, rankId;
            public int totalScore, leagueScore;
            public UniqueId leagueId;
            public string? subLeague;
            public int missionContribution;
            public UniqueId clanIdContributingTo;
            public DateTime lastClanMissionContributionDate;

            public UniqueId PublicId => publicId;

            public string? Name => name;
        }

        public sealed class MembershipsMember
        {
            public UniqueId publicId;
            public string? name;
        }
    }
}
