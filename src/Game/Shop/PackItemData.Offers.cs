using Duskroll.Engine.Storage;
using Duskroll.Players;

namespace Duskroll.Shop;

// Timed offers of packs. Their times are stored on the device.
public partial class PackItemData
{
    private const string NotSet = "NOT-SET";

    private static Preferences Kept => Host.Current.Get<Preferences>();

    /// <summary>True when the pack's conditions include the player's rank.</summary>
    public bool IsForPlayer => App.UserProfile is { } profile && CustomConditions.IsForRank(profile.RankIndex);

    public string GetExpirationKey() => $"{App.UserProfile!.PublicId}{UniqueId}Expiration";

    public string GetFirstTimeIgnoreKey() => $"{App.UserProfile!.PublicId}{UniqueId}FirstTimeIgnore";

    /// <summary>End of the offer; null before it has been shown for the first time.</summary>
    public DateTime? GetExpiration() => Kept.GetDate(GetExpirationKey());

    /// <summary>Starts the offer and returns its end. An offer that has already started isn't changed.</summary>
    public DateTime StartOffer()
    {
        if (GetExpiration() is { } running)
            return running;
        var end = App.ServerTime + ExpirationTime;
        StartOffer(end);
        return end;
    }

    public void StartOffer(DateTime end) => Kept.Set(GetExpirationKey(), end);

    /// <summary>Returns whether the offer has ended. Resets it when a new purchase cycle can begin.</summary>
    public bool HasExpired()
    {
        if (GetExpiration() is not { } end)
            return false;
        if (!CanReset())
            return end < App.ServerTime;
        ResetOffer();
        return false;
    }

    /// <summary>Resets the offer: its time starts again when it is shown next.</summary>
    public void ResetOffer() => Kept.Set(GetExpirationKey(), NotSet);

    /// <summary>Returns whether the last purchase cycle is over.</summary>
    public bool CanReset() =>
        CycleLimit > 0 && App.UserProfile!.PacksStates.GetValueOrDefault(UniqueId)?.cycleStartDate is { } start
            && start + CycleDuration < App.ServerTime;

    /// <summary>Ends the offer, for example after a purchase.</summary>
    public void SetExpired() => Kept.Set(GetExpirationKey(), App.ServerTime);

    public TimeSpan GetSpanSinceExpiration() => GetExpiration() is { } end ? App.ServerTime - end : TimeSpan.MaxValue;

    /// <summary>Returns false during the first cycle for packs with <see cref="FirstTimeIgnore"/>.</summary>
    public bool CheckFirstTimeIgnore()
    {
        if (!FirstTimeIgnore)
            return true;
        if (Kept.GetDate(GetFirstTimeIgnoreKey()) is { } first)
            return first + CycleDuration < App.ServerTime;
        Kept.Set(GetFirstTimeIgnoreKey(), App.ServerTime);
        return CycleDuration < TimeSpan.Zero;
    }
}
