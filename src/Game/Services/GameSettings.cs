using Duskroll.Core.Managers;
using Duskroll.Engine.Storage;
using Duskroll.Services.Modules;

namespace Duskroll.Services;

/// <summary>What the player decided about the device in his hands.</summary>
public sealed class GameSettings : AutoCreateManager<GameSettings>
{
    private const string kVibrationEnabled = "VibrationEnabled";

    private bool _vibrationEnabled;

    /// <summary>Until the player decides, the game's makers do.</summary>
    public static bool VibrationEnabled
    {
        get => Instance?._vibrationEnabled == true;
        set
        {
            Instance?._vibrationEnabled = value;
            var preferences = Host.Current.Get<Preferences>();
            preferences.Set(kVibrationEnabled, value ? 1 : 0);
            preferences.Save();
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _vibrationEnabled = Host.Get<Preferences>().GetInt(kVibrationEnabled, 1) == 1;
        RemoteConfig.Changed += TakeDefault;
        TakeDefault();
    }

    protected override void OnDestroyed()
    {
        RemoteConfig.Changed -= TakeDefault;
        base.OnDestroyed();
    }

    private void TakeDefault()
    {
        if (!Host.Get<Preferences>().Has(kVibrationEnabled))
            _vibrationEnabled = RemoteConfig.Get("GameSettings", Config.Default).HapticFeebackDefault;
    }

    public sealed class Config
    {
        public static Config Default { get; } = new();

        public bool HapticFeebackDefault { get; set; } = true;
    }
}
