using Duskroll.Players;

namespace Duskroll.Shell;

public sealed partial class App
{
    private LocalProfile? _userProfile;

    /// The signed-in player, or null before the first profile came from the server.
    public static LocalProfile? UserProfile
    {
        get => Instance._userProfile;
        set => Instance._userProfile = value;
    }
}
