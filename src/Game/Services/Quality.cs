using Duskroll.Engine.Drawing;
using Duskroll.Engine.Platform;
using Duskroll.Engine.Storage;

namespace Duskroll.Services;

/// How much a picture may cost: what the player chose, else what suits the device.
public sealed class Quality : Component
{
    private const string ChosenKey = "QualityOptions";

    private int _level;

    /// The level is another one, and drawn so from this frame on.
    public event Action? LevelChanged;

    /// 0 low, 1 medium, 2 high, 3 ultra.
    public int CurrentLevelNumber => _level;

    private Graphics Graphics => Host.Get<Graphics>();

    /// The player's choice, which holds from now on.
    public void SetPersistentQuality(int level)
    {
        var preferences = Host.Get<Preferences>();
        preferences.Set(ChosenKey, level);
        preferences.Save();
        SetQuality(level);
    }

    /// Shows what a level looks like.
    public void SetQuality(int level) => Graphics.Level = level;

    protected override void OnCreated()
    {
        var preferences = Host.Get<Preferences>();
        if (preferences.Has(ChosenKey))
            SetQuality(preferences.GetInt(ChosenKey));
        else if (Device.Platform == "Android")
            SetQuality(KnownDevices.FindLevel(Graphics.Processor, Host.Get<Device>().Model));
        Graphics.StaysAwake = true;
        _level = Graphics.Level;
        Log.Info($"The picture's quality is {Graphics.LevelName}");
    }

    protected override void OnFrame()
    {
        if (_level == Graphics.Level)
            return;
        _level = Graphics.Level;
        Log.Info($"The picture's quality is {Graphics.LevelName} now");
        LevelChanged?.Invoke();
    }
}
