using System.Text.Json;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>What somebody had for a time when the calendar went on by more than an hour. Mostly he was away. But when it was a clock that was
/// wrong, and is right again, what he has paid for ends on its own day.</summary>
public sealed class Leap
{
    public DateTime From { get; init; }

    public DateTime To { get; init; }

    public DateTime? Vip { get; init; }

    public DateTime? FreeFuel { get; init; }

    public UniqueId Decal { get; init; }

    public UniqueId Pattern { get; init; }

    public List<UserProfile.Decal> Decals { get; init; } = [];

    public List<UserProfile.Pattern> Patterns { get; init; } = [];

    public List<UserProfile.InventoryItem> Kept { get; init; } = [];

    /// <summary>A copy: what he has goes on changing.</summary>
    public static Leap Of(UserProfile user, DateTime from, DateTime to) => JsonSerializer.Deserialize<Leap>(JsonSerializer.Serialize(new Leap
    {
        From = from, To = to, Vip = user.vipEndingDate, FreeFuel = user.freeEnergyEndingDate, Decal = user.activeDecalId,
        Pattern = user.activePatternId, Decals = user.decals ?? [], Patterns = user.patterns ?? [], Kept = user.inventoryItems ?? [],
    }, AccountFile.Form), AccountFile.Form)!;

    /// <summary>Gives back what he had, to somebody whose dates have all been put back by the same time. What he got while the calendar was
    /// ahead comes on top of it.</summary>
    public void GiveBack(UserProfile user, DateTime now, TimeSpan putBack)
    {
        user.vipEndingDate = End(Vip, user.vipEndingDate);
        user.freeEnergyEndingDate = End(FreeFuel, user.freeEnergyEndingDate);
        Return(user.decals ??= [], Decals, static decal => decal.decalId, static decal => decal.expiresAt);
        Return(user.patterns ??= [], Patterns, static pattern => pattern.patternId, static pattern => pattern.expiresAt);
        Return(user.inventoryItems ??= [], Kept, static item => item.id, static item => item.expiresAt);
        if (user.activeDecalId == UniqueId.Empty && user.decals.Exists(decal => decal.decalId == Decal))
            user.activeDecalId = Decal;
        if (user.activePatternId == UniqueId.Empty && user.patterns.Exists(pattern => pattern.patternId == Pattern))
            user.activePatternId = Pattern;

        DateTime? End(DateTime? before, DateTime? after)
        {
            // It was still running there, and whatever came was added to it.
            if (before > To || after + putBack == before)
                return after + putBack;
            var left = after > now ? after.Value - now : TimeSpan.Zero;
            return (before > now ? before : now) + left;
        }

        void Return<T>(List<T> held, List<T> before, Func<T, UniqueId> idOf, Func<T, DateTime?> endOf)
        {
            foreach (var thing in before.Where(thing => endOf(thing) > now))
            {
                var at = held.FindIndex(other => idOf(other) == idOf(thing));
                if (at < 0)
                    held.Add(thing);
                else if (endOf(held[at]) < endOf(thing))
                    held[at] = thing;
            }
        }
    }
}
