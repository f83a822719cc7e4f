namespace Duskroll.Services.Modules;

/// <summary>Where the game's systems ask for settings that could be changed from outside. Nothing is: each gets its own back.</summary>
public static class RemoteConfig
{
    /// <summary>Raised when settings changed, which none do.</summary>
    public static event Action Changed
    {
        add => Host.Current.Get<Handlers>().Changed += value;
        remove => Host.Current.Get<Handlers>().Changed -= value;
    }

    /// <summary>The very object that was given, so that changes to it last; a new one when none was.</summary>
    public static T Get<T>(string rootElement, T? defaultValue = null) where T : class, new() => defaultValue ?? new T();

    private sealed class Handlers
    {
#pragma warning disable CS0067 // Subscribed to, never raised.
        public event Action? Changed;
#pragma warning restore CS0067
    }
}
