using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;

namespace Duskroll.Services;

/// <summary>Graphics quality and full screen. Uses the player's choice, or a level that fits the device. On a desktop, it starts with the
/// highest level, lowers it while the frame rate is too low, and saves the result.</summary>
public sealed class Quality : Component
{
    private const string ChosenKey = "QualityOptions";
    private const string MeasuredKey = "QualityMeasured";
    private const string FullScreenKey = "FullScreen";

    /// <summary>Seconds until a level that the player tries is saved.</summary>
    private const float TrialTime = 5;

    /// <summary>Time in seconds after a change of the scene or level that isn't measured; then the number of frames to measure, and the
    /// maximum time for that in seconds.</summary>
    private const float SettlingTime = 3;
    private const int FramesToMeasure = 240;
    private const float MaxMeasuringTime = 5;

    /// <summary>Maximum time that a single frame counts, in seconds, so that one interruption doesn't decide.</summary>
    private const double MaxFrameTime = 1;

    /// <summary>A higher frame rate is no reason to lower the quality.</summary>
    private const float EnoughFrames = 60;

    /// <summary>Time without input in seconds after which menus may use a lower frame rate.</summary>
    private const double IdleTime = 5;

    /// <summary>Number of frames that took longer than allowed, than twice and than four times that. Each lower level halves the cost of a
    /// frame, so this gives the number of levels to go down.</summary>
    private readonly int[] _lateFrames = new int[Graphics.Levels - 1];

    private bool _isMeasuring;
    private DelayedCall? _trial;
    private TimeSpan _lastFrame;
    private double _passed;
    private int _frames;
    private int _level;
    private bool _hasFullScreen;

    /// <summary>Raised when the quality level has changed.</summary>
    public event Action? LevelChanged;

    /// <summary>0 low, 1 medium, 2 high, 3 ultra.</summary>
    [Unused]
    public int CurrentLevelNumber => _level;

    private Graphics Graphics => Host.Get<Graphics>();

    /// <summary>Maximum duration of a frame in seconds. Slower frames miss the display's refresh, which halves the frame rate.</summary>
    private float FrameBudget => 4f / 3 / MathF.Min(EnoughFrames, Graphics.DisplayRate);

    /// <summary>Sets the player's choice, and saves it after a trial period or when the game is closed before. A level that hangs the game
    /// isn't saved.</summary>
    public void TryQuality(int level)
    {
        _trial?.Cancel();
        _trial = After(TrialTime, SaveTrial);
        SetQuality(level);
    }

    /// <summary>Sets and saves the player's choice.</summary>
    public void SetPersistentQuality(int level)
    {
        Host.Get<Preferences>().Set(ChosenKey, level);
        _isMeasuring = false;
        SetQuality(level);
    }

    /// <summary>Sets the level without saving it, for a preview.</summary>
    public void SetQuality(int level) => Graphics.Level = level;

    protected override void OnCreated()
    {
        var preferences = Host.Get<Preferences>();
        if (preferences.Has(ChosenKey))
            SetQuality(preferences.GetInt(ChosenKey));
        else if (Device.Platform == "Android")
            SetQuality(KnownDevices.FindLevel(Graphics.Processor, Host.Get<Device>().Model));
        else if (preferences.Has(MeasuredKey))
            SetQuality(preferences.GetInt(MeasuredKey));
        else
            _isMeasuring = !Graphics.IsSoftware;
        Graphics.FullScreen = _hasFullScreen = preferences.GetInt(FullScreenKey) == 1;
        Graphics.StaysAwake = true;
        _level = Graphics.Level;
        Log.Info($"Graphics quality: {Graphics.LevelName}");
    }

    protected override void OnFrame()
    {
        Graphics.IsAtRest =
            App.State == App.AppState.Menus && !App.Instance.ChangingScene && Devices.Current.RestTime > IdleTime;
        SaveFullScreen();
        if (_isMeasuring)
            Measure();
        if (_level == Graphics.Level)
            return;
        _level = Graphics.Level;
        RestartMeasuring();
        Log.Info($"Changed the graphics quality to {Graphics.LevelName}");
        LevelChanged?.Invoke();
    }

    protected override void OnQuitting()
    {
        if (_trial != null)
            SaveTrial();
    }

    private void SaveTrial()
    {
        _trial = null;
        SetPersistentQuality(Graphics.Level);
    }

    /// <summary>Saves the full-screen setting when it has changed. The window can toggle it, too.</summary>
    private void SaveFullScreen()
    {
        if (_hasFullScreen == Graphics.FullScreen)
            return;
        _hasFullScreen = Graphics.FullScreen;
        Host.Get<Preferences>().Set(FullScreenKey, _hasFullScreen ? 1 : 0);
    }

    /// <summary>Measures in battles only, since they need the frame rate.</summary>
    private void Measure()
    {
        if (App.State != App.AppState.Battle || App.Instance.ChangingScene || App.Instance.ShowLoadingIndicator || !Host.Focused)
        {
            RestartMeasuring();
            return;
        }
        // Uses real time, since game time limits the length of a frame.
        var time = Math.Min((Clock.SinceStart - _lastFrame).TotalSeconds, MaxFrameTime);
        _lastFrame = Clock.SinceStart;
        if ((_passed += time) <= SettlingTime)
            return;
        _frames++;
        for (var step = 0; step < _lateFrames.Length; step++)
            _lateFrames[step] += time > FrameBudget * (1 << step) ? 1 : 0;
        if (_frames < FramesToMeasure && _passed < SettlingTime + MaxMeasuringTime)
            return;
        // A few late frames are normal.
        var stepsDown = _lateFrames.Count(late => late > _frames / 4);
        if (stepsDown > 0 && Graphics.Level > 0)
        {
            SetQuality(Graphics.Level - stepsDown);
            return;
        }
        _isMeasuring = false;
        Host.Get<Preferences>().Set(MeasuredKey, Graphics.Level);
    }

    private void RestartMeasuring()
    {
        (_lastFrame, _passed, _frames) = (Clock.SinceStart, 0, 0);
        Array.Clear(_lateFrames);
    }
}
