using Duskroll.Players;

namespace Duskroll.Shell;

public sealed partial class App
{
    private LocalProfile? _userProfile;
    private TimeSpan _serverTimeOffset;

    /// The server's time: the trusted clock moved by what the server told at the connection. All of the profile's
    /// times are told by it.
    public static DateTime ServerTime => Host.Current.Clock.UtcNow + Instance._serverTimeOffset;

    public static TimeSpan ServerTimeOffset
    {
        get => Instance._serverTimeOffset;
        set => Instance._serverTimeOffset = value;
    }

    /// The signed-in player, or null before the first profile came from the server.
    public static LocalProfile? UserProfile
    {
        get => Instance._userProfile;
        set => Instance._userProfile = value;
    }
}
