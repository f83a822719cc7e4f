using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Tracking;

// How often and how long players come, as this device counts it.
public static partial class Analytics
{
    private const string LoginDaysKey = "LoginDays";
    private const string LastLoginKey = "LastTimeLoginDate";
    private const string LoginTimesKey = "LoginTimes";
    private const string BeginKey = "PlayerBegineDate";
    private const string DateFormat = "yyyy-MM-dd";

    private static readonly int[] _loginDays = [90, 60, 30, 15, 7, 3, 2];
    private static readonly int[] _awayDays = [30, 15, 7, 5];

    private static DateTime Today => Host.Current.Clock.LocalNow.Date;

    public static void StartSession()
    {
        AnalyticsEventX.StartSession();
        Recorders.AppsFlyer.SendEvent("af_login", new Dictionary<string, string>());
        Tell("FirebaseLogin");
        var preferences = Host.Current.Get<Preferences>();
        var days = CalculateLoginDays(preferences.GetInt(LoginDaysKey, 1));
        preferences.Set(LoginDaysKey, days);
        preferences.Save();
        if (_loginDays.FirstOrDefault(limit => days > limit) is > 0 and var reached)
            TellOnce($"login_ge_{reached}_day");
    }

    /// <summary>Days since the player was last there; 30 for anything above, and so on down to 5.</summary>
    public static void TrackDaysSinceLastPlayed(int days)
    {
        if (_awayDays.FirstOrDefault(limit => days > limit) is > 0 and var reached)
            Tell("DaysSinceLastPlayed", ("days", reached));
    }

    /// <summary>The level before is known no better than by the day on which it began.</summary>
    public static void StayInCurrentLevelDays(int level) => TellStay("LastDayOfTheLevel", "LevelStayed");

    public static void StayInCurrentRankDays(int rank) => TellStay("LastDayOfTheRank", "RankStayed");

    private static int CalculateLoginDays(int days)
    {
        var preferences = Host.Current.Get<Preferences>();
        var stored = preferences.GetText(LastLoginKey);
        preferences.Set(LastLoginKey, Today.ToString(DateFormat, CultureInfo.InvariantCulture));
        preferences.Save();
        var interval = (Today - (DateOf(stored) ?? Today)).Days;
        if (interval <= 0 && stored != "")
            return days + interval;
        Tell("LoginIntervalDays", ("Days", interval));
        var times = preferences.GetInt(LoginTimesKey) + 1;
        preferences.Set(LoginTimesKey, times);
        preferences.Save();
        if (days + interval <= 7 && times >= 3)
            TellOnce(times >= 7 ? "Active7_7days" : ActiveThreeDays);
        return days + interval;
    }

    private static void TellStay(string key, string name)
    {
        var preferences = Host.Current.Get<Preferences>();
        var start = DateOf(preferences.GetText(key)) ?? DateOf(preferences.GetText(BeginKey)) ?? Today;
        preferences.Set(key, Today.ToString(DateFormat, CultureInfo.InvariantCulture));
        preferences.Save();
        Tell(name, ("days", (long)(Today - start).Days));
    }

    private static DateTime? DateOf(string text) =>
        DateTime.TryParse(text, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;
}
