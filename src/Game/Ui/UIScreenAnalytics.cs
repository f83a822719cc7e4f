using Duskroll.Tracking;

namespace Duskroll.Ui;

/// Reports how long each screen of the menus stayed open.
public sealed class UIScreenAnalytics : Component
{
    private readonly Dictionary<UIScreen, DateTime> _screenTimes = [];
    private ScreenManager? _manager;

    protected override void OnCreated()
    {
        _manager = Host.Scenes.Find<ScreenManager>();
        _manager?.ShowScreenEvent += OnShowScreen;
        _manager?.HideScreenEvent += OnHideScreen;
    }

    protected override void OnDisabled()
    {
        _manager?.ShowScreenEvent -= OnShowScreen;
        _manager?.HideScreenEvent -= OnHideScreen;
        foreach (var screen in _screenTimes.Keys.Where(s => s.Exists()).ToList())
            OnHideScreen(screen);
    }

    /// One that is shown again has been open since the first time.
    private void OnShowScreen(UIScreen screen) => _screenTimes.TryAdd(screen, Clock.UtcNow);

    private void OnHideScreen(UIScreen screen)
    {
        if (_screenTimes.Remove(screen, out var shown))
            Analytics.Report("ScreenOpenTime", ("screen", screen.Name.Trim()), ("time", (int)Math.Round((Clock.UtcNow - shown).TotalSeconds)));
    }
}
