using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Social.Legions;

namespace Duskroll.Shell;

public sealed partial class App
{
    private readonly Activity _activity = new();
    private readonly ClanWarData _clanWarData = new();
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

    /// The timed activities of the server's configuration.
    public static Activity ActivityData => Instance._activity;

    public static ClanWarData ClanWarData => Instance._clanWarData;

    /// The signed-in player, or null before the first profile came from the server.
    public static LocalProfile? UserProfile
    {
        get => Instance._userProfile;
        set => Instance._userProfile = value;
    }
}
