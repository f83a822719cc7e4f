using Duskroll.Engine.Drawing;
using Duskroll.Engine.Input;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;

namespace Duskroll.Services;

/// <summary>How much a picture may cost: what the player chose, else what suits the device. A desktop begins with the best, and goes
/// down as long as it can't draw that fast enough; where that ends is kept for the next start.</summary>
public sealed class Quality : Component
{
    private const string ChosenKey = "QualityOptions";
    private const string MeasuredKey = "QualityMeasured";

    /// <summary>Seconds in which a new scene, or another level, makes what it needs; and how many frames tell how fast it is
    /// then.</summary>
    private const float SettlingTime = 3;
    private const int FramesToMeasure = 240;

    /// <summary>More frames a second than these are no reason for a simpler picture.</summary>
    private const float EnoughFrames = 60;

    /// <summary>A menu that nobody has touched for so many seconds may move less smoothly.</summary>
    private const double RestAfter = 5;

    private bool _isMeasuring;
    private float _settling = SettlingTime;
    private int _frames;
    private int _lateFrames;
    private int _level;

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
        Graphics.StaysAwake = true;
        _level = Graphics.Level;
        Log.Info($"The picture's quality is {Graphics.LevelName}");
    }

    protected override void OnFrame()
    {
        Graphics.IsAtRest =
            App.State == App.AppState.Menus && !App.Instance.ChangingScene && Devices.Current.RestTime > RestAfter;
        if (_isMeasuring)
            Measure();
        if (_level == Graphics.Level)
            return;
        _level = Graphics.Level;
        (_settling, _frames, _lateFrames) = (SettlingTime, 0, 0);
        Log.Info($"The picture's quality is {Graphics.LevelName} now");
        LevelChanged?.Invoke();
    }

    /// <summary>Battles are what it has to be fast for.</summary>
    private void Measure()
    {
        if (App.State != App.AppState.Battle || App.Instance.ChangingScene || App.Instance.ShowLoadingIndicator || !Host.Focused)
        {
            (_settling, _frames, _lateFrames) = (SettlingTime, 0, 0);
            return;
        }
        if ((_settling -= Clock.UnscaledDelta) > 0)
            return;
        _frames++;
        _lateFrames += Clock.UnscaledDelta > LongestFrame ? 1 : 0;
        if (_frames < FramesToMeasure)
            return;
        // Now and then a frame is late everywhere.
        var isTooSlow = _lateFrames > FramesToMeasure / 4;
        (_frames, _lateFrames) = (0, 0);
        if (isTooSlow && Graphics.Level > 0)
        {
            SetQuality(Graphics.Level - 1);
            return;
        }
        _isMeasuring = false;
        var preferences = Host.Get<Preferences>();
        preferences.Set(MeasuredKey, Graphics.Level);
        preferences.Save();
    }
}
