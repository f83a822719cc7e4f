using Duskroll.Engine.Storage;

namespace Duskroll.Core;

/// <summary>The player's id that is stored on this device.</summary>
public static class PlayerProfile
{
    /// <summary>Raised when the id has changed.</summary>
    public static event Action PlayerIdChanged
    {
        add => Current.Changed += value;
        remove => Current.Changed -= value;
    }

    /// <summary>Empty when there is no id. Setting an empty id does nothing.</summary>
    public static string PlayerId
    {
        get => Current.Info;
        set => Current.Info = value;
    }

    private static PlayerInfo Current => Host.Current.Get<PlayerInfo>();

    private sealed class PlayerInfo
    {
        private const string Key = "Kelvo.Core.PlayerProfile.PlayerId";

        private readonly Preferences _preferences = Host.Current.Get<Preferences>();
        private string _info = "";

        public event Action? Changed;

        public string Info
        {
            get => _info != "" ? _info : _info = _preferences.GetText(Key);
            set
            {
                if (value == "" || value == Info)
                    return;
                _info = value;
                _preferences.Set(Key, value);
                Changed?.Invoke();
            }
        }

        /// <summary>False for any text but "True".</summary>
        [Unused]
        public bool InfoAsBool
        {
            get => Info == bool.TrueString;
            set => Info = value.ToString();
        }
    }
}
