using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;

namespace Duskroll.Services;

/// <summary>How much a picture may cost: what the player chose, else what suits the device. A desktop begins with the best, and goes
/// down as long as it can't draw that fast enough; where that ends is kept for the next start. So is whether the picture has the whole
/// screen.</summary>
public sealed class Quality : Component
{
    private const string ChosenKey = "QualityOptions";
    private const string MeasuredKey = "QualityMeasured";
    private const string FullScreenKey = "FullScreen";

    /// <summary>Seconds in which a new scene, or another level, makes what it needs; and how many frames tell how fast it is then, or how
    /// many seconds of them where they take longer.</summary>
    private const float SettlingTime = 3;
    private const int FramesToMeasure = 240;
    private const float LongestMeasuring = 5;

    /// <summary>No frame counts for more seconds than this: one that waited for the disk, or for the player, doesn't decide
    /// alone.</summary>
    private const double LongestPart = 1;

    /// <summary>More frames a second than these are no reason for a simpler picture.</summary>
    private const float EnoughFrames = 60;

    /// <summary>A menu that nobody has touched for so many seconds may move less smoothly.</summary>
    private const double RestAfter = 5;

    /// <summary>How many frames took too long; how many more than twice as long as they may, and more than four times. A level costs about
    /// half of the one above.</summary>
    private readonly int[] _lateFrames = new int[Graphics.Levels - 1];

    private bool _isMeasuring;
    private TimeSpan _lastFrame;
    private double _passed;
    private int _frames;
    private int _level;
    private bool _hasFullScreen;

    /// <summary>The level is another one, and drawn so from this frame on.</summary>
    public event Action? LevelChanged;

    /// <summary>0 low, 1 medium, 2 high, 3 ultra.</summary>
    public int CurrentLevelNumber => _level;

    private Graphics Graphics => Host.Get<Graphics>();

    /// <summary>What can't be drawn in time for the display falls to half of its frames, and not to a little less.</summary>
    private float LongestFrame => 4f / 3 / MathF.Min(EnoughFrames, Graphics.DisplayRate);

    /// <summary>The player's choice, which holds from now on.</summary>
    public void SetPersistentQuality(int level)
    {
        var preferences = Host.Get<Preferences>();
        preferences.Set(ChosenKey, level);
        preferences.Save();
        _isMeasuring = false;
        SetQuality(level);
    }

    /// <summary>Shows what a level looks like.</summary>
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
        Log.Info($"The picture's quality is {Graphics.LevelName}");
    }

    protected override void OnFrame()
    {
        Graphics.IsAtRest =
            App.State == App.AppState.Menus && !App.Instance.ChangingScene && Devices.Current.RestTime > RestAfter;
        KeepFullScreen();
        if (_isMeasuring)
            Measure();
        if (_level == Graphics.Level)
            return;
        _level = Graphics.Level;
        Settle();
        Log.Info($"The picture's quality is {Graphics.LevelName} now");
        LevelChanged?.Invoke();
    }

    /// <summary>A key of the window changes it, too.</summary>
    private void KeepFullScreen()
    {
        if (_hasFullScreen == Graphics.FullScreen)
            return;
        _hasFullScreen = Graphics.FullScreen;
        var preferences = Host.Get<Preferences>();
        preferences.Set(FullScreenKey, _hasFullScreen ? 1 : 0);
        preferences.Save();
    }

    /// <summary>Battles are what it has to be fast for.</summary>
    private void Measure()
    {
        if (App.State != App.AppState.Battle || App.Instance.ChangingScene || App.Instance.ShowLoadingIndicator || !Host.Focused)
        {
            Settle();
            return;
        }
        // In real time: a very long frame counts for less in the game's.
        var time = Math.Min((Clock.SinceStart - _lastFrame).TotalSeconds, LongestPart);
        _lastFrame = Clock.SinceStart;
        if ((_passed += time) <= SettlingTime)
            return;
        _frames++;
        for (var step = 0; step < _lateFrames.Length; step++)
            _lateFrames[step] += time > LongestFrame * (1 << step) ? 1 : 0;
        if (_frames < FramesToMeasure && _passed < SettlingTime + LongestMeasuring)
            return;
        // Now and then a frame is late everywhere.
        var stepsDown = _lateFrames.Count(late => late > _frames / 4);
        if (stepsDown > 0 && Graphics.Level > 0)
        {
            SetQuality(Graphics.Level - stepsDown);
            return;
        }
        _isMeasuring = false;
        var preferences = Host.Get<Preferences>();
        preferences.Set(MeasuredKey, Graphics.Level);
        preferences.Save();
    }

    private void Settle()
    {
        (_lastFrame, _passed, _frames) = (Clock.SinceStart, 0, 0);
        Array.Clear(_lateFrames);
    }
}
