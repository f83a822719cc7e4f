/*
 * Keeps the vibration setting in memory and in the preferences. Creation loads the stored value;
 * as long as none is stored, each change of the remote configuration sets the value in memory. The
 * setter stores a value and thereby ends that influence.
 */
using Duskroll.Core.Managers;
using Duskroll.Engine.Storage;
using Duskroll.Services.Modules;

namespace Duskroll.Services;

/// <summary>Settings of the device.</summary>
public sealed class GameSettings : AutoCreateManager<GameSettings>
{
    private const string kVibrationEnabled = "VibrationEnabled";

    private bool _vibrationEnabled;

    /// <summary>The configuration's default applies until the player decides.</summary>
    public static bool VibrationEnabled
    {
        get => Instance?._vibrationEnabled == true;
        set
        {
            // Without an instance only the preference is written, and OnCreated reads it later.
            Instance?._vibrationEnabled = value;
            Host.Current.Get<Preferences>().Set(kVibrationEnabled, value ? 1 : 0);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _vibrationEnabled = Host.Get<Preferences>().GetInt(kVibrationEnabled, 1) == 1;
        RemoteConfig.Changed += ApplyDefault;
        // Applies a configuration that arrived before the subscription.
        ApplyDefault();
    }

    protected override void OnDestroyed()
    {
        // The static event would otherwise keep calling the destroyed manager.
        RemoteConfig.Changed -= ApplyDefault;
        base.OnDestroyed();
    }

    private void ApplyDefault()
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
