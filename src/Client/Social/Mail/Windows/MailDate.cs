/*
 * Words dates by calendar day in wall-clock time: at 00:10, a letter from 23:50 already counts as
 * yesterday's.
 */
namespace Duskroll.Social.Mail.Windows;

internal static class MailDate
{
    public static string Of(DateTime time) => (App.ServerTime.ToWallClock().Date - time.ToWallClock().Date).Days switch
    {
        0 => Texts.Today,
        1 => Texts.Yesterday,
        _ => InFull(time),
    };

    public static string InFull(DateTime time) => Wording.Day(time.ToWallClock());
}
