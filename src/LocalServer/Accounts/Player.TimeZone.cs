namespace Duskroll.LocalServer.Accounts;

// His days begin at his own midnight.
public sealed partial class Player
{
    /// <summary>What summer time comes to.</summary>
    private const int Hour = 60;

    private static readonly TimeSpan _week = TimeSpan.FromDays(7);

    /// <summary>Takes over how far his device's clock is ahead of UTC. Another time zone makes no new day: it counts from now on, once a
    /// week at most. An hour to either side is summer time, and moves the days that he has had along.</summary>
    public void UseTimeZone(double minutes)
    {
        var zone = (int)Math.Clamp(minutes, -12 * 60, 14 * 60);
        var (change, isKnown) = (zone - Account.TimeZone, Account.TimeZoneSince != default);
        if (isKnown && change == 0)
            return;
        if (isKnown && Math.Abs(Account.SummerTime + change) <= Hour)
        {
            Account.SummerTime += change;
            MoveDays(zone, -change);
        }
        else if (Now - Account.TimeZoneSince >= _week)
        {
            (Account.TimeZone, Account.TimeZoneSince, Account.SummerTime) = (zone, Now, 0);
        }
    }

    /// <summary>What was on one of his days stays on it, though his midnights come some minutes later.</summary>
    private void MoveDays(int zone, int minutes)
    {
        Account.TimeZone = zone;
        User.lastLoginDate = User.lastLoginDate?.AddMinutes(minutes);
        Account.CheckIn?.Start = Account.CheckIn.Start.AddMinutes(minutes);
        if (Account.Missions is { } today)
            (today.lastUpdate, today.utcOffset) = (today.lastUpdate.AddMinutes(minutes), zone);
    }
}
