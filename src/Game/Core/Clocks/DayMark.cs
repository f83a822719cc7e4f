using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Core.Clocks;

/// <summary>Something that is told or done once a day, by the device's calendar. The key is that of the preferences.</summary>
public readonly record struct DayMark(string Key)
{
    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string Today => Host.Current.Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture);

    /// <summary>It wasn't done yet today.</summary>
    public bool IsDue => Kept.GetText(Key) != Today;

    public void Take()
    {
        Kept.Set(Key, Today);
        Kept.Save();
    }
}
