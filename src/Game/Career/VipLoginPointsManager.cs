using System.Collections;
using System.Globalization;
using Duskroll.Core.Managers;
using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Tracking;

namespace Duskroll.Career;

/// <summary>Daily login bonus in VIP points, and the daily refresh of an expiring subscription. Also tracks how long the player was
/// away.</summary>
public sealed class VipLoginPointsManager : AutoCreateManager<VipLoginPointsManager>
{
    private static readonly DayMark _restore = new("LastRestorePurchasesDate");
    private const int MinBattles = 3;

    private bool _isRequesting;

    /// <summary>The day of the last request.</summary>
    private DateTime _asked;
    private LocalProfile? _profile;

    /// <summary>Determined once per run and player; -1 before.</summary>
    public int DaysSinceLastPlayed { get; private set; } = -1;

    /// <summary>The server counts the days of the player's time zone.</summary>
    private static DateTime Today => (App.ServerTime - App.ClockTolerance).AddMinutes(App.GetMinutesTimeZone()).Date;

    public static bool ShouldAskForLoginPoints => App.UserProfile is { Stats.Battles: > MinBattles };

    /// <summary>Requests the daily login points. The server counts each day once.</summary>
    public IEnumerator GetVipLoginPoints()
    {
        if (_isRequesting)
            yield break;
        (_isRequesting, _asked) = (true, Today);
        var request = App.GetVipLoginPoints();
        yield return request;
        _isRequesting = false;
        if (request.Outcome is not { } told || App.UserProfile is not { } profile)
            yield break;
        profile.AddVipPoints(told.newVipPoints - told.oldVipPoints);
        if (told.rewards is { Count: > 0 } crates)
        {
            crates.ForEach(crate => profile.Reward(crate, isDoubleChestReward: false));
            Host.Find<Store.IClerk>()?.HandOut(crates);
        }
        UpdateDaysSinceLastPlayed(told.lastLoginDate);
        (profile.LastLoginDate, profile.LastVipLoginDate) = (told.lastLoginDate, told.lastVipLoginDate);
    }

    /// <summary>Restores purchases when a subscription may have renewed VIP, at most once a day in local time.</summary>
    public void RestorePurchases()
    {
        if (App.UserProfile is not { IsNeedRefreshVip: true } || !_restore.IsDue)
            return;
        App.RestorePurchases();
        _restore.MarkDone();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        App.ServerSyncDone += Synced;
    }

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= Synced;
        _profile?.VipEndingDateChanged -= OnVipEndingDateChanged;
    }

    /// <summary>Players who stay in the menus past midnight get the new day's points, too. After a battle, the synchronisation asks for
    /// them.</summary>
    protected override void OnFrame()
    {
        if (_asked != default && _asked != Today && App.State != App.AppState.Battle && ShouldAskForLoginPoints
            && App.GetMetagameHandlerClient().IsConnected)
            StartRoutine(GetVipLoginPoints());
    }

    private void Synced()
    {
        _profile?.VipEndingDateChanged -= OnVipEndingDateChanged;
        if (App.UserProfile?.IsOtherThan(_profile) == true)
            DaysSinceLastPlayed = -1;
        _profile = App.UserProfile;
        _profile?.VipEndingDateChanged += OnVipEndingDateChanged;
        if (!ShouldAskForLoginPoints)
            return;
        StartRoutine(GetVipLoginPoints());
        RestorePurchases();
    }

    /// <summary>A new VIP gets today's points at once.</summary>
    private void OnVipEndingDateChanged()
    {
        if (App.UserProfile is not { HasVip: true } profile || (App.ServerTime - profile.LastVipLoginDate).Days <= 0)
            return;
        profile.AddVipPoints(profile.Data.LoginBonusVip);
        profile.LastVipLoginDate = App.ServerTime;
    }

    private void UpdateDaysSinceLastPlayed(DateTime lastLoginDate)
    {
        var profile = App.UserProfile!;
        if (DaysSinceLastPlayed < 0)
        {
            DaysSinceLastPlayed = profile.LastLoginDate == DateTime.MinValue ? 0 : (int)(lastLoginDate - profile.LastLoginDate).TotalDays;
            Analytics.TrackDaysSinceLastPlayed(DaysSinceLastPlayed);
        }
        profile.DaysSinceLastPlayed = DaysSinceLastPlayed;
    }
}
