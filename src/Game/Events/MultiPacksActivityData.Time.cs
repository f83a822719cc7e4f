using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// How long the player has for it.
public sealed partial class MultiPacksActivityData
{
    public DateTime EndDate => Activity.StringToUTCDate(endDate);

    /// <summary>Whether this player can take part now. Whoever has the tank that it is about has no use for it.</summary>
    public bool IsAvailable =>
        Enable && !HasExpired() && Activity.isActivityTime(this) && ExcludeTank != null
        && App.UserProfile is { } profile && profile.IsRankUnlocked(this) && !profile.HasTank(ExcludeTank);

    /// <summary>He has bought all of it and not taken what that brings. It stays his, whatever ends meanwhile, and also when he gets the
    /// tank elsewhere.</summary>
    public bool IsWon => Enable && App.UserProfile is { } profile && !profile.ClaimedSets.Contains(Id) && HasAll(profile);

    /// <summary>Whether there is anything to be done with it.</summary>
    public bool IsOpen => IsAvailable || IsWon;

    /// <summary>What is still to be bought of the set.</summary>
    public int CountLeft(LocalProfile profile)
    {
        var left = 0;
        foreach (var pack in Packs)
            left += pack != null && profile.isPackAvailable(pack.CreatePackItem(), false) ? 1 : 0;
        return left;
    }

    public bool HasExpired() => FindEnd() < App.ServerTime;

    /// <summary>When it ends for the player. His time begins with the first question.</summary>
    public DateTime? GetExpiredDate()
    {
        if (!IsAvailable || App.UserProfile is not { } profile)
            return null;
        if (profile.GetCacheStateLog(Id)?.cycleStartDate == null)
            profile.SetCacheStateLog(Id, new UserProfile.AdState { cycleStartDate = App.ServerTime, cycleCount = 1 });
        return FindEnd();
    }

    /// <summary>The home screen asks in every frame, so this takes no memory.</summary>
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
