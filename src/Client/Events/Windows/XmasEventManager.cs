using System.Collections;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Fetches the Christmas calendar each day and opens it when a reward was granted. Also shows snow in the hangar and lights on the
/// player's tank.</summary>
public sealed class XmasEventManager : HomeController
{
    private const int FirstBattles = 6;
    private const float LookTime = 0.5f;

    private bool _isAsking;

    /// <summary>True after a new sign-in, until the calendar has been fetched.</summary>
    private bool _isDue;
    private double _nextLook;
    private FairyLights? _lights;

    /// <summary>True between the calendar's first day and the end of its last.</summary>
    public static bool IsValid =>
        App.UserProfile?.Christmas is { enabled: true, rewards: not null } calendar && App.ServerTime is var now
            && calendar.startDate < now && now < XmasEventWindow.EndOf(calendar);

    /// <summary>Number of lights on the player's tank: four for each collected day.</summary>
    public static int Lit => 4 * (App.UserProfile?.Christmas is { } calendar ? XmasEventWindow.GetCheckinCount(calendar) : 0);

    public override void OnGarageHomeShown() => Open();

    protected override void OnEnabled()
    {
        App.ServerSyncDone += OnServerSyncDone;
        OnServerSyncDone();
    }

    protected override void OnDisabled() => App.ServerSyncDone -= OnServerSyncDone;

    protected override void OnFrame()
    {
        if (Clock.UnscaledTime < _nextLook)
            return;
        _nextLook = Clock.UnscaledTime + LookTime;
        if (Host.Scenes.Find<Hangar>() is { } hangar)
            Decorate(hangar);
        // The next day has its own reward.
        if (_isDue || (IsValid && App.UserProfile!.Christmas is { } calendar
            && App.ServerTime - App.ClockTolerance >= calendar.startDate.AddDays(calendar.dayIndex + 1)))
            Ask();
    }

    private void Decorate(Hangar hangar)
    {
        hangar.HasSnow = App.ActivityData.IsChristmasSnowActivity;
        // Without collected days all lights would be dark.
        var tank = App.ActivityData.IsChristmasActivity && Lit > 0 ? hangar.Tank : null;
        if (_lights.Exists() && (tank == null || _lights.Object.Parent != tank.Object))
            _lights.Object.Destroy();
        if (tank != null && !_lights.Exists())
            tank.Object.AddChild((_lights = new FairyLights(tank)).Object);
        if (_lights.Exists())
            _lights.Lit = Lit;
    }

    private void OnServerSyncDone()
    {
        _isDue = true;
        Ask();
    }

    private void Ask()
    {
        if (App.UserProfile is { Stats.Battles: >= FirstBattles } && !_isAsking && App.ActivityData.IsChristmasActivity)
            StartRoutine(Get(), _ => _isAsking = false);
    }

    /// <summary>Fetches the calendar, and opens it when it contains a new reward. Only the first response of a day does. Silver and gold
    /// are credited at once, before the calendar shows them.</summary>
    private IEnumerator Get()
    {
        (_isAsking, _isDue) = (true, false);
        var asker = App.UserProfile;
        var calendar = App.GetXmasEvent();
        yield return calendar;
        if (calendar.Outcome is not { } told || App.UserProfile is not { } profile)
        {
            yield return Wait.Seconds(10);
            yield break;
        }
        // A profile that was fetched meanwhile already includes the reward.
        if (told.reward is { } gift && profile == asker)
            XmasEventWindow.Grant(gift, profile);
        // Keeps a reward that hasn't been shown yet.
        if (told.reward == null)
            (told.reward, told.rewardDay) = (profile.Christmas?.reward, profile.Christmas?.rewardDay);
        profile.Christmas = told;
        Open();
    }

    private static void Open()
    {
        // The tower, which is free each day, has the next place.
        if (IsValid && App.UserProfile!.Christmas!.reward != null && App.ScreenManager is { } menus)
            menus.EnqueueWindow(menus.Take<XmasEventWindow>(), WindowPriority.Medium);
    }
}
