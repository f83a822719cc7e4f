using System.Globalization;
using Duskroll.Engine.Storage;

namespace Duskroll.Players;

/// <summary>Remembers whether the signed-in player has done something today, by the device's calendar.</summary>
public readonly record struct DayMark(string Name)
{
    private static Preferences Kept => Host.Current.Get<Preferences>();

    private static string Today => Host.Current.Clock.LocalNow.ToString("d", CultureInfo.InvariantCulture);

    private string Key => App.UserProfile!.KeyOf(Name);

    /// <summary>True until <see cref="MarkDone"/> is called, once a day.</summary>
    public bool IsDue => Kept.GetText(Key) != Today;

    public void MarkDone() => Kept.Set(Key, Today);
}
