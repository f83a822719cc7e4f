using System.Globalization;
using Duskroll.Core.Clocks;
using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Shop;

// How long the pack is on offer to this player. The device keeps it.
public partial class PackItemData
{
    private const string NotSet = "NOT-SET";
    private const string DateFormat = "MM/dd/yyyy HH:mm:ss";

    private static Preferences Kept => Host.Current.Get<Preferences>();

    public string GetExpirationKey() => $"{App.UserProfile!.PublicId}{UniqueId}Expiration";

    public string GetFirstTimeIgnoreKey() => $"{App.UserProfile!.PublicId}{UniqueId}FirstTimeIgnore";

    /// When the offer ends; none before it was shown for the first time.
    public DateTime? GetExpiration() => Read(GetExpirationKey());

    /// Shows it from now on for as long as it is meant to be offered. A time that runs already stays.
    public DateTime StartOffer()
    {
        if (GetExpiration() is { } running)
            return running;
        var end = App.ServerTime + ExpirationTime;
        StartOffer(end);
        return end;
    }

    public void StartOffer(DateTime end) => Write(GetExpirationKey(), end);

    /// Whether the offer is over. A new cycle of purchases begins it anew.
    public bool HasExpired()
    {
        if (GetExpiration() is not { } end)
            return false;
        if (!CanReset())
            return end < App.ServerTime;
        ResetOffer();
        return false;
    }

    /// Its time begins anew when it is shown next.
    public void ResetOffer()
    {
        Kept.Set(GetExpirationKey(), NotSet);
        Kept.Save();
    }

    /// Whether the pack's cycle of purchases is over.
    public bool CanReset() =>
        CycleLimit > 0 && App.UserProfile!.PacksStates.GetValueOrDefault(UniqueId)?.cycleStartDate is { } start && start + CycleDuration < App.ServerTime;

    /// Ends the offer, as a purchase does.
    public void SetExpired() => Write(GetExpirationKey(), App.ServerTime);

    public TimeSpan GetSpanSinceExpiration() => GetExpiration() is { } end ? App.ServerTime - end : TimeSpan.MaxValue;

    /// Some packs are held back for a cycle after they could first be offered.
    public bool CheckFirstTimeIgnore()
    {
        if (!FirstTimeIgnore)
            return true;
        if (Read(GetFirstTimeIgnoreKey()) is { } first)
            return first + CycleDuration < App.ServerTime;
        Write(GetFirstTimeIgnoreKey(), App.ServerTime);
        return CycleDuration < TimeSpan.Zero;
    }

    private static DateTime? Read(string key) => ServerDate.Parse(Kept.GetText(key, NotSet));

    private static void Write(string key, DateTime time)
    {
        Kept.Set(key, time.ToString(DateFormat, CultureInfo.InvariantCulture));
        Kept.Save();
    }
}
