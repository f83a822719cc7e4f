using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>Corrects an account after the machine's clock was wrong for a while.
/// <para>A jump of the clock may also mean that the player was away, so the last one is recorded with the state that time could end.
/// When the clock returns to where it left, it was wrong in between: what ended early goes on, and what the player got meanwhile
/// has its whole time. A clock that is right never goes back.</para></summary>
public sealed class ClockJumps(Player player) : PlayerPart(player)
{
    /// <summary>Visits are recorded to the minute.</summary>
    private static readonly TimeSpan _exact = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan _shortestBreak = TimeSpan.FromMinutes(10);
    private static readonly TimeSpan _night = TimeSpan.FromHours(6);

    public void RecordVisit()
    {
        var (last, by) = (Account.LastSeen, Now - Account.LastSeen);
        if (last != default && (by > _shortestBreak || by < -_exact))
            Jump(last, by);
        // Not saved at every request, because that would change the account each time. The day has to be right, though, or a late battle
        // report could count for the day before.
        if (by.Duration() <= _exact && Now.Date == last.Date)
            return;
        Player.RecordReturn();
        Account.LastSeen = Now;
    }

    private void Jump(DateTime last, TimeSpan by)
    {
        if (by < TimeSpan.Zero)
            Account.MoveWaits(new(Now, by));
        var jump = Account.Jump;
        var length = jump == null ? default : (jump.To - jump.From).Duration() + jump.Undone.Duration();
        if (jump != null && FindError(jump, by) is { } error)
        {
            Correct(jump, last, error);
            (jump.To, jump.Undone) = (jump.To + error, -error);
        }
        // The jump with which an evening began is kept despite shorter breaks later on.
        else if (jump == null || by < -_shortestBreak || by > length || by > _night)
        {
            // The clock stays where it went back to: it was ahead before, maybe since the account began.
            if (jump?.To < jump?.From && Now < jump.From)
                Correct(User.createdAt > Now ? new() { To = User.createdAt } : Describe(last), last, jump.To - jump.From);
            Account.Jump = Describe(last);
        }
    }

    /// <summary>How far dates since the former jump have to move after a new jump; null when the two don't show a wrong clock.</summary>
    private TimeSpan? FindError(Account.ClockJump jump, TimeSpan by)
    {
        // The clock was ahead, and returns to a time that it had skipped.
        if (by < TimeSpan.Zero)
            return jump.From - _exact <= Now && Now < jump.To ? by : null;
        // The clock was behind, and jumps forward by as much as it had gone back, or by more when the player was away in between.
        if (jump.From - jump.To is var back && back > TimeSpan.Zero && by >= back - _exact)
            return back > _night ? by : back;
        // The clock only seemed to have been ahead: it has been behind since.
        return (by - jump.Undone).Duration() < _shortestBreak ? jump.Undone : null;
    }

    private Account.ClockJump Describe(DateTime last) => new()
    {
        From = last,
        To = Now,
        VipEnd = User.vipEndingDate,
        FreeFuelEnd = User.freeEnergyEndingDate,
        Decals = [.. User.decals ?? []],
        Patterns = [.. User.patterns ?? []],
        Items = [.. User.inventoryItems ?? []],
        Decal = User.activeDecalId,
        Pattern = User.activePatternId,
        League = User.leagueId,
        LeagueScore = User.leagueScore,
        LeagueEnd = User.nextLeagueReset,
        CheckIn = Account.CheckIn,
        Coins = Account.Coins,
        CoinsHeld = Player.Tokens.GetValueOrDefault(Player.SeasonShop.Coin),
        Bank = Account.PiggyBank,
        Pack = Account.BattlePack,
        Orders = [.. Account.Merits],
    };

    /// <summary>Restores what ended early by a wrong clock, and moves the dates of what the player got meanwhile.</summary>
    private void Correct(Account.ClockJump before, DateTime last, TimeSpan by)
    {
        User.vipEndingDate = Prolong(before.VipEnd, User.vipEndingDate);
        User.freeEnergyEndingDate = Prolong(before.FreeFuelEnd, User.freeEnergyEndingDate);
        Return(before.Decals, Player.Decals, static decal => decal.decalId);
        Return(before.Patterns, Player.Patterns, static pattern => pattern.patternId);
        foreach (var item in Player.Inventory.Where(item => !before.Items.Exists(other => other.id == item.id)))
            item.expiresAt += by;
        Player.Inventory.AddRange(before.Items.Where(item => HasEndedEarly(item.expiresAt)));
        User.activeDecalId = User.activeDecalId == default ? before.Decal : User.activeDecalId;
        User.activePatternId = User.activePatternId == default ? before.Pattern : User.activePatternId;
        if (by < TimeSpan.Zero)
            MoveDays(by);
        ResumeWeeks(before, HasEndedEarly);

        bool HasEndedEarly(DateTime? end) => Now < end && end <= last;

        // Corrected end of a paid time: what was left before the jump, and what was bought since then.
        DateTime? Prolong(DateTime? former, DateTime? end)
        {
            var (start, landing) = (former > before.To ? former : before.To, before.To + by);
            return end > start ? (former > landing ? former : landing) + (end - start) : former;
        }

        void Return<T>(List<T> former, List<T> held, Func<T, UniqueId> idOf)
            where T : UserProfile.RentedCustom
        {
            foreach (var custom in held.Where(
                custom => !former.Exists(other => idOf(other) == idOf(custom) && other.boughtTime == custom.boughtTime)))
                (custom.boughtTime, custom.expiresAt, custom.expiresAtNoVip) =
                    (custom.boughtTime + by, custom.expiresAt + by, custom.expiresAtNoVip + by);
            held.AddRange(former.Where(custom => HasEndedEarly(custom.expiresAt) && !held.Exists(other => idOf(other) == idOf(custom))));
        }
    }

    /// <summary>Resumes weeks and seasons that ended early, with what was bought meanwhile.</summary>
    private void ResumeWeeks(Account.ClockJump before, Func<DateTime?, bool> hasEndedEarly)
    {
        if (hasEndedEarly(before.LeagueEnd))
        {
            (User.leagueId, User.leagueScore) = (before.League, before.LeagueScore);
            Player.EnterGroup();
        }
        if (before.CheckIn is { } week && hasEndedEarly(week.Start.AddDays(Account.CheckInWeek.Days)))
        {
            week.HasCard |= Account.CheckIn?.HasCard == true;
            Account.CheckIn = week;
        }
        if (before.Coins?.Start is { } season && season != Account.Coins.Start && season == Player.SeasonShop.Running?.startDate)
        {
            Account.Coins = before.Coins;
            Player.AddTokens(Player.SeasonShop.Coin, before.CoinsHeld);
        }
        if (hasEndedEarly(before.Bank?.expiringDate))
            Account.PiggyBank = before.Bank!;
        if (before.Pack is { } pack && hasEndedEarly(Player.Savings.EndOf(pack)))
            Account.BattlePack = pack;
        foreach (var order in before.Orders.Where(order => hasEndedEarly(order.endDate)))
        {
            var later = Player.MilitaryOrders.Find(order.category);
            order.hasExtraRewards |= later?.hasExtraRewards == true;
            order.hasExtraGear |= later?.hasExtraGear == true;
            Account.Merits.RemoveAll(other => other.category == order.category);
            Account.Merits.Add(order);
        }
    }

    /// <summary>Moves back dates that are too far ahead, by whole days, so that midnight stays midnight.</summary>
    private void MoveDays(TimeSpan by)
    {
        Account.MoveDays(new(Now, TimeSpan.FromDays(Math.Round(by.TotalDays))));
        User.luckDrawStates?.resetTime = LuckyDraw.EndOfWeek(Now);
        if (User.nextLeagueReset > Player.NextMonday(Now))
            Player.EnterGroup();
        Player.ReopenClanMissions();
    }
}
