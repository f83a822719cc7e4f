using System.Collections;
using Duskroll.Garage.Windows;
using Duskroll.Home;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Ui;

namespace Duskroll.Events.Windows;

/// <summary>Keeps the calendar of Christmas fresh, and opens it when a day has just brought its gift. As long as winter lasts there is snow
/// before the hangars, and the player's tank carries lights.</summary>
public sealed class XmasEventManager : HomeController
{
    private const int FirstBattles = 6;
    private const float LookTime = 0.5f;

    private bool _isAsking;

    /// <summary>He has signed in anew since it was last asked.</summary>
    private bool _isDue;
    private double _nextLook;
    private FairyLights? _lights;

    /// <summary>It runs strictly between its first day and the end of its last one.</summary>
    public static bool IsValid =>
        App.UserProfile?.Christmas is { enabled: true, rewards: not null } calendar && App.ServerTime is var now
            && calendar.startDate < now && now < XmasEventWindow.EndOf(calendar);

    /// <summary>How many lights the days have lit that were taken.</summary>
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
            Dress(hangar);
        // The next day has its gift, too.
        if (_isDue || (IsValid && App.UserProfile!.Christmas is { } calendar
            && App.ServerTime >= calendar.startDate.AddDays(calendar.dayIndex + 1)))
            Ask();
    }

    private void Dress(Hangar hangar)
    {
        hangar.HasSnow = App.ActivityData.IsChristmasSnowActivity;
        // Before his first gift there would only be a dark cable.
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

    /// <summary>The first question of a day brings its gift: only that answer names it. Silver and gold are his at once, whenever he gets
    /// to see them in the calendar.</summary>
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
        // A profile that was fetched in the meantime holds it already.
        if (told.reward is { } gift && profile == asker)
            XmasEventWindow.Book(gift, profile);
        // It hasn't been shown yet.
        if (told.reward == null)
            (told.reward, told.rewardDay) = (profile.Christmas?.reward, profile.Christmas?.rewardDay);
        profile.Christmas = told;
        Open();
    }

    private static void Open()
    {
        // What else wants to be seen, like the question how he likes the game, may not keep the gift away.
        if (IsValid && App.UserProfile!.Christmas!.reward != null && App.ScreenManager is { } menus)
            menus.EnqueueWindow(menus.Take<XmasEventWindow>(), WindowPriority.Medium1);
    }
}
