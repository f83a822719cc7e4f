using Duskroll.Events;
using Duskroll.Shop;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    private readonly RunningDiscounts _runningDiscounts = new();
    private StateOfTime _stateOfTime;

    /// <summary>Raised when a discount activity has started or ended, and once for a new profile.</summary>
    public event Action? DiscountActivityChanged;

    /// <summary>Ends what has expired, starts and ends discounts, and sends changed activity logs to the server. Called each
    /// frame.</summary>
    public void Update()
    {
        UpdateByResponse();
        CheckActivity();
        Change(ref _stateOfTime, ReadStateOfTime());
    }

    /// <summary>Updates everything that depends on the time. Also called after each answer of the server.</summary>
    public void UpdateByResponse()
    {
        CheckEnergyRecharge();
        CheckExpiringItems();
        CheckRewardCoupons();
    }

    /// <summary>Returns whether a discount activity for a category of packs was active at the last update.</summary>
    public bool HasDiscountActivity(PackItemData.PackCategory category) => _runningDiscounts.Has(category);

    /// <summary>Values that change by time alone. Comparing them tells when views have to refresh.</summary>
    private StateOfTime ReadStateOfTime() => new(
        HasVip, HasFreeEnergy, IsBanned, IsBannedFromChat, ChestSlots?.GetDeliveringChest() is { Claimable: true },
        ConsumableInventory.CountExpired(),
        Discounts.ActiveOffer);

    private void CheckRewardCoupons()
    {
        if (HcRewardCoupon is { } coupon && App.ServerTime is var now && now > coupon.ExpireTime && PendingHcRewardCoupons is { } pending)
            HcRewardCoupon = pending.DequeNextValid(now, coupon) as HcRewardCouponData.Item;
    }

    private void CheckActivity()
    {
        CheckDiscountActivity();
        App.ActivityData.InitActivityLogs();
        if (!ActivityLogsChanged || isPendingSyncActivityLogs || App.ProfileServer is not { } server)
            return;
        ActivityLogsChanged = false;
        isPendingSyncActivityLogs = true;
        server.SyncActivityLogs(() => isPendingSyncActivityLogs = false);
    }

    private void CheckDiscountActivity()
    {
        if (!_runningDiscounts.Update())
            return;
        Touch();
        DiscountActivityChanged?.Invoke();
    }

    private readonly record struct StateOfTime(
        bool HasVip, bool HasFreeEnergy, bool IsBanned, bool IsMuted, bool HasReadyChest, int ExpiredConsumables,
        Store.DiscountOffer? Offer);
}
