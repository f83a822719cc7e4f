using System.Diagnostics.CodeAnalysis;
using Duskroll.Career;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Players;

// VIP time, VIP levels and the player who pays.
public sealed partial class LocalProfile
{
    public const int FIRST_IAP_BONUS_UNAVAILABLE = 0;
    public const int FIRST_IAP_BONUS_AVAILABLE = 1;
    public const int FIRST_IAP_BONUS_RECEIVED = 2;

    /// <summary>VIPs don't wait for the end of a delivery, and pay nothing for it.</summary>
    public const int VipSecondsToClaim = 180;

    private const int VipPointsUnset = -1;

    private DateTime _vipEndingDate;
    private VipLevelData? _vipLevel;
    private int _vipPoints = VipPointsUnset;

    public event Action? VipEndingDateChanged;

    public event Action? VipLevelChanged;

    /// <summary>Old and new points; the first value of a new profile is no change.</summary>
    public event Action<int, int>? VipPointsChanged;

    /// <summary>Raised when the player paid for the first time.</summary>
    public event Action? PayUserChanged;

    /// <summary>When the running VIP time began.</summary>
    public DateTime VipInitialDate { get; set => Change(ref field, value); }

    /// <summary>The minimum date stands for a player who never had VIP.</summary>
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

    /// <summary>VIP time of this length was paid for, not won. Without a start date nothing tells so.</summary>
    [Unused]
    public bool IsPayerVIP =>
        VipInitialDate != DateTime.MinValue && (_vipEndingDate - VipInitialDate).TotalDays >= Data.PayerVipMinDays;

    /// <summary>Within a day of its end, before or after, a subscription may have renewed the VIP time.</summary>
    public bool IsNeedRefreshVip => HasBeenVip && (App.ServerTime - _vipEndingDate).Duration() < TimeSpan.FromDays(1);

    public int MinTimeToClaim => HasVip ? VipSecondsToClaim : 0;

    /// <summary>It never falls. Every level that is passed on the way up grants its pack once.</summary>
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
            this.PassVipLevels(former, value);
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

    /// <summary>The player has paid real money.</summary>
    public bool Paying { get; set => Change(ref field, value); }

    /// <summary>Crates that he paid for were opened while nobody looked.</summary>
    public bool HasUnseenCrates { get; set => Change(ref field, value); }

    public int FirstIapBonusStatus { get; set => Change(ref field, value); }

    /// <summary>The state of the newer offer, which the store shows.</summary>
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

    /// <summary>A larger tank, and full.</summary>
    public void ClaimFirstIapBonus()
    {
        FirstIapBonusStatus = NewFirstIapBonusStatus = FIRST_IAP_BONUS_RECEIVED;
        Energy = UserMaxEnergy;
        EnergyBonusChanged?.Invoke();
    }

    /// <summary>Shortens deliveries and the opening chest, and lengthens the customs' time, by the VIP level. All of it is worked
    /// out from the times without VIP, so that doing it again changes nothing.</summary>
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

    /// <summary>One that is ready may stand before the one whose time runs.</summary>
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
