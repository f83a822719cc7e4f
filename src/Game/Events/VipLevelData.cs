/*
 * Describes one VIP level: the points it takes, its multipliers, its energy discount and its pack.
 * Each of these values, like the level number, is read from _overrides first and otherwise from
 * the record's field, and setters leave that field untouched. The numbers use null for "no
 * override", whereas PackReward uses UniqueId.Empty. The ladder is ordered by points and not by
 * VipLevel.
 */
using System.Globalization;
using Duskroll.Data;

namespace Duskroll.Events;

/// A VIP level and its benefits.
[RecordFolder("vip-levels")]
public sealed partial class VipLevelData : LadderRecord<VipLevelData>
{
    private LocalizationKey? _title;
    private int _vipLevel;
    private int _vipPointsNeeded;
    /// <summary>
    /// The multipliers start at 1 and the energy discount at 0, so a benefit that a record leaves
    /// out changes nothing.
    /// </summary>
    private float _battleRewardMultiplier = 1;
    private float _upgradeSpeedMultiplier = 1;
    private float _chestSpeedMultiplier = 1;
    private float _customBonusTime = 1;
    private int _energyDiscountPerBattle;
    private UniqueId _packReward;
    [NonSerialized]
    private Overrides _overrides;

    /// The kind of coupon in a level's pack.
    public enum CouponReward
    {
        None,
        IapDiscount,
        HardCurrencyReward,
    }

    public override string Title => TextOf(_title, VipLevel.ToString(CultureInfo.CurrentCulture));

    public string TitleKey => _title?.Id ?? "";

    public int VipLevel
    {
        get => _overrides.VipLevel ?? _vipLevel;
        set => _overrides.VipLevel = value;
    }

    public int VipPointsNeeded
    {
        get => _overrides.VipPointsNeeded ?? _vipPointsNeeded;
        set => _overrides.VipPointsNeeded = value;
    }

    public float BattleRewardMultiplier
    {
        // An override replaces the record's factor and isn't multiplied with it: 1.5 in the record
        // and 2 as override give 2, not 3.
        get => _overrides.BattleRewardMultiplier ?? _battleRewardMultiplier;
        set => _overrides.BattleRewardMultiplier = value;
    }

    public float UpgradeSpeedMultiplier
    {
        get => _overrides.UpgradeSpeedMultiplier ?? _upgradeSpeedMultiplier;
        set => _overrides.UpgradeSpeedMultiplier = value;
    }

    public float ChestSpeedMultiplier
    {
        get => _overrides.ChestSpeedMultiplier ?? _chestSpeedMultiplier;
        set => _overrides.ChestSpeedMultiplier = value;
    }

    /// Multiplies the time for which patterns and decals are rented.
    public float CustomBonusTime
    {
        get => _overrides.CustomBonusTime ?? _customBonusTime;
        set => _overrides.CustomBonusTime = value;
    }

    public int EnergyDiscountPerBattle
    {
        get => _overrides.EnergyDiscountPerBattle ?? _energyDiscountPerBattle;
        set => _overrides.EnergyDiscountPerBattle = value;
    }

    /// The pack that is granted once when the level is reached.
    public UniqueId PackReward
    {
        // Assigning UniqueId.Empty brings back the record's own pack, so an override can exchange
        // the pack but not remove it.
        get => _overrides.PackReward == UniqueId.Empty ? _packReward : _overrides.PackReward;
        set => _overrides.PackReward = value;
    }

    /// <summary>
    /// Follows an overridden threshold, since it reads the property.
    /// </summary>
    private protected override int Order => VipPointsNeeded;

    public struct Overrides
    {
        public int? VipLevel;
        public int? VipPointsNeeded;
        public float? BattleRewardMultiplier;
        public float? UpgradeSpeedMultiplier;
        public float? ChestSpeedMultiplier;
        public float? CustomBonusTime;
        public int? EnergyDiscountPerBattle;
        public UniqueId PackReward;
    }
}
