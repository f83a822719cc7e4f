using System.Collections;
using Duskroll.Events.Windows.Unused;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Services.Modules;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Fetches the check-in calendars each day. Opens the weekly one once per start of the game while today's reward is
/// available.</summary>
public sealed class CheckInRewardsManager : HomeController
{
    /// <summary>The calendar begins after the lesson about leagues, which opens by itself after the third battle.</summary>
    private const int FirstBattles = 4;

    private bool _isAsking;

    /// <summary>True after a new sign-in, until the calendar has been fetched.</summary>
    private bool _isDue;

    /// <summary>True between the dates of the weekly calendar.</summary>
    public static bool IsNewCheckInValid =>
        App.UserProfile?.CheckIn is { enabled: true, rewards: { } rewards } calendar && IsRunning(calendar.startDate, rewards.Count);

    /// <summary>True while the long calendar runs, which the remote configuration enables.</summary>
    [Unused]
    public static bool IsValid =>
        GetConfig().enabled && App.ScreenManager?.Take<CheckInRewardsWindow>().Data is { enabled: true, rewards: { } rewards } calendar
            && IsRunning(calendar.startDate, rewards.Count);

    [Unused]
    public static Config GetConfig() => RemoteConfig.Get("CheckInRewards", Host.Current.Get<Config>());

    public override void OnGarageHomeShown() => ShowOnce();

    protected override void OnEnabled()
    {
        App.ServerSyncDone += Expect;
        App.RefreshCheckinEvt += Expect;
        Expect();
    }

    protected override void OnDisabled()
    {
        App.ServerSyncDone -= Expect;
        App.RefreshCheckinEvt -= Expect;
    }

    /// <summary>Fetches the calendar again at the beginning of each of its days.</summary>
    protected override void OnFrame()
    {
        if (_isDue || (App.UserProfile?.CheckIn is { enabled: true } calendar
            && App.ServerTime - App.ClockTolerance >= calendar.startDate.AddDays(calendar.currentNumber + 1)))
            Ask();
    }

    private static bool IsRunning(DateTime start, int days) => App.ServerTime is var now && start < now && now < start.AddDays(days);

    private void Expect() => _isDue = true;

    private void Ask()
    {
        if (App.UserProfile is { Stats.Battles: >= FirstBattles } && !_isAsking && !App.IsSettling)
            StartRoutine(GetNewCheckin(), _ => _isAsking = false);
    }

    private IEnumerator GetNewCheckin()
    {
        (_isAsking, _isDue) = (true, false);
        var calendar = App.AskForCheckIn();
        yield return calendar;
        if (!calendar.Valid)
        {
            // Delays the next request after a failed one.
            yield return Wait.Seconds(10);
            yield break;
        }
        ShowOnce();
    }

    /// <summary>Fetches the long calendar, which grants today's reward.</summary>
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

    /// <summary>State since the start of the game.</summary>
    private sealed class Shown : IPlayerState
    {
        public bool IsOver { get; set; }
    }
}
