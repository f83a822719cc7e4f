/*
 * Describes one VIP level: the points it takes, the bonuses it gives and the pack it grants.
 * VipPointsNeeded is both the threshold and the sort key by which VipLevelDataCollection finds
 * levels. GetCouponBenefit looks up PackReward to tell which coupon the pack holds.
 */
using System.Globalization;
using Duskroll.Data;

namespace Duskroll.Career;

[RecordFolder("vip-levels")]
public sealed partial class VipLevelData : LadderRecord<VipLevelData>
{
    private LocalizationKey? _title;
    private Tunable<int> _vipLevel;
    private Tunable<int> _vipPointsNeeded;
    /// <summary>
    /// The factors start at 1, so a level that sets none of them changes nothing when multiplied.
    /// </summary>
    private Tunable<float> _battleRewardMultiplier = new(1);
    private Tunable<float> _upgradeSpeedMultiplier = new(1);
    private Tunable<float> _chestSpeedMultiplier = new(1);
    private Tunable<float> _customBonusTime = new(1);
    private Tunable<int> _energyDiscountPerBattle;
    private Tunable<UniqueId?> _packReward;

    /// <summary>The kind of coupon in a level's pack.</summary>
    public enum CouponReward
    {
        /// <summary>
        /// Reported by GetCouponBenefit, with an empty text, when there is no pack or it holds no
        /// coupon.
        /// </summary>
        None,
        IapDiscount,
        HardCurrencyReward,
    }

    public override string Title => TextOf(_title, VipLevel.ToString(CultureInfo.CurrentCulture));

    [Unused]
    public string TitleKey => _title?.Id ?? "";

    public int VipLevel
    {
        get => _vipLevel.Value;
        set => _vipLevel.Value = value;
    }

    public int VipPointsNeeded
    {
        get => _vipPointsNeeded.Value;
        set => _vipPointsNeeded.Value = value;
    }

    public float BattleRewardMultiplier
    {
        get => _battleRewardMultiplier.Value;
        set => _battleRewardMultiplier.Value = value;
    }

    public float UpgradeSpeedMultiplier
    {
        get => _upgradeSpeedMultiplier.Value;
        set => _upgradeSpeedMultiplier.Value = value;
    }

    public float ChestSpeedMultiplier
    {
        get => _chestSpeedMultiplier.Value;
        set => _chestSpeedMultiplier.Value = value;
    }

    /// <summary>Factor for the rental time of patterns and decals.</summary>
    public float CustomBonusTime
    {
        get => _customBonusTime.Value;
        set => _customBonusTime.Value = value;
    }

    public int EnergyDiscountPerBattle
    {
        get => _energyDiscountPerBattle.Value;
        set => _energyDiscountPerBattle.Value = value;
    }

    /// <summary>The pack granted once for reaching the level.</summary>
    public UniqueId PackReward
    {
        // A missing pack is stored as null but read as UniqueId.Empty, and the setter turns Empty
        // back into null, so callers need to test for Empty only.
        get => _packReward.Value ?? UniqueId.Empty;
        set => _packReward.Value = value == UniqueId.Empty ? null : value;
    }

    /// <summary>
    /// Sorting goes by points, not by VipLevel, so both must rise together.
    /// </summary>
    private protected override int Order => VipPointsNeeded;
}
