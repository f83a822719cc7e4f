using Duskroll.Tracking;

namespace Duskroll.Ui;

/// <summary>Reports how long each screen of the menus stayed open.</summary>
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

    /// <summary>Who leaves the menus leaves the screen that he was at.</summary>
    protected override void OnDisabled()
    {
        if (!_manager.Exists())
            return;
        _manager.ShowScreenEvent -= OnShowScreen;
        _manager.HideScreenEvent -= OnHideScreen;
        if (_manager.Screens.FirstOrDefault(static screen => screen.Exists() && !screen.IsAppended) is { } left)
            OnHideScreen(left);
    }

    /// <summary>One that is shown again has been open since the first time.</summary>
    private void OnShowScreen(UIScreen screen)
    {
        // What lay over the former one has gone with it, and nobody tells of that.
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
