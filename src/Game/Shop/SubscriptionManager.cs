/*
 * Asks the platform's store about the subscription while the VIP time is less than an hour from
 * its end, before or after. OnFrame starts one routine at a time, which sends a request every 300
 * seconds until that window is left. Answers arrive through the subscription event, whose handler
 * moves the profile's VIP end forward and resyncs with the server on a renewal.
 */
using System.Collections;
using Duskroll.Players;
using Duskroll.Services.Modules;

namespace Duskroll.Shop;

/// <summary>Keeps VIP active for subscribers: the platform's store reports renewals with a delay, so it is queried around the end of the
/// VIP time.</summary>
public sealed class SubscriptionManager : Component
{
    private const float Pause = 300;

    private static readonly TimeSpan _expectedLapse = TimeSpan.FromMinutes(60);

    private bool _pingingReceiptValidator;
    private DateTime _renewedUntil;

    /// <summary>
    /// Without a profile the result is the maximum, so IsPotentialLapse is false and no request is
    /// sent.
    /// </summary>
    public static TimeSpan VipTimeLeft() => App.UserProfile is { } profile ? profile.VipEndingDate - App.ServerTime : TimeSpan.MaxValue;

    public static bool IsPotentialLapse() => VipTimeLeft() is var left && left > -_expectedLapse && left < _expectedLapse;

    protected override void OnCreated() => Iap.SubscriptionUpdateEvent += IapSubscriptionUpdateEvent;

    protected override void OnDestroyed() => Iap.SubscriptionUpdateEvent -= IapSubscriptionUpdateEvent;

    protected override void OnFrame()
    {
        if (_pingingReceiptValidator || !App.Store.CanMakePayments || !IsPotentialLapse())
            return;
        _pingingReceiptValidator = true;
        StartRoutine(AskForRenewal(), _ => _pingingReceiptValidator = false);
    }

    private static IEnumerator AskForRenewal()
    {
        do
        {
            Iap.UpdateSubscription();
            yield return Wait.Seconds(Pause);
        }
        while (IsPotentialLapse());
    }

    private void IapSubscriptionUpdateEvent(Iap.SubscriptionEvent update)
    {
        if (!update.IsActive || App.UserProfile is not { } profile)
            return;
        // Worked out before VipEndingDate moves below, since the difference would be gone
        // afterwards. With VIP ending at 12:00, an expiration of 12:30 only extends the time,
        // while one a month later is a renewal, unless it was the last one handled or an in-app
        // order is still open.
        var isRenewed = update.Expiration - profile.VipEndingDate > _expectedLapse && update.Expiration != _renewedUntil
            && !profile.Orders.Any(static order => order is { Currency: Store.Currency.Iap, IsFinished: false });
        if (update.Expiration > profile.VipEndingDate)
            profile.VipEndingDate = update.Expiration;
        // A renewal includes more than VIP time, and only the server knows what.
        if (isRenewed)
        {
            _renewedUntil = update.Expiration;
            App.ResyncServer();
        }
        if (!profile.Paying || !profile.IsNewFirstIapBonusReceived)
            profile.BecamePayingUser();
    }
}
