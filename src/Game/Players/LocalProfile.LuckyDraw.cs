using System.Diagnostics.CodeAnalysis;
using Duskroll.Players.Records;

namespace Duskroll.Players;

public sealed partial class LocalProfile
{
    private UserProfile.LuckDrawStates? _luckDrawStates;

    /// <summary>State of the lucky draw. It is reset weekly, and there is one free draw a day.</summary>
    [AllowNull]
    public UserProfile.LuckDrawStates luckDrawStates
    {
        get
        {
            var now = App.ServerTime;
            var startsAnew = _luckDrawStates == null || now > _luckDrawStates.resetTime;
            if (startsAnew)
                luckDrawStates = new UserProfile.LuckDrawStates();
            if (startsAnew || _luckDrawStates!.freeResetTime == DateTime.MinValue || now > _luckDrawStates.freeResetTime)
            {
                _luckDrawStates!.free = true;
                _luckDrawStates.freeResetTime = EndOfDay(now);
            }
            return _luckDrawStates;
        }
        set
        {
            if (value == null)
                return;
            // On a Sunday, this is the end of the following week.
            if (value.resetTime == DateTime.MinValue)
                value.resetTime = EndOfDay(App.ServerTime.AddDays(7 - (int)App.ServerTime.DayOfWeek));
            Change(ref _luckDrawStates, value);
        }
    }

    private static DateTime EndOfDay(DateTime time) => time.Date + new TimeSpan(23, 59, 59);
}
