using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Players;

// VIP time, VIP levels, and the bonus for the first purchase.
public sealed partial class LocalProfile
{
    public const int FIRST_IAP_BONUS_UNAVAILABLE = 0;
    public const int FIRST_IAP_BONUS_AVAILABLE = 1;
    public const int FIRST_IAP_BONUS_RECEIVED = 2;

    /// <summary>VIP players can claim a delivery for free in its last seconds.</summary>
    public const int VipSecondsToClaim = 180;

    private const int VipPointsUnset = -1;

    private DateTime _vipEndingDate;
    private VipLevelData? _vipLevel;
    private int _vipPoints = VipPointsUnset;

    public event Action? VipEndingDateChanged;

    public event Action? VipLevelChanged;

    /// <summary>Raised with the old and the new points. Not raised for the first value of a new profile.</summary>
    public event Action<int, int>? VipPointsChanged;

    /// <summary>Raised after the player's first payment.</summary>
    public event Action? PayUserChanged;

    /// <summary>Start of the current VIP time.</summary>
    public DateTime VipInitialDate { get; set => Change(ref field, value); }

    /// <summary><see cref="DateTime.MinValue"/> when the player has never had VIP.</summary>
    public DateTime VipEndingDate
    {
        get => _vipEndingDate;
        set
        {
            var changed = value != _vipEndingDate;
            Change(ref _vipEndingDate, value);
            if (VipInitialDate == DateTime.MinValue)
                VipInitialDate = App.ServerTime;
            if (!changed)
                return;
            UpdateVipBenefits();
            VipEndingDateChanged?.Invoke();
        }
    }

    public bool HasVip => App.ServerTime < _vipEndingDate;

    [Unused]
    public bool IsVip => HasVip;

    public bool HasBeenVip => _vipEndingDate != DateTime.MinValue;

    /// <summary>True when the VIP time was bought, judged by its length. False when its start is unknown.</summary>
    [Unused]
    public bool IsPayerVIP =>
        VipInitialDate != DateTime.MinValue && (_vipEndingDate - VipInitialDate).TotalDays >= Data.PayerVipMinDays;

    /// <summary>True within a day of its end, when a subscription may have renewed it.</summary>
    public bool IsNeedRefreshVip => HasBeenVip && (App.ServerTime - _vipEndingDate).Duration() < TimeSpan.FromDays(1);

    public int MinTimeToClaim => HasVip ? VipSecondsToClaim : 0;

    /// <summary>Can only increase. Each level passed grants its pack once.</summary>
    [AllowNull]
    public VipLevelData VipLevel
    {
        get => _vipLevel ?? Data.VipLevels[0];
        set
        {
            value ??= Data.VipLevels[0];
            if (value < VipLevel || !Data.VipLevels.Contains(value))
                return;
            var former = _vipLevel;
            Change(ref _vipLevel, value);
            if (former == null || former == value)
                return;
            this.GrantVipLevelRewards(former, value);
            UpdateVipBenefits();
            Analytics.VipLevelUp(value.VipLevel);
            VipLevelChanged?.Invoke();
        }
    }

    public int VipPoints
    {
        get => _vipPoints;
        set
        {
            var former = _vipPoints;
            Change(ref _vipPoints, value);
            if (former != VipPointsUnset && former != value)
                VipPointsChanged?.Invoke(former, value);
        }
    }

    /// <summary>True when the player has ever paid real money.</summary>
    public bool Paying { get; set => Change(ref field, value); }

    /// <summary>True when there are paid crates whose contents the player hasn't seen.</summary>
    public bool HasUnseenCrates { get; set => Change(ref field, value); }

    public int FirstIapBonusStatus { get; set => Change(ref field, value); }

    /// <summary>State of the newer bonus offer, which the store shows.</summary>
    public int NewFirstIapBonusStatus { get; set => Change(ref field, value); }

    public bool IsFirstIapBonusReceived => FirstIapBonusStatus == FIRST_IAP_BONUS_RECEIVED;

    public bool IsNewFirstIapBonusReceived => NewFirstIapBonusStatus == FIRST_IAP_BONUS_RECEIVED;

    public bool IsNewFirstIapBonusAvailable =>
        NewFirstIapBonusStatus == FIRST_IAP_BONUS_AVAILABLE || FirstIapBonusStatus == FIRST_IAP_BONUS_AVAILABLE;

    public bool CanShowFirstIap => Stats.Battles > 0 && !IsNewFirstIapBonusReceived;

    public void BecamePayingUser()
    {
        Paying = true;
        FirstIapBonusStatus = NewFirstIapBonusStatus = FIRST_IAP_BONUS_AVAILABLE;
        PayUserChanged?.Invoke();
    }

    /// <summary>Increases the maximum energy and refills it.</summary>
    public void ClaimFirstIapBonus()
    {
        FirstIapBonusStatus = NewFirstIapBonusStatus = FIRST_IAP_BONUS_RECEIVED;
        Energy = UserMaxEnergy;
        EnergyBonusChanged?.Invoke();
    }

    /// <summary>Applies the VIP level's bonuses to deliveries, the opening chest and rental times. Idempotent, since it starts from the
    /// times without VIP.</summary>
    public void UpdateVipBenefits()
    {
        if (!HasVip)
            return;
        foreach (var order in Orders)
        {
            if (order.State == Store.OrderState.PendingDelivery
                && order is { DeliverTime: { } deliver, DeliverTimeNoVip: { } noVip, BoughtTime: { } bought })
                order.DeliverTime = Store.CalculateDeliverTimeVip(deliver, noVip, bought);
        }
        foreach (var custom in Inventory.OfType<TankCustomsData.Item>())
            custom.ExpireTime = custom.ExpireTimeNoVip.Prolonged(custom.BoughtTime, Data.CustomBonusTime);
        SpeedUpChests();
    }

    /// <summary>Updates all chests, as a ready one may come before the one that is opening.</summary>
    private void SpeedUpChests()
    {
        for (var i = 0; i < (ChestSlots?.Count ?? 0); i++)
        {
            if (ChestSlots![i] is not { OpenTime: { } opened } slot)
                continue;
            var delivered = slot.DeliverTimeNoVip.SpedUp(opened, Data.ChestSpeedMultiplier);
            ChestSlots.UpdateChestSlot(i, new(slot.ItemId, opened, delivered, slot.DeliverTimeNoVip, slot.ChestType));
        }
    }
}
