/*
 * Describes a clan's war, the joint battle within it and the player's relations to clans. ClanWar
 * stores raw medals, scores and wins; its bonuses, modified scores and lobby count are computed on
 * each read through SyncWarBonus and the nested battle state. The bonuses depend on
 * GameData.Current, so the same record can give other values when the configuration changes.
 * IsInBattleLobby also needs App.UserProfile and is false when there is none.
 */
namespace Duskroll.Players.Records;

public sealed partial class UserProfile
{
    public sealed class ClanWar
    {
        public UniqueId clanId;
        public string? clanName;
        public long clanMedals, clanScore;
        public UniqueId opponentId;
        public string? opponentName;
        public long opponentMedals, opponentScore;
        public DateTime? endDate;
        public UniqueId clanBadgeBg, clanBadgePattern, opponentBadgeBg, opponentBadgePattern, clanCountryFlagId;
        public UniqueId opponentCountryFlagId;
        public bool valid;
        public UniqueId? chatId;
        public ClanWarSyncBattleState? syncBattle;
        public long clanSyncBattleWins, opponentSyncBattleWins;

        public long ClanBattleCount => clanSyncBattleWins + opponentSyncBattleWins;

        /// <summary>
        /// A factor, not a percentage: with a configured bonus of 5 per win, 3 wins give 1 + 15 /
        /// 100 = 1.15.
        /// </summary>
        public float ClanSyncWarBonus => SyncWarBonus.Of(clanSyncBattleWins);

        public float OpponentSyncWarBonus => SyncWarBonus.Of(opponentSyncBattleWins);

        /// <summary>
        /// Rounded to a whole score: 1000 with a factor of 1.15 gives 1150. Without wins the factor
        /// is 1. The stored clanScore stays as it was, so reading this repeatedly does not compound
        /// the bonus.
        /// </summary>
        public long ClanModifiedScore => SyncWarBonus.Apply(clanScore, ClanSyncWarBonus);

        public long OpponentModifiedScore => SyncWarBonus.Apply(opponentScore, OpponentSyncWarBonus);

        /// <summary>
        /// Gives 0 when the battle state, its lobby or the player list is missing.
        /// </summary>
        public int PlayersInLobby => syncBattle?.lobby?.players?.Count ?? 0;

        /// <summary>True when the signed-in player is in the lobby of the clans' joint battle.</summary>
        public bool IsInBattleLobby =>
            App.UserProfile is { } profile && syncBattle?.lobby?.players?.Exists(p => p.publicId == profile.PublicId) == true;
    }

    public sealed class ClanWarSyncBattleState
    {
        public List<SyncBattleJoinState>? joinStates;
        public SyncBattleLobby? lobby;
        public string? results;

        /// <summary>True while a joint battle is starting or in progress. The next lobby opens after it.</summary>
        public bool isFought;
    }

    public sealed class SyncBattleJoinState
    {
        public UniqueId clanId;
        public bool ready;
    }

    public sealed class SyncBattleLobby
    {
        public List<SyncBattleLobbyMember>? players;
    }

    public sealed class SyncBattleLobbyMember
    {
        public UniqueId publicId, clanId;
    }

    public sealed class Clan
    {
        public List<ClanInfo>? approved, denied, banned, pendingApplications, pendingInvites;

        public sealed class ClanInfo
        {
            public UniqueId clanId;
            public string? name;
            public Metadata? metadata;
            public int level;
            public bool allowApplication, autoJoin;
            public int membershipCount;
        }

        public sealed class Metadata
        {
            public Icon? icon;
            public UniqueId minimumRank;
            public long score;
        }

        public sealed class Icon
        {
            public UniqueId pattern, background;
        }
    }
}
