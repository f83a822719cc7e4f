using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Social.Legions;

namespace Duskroll.Shell;

public sealed partial class App
{
    private readonly Activity _activity = new();
    private readonly ClanWarData _clanWarData = new();
    private readonly CurrentPlayingModes _playingModes = new();
    private LocalProfile? _userProfile;
    private Players.Records.UserProfile.ClanWar? _clanWar;
    private ClanWarDate? _clanWarDate;
    private TimeSpan _serverTimeOffset;

    /// Raised when a reward brought another day of the check-in calendar.
    public static event Action? RefreshCheckinEvt
    {
        add => Instance._refreshCheckin += value;
        remove => Instance._refreshCheckin -= value;
    }

    private event Action? _refreshCheckin;

    /// The server's time: the trusted clock moved by what the server told at the connection. All of the profile's
    /// times are told by it.
    public static DateTime ServerTime => TrustedTime + Instance._serverTimeOffset;

    /// The time that nobody changes by turning the device's clock.
    public static DateTime TrustedTime => AppDateTime.UtcNow;

    public static TimeSpan ServerTimeOffset
    {
        get => Instance._serverTimeOffset;
        set => Instance._serverTimeOffset = value;
    }

    /// The timed activities of the server's configuration.
    public static Activity ActivityData => Instance._activity;

    public static ClanWarData ClanWarData => Instance._clanWarData;

    /// The modes that the server offers this player.
    public static CurrentPlayingModes PlayingModes => Instance._playingModes;

    /// The signed-in player, or null before the first profile came from the server.
    public static LocalProfile? UserProfile
    {
        get => Instance._userProfile;
        set => Instance._userProfile = value;
    }

    /// The balance and the catalogues that every profile of this run asks.
    public static UserLocalProfileData UserProfileData => GameData.Current.Balance;

    /// The war that the player's clan fights, and its calendar.
    public static Players.Records.UserProfile.ClanWar? ClanWar
    {
        get => Instance._clanWar;
        set => Instance._clanWar = value;
    }

    public static ClanWarDate? ClanWarDate
    {
        get => Instance._clanWarDate;
        set => Instance._clanWarDate = value;
    }

    public static IProfileServer? ProfileServer => Running<IProfileServer>();

    public static IMissionsManager? MissionsManager => Running<IMissionsManager>();

    /// Shows gains, in scenes that can.
    public static IGameEventsController? GameEvents => Host.Current.Scenes.Find<IGameEventsController>();

    /// Signs the player of a server record in. When the record is no good, the former player stays.
    public static void InitializeUserProfile(Players.Records.UserProfile record)
    {
        UserProfile = record.CreateLocal(UserProfileData);
        ClanWar = record.clanWar;
        ClanWarDate = record.clanWarDate;
        PlayingModes.Reset();
        foreach (var mode in record.playModes ?? [])
            PlayingModes.AddPlayingMode(new(mode));
    }

    public static void NotifictionRefreshCheckin() => Instance._refreshCheckin?.Invoke();

    /// What this run has of a kind, if it has it.
    private static T? Running<T>()
        where T : class =>
        Host.Current.Has<T>() ? Host.Current.Get<T>() : null;
}
