using Duskroll.Core.Assets;

namespace Duskroll.Core;

/// <summary>The application object, alive for the whole run. Each subsystem adds its own members with extensions in its own
/// folder.</summary>
public sealed partial class App : AppBase<App>
{
    /// <summary>Tolerance for the difference between <see cref="ServerTime"/> and the server's clock: what has been due for so long is due
    /// on the server, too.</summary>
    public static readonly TimeSpan ClockTolerance = TimeSpan.FromSeconds(2);

    /// <summary>Template of the application object, with the managers that every run needs.</summary>
    internal static readonly Template Template = new(
        typeof(App).FullName!, static () => new App { Components = { new AssetManager() } }.Object);

    private TimeSpan _serverTimeOffset;

    private App()
    {
    }

    /// <summary>The application object of the current host, created on first access.</summary>
    public static new App Instance => AppBase<App>.Instance ?? throw new InvalidOperationException("This run is over");

    /// <summary>The server's current time: the trusted clock plus the offset measured when connecting. All times in the profile are server
    /// times.</summary>
    public static DateTime ServerTime => TrustedTime + ServerTimeOffset;

    /// <summary>UTC, unaffected by changes of the device's clock.</summary>
    public static DateTime TrustedTime => AppDateTime.UtcNow;

    public static TimeSpan ServerTimeOffset
    {
        get => Instance._serverTimeOffset;
        // A corrected clock isn't a new day: the connection that corrects it reloads everything anyway.
        set => (Instance._serverTimeOffset, Instance._today) = (value, null);
    }

    /// <summary>True when the server has disconnected this player.</summary>
    public static bool UserKicked => ConnectionKeeper is { IsKicked: true };

    public static bool IsMetagameConnected => ConnectionKeeper is { IsSignedIn: true };

    /// <summary>True during a sign-in and a change of scene. After both, most data is requested anew, so requests that can wait aren't sent
    /// before: they would be repeated.</summary>
    public static bool IsSettling => Instance.ChangingScene || ConnectionKeeper is { IsConnecting: true };

    private static IConnectionKeeper? ConnectionKeeper => Host.Current.Find<IConnectionKeeper>();

    /// <summary>Reloads the profile, because it may differ from the server's.</summary>
    public static void ResyncServer() => ConnectionKeeper?.Resync();

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(_musicOnce);
        SetUpLocalizationLanguage();
        AppDateTime.Initialize();
        StartSession();
        ApplySound();
    }
}
