/*
 * Describes timed activities as data, with a little logic for tiers, targets and copying.
 * ActivityData supplies the common start and end dates, and the discount classes build on it by
 * inheritance. TimedActivities gathers the activities that can be copied in one step, while
 * Activity adds three that TakeOver leaves alone. Whether an activity is running now isn't decided
 * here: the dates stay text, and readers must parse and compare them.
 */
namespace Duskroll.Players.Records;

public sealed partial class Metagame
{
    public class ActivityData
    {
        public string? startDate, endDate;
    }

    /// <summary>Timed activities that the game uses exactly as the server sends them: a new activity only needs a field here.</summary>
    public class TimedActivities
    {
        /// <summary>
        /// GetFields without flags returns public fields only, so this array leaves itself out. A
        /// private field or a property added to the class would be skipped by TakeOver without an
        /// error, and a public const would make SetValue throw.
        /// </summary>
        private static readonly System.Reflection.FieldInfo[] _fields = typeof(TimedActivities).GetFields();

        public DoubleActivity? doubleActivity;
        public List<DiscountActivityData>? discountActivity;
        public ItemDiscountActivity? tankDiscountActivity, customItemDiscountActivity;
        public TankUpgradeDiscountActivity? upgradeDiscountActivity, upgradeSoftDiscountActivity;
        public TotalRechargeActivity? totalRechargeActivity;
        public ActivityData? christmasActivity, christmasSnowActivity, techPointsPackActivity;
        public AccRechargeActivity? newPlayerScoreActivity;
        public Email.Annex? newVipRewards;
        /// <summary>
        /// Stays 2 unless something sets it, so a source object without a value passes on 2, not 0.
        /// </summary>
        public int extraBattleRewardMultiple = 2;
        public Email.Annex? newFirstIapRewards, newFirstIapRewardsTank;
        public ResourcesActivityData? resourcesActivity;
        public List<NoEoughtResourceRankConfig>? noEoughtResourceRankConfig;
        public int negativeBattleTimes;
        public Email.Annex? inviteReward;
        public bool cdkeyEnabled;
        public NoticeActivity? noticeActivity;
        public SaleActivity? luckdrawSaleActivity, fortuneTowerSaleActivity;
        public ActivityData? battlefieldVfxActivity;

        /// <summary>Copies all fields.</summary>
        public void TakeOver(TimedActivities told)
        {
            // The copy is shallow and unconditional. A null in the source clears the value here,
            // and lists and bundles are shared afterwards, so calling Add on newVipRewards of one
            // object changes the other too.
            foreach (var field in _fields)
                field.SetValue(this, field.GetValue(told));
        }
    }

    /// <summary>
    /// The reflection in TakeOver is bound to TimedActivities, so these three fields keep their
    /// values even when both objects are an Activity. Code that wants them must assign them itself.
    /// </summary>
    public sealed class Activity : TimedActivities
    {
        public AccRechargeActivity? accRechargeActivity;
        public MultiPacksActivity? multiPacksActivity;
        public PointsStore? pointsStore;
    }

    /// <summary>
    /// Besides the inherited dates, soft, hard, chest and ammo each have their own switch, dates
    /// and payer type.
    /// </summary>
    public sealed class DoubleActivity : ActivityData
    {
        public int discount;
        public bool soft;
        public string? softStartDate, softEndDate, softPayerType;
        public bool hard;
        public string? hardStartDate, hardEndDate, hardPayerType;
        public bool chest;
        public string? chestStartDate, chestEndDate, chestPayerType;
        public bool ammo;
        public string? ammoStartDate, ammoEndDate, ammoPayerType;
    }

    public sealed class DiscountActivityData : ActivityData
    {
        public string? category;
        public bool enable;
        public float discount;
        public string? payerType;
        public List<DiscountActivityPackPair>? pack;
    }

    public sealed class DiscountActivityPackPair
    {
        public UniqueId originPackId, couponPackId;
    }

    public class HalfPriceActivity : ActivityData
    {
        public List<string>? validTypes, excludeItems;
        public string? payerType;
    }

    public class ItemDiscountActivity : HalfPriceActivity
    {
        public float discount;
    }

    public sealed class TankUpgradeDiscountActivity : ItemDiscountActivity
    {
        /// <summary>
        /// A null or empty list makes Includes false even for -1. With [5, 6], tiers 5 and -1 give
        /// true and tier 7 gives false.
        /// </summary>
        public List<int>? tiers;

        /// <summary>True when the discount applies to a tank tier, or to any for -1.</summary>
        public bool Includes(int tier) => tiers is { Count: > 0 } && (tier == -1 || tiers.Contains(tier));
    }

    public sealed class AccRechargeActivity : ActivityData
    {
        public List<AccRechargeActivityContent>? contents;
    }

    public sealed class AccRechargeActivityContent
    {
        /// <summary>
        /// Text, because a target needn't be a number. Level turns "12" into 12, while null, "abc",
        /// "1.5" and a number too large for an int give 0. A target of "0" gives 0 as well, so that
        /// result can't tell the cases apart.
        /// </summary>
        public string? target;
        public Email.Annex? rewards;

        /// <summary>The target as a player level; 0 when it is something else.</summary>
        public int Level => int.TryParse(target, System.Globalization.CultureInfo.InvariantCulture, out var level) ? level : 0;
    }

    public sealed class TotalRechargeActivity : ActivityData
    {
        public string? version;
        public Dictionary<string, TotalRechargeActivityData>? pools;
    }

    public sealed class TotalRechargeActivityData
    {
        public int from, to;
        public List<AccRechargeActivityContent>? contents;
    }

    public sealed class ResourcesActivityData
    {
        public ResourcesActivityConditions? conditions;
        /// <summary>
        /// ISO weekdays run from 1 for Monday to 7 for Sunday, whereas DayOfWeek has 0 for Sunday;
        /// convert before comparing.
        /// </summary>
        public List<int>? activeIsoWeekDays;
        public List<Email.Annex>? fixedRewards;
        public List<string>? doubleRewards;
        public int fixedWeek, doubleWeek;
    }

    public sealed class ResourcesActivityConditions
    {
        public int single, group;
    }

    public sealed class NoEoughtResourceRankConfig
    {
        public int rankIndex;
        public NoEoughtResourceRankConditions? conditions;
    }

    public sealed class NoEoughtResourceRankConditions
    {
        public int softCurrency, hardCurrency, techTreePoints;
    }

    public sealed class NoticeActivity : ActivityData
    {
        public string? url;
        public Dictionary<string, string>? messages;
    }

    public sealed class SaleActivity : ActivityData
    {
        public float discount;
    }

    public sealed class MultiPacksActivity : ActivityData
    {
        public UniqueId id;
        public List<UniqueId>? packs;
        public Email.Annex? rewards;
        public UniqueId excludeTankId, unlockedRank;
        public bool enable;
        public int expirationHours;
    }

    public sealed class PointsStore : ActivityData
    {
        public bool enable;
        public UniqueId unlockLevel;
        public List<AccRechargeActivityContent>? luckDrawExtraRewards;
        public Dictionary<string, PointsStoreRewardItem>? rewardStore;
    }

    public sealed class PointsStoreRewardItem
    {
        public int grade, point, limit;
        public Email.Annex? rewards;
    }
}
