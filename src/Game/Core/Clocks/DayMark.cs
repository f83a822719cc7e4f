using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Clocks;

/// <summary>Remembers whether something has been done today, by the device's calendar. <paramref name="Key"/> is a preference.</summary>
public readonly record struct DayMark(string Key)
{
    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string Today => Host.Current.Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture);

    /// <summary>True until <see cref="MarkDone"/> is called, once a day.</summary>
    public bool IsDue => Kept.GetText(Key) != Today;

    public void MarkDone()
    {
        Kept.Set(Key, Today);
        Kept.Save();
    }
}
