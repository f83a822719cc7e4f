using System.Globalization;
using Duskroll.Core.Languages;

namespace Duskroll.Social.Chat.Windows;

internal static class MessageDate
{
    /// <summary>The time, for what was said today, and the day.</summary>
    public static string Of(DateTime time)
    {
        var day = Wording.DayForm();
        return time.ToString(time.Date == App.ServerTime.Date ? $"HH:mm {day}" : day, CultureInfo.CurrentCulture);
    }
}
