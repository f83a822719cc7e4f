using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>What somebody has for a time: VIP, free fuel, paint, and what waits to be used. It ends on its own day, whatever the clock
/// did.
/// <para>When the calendar goes on by hours, nobody knows whether he was away or a clock is wrong. So such a gap is remembered. When the
/// calendar goes back, gaps are closed by as much, the last ones first: all that he got after a gap moves along, and what he had before
/// stays where it is. When it goes on by as much again, they open again. So nothing lasts longer than it was paid for while he
/// plays.</para></summary>
public sealed class PaidTime
{
    /// <summary>How long he may keep what waits to be used.</summary>
    public static readonly TimeSpan KeepingTime = TimeSpan.FromDays(30);

    /// <summary>How long he may have been away before and after a clock was set: by so much one jump is longer than the other.</summary>
    public static readonly TimeSpan LongestPause = TimeSpan.FromDays(2);

    private const int Remembered = 50;

    private static readonly TimeSpan _toTheMinute = TimeSpan.FromMinutes(1);

    /// <summary>What comes after a gap is later than what came before it, also when it is closed.</summary>
    private static readonly TimeSpan _moment = TimeSpan.FromMilliseconds(1);

    /// <summary>Where the calendar went on.</summary>
    public List<Gap> Gaps { get; set; } = [];

    /// <summary>What was closed when it went back, the last one at the end.</summary>
    public List<Gap> Closed { get; set; } = [];

    public List<Purchase> Vip { get; set; } = [];

    public List<Purchase> FreeFuel { get; set; } = [];

    /// <summary>What ran out and would be his if the calendar were wrong.</summary>
    public List<Thing> Ended { get; set; } = [];

    /// <summary>Notes what he was given or has bought at that time.</summary>
    public void Note(UserProfile user, DateTime time)
    {
        Note(Vip, user.vipEndingDate, time);
        Note(FreeFuel, user.freeEnergyEndingDate, time);
    }

    /// <summary>The calendar jumped. Answers what has moved: all dates from some on, by how much.</summary>
    public List<(DateTime From, TimeSpan By)> Follow(UserProfile user, DateTime from, DateTime to)
    {
        Note(user, from);
        // He is seen to the minute only, but what he got came before the jump.
        var last = from + _toTheMinute;
        from = Vip.Concat(FreeFuel).Select(static purchase => purchase.At)
            .Concat(ThingsOf(user).Select(thing => thing.SinceAt(last))).Where(time => time < last).Append(from).Max();
        var moves = new List<(DateTime From, TimeSpan By)>();
        if (to < from)
            GoBack(from - to);
        else
            GoOn(to - from - _moment);
        Forget(Gaps);
        Forget(Closed);
        Return(user, to);
        return moves;

        void GoBack(TimeSpan left)
        {
            // Small gaps make up for it only together.
            var whole = TimeSpan.Zero;
            while (left > TimeSpan.Zero && FindOpen(left) is { } gap)
                Close(gap, left < gap.Length ? left : gap.Length);
            // The rest lies before all that is known of him.
            if (left > _toTheMinute)
                Close(new(), left);

            void Close(Gap gap, TimeSpan part)
            {
                if (whole == TimeSpan.Zero && !IsHalf(part, left))
                    whole = left;
                Move(gap.End, -part);
                (gap.Length, left) = (gap.Length - part, left - part);
                Closed.Add(new() { End = gap.End, Length = part, Whole = whole > part ? whole : part });
            }
        }

        void GoOn(TimeSpan left)
        {
            // A clock that was behind seemed to be right after he had been away. But only now it goes on by just as much.
            if (Gaps.FindLast(gap => (gap.Opened - left).Duration() <= _toTheMinute) is { } away)
            {
                Move(away.End, left);
                (away.Length, away.Opened) = (away.Length + left, TimeSpan.Zero);
                return;
            }
            var jump = left;
            // Who was away for a night hasn't made up for a day. But nobody sleeps for days: a clock was set then, maybe not quite right.
            foreach (var gap in Closed.AsEnumerable().Reverse().TakeWhile(gap => left > TimeSpan.Zero
                && (jump > LongestPause ? IsHalf(left, gap.Length) : left + _toTheMinute >= gap.Whole)))
            {
                var (part, whole) = (left < gap.Length ? left : gap.Length, gap.Whole);
                Move(gap.End, part);
                (gap.Length, left) = (gap.Length - part, left - part);
                foreach (var other in Closed.Where(other => other.Whole == whole))
                    other.Whole -= part;
                if (gap.End != default)
                    Gaps.Add(new() { End = gap.End, Length = part });
            }
            if (left > _toTheMinute)
                Gaps.Add(new() { End = to, Length = left, Opened = jump - left });
        }

        void Move(DateTime first, TimeSpan by)
        {
            moves.Add((first, by));
            foreach (var purchase in Vip.Concat(FreeFuel).Where(purchase => purchase.At >= first))
                purchase.At += by;
            foreach (var thing in ThingsOf(user).Concat(Ended).Where(thing => thing.SinceAt(last) >= first))
                thing.Move(by);
            foreach (var gap in Gaps.Concat(Closed).Where(gap => gap.End >= first && gap.End != default))
                gap.End += by;
            (user.vipEndingDate, user.freeEnergyEndingDate) = (EndOf(Vip), EndOf(FreeFuel));
        }
    }

    /// <summary>Takes from him what has run out.</summary>
    public void End(UserProfile user, DateTime now)
    {
        var ended = ThingsOf(user).Where(thing => thing.End <= now).ToList();
        if (ended.Count == 0)
            return;
        Ended.AddRange(ended);
        user.decals?.RemoveAll(decal => decal.expiresAt <= now);
        user.patterns?.RemoveAll(pattern => pattern.expiresAt <= now);
        user.inventoryItems?.RemoveAll(item => item.expiresAt <= now);
        // No clock that is put right brings these back.
        Ended.RemoveAll(thing => thing.End <= now - new TimeSpan(Gaps.Sum(static gap => gap.Length.Ticks)));
    }

    /// <summary>A gap about as long as the way back, or half of it, is the clock's. Else it may be any of them.</summary>
    private Gap? FindOpen(TimeSpan wayBack) =>
        Gaps.Where(static gap => gap.Length > TimeSpan.Zero)
            .OrderByDescending(gap => IsHalf(gap.Length, wayBack) && gap.Length - wayBack <= LongestPause)
            .ThenByDescending(static gap => gap.End).FirstOrDefault();

    /// <summary>Or more.</summary>
    private static bool IsHalf(TimeSpan part, TimeSpan whole) => 2 * (part + _toTheMinute) >= whole;

    private static void Forget(List<Gap> gaps)
    {
        gaps.RemoveAll(static gap => gap.Length <= TimeSpan.Zero);
        while (gaps.Count > Remembered)
            gaps.Remove(gaps.MinBy(static gap => gap.Length)!);
    }

    private void Return(UserProfile user, DateTime now)
    {
        foreach (var thing in Ended.Where(thing => thing.End > now).ToList())
        {
            Ended.Remove(thing);
            thing.ReturnTo(user);
        }
    }

    private static IEnumerable<Thing> ThingsOf(UserProfile user) =>
    [
        .. (user.decals ?? []).Select(decal => new Thing { Decal = decal, IsWorn = decal.decalId == user.activeDecalId }),
        .. (user.patterns ?? []).Select(pattern => new Thing { Pattern = pattern, IsWorn = pattern.patternId == user.activePatternId }),
        .. (user.inventoryItems ?? []).Select(static item => new Thing { Item = item }),
    ];

    private void Note(List<Purchase> purchases, DateTime? end, DateTime time)
    {
        var known = EndOf(purchases);
        if (end == known)
            return;
        var length = (end ?? default) - (known > time ? known.Value : time);
        // What no gap parts is one.
        if (known > time && !Gaps.Concat(Closed).Any(gap => gap.End > purchases[^1].At))
            purchases[^1].Length += length;
        else
            purchases.Add(new() { At = time, Length = length });
        if (purchases.Count <= Remembered)
            return;
        var (first, second) = (purchases[0], purchases[1]);
        if (first.At + first.Length > second.At)
            (second.At, second.Length) = (first.At, first.Length + second.Length);
        purchases.RemoveAt(0);
    }

    /// <summary>What is bought while it runs comes on top.</summary>
    private static DateTime? EndOf(List<Purchase> purchases)
    {
        DateTime? end = null;
        foreach (var purchase in purchases)
            end = (end > purchase.At ? end.Value : purchase.At) + purchase.Length;
        return end;
    }

    /// <summary>The calendar went on, to this time.</summary>
    public sealed class Gap
    {
        /// <summary>None for what lies before all that is known of him.</summary>
        public DateTime End { get; set; }

        public TimeSpan Length { get; set; }

        /// <summary>By how much more the calendar went on here, since a clock seemed to be put right.</summary>
        public TimeSpan Opened { get; set; }

        /// <summary>How far it went back where this was closed together with others.</summary>
        public TimeSpan Whole { get; set; }
    }

    public sealed class Purchase
    {
        public DateTime At { get; set; }

        public TimeSpan Length { get; set; }
    }

    /// <summary>One of these.</summary>
    public sealed class Thing
    {
        public UserProfile.Decal? Decal { get; set; }

        public UserProfile.Pattern? Pattern { get; set; }

        public UserProfile.InventoryItem? Item { get; set; }

        public bool IsWorn { get; set; }

        public DateTime End => Custom?.expiresAt ?? Item!.expiresAt;

        private UserProfile.RentedCustom? Custom => (UserProfile.RentedCustom?)Decal ?? Pattern;

        /// <summary>When he got it; what keeps for longer than other things was always his.</summary>
        public DateTime SinceAt(DateTime now) =>
            Custom != null ? Custom.boughtTime ?? default
            : Item!.expiresAt - KeepingTime is var since && since <= now ? since
            : default;

        public void Move(TimeSpan by)
        {
            if (Item != null)
                Item.expiresAt += by;
            if (Custom is { } custom)
                (custom.boughtTime, custom.expiresAt, custom.expiresAtNoVip) =
                    (custom.boughtTime + by, custom.expiresAt + by, custom.expiresAtNoVip + by);
        }

        /// <summary>Of two that are the same he has the one that lasts longer.</summary>
        public void ReturnTo(UserProfile user)
        {
            if (Item != null)
                (user.inventoryItems ??= []).Add(Item);
            if (Decal != null && Put(user.decals ??= [], Decal, static decal => decal.decalId) && IsWorn && user.activeDecalId == default)
                user.activeDecalId = Decal.decalId;
            if (Pattern != null && Put(user.patterns ??= [], Pattern, static pattern => pattern.patternId) && IsWorn
                && user.activePatternId == default)
                user.activePatternId = Pattern.patternId;
        }

        private static bool Put<T>(List<T> held, T thing, Func<T, UniqueId> idOf)
            where T : UserProfile.RentedCustom
        {
            if (held.Exists(other => idOf(other) == idOf(thing) && other.expiresAt >= thing.expiresAt))
                return false;
            held.RemoveAll(other => idOf(other) == idOf(thing));
            held.Add(thing);
            return true;
        }
    }
}
