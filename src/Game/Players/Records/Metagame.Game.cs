/*
 * Holds the game's general settings, from energy and VIP levels to offers, ads and ranking
 * rewards. GameInfo is the root from which most of the other classes are reached, and none of them
 * contains logic. Limits and ranges are therefore applied by the readers, which must also allow
 * for null collections.
 */
namespace Duskroll.Players.Records;

public sealed partial class Metagame
{
    public sealed class GameInfo
    {
        public int minVersion, energyRechargeTimeSec, instantRespawnCost;
        public float globalTechPointsRewardMultiplier, techPointConversionCostInGems;
        public List<SkipDeliveryCost>? skipDeliveryCostTable;
        public List<TournamentReward>? tournamentRewards;
        public List<ClanWarRankReward>? clanWarRankRewards;
        public Dictionary<UniqueId, Tournament>? tournaments;
        public Dictionary<UniqueId, Medal>? medals;
        public MaxEnergy? maxEnergy;
        public VipInfo? vipInfo;
        public bool isSubscriptionWindow;
        public Offers? offers;
        public Dictionary<UniqueId, Ad>? ads;
        public UniqueId? powerUpUnlockLevel, customUnlockLevel, ammoUnlockLevel;
        public int pellixRewardHard;
    }

    public sealed class MaxEnergy
    {
        public int normalPlayer, payingPlayer;
    }

    public sealed class VipInfo
    {
        /// <summary>
        /// numberOfLevels is stored apart from vipLevels, and nothing here keeps it equal to the
        /// list's length.
        /// </summary>
        public int payerVipMinDays, numberOfLevels;
        public List<VipLevelInfo>? vipLevels;
        public int loginBonusNoVip, loginBonusVip;
    }

    public sealed class VipLevelInfo
    {
        public int vipLevel, vipPointsNeeded;
        /// <summary>
        /// An unset multiplier is 0, not the neutral 1, so multiplying by it would wipe out the
        /// value.
        /// </summary>
        public float upgradeSpeedMultiplier, battleRewardMultiplier, customBonusTime, chestSpeedMultiplier;
        public int energyDiscountPerBattle;
        public UniqueId packReward;
    }

    public sealed class Offers
    {
        public int firstOfferBattles;
        public Battles? battlesForSecondAndThird, battlesForOthers;

        public sealed class Battles
        {
            public int minBattles, maxBattles;
        }
    }

    public sealed class Ad
    {
        public int cycleDurationHours, cycleLimit, hardCurrency, softCurrency, energy;
        public List<AdsCustomCycleLimit>? customCycleLimit;
    }

    public sealed class SkipDeliveryCost
    {
        /// <summary>
        /// Rows keep the order they were given in; a search that relies on ascending times must
        /// sort first.
        /// </summary>
        public int time_sec;
        public float cost_seconds;
    }

    public sealed class TournamentReward
    {
        public UniqueId id;
        /// <summary>
        /// Nothing here checks that ranges are ordered or free of gaps and overlaps.
        /// </summary>
        public int fromPosition, toPosition;
        public UniqueId? medal;
        public int hardCurrency;
    }

    public sealed class ClanWarRankReward
    {
        public UniqueId id;
        public int from, to;
        public float amount;
    }

    public sealed class FirstIapBonusNew
    {
        public List<UniqueId>? decals, patterns;
        public int softCurrency;
    }
}
