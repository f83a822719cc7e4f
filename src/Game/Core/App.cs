using Duskroll.Core.Assets;

namespace Duskroll.Core;

/// <summary>The application object: it lives as long as the run, and is the way from everywhere to all that does. Each part of the
/// game adds what is its own from its own folder.</summary>
public sealed partial class App : AppBase<App>
{
    /// <summary>What it is made from. The managers that a run can't do without sit on the same object.</summary>
    internal static readonly Template Template = new(
        typeof(App).FullName!, static () => new App { Components = { new AssetManager() } }.Object);

    private TimeSpan _serverTimeOffset;

    private App()
    {
    }

    /// <summary>The current host's application object, made when somebody first asks for it.</summary>
    public static new App Instance => AppBase<App>.Instance ?? throw new InvalidOperationException("This run is over");

    /// <summary>The server's time: the trusted clock moved by what the server told at the connection. All of the profile's
    /// times are told by it.</summary>
    public static DateTime ServerTime => TrustedTime + ServerTimeOffset;

    /// <summary>The time that nobody changes by turning the device's clock.</summary>
    public static DateTime TrustedTime => AppDateTime.UtcNow;

    public static TimeSpan ServerTimeOffset
    {
        get => Instance._serverTimeOffset;
        // A clock that was put right brings no new day: it comes with a new connection, which asks for everything.
        set => (Instance._serverTimeOffset, Instance._today) = (value, null);
    }

    /// <summary>The server put this player out.</summary>
    public static bool UserKicked => ConnectionKeeper is { IsKicked: true };

    public static bool IsMetagameConnected => ConnectionKeeper is { IsSignedIn: true };

    private static IConnectionKeeper? ConnectionKeeper => Host.Current.Find<IConnectionKeeper>();

    /// <summary>Has the profile fetched anew, because it may not be the server's any more.</summary>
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
