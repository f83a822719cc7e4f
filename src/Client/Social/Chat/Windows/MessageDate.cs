using System.Globalization;
using Duskroll.Core.Clocks;
using Duskroll.Core.Languages;

namespace Duskroll.Social.Chat.Windows;

internal static class MessageDate
{
    /// <summary>Formats a date; messages from today also have their time.</summary>
    public static string Of(DateTime time)
    {
        var (day, said) = (Wording.DayForm(), time.ToWallClock());
        return said.ToString(said.Date == App.ServerTime.ToWallClock().Date ? $"HH:mm {day}" : day, CultureInfo.CurrentCulture);
    }
}
