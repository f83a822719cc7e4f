/*
 * Measures logins, absence and time spent at a level or rank in local calendar days, using dates
 * and counters in Preferences. StartSession lets CalculateLoginDays advance the day count, stores
 * the result and reports the highest milestone passed. SendStay serves both the level and the
 * rank, each with its own start date.
 */
using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Tracking;

// Events about logins and playing time, counted on this device.
public static partial class Analytics
{
    private const string LoginDaysKey = "LoginDays";
    private const string LastLoginKey = "LastTimeLoginDate";
    private const string LoginTimesKey = "LoginTimes";
    private const string BeginKey = "PlayerBegineDate";
    private const string DateFormat = "yyyy-MM-dd";

    /// <summary>
    /// Must stay in descending order, since the first limit below the day count wins: 20 days give
    /// 15. The comparison is strict, and 0 means no limit was passed, so 0 cannot be an entry.
    /// </summary>
    private static readonly int[] _loginDays = [90, 60, 30, 15, 7, 3, 2];
    private static readonly int[] _awayDays = [30, 15, 7, 5];

    private static DateTime Today => Host.Current.Clock.LocalNow.Date;

    public static void StartSession()
    {
        AnalyticsEventX.StartSession();
        Recorders.AppsFlyer.SendEvent("af_login", new Dictionary<string, string>());
        SendToServices("FirebaseLogin");
        var preferences = Host.Current.Get<Preferences>();
        var days = CalculateLoginDays(preferences.GetInt(LoginDaysKey, 1));
        preferences.Set(LoginDaysKey, days);
        if (_loginDays.FirstOrDefault(limit => days > limit) is > 0 and var reached)
            SendToServicesOnce($"login_ge_{reached}_day");
    }

    /// <summary>Reports the days of absence in steps: 30 for more than 30 days, and so on down to 5.</summary>
    public static void TrackDaysSinceLastPlayed(int days)
    {
        if (_awayDays.FirstOrDefault(limit => days > limit) is > 0 and var reached)
            SendToServices("DaysSinceLastPlayed", ("days", reached));
    }

    /// <summary>Reports the days spent at the previous level.</summary>
    public static void StayInCurrentLevelDays(int level) => SendStay("LastDayOfTheLevel", "LevelStayed");

    public static void StayInCurrentRankDays(int rank) => SendStay("LastDayOfTheRank", "RankStayed");

    /// <summary>
    /// Adds the days since the last login, so the result spans calendar days and does not count
    /// logins. A count of 1 and a login three days ago give 4, which StartSession reports as
    /// login_ge_3_day.
    /// </summary>
    private static int CalculateLoginDays(int days)
    {
        var preferences = Host.Current.Get<Preferences>();
        var stored = preferences.GetText(LastLoginKey);
        // Written only after the old date has been read, or the interval would always be 0.
        preferences.Set(LastLoginKey, Today.ToString(DateFormat, CultureInfo.InvariantCulture));
        var interval = (Today - (DateOf(stored) ?? Today)).Days;
        // A repeated login on the same day leaves here, so it is neither reported nor counted in
        // LoginTimes.
        if (interval <= 0 && stored != "")
            return days + interval;
        SendToServices("LoginIntervalDays", ("Days", interval));
        var times = preferences.GetInt(LoginTimesKey) + 1;
        preferences.Set(LoginTimesKey, times);
        // Both limits must hold: at least 3 counted logins within a day count of 7. From the
        // seventh login on, the other event is sent.
        if (days + interval <= 7 && times >= 3)
            SendToServicesOnce(times >= 7 ? "Active7_7days" : ActiveThreeDays);
        return days + interval;
    }

    private static void SendStay(string key, string name)
    {
        var preferences = Host.Current.Get<Preferences>();
        // Falls back from the last change to the player's begin date and then to today, which
        // gives 0 days. The next line restarts the period.
        var start = DateOf(preferences.GetText(key)) ?? DateOf(preferences.GetText(BeginKey)) ?? Today;
        preferences.Set(key, Today.ToString(DateFormat, CultureInfo.InvariantCulture));
        SendToServices(name, ("days", (long)(Today - start).Days));
    }

    private static DateTime? DateOf(string text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;
}
