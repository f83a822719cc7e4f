using Duskroll.Engine.Storage;

namespace Duskroll.Tracking;

public static partial class Analytics
{
    private const string FirstInstallKey = "Kelvo.Analytics.DebugFIU";

    /// A random name for this installation, which says nothing about its player.
    public static string FirstInstallId
    {
        get
        {
            var preferences = Host.Current.Get<Preferences>();
            if (!preferences.Has(FirstInstallKey))
            {
                preferences.Set(FirstInstallKey, Guid.NewGuid().ToString());
                preferences.Save();
            }
            return preferences.GetText(FirstInstallKey);
        }
    }

    public static void FailedToConnectToServer(string state) => Report(nameof(FailedToConnectToServer), state);

    public static void FailedToConnectToMetagame(string reply) => Report(nameof(FailedToConnectToMetagame), reply);

    public static void ConnectedToMetagame() => Report(nameof(ConnectedToMetagame));

    /// The body holds no secrets.
    public static void AttemptRequestWithDisposedClient(string route, string body, string state) =>
        Report(nameof(AttemptRequestWithDisposedClient), route, body, state);
}
