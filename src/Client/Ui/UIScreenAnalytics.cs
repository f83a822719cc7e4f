using Duskroll.Tracking;

namespace Duskroll.Ui;

/// <summary>Reports how long each screen of the menus was open.</summary>
public sealed class UIScreenAnalytics : Component
{
    private readonly Dictionary<UIScreen, DateTime> _screenTimes = new(ReferenceEqualityComparer.Instance);
    private ScreenManager? _manager;

    protected override void OnCreated()
    {
        _manager = Host.Scenes.Find<ScreenManager>();
        _manager?.ShowScreenEvent += OnShowScreen;
        _manager?.HideScreenEvent += OnHideScreen;
    }

    /// <summary>Reports the current screen when the menus are closed.</summary>
    protected override void OnDisabled()
    {
        if (!_manager.Exists())
            return;
        _manager.ShowScreenEvent -= OnShowScreen;
        _manager.HideScreenEvent -= OnHideScreen;
        if (_manager.Screens.FirstOrDefault(static screen => screen.Exists() && !screen.IsAppended) is { } left)
            OnHideScreen(left);
    }

    /// <summary>Showing an open screen again doesn't restart its time.</summary>
    private void OnShowScreen(UIScreen screen)
    {
        // Screens above the former one were closed without an event.
        foreach (var gone in _screenTimes.Keys.Where(shown => !_manager!.Screens.Any(open => ReferenceEquals(open, shown))).ToList())
            OnHideScreen(gone);
        _screenTimes.TryAdd(screen, Clock.UtcNow);
    }

    private void OnHideScreen(UIScreen screen)
    {
        if (_screenTimes.Remove(screen, out var shown))
            Analytics.Report(
                "ScreenOpenTime", ("screen", screen.Name.Trim()), ("time", (int)Math.Round((Clock.UtcNow - shown).TotalSeconds)));
    }
}
