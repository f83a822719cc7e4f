using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Home;

/// <summary>Marks a place as new until the player has opened it, again on each of the first three days.</summary>
internal sealed class NewMark(string name)
{
    private const int Days = 3;

    private readonly DayMark _day = new($"{name}ShowDate");

    private static Preferences Kept => Host.Current.Get<Preferences>();

    private string CountKey => App.UserProfile!.KeyOf($"{name}Days");

    public bool IsOn => _day.IsDue && Kept.GetInt(CountKey, 1) <= Days;

    public void MarkSeen()
    {
        if (!_day.IsDue)
            return;
        Kept.Set(CountKey, Kept.GetInt(CountKey, 1) + 1);
        _day.MarkDone();
        // Updates the ribbon on the home screen.
        App.UserProfile!.Touch();
    }
}
