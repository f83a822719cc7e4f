/*
 * Measures sessions and the total time played on the host's clock since its start. OnPaused saves
 * the time played, and OnResumed decides from the length of the pause whether a new session begins
 * and whether the profile is reloaded. StartSession also runs when the application object is
 * created, which sets both start times before the first pause.
 */
using Duskroll.Engine.Storage;

namespace Duskroll.Core;

// Length of the play session. A short pause doesn't end it.
public sealed partial class App
{
    private const string TotalTimeKey = "TotalSessionTimes";
    private const double MaxPauseMinutes = 5;

    /// <summary>Pause in seconds after which the profile is reloaded, because the server may have changed it.</summary>
    private const double MaxSilence = 60;

    private Action? _sessionStarted;
    private TimeSpan _sessionStart;
    private TimeSpan _playedSince;
    private TimeSpan _pauseTime;
    private bool _isFirstSession = true;

    public static event Action SessionStarted
    {
        add => Instance._sessionStarted += value;
        remove
        {
            if (IsValid)
                Instance._sessionStarted -= value;
        }
    }

    [Unused]
    public static bool IsFirstSession => Instance._isFirstSession;

    /// <summary>Length of the current session, in seconds.</summary>
    [Unused]
    public static float SessionLength => (float)(Now - Instance._sessionStart).TotalSeconds;

    private static TimeSpan Now => Host.Current.Clock.SinceStart;

    protected override void OnPaused()
    {
        _pauseTime = Now;
        var preferences = Host.Get<Preferences>();
        // Adds only the stretch since the last start or resume, so pauses don't count towards the
        // total.
        preferences.Set(TotalTimeKey, preferences.GetFloat(TotalTimeKey) + (float)(Now - _playedSince).TotalSeconds);
    }

    protected override void OnResumed()
    {
        var away = Now - _pauseTime;
        _playedSince = Now;
        if (away.TotalMinutes >= MaxPauseMinutes)
        {
            _isFirstSession = false;
            StartSession();
        }
        // Independent of the session: after 2 minutes away in the menus the profile is reloaded,
        // yet the session goes on.
        if (_state == AppState.Menus && (away.TotalSeconds > MaxSilence || ConnectionKeeper is { IsConnected: false }))
            ResyncServer();
    }

    private void StartSession()
    {
        _sessionStart = _playedSince = Now;
        _sessionStarted.Raise();
    }
}
