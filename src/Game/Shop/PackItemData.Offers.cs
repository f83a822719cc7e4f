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

    /// <summary>Whether one of the store's timed offers is meant for players of his rank.</summary>
    public bool IsForPlayer => App.UserProfile is { } profile && CustomConditions.IsForRank(profile.RankIndex);

    public string GetExpirationKey() => $"{App.UserProfile!.PublicId}{UniqueId}Expiration";

    public string GetFirstTimeIgnoreKey() => $"{App.UserProfile!.PublicId}{UniqueId}FirstTimeIgnore";

    /// <summary>When the offer ends; none before it was shown for the first time.</summary>
    public DateTime? GetExpiration() => Read(GetExpirationKey());

    /// <summary>Shows it from now on for as long as it is meant to be offered. A time that runs already stays.</summary>
    public DateTime StartOffer()
    {
        if (GetExpiration() is { } running)
            return running;
        var end = App.ServerTime + ExpirationTime;
        StartOffer(end);
        return end;
    }

    public void StartOffer(DateTime end) => Write(GetExpirationKey(), end);

    /// <summary>Whether the offer is over. A new cycle of purchases begins it anew.</summary>
    public bool HasExpired()
    {
        if (GetExpiration() is not { } end)
            return false;
        if (!CanReset())
            return end < App.ServerTime;
        ResetOffer();
        return false;
    }

    /// <summary>Its time begins anew when it is shown next.</summary>
    public void ResetOffer()
    {
        Kept.Set(GetExpirationKey(), NotSet);
        Kept.Save();
    }

    /// <summary>Whether the pack's cycle of purchases is over.</summary>
    public bool CanReset() =>
        CycleLimit > 0 && App.UserProfile!.PacksStates.GetValueOrDefault(UniqueId)?.cycleStartDate is { } start
            && start + CycleDuration < App.ServerTime;

    /// <summary>Ends the offer, as a purchase does.</summary>
    public void SetExpired() => Write(GetExpirationKey(), App.ServerTime);

    public TimeSpan GetSpanSinceExpiration() => GetExpiration() is { } end ? App.ServerTime - end : TimeSpan.MaxValue;

    /// <summary>Some packs are held back for a cycle after they could first be offered.</summary>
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
