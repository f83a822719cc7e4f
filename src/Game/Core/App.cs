using Duskroll.Core.Assets;

namespace Duskroll.Core;

/// The application object: it lives as long as the run, and is the way from everywhere to all that does. Each part of the
/// game adds what is its own from its own folder.
public sealed partial class App : AppBase<App>
{
    /// What it is made from. The managers that a run can't do without sit on the same object.
    internal static readonly Template Template = new(typeof(App).FullName!, static () => new App { Components = { new AssetManager() } }.Object);

    private TimeSpan _serverTimeOffset;

    private App()
    {
    }

    /// The current host's application object, made when somebody first asks for it.
    public static new App Instance => AppBase<App>.Instance ?? throw new InvalidOperationException("This run is over");

    /// The server's time: the trusted clock moved by what the server told at the connection. All of the profile's
    /// times are told by it.
    public static DateTime ServerTime => TrustedTime + ServerTimeOffset;

    /// The time that nobody changes by turning the device's clock.
    public static DateTime TrustedTime => AppDateTime.UtcNow;

    public static TimeSpan ServerTimeOffset
    {
        get => Instance._serverTimeOffset;
        set => Instance._serverTimeOffset = value;
    }

    /// The server put this player out.
    public static bool UserKicked => ConnectionKeeper is { IsKicked: true };

    public static bool IsMetagameConnected => ConnectionKeeper is { IsConnected: true };

    private static IConnectionKeeper? ConnectionKeeper => Host.Current.Find<IConnectionKeeper>();

    /// Has the profile fetched anew, because it may not be the server's any more.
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
