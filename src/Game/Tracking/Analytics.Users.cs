/*
 * Keeps the player's record in ThinkingData up to date and sends login and registration events.
 * User properties are written in three ways: SetUserOnce for first values, SetUser for values that
 * are replaced, and AddToUser for running totals. SendUpdateUserSetThinkingLogEvent signs the
 * player in and writes a snapshot of the profile. SetTADynamicSuperProperties instead registers a
 * function that reads the profile whenever it is run, so events carry the state of that moment,
 * and fewer properties while there is no profile.
 */
using Duskroll.Data;
using Duskroll.Players;

namespace Duskroll.Tracking;

// Events and user properties for the user-tracking service.
public static partial class Analytics
{
    /// <summary>
    /// Shared by the user property and the event property for the clan, so that players without one
    /// are grouped under the same value in both.
    /// </summary>
    private const string NoClan = "Player is not in a clan";

    /// <summary>
    /// Written with SetUserOnce, so a later call with another region doesn't replace the first.
    /// </summary>
    public static void SendCreateUserForUserThinkingLogEvent(string region) =>
        Recorders.ThinkingData.SetUserOnce(Map([("region", region)]));

    public static void SendDeviceForUserThinkingLogEvent() =>
        Recorders.ThinkingData.SetUserOnce(Map([("device_id", FirstInstallId)]));

    /// <summary>
    /// Adds 1 to a total, so it must be called exactly once per login; two calls count as two
    /// logins.
    /// </summary>
    public static void SendTotalLoginThinkingLogEvent() => Recorders.ThinkingData.AddToUser(Map([("total_login", 1)]));

    public static void SendUserLoginThinkingLogEvent(bool first_login) => Track("login", ("first_login", first_login));

    public static void SendCreateUserThinkingLogEvent(string area_name) => Track("register", ("area_name", area_name));

    /// <summary>
    /// Uses the server's time, which a wrong clock on the device can't shift.
    /// </summary>
    public static void SendFirstLoginTimeSetOnceThinkingLogEvent() =>
        Recorders.ThinkingData.SetUserOnce(Map([("first_login_time", App.ServerTime)]));

    /// <summary>
    /// The true argument makes Track use TrackFirst. Like other tracked events, it is dropped while
    /// there is no profile.
    /// </summary>
    public static void SendDeviceActiviateThinkingLogEvent(DateTime activateTime) =>
        Track(
            "device_activiate", true, ("device_activate_time", activateTime), ("first_check_id", FirstInstallId),
            ("is_debugUser", false));

    /// <summary>
    /// Expects the amount of a single payment, not the total so far: calls with 5 and 10 add up to
    /// 15.
    /// </summary>
    public static void SendTotalRevenueThinkingLogEvent(decimal revenue) =>
        Recorders.ThinkingData.AddToUser(Map([("total_revenue", revenue)]));

    /// <summary>
    /// Replaced at each payment, whereas the first payment time below is set once and stays.
    /// </summary>
    public static void SendTotalLastPayTimeThinkingLogEvent() => Recorders.ThinkingData.SetUser(Map([("last_pay_time", App.ServerTime)]));

    public static void SendTotalFirstPayTimeThinkingLogEvent() =>
        Recorders.ThinkingData.SetUserOnce(Map([("first_pay_time", App.ServerTime)]));

    /// <summary>
    /// Writes the same property as the snapshot in SendUpdateUserSetThinkingLogEvent, so the key
    /// must stay identical in both places.
    /// </summary>
    public static void SendPublishPlayerEventEnabledEvent(bool isEnabled) =>
        Recorders.ThinkingData.SetUser(Map([("PublishPlayerEvent", isEnabled)]));

    public static void SendUpdateUserSetThinkingLogEvent(bool publishesEvents)
    {
        if (App.UserProfile is not { } profile)
            return;
        // Signing in comes first, so that the properties below are written to this player's
        // record.
        Recorders.ThinkingData.Login(profile.PublicId.ToString());
        // Each call replaces the earlier values. The list of tanks is built from the game data and
        // filtered by the inventory, so it follows the order of the game data and names a tank
        // once even if several inventory items match it. An empty clan name becomes the NoClan
        // text, missing medals count as 0, and without an equipped tank that property is null.
        Recorders.ThinkingData.SetUser(Map(
        [
            ("current_vip_level", profile.VipLevel.VipLevel),
            ("is_vip", profile.HasVip),
            ("current_vip_point", profile.VipPoints),
            ("current_military_rank_title", profile.Rank.TitleZhs),
            ("current_battlefield_point", profile.Stats.Score),
            ("current_level", profile.PlayerLevel.Level),
            ("current_equip_tank", profile.EquippedTank?.TitleZhs),
            ("current_militaryToken", profile.MilitaryToken),
            ("current_tank", GameData.Current.Tanks.Where(
                tank => profile.Inventory.OfType<TankData.Item>().Any(owned => owned.Data == tank)).Select(tank => tank.TitleZhs).ToList()),
            ("last_login_time", App.ServerTime),
            ("current_softCurrency", profile.SoftCurrency),
            ("current_hardCurrency", profile.HardCurrency),
            ("current_gid", Environment.PublicGUID),
            ("public_gid", AccountHash),
            ("PublicId", profile.PublicId),
            ("Clan", profile.ClanId),
            ("ClanName", profile.ClanName is { Length: > 0 } clan ? clan : NoClan),
            ("IsPayingUser", profile.Paying),
            ("SubscriptionExpiration", profile.VipEndingDate.ToString(DateFormat, System.Globalization.CultureInfo.InvariantCulture)),
            ("MaxMedal", profile.Medals?.Count ?? 0),
            ("NumberOfMatches", profile.Stats.Battles),
            ("NumberOfWin", profile.Stats.Wins),
            ("NumberOfLose", profile.Stats.Loses),
            ("Fuel", profile.Energy),
            ("ClientVersion", BuildInfo.AppVersion),
            ("NickName", profile.Nickname),
            ("PublishPlayerEvent", publishesEvents),
            ("is_debugUserParams", Environment.isTester),
        ]));
    }

    /// <summary>Adds the player's state to every event of this service.</summary>
    public static void SetTADynamicSuperProperties() => Recorders.ThinkingData.SetDynamicProperties(() => Map(
    [
        ("channel", ""),
        ("tmp_pass", ""),
        .. App.UserProfile is not { } player
            ? (IEnumerable<(string, object?)>)[]
            : [("playerId", player.PublicId), ("public_gid", AccountHash)],
        ("timezone", (int)Host.Current.Clock.Source.LocalTimeZone.GetUtcOffset(Host.Current.Clock.Source.GetUtcNow()).TotalHours),
        .. App.UserProfile is not { } profile ? (IEnumerable<(string, object?)>)[] :
        [
            ("tmp_vip_level", $"{profile.VipLevel.VipLevel}"),
            ("tmp_is_vip", profile.HasVip),
            ("tmp_vip_point", profile.VipPoints),
            ("tmp_military_rank", profile.League.Level),
            ("tmp_battlefield_point", profile.Stats.Score),
            ("tmp_level", profile.PlayerLevel.Level),
            ("tmp_guild", profile.ClanName is { Length: > 0 } clan ? clan : NoClan),
            ("tmp_softCurrency", profile.SoftCurrency),
            ("tmp_hardCurrency", profile.HardCurrency),
            ("tmp_militaryToken", profile.MilitaryToken),
            ("tmp_fuel", profile.Energy),
        ],
        ("is_debugUser", Environment.isTester),
    ]));
}
