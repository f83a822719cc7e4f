namespace Duskroll.LocalServer.Accounts;

// His days begin at his own midnight.
public sealed partial class Player
{
    private const int Hour = 60;
    private const int Day = 24 * Hour;

    private static readonly TimeSpan _week = TimeSpan.FromDays(7);

    /// <summary>Takes over how far his device's clock is ahead of UTC: an hour more or less at once, for that is summer time or the next
    /// country, a journey once a week. The days that he has had move along, so that another time zone makes no new day.</summary>
    public void UseTimeZone(double minutes)
    {
        var zone = (int)Math.Clamp(minutes, -12 * Hour, 14 * Hour);
        var (change, isKnown) = (zone - Account.TimeZone, Account.TimeZoneSince != default);
        var isJourney = !isKnown || Math.Abs(change) > Hour;
        if ((isKnown && change == 0) || (isJourney && Now - Account.TimeZoneSince < _week))
            return;
        if (isKnown)
            MoveDays(zone, FindEarlier(zone, change));
        Account.TimeZone = zone;
        if (isJourney)
            Account.TimeZoneSince = Now;
    }

    /// <summary>By how much his days begin earlier from now on. After a journey that is a shorter day or a longer one, whichever agrees
    /// with the time since his last visit. All journeys together bring or cost him no more than one day.</summary>
    private int FindEarlier(int zone, int change)
    {
        var (last, away) = (User.lastLoginDate ?? Now, (Now - (User.lastLoginDate ?? Now)).TotalDays);
        return new[] { change, change - Day, change + Day }
            .OrderBy(earlier => Math.Abs(Account.DaysEarlier + earlier) > Day)
            .ThenBy(earlier => Math.Abs(change) <= Hour ? 0 : Math.Abs(DaysSince(earlier) - away))
            .First();

        int DaysSince(int earlier) => (Now.AddMinutes(zone).Date - last.AddMinutes(zone - earlier).Date).Days;
    }

    /// <summary>What was on one of his days stays on it, though his midnights come some minutes earlier.</summary>
    private void MoveDays(int zone, int earlier)
    {
        Account.DaysEarlier += earlier;
        Account.MoveOwnDays(new(default, TimeSpan.FromMinutes(-earlier)));
        Account.Missions?.utcOffset = zone;
    }
}
