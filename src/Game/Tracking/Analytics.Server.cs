/*
 * Reports connection failures, order problems and recharge totals, and supplies the random id of
 * this installation. The reporting methods only forward their arguments to Report, while
 * FirstInstallId keeps its value in Preferences.
 */
using Duskroll.Engine.Storage;
using Duskroll.Shop;

namespace Duskroll.Tracking;

public static partial class Analytics
{
    /// <summary>
    /// The id lives under this key; another key would give existing installations a new id.
    /// </summary>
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
                // Saved right after creation, so that a run which ends abruptly does not leave the
                // next one to make a different id.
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

    /// A delivered order was to be taken before the purchase's answer had come.
    public static void OrderClaimError(Store.Order order) => Report(nameof(OrderClaimError), order);

    public static void TrackMilitaryReach(int totalScore) => Report(nameof(TrackMilitaryReach), totalScore);

    /// <summary>
    /// The event name is a literal here, so renaming the method leaves it unchanged.
    /// </summary>
    public static void SendTotalRecharge() => Report("TotalRecharge");

    public static void SendCumulativeRechargeLevel(float level) => Report("cumulative_recharge_gear", level);
}
