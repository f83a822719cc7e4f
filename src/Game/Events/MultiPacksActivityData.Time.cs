using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// Availability and end of a set for the local player.
public sealed partial class MultiPacksActivityData
{
    public DateTime EndDate => Activity.StringToUTCDate(endDate);

    /// <summary>False for players who own the set's tank.</summary>
    public bool IsAvailable =>
        Enable && !HasExpired() && Activity.isActivityTime(this) && ExcludeTank != null
        && App.UserProfile is { } profile && profile.IsRankUnlocked(this) && !profile.HasTank(ExcludeTank);

    /// <summary>True when the player has bought the whole set but not claimed its reward. Remains true after the activity's end, or when he
    /// gets the tank elsewhere.</summary>
    public bool IsWon => Enable && App.UserProfile is { } profile && !profile.ClaimedSets.Contains(Id) && HasAll(profile);

    /// <summary>True while there is something to buy or claim.</summary>
    public bool IsOpen => IsAvailable || IsWon;

    /// <summary>Number of packs that are left to buy.</summary>
    public int CountLeft(LocalProfile profile)
    {
        var left = 0;
        foreach (var pack in Packs)
            left += pack != null && profile.isPackAvailable(pack.CreatePackItem(), false) ? 1 : 0;
        return left;
    }

    public bool HasExpired() => FindEnd() < App.ServerTime;

    /// <summary>End for this player, or null. The first call starts his time.</summary>
    public DateTime? GetExpiredDate()
    {
        if (!IsAvailable || App.UserProfile is not { } profile)
            return null;
        if (profile.GetCacheStateLog(Id)?.cycleStartDate == null)
            profile.SetCacheStateLog(Id, new UserProfile.AdState { cycleStartDate = App.ServerTime, cycleCount = 1 });
        return FindEnd();
    }

    /// <summary>Called in each frame, so it must not allocate.</summary>
    private bool HasAll(LocalProfile profile)
    {
        foreach (var pack in Packs)
        {
            if (pack == null || !profile.HasAllOf(pack))
                return false;
        }
        return Packs.Count > 0;
    }

    private DateTime? FindEnd() => App.UserProfile?.GetCacheStateLog(Id)?.cycleStartDate is not { } start ? null
        : start + ExpirationTime is var end && end < EndDate ? end : EndDate;
}
