namespace Duskroll.Services.Modules;

/// <summary>Placeholder for a remote configuration: always returns the defaults.</summary>
public static class RemoteConfig
{
    /// <summary>Never raised, since the settings don't change.</summary>
    public static event Action Changed
    {
        add => Host.Current.Get<Handlers>().Changed += value;
        remove => Host.Current.Get<Handlers>().Changed -= value;
    }

    /// <summary>Returns the default itself, not a copy, so that changes to it persist. Creates one when it is null.</summary>
    public static T Get<T>(string rootElement, T? defaultValue = null) where T : class, new() => defaultValue ?? new T();

    private sealed class Handlers
    {
#pragma warning disable CS0067 // Subscribed to, never raised.
        public event Action? Changed;
#pragma warning restore CS0067
    }
}
