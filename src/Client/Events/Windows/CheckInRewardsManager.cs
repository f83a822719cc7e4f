using System.Collections;
using Duskroll.Events.Windows.Unused;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Services.Modules;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Keeps the calendars of gifts fresh. Once in a run of the game the week's calendar comes up by itself, while today's gift is
/// there.</summary>
public sealed class CheckInRewardsManager : HomeController
{
    private const int FirstBattles = 2;

    private bool _isAsking;

    /// <summary>He has signed in anew since it was last asked.</summary>
    private bool _isDue;

    /// <summary>The week's calendar runs strictly between its dates.</summary>
    public static bool IsNewCheckInValid =>
        App.UserProfile?.CheckIn is { enabled: true, rewards: { } rewards } calendar && IsRunning(calendar.startDate, rewards.Count);

    /// <summary>The longer calendar, which only a remote configuration switches on.</summary>
    [Unused]
    public static bool IsValid =>
        GetConfig().enabled && App.ScreenManager?.Take<CheckInRewardsWindow>().Data is { enabled: true, rewards: { } rewards } calendar
            && IsRunning(calendar.startDate, rewards.Count);

    [Unused]
    public static Config GetConfig() => RemoteConfig.Get("CheckInRewards", Host.Current.Get<Config>());

    public override void OnGarageHomeShown() => ShowOnce();

    protected override void OnEnabled()
    {
        App.ServerSyncDone += OnServerSyncDone;
        App.RefreshCheckinEvt += OnServerSyncDone;
        OnServerSyncDone();
    }

    protected override void OnDisabled()
    {
        App.ServerSyncDone -= OnServerSyncDone;
        App.RefreshCheckinEvt -= OnServerSyncDone;
    }

    /// <summary>At midnight another day is today's.</summary>
    protected override void OnFrame()
    {
        if (_isDue || (App.UserProfile?.CheckIn is { enabled: true } calendar
            && App.ServerTime >= calendar.startDate.AddDays(calendar.currentNumber + 1)))
            Ask();
    }

    private static bool IsRunning(DateTime start, int days) => App.ServerTime is var now && start < now && now < start.AddDays(days);

    private void OnServerSyncDone()
    {
        _isDue = true;
        Ask();
    }

    private void Ask()
    {
        if (App.UserProfile is { Stats.Battles: >= FirstBattles } && !_isAsking)
            StartRoutine(GetNewCheckin(), _ => _isAsking = false);
    }

    private IEnumerator GetNewCheckin()
    {
        (_isAsking, _isDue) = (true, false);
        var calendar = App.AskForCheckIn();
        yield return calendar;
        if (!calendar.Valid)
        {
            // A server that doesn't answer is left in peace for a while.
            yield return Wait.Seconds(10);
            yield break;
        }
        ShowOnce();
    }

    /// <summary>Fetches the longer calendar, with the day's gift in it.</summary>
    [Unused]
    public IEnumerator Get()
    {
        var calendar = App.GetCheckInRewards();
        yield return calendar;
        if (calendar.Outcome is { } told)
            App.ScreenManager?.Take<CheckInRewardsWindow>().Setup(told);
    }

    private void ShowOnce()
    {
        var shown = Host.Get<Shown>();
        if (shown.IsOver || !IsNewCheckInValid || App.ScreenManager is not { } menus
            || App.UserProfile!.CheckIn is not { collectedList: { } collected } calendar || collected.Contains(calendar.currentNumber))
            return;
        menus.EnqueueWindow(menus.Take<SevenDayCheckIn>(), WindowPriority.Low1, _ => shown.IsOver = true, canWait: false);
    }

    [Unused]
    public sealed class Config
    {
        public bool enabled;
    }

    /// <summary>For this run of the game.</summary>
    private sealed class Shown
    {
        public bool IsOver { get; set; }
    }
}
