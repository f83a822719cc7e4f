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

    /// <summary>Gives back what he had before all of these, to somebody whose dates have all been put back by the same time. What he got
    /// while the calendar was ahead comes on top of it.</summary>
    public static void GiveBack(IReadOnlyList<Leap> leaps, UserProfile user, DateTime now, TimeSpan putBack)
    {
        if (leaps.Count == 0)
            return;
        var first = leaps[0];
        user.vipEndingDate = End(static leap => leap.Vip, user.vipEndingDate + putBack);
        user.freeEnergyEndingDate = End(static leap => leap.FreeFuel, user.freeEnergyEndingDate + putBack);
        Return(user.decals ??= [], first.Decals, static decal => decal.decalId, static decal => decal.expiresAt);
        Return(user.patterns ??= [], first.Patterns, static pattern => pattern.patternId, static pattern => pattern.expiresAt);
        Return(user.inventoryItems ??= [], first.Kept, static item => item.id, static item => item.expiresAt);
        if (user.activeDecalId == UniqueId.Empty && user.decals.Exists(decal => decal.decalId == first.Decal))
            user.activeDecalId = first.Decal;
        if (user.activePatternId == UniqueId.Empty && user.patterns.Exists(pattern => pattern.patternId == first.Pattern))
            user.activePatternId = first.Pattern;

        // One leap after the other is undone, the last one first.
        DateTime? End(Func<Leap, DateTime?> endOf, DateTime? end)
        {
            var seen = now + putBack;
            foreach (var leap in leaps.Reverse())
            {
                var (before, start) = (endOf(leap), leap == first ? now : leap.From);
                // Else it was still running there, and whatever came was added to it.
                if (!(before > leap.To) && end != before)
                    end = (before > start ? before : start) + (end > seen ? end.Value - seen : TimeSpan.Zero);
                seen = leap.From;
            }
            return end;
        }

        void Return<T>(List<T> held, List<T> before, Func<T, UniqueId> idOf, Func<T, DateTime?> endOf)
        {
            foreach (var thing in before.Where(thing => endOf(thing) > now))
            {
                var at = held.FindIndex(other => idOf(other) == idOf(thing));
                // What would still be there has been used up.
                if (at < 0 && endOf(thing) <= now + putBack)
                    held.Add(thing);
                else if (at >= 0 && endOf(held[at]) < endOf(thing))
                    held[at] = thing;
            }
        }
    }
}
