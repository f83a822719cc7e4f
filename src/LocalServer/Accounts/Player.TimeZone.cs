namespace Duskroll.LocalServer.Accounts;

// The player's days begin at midnight of his own time zone.
public sealed partial class Player
{
    private const int Hour = 60;
    private const int Day = 24 * Hour;

    private static readonly TimeSpan _week = TimeSpan.FromDays(7);

    /// <summary>Takes over the device's UTC offset: a change of up to an hour at once (summer time, a neighbouring country), a journey once
    /// a week. The dates of former days move along, so that another time zone makes no new day.</summary>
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

    /// <summary>Minutes by which the player's days begin earlier from now on. After a journey one day is shorter or longer, whichever
    /// agrees with the time since the last visit. All journeys together gain or lose at most one day.</summary>
    private int FindEarlier(int zone, int change)
    {
        var (last, away) = (User.lastLoginDate ?? Now, (Now - (User.lastLoginDate ?? Now)).TotalDays);
        return new[] { change, change - Day, change + Day }
            .OrderBy(earlier => Math.Abs(Account.DaysEarlier + earlier) > Day)
            .ThenBy(earlier => Math.Abs(change) <= Hour ? 0 : Math.Abs(DaysSince(earlier) - away))
            .First();

        int DaysSince(int earlier) => (Now.AddMinutes(zone).Date - last.AddMinutes(zone - earlier).Date).Days;
    }

    /// <summary>Moves dates along with midnight, so that each stays on the same day.</summary>
    private void MoveDays(int zone, int earlier)
    {
        Account.DaysEarlier += earlier;
        Account.MoveOwnDays(new(default, TimeSpan.FromMinutes(-earlier)));
        Account.Missions?.utcOffset = zone;
    }
}
