/*
 * Holds the settings for daily missions, clans, clan wars and battle packs. The classes are data
 * without methods: formulas are present just as named coefficients, and clan rights as minimum
 * levels and offsets that other code has to compare. Collections and nested settings are nullable,
 * so readers must check them before use.
 */
namespace Duskroll.Players.Records;

public sealed partial class Metagame
{
    public sealed class DailyMissions
    {
        public Dictionary<UniqueId, DailyMission>? missions;
    }

    public sealed class DailyMission
    {
        public int hardCurrencyReward;
        public MissionReward? rewards;
    }

    public sealed class MissionReward
    {
        public int softCurrency, hardCurrency, energy, score, globalTechPoints, vipPoints, storePoints;
        /// <summary>
        /// These are chest tokens, a different type from the TokenReward in Email.Annex, so they
        /// need converting before they can join a bundle.
        /// </summary>
        public List<ChestRewards.SpecialPrizes.Token>? tokens;
    }

    public sealed class ClanMissions
    {
        public Dictionary<UniqueId, ClanMission>? missions;
        public Metadata? metadata;

        public sealed class Metadata
        {
            /// <summary>
            /// An ISO weekday runs from 1 for Monday to 7 for Sunday, so the 0 that DayOfWeek uses
            /// for Sunday must become 7 first.
            /// </summary>
            public int claimBeginIsoWeekday, maxLevel;
            public Dictionary<string, int>? rewardEquationCoefficients;
        }
    }

    public sealed class ClanMission
    {
        public Dictionary<string, int>? progressEquationCoefficients;
    }

    public sealed class Clan
    {
        public int maxMembers, minLevelToAcceptApplication, minLevelToCreateInvitation, minLevelOffsetToPromoteMember;
        public int minLevelOffsetToDemoteMember, minLevelOffsetToRemoveMember, minLevelToRemoveMember;
        public int minLevelToJoinClan, minLevelToCreateClan, cooldownAfterDeny, cooldownAfterDelete;
        public Dictionary<string, ClanType>? types;
        public Membership? membership;
    }

    public sealed class ClanType
    {
        public string? clanType;
        public bool allowApplication, autoJoin;
    }

    public sealed class Membership
    {
        public Levels? levels;
    }

    public sealed class Levels
    {
        /// <summary>
        /// Unset fields are 0, which would put those ranks on the same level in a comparison.
        /// </summary>
        public int Member, SeniorMember, Advisor, ViceCommander, Commander;
    }

    public sealed class ClanWar
    {
        public List<ClanWarChestReward>? chestRewards;
        public Medals? medals;
        public int syncBattleMinPlayersPerTeam, syncBattleMaxBattles, syncBattleWinBonusPercentage;

        public sealed class Medals
        {
            public int startingValue, maxTrophiesWithReducedLoss, optOutPenalty;
        }
    }

    public sealed class ClanWarChestReward
    {
        public long level, minScore;
        public UniqueId bigChestId, smallChestId;
    }

    public sealed class BattlePack
    {
        public UniqueId id;
        public int level, expirationTime, points, cost;
        public BattlePackPrizes? prizes;
    }

    public sealed class BattlePackPrizes
    {
        /// <summary>
        /// Null means that no value was given, which a reader can tell from an explicit 0.
        /// </summary>
        public int? hardCurrency, softCurrency, bronzeCrate, silverCrate, goldCrate, platinumCrate, diamondCrate;
        public int? unlimitedEnergyTime;
    }
}
