using System.Globalization;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts.Parts;

/// <summary>The calendar jumps when he was away, and when somebody has set a clock. What he has paid for ends on its own day then, and a
/// clock that was wrong ends no week and no season.
/// <para>At each jump it is remembered what he leaves. When the calendar goes on, and later back by as much, it was ahead: what ended for
/// that has not ended. When it goes back, and later on, it was behind: his days and dates are again what they were. A night, and then a
/// clock that is behind, look as if it had been ahead. So what he has on the later side waits there for him, too.</para></summary>
public sealed class CalendarJumps(Player player) : PlayerPart(player)
{
    private const int CoursesRemembered = 5;

    private static readonly TimeSpan _toTheMinute = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan _shortestLeap = TimeSpan.FromMinutes(10);

    /// <summary>Where the calendar has jumped from, and what he had when it was here before.</summary>
    private Account.Course? _left, _again;

    /// <summary>Somebody may have set the clock. What he has paid for ends on its own day, and nothing waits for a day that he has seen
    /// already.</summary>
    public void Follow()
    {
        var last = Account.LastSeen;
        if (last != default && (Now - last > _shortestLeap || last - Now > _toTheMinute))
        {
            var (course, moves) = (DescribeCourse(last), Account.PaidTime.Follow(User, last, Now));
            if (Now < last)
                PutBack(last, moves);
            _left = course;
            TakeUpCourse(course);
        }
        // Not at every request: it would be one that changes something. But no battle that is told late may bring back the day before.
        if ((Now - last).Duration() > _toTheMinute || Now.Date != last.Date)
            Account.LastSeen = Now;
    }

    /// <summary>Remembers what has ended with a jump.</summary>
    public void Settle()
    {
        if (_left is not { } course)
            return;
        if (_again != null)
            TakeUpAgain(_again, course);
        if (course.SubLeague == User.subLeague)
            course.SubLeague = null;
        if (course.Coins == Account.Coins)
            course.Coins = null;
        if (course.CheckIn == Account.CheckIn && Now < course.CheckIn?.Start.AddDays(Account.CheckInWeek.Days))
            course.CheckIn = null;
        if (course.Bank == Account.PiggyBank)
            course.Bank = null;
        if (course.Pack == Account.BattlePack)
            course.Pack = null;
        course.Orders.RemoveAll(Account.Merits.Contains);
        if (course.Jump > TimeSpan.Zero)
            LeaveOutWhatIsHere(course);
        if (course is { SubLeague: null, Coins: null, CheckIn: null, Bank: null, Pack: null, Orders.Count: 0 })
            return;
        Account.Courses.Add(course);
        Account.Courses.RemoveRange(0, Math.Max(0, Account.Courses.Count - CoursesRemembered));
    }

    /// <summary>The calendar went back: all else goes on from where it was.</summary>
    private void PutBack(DateTime last, List<(DateTime From, TimeSpan By)> moves)
    {
        var (before, paid, courses, days) = (User, Account.PaidTime, Account.Courses, last.Date - Now.Date);
        var (week, today) = (Account.CheckIn, Account.Missions?.lastUpdate);
        var earlier = EarlierDates.In(Account, Earlier);
        foreach (var part in typeof(Account).GetProperties())
            part.SetValue(Account, part.GetValue(earlier));
        (Account.PaidTime, Account.Courses) = (paid, courses);
        (User.vipEndingDate, User.freeEnergyEndingDate) = (before.vipEndingDate, before.freeEnergyEndingDate);
        (User.decals, User.patterns, User.inventoryItems) = (before.decals, before.patterns, before.inventoryItems);
        // What he has had on a day that comes again he has had; today goes on.
        (User.lastLoginDate, User.lastVipLoginDate) = (NotLater(before.lastLoginDate), NotLater(before.lastVipLoginDate));
        Account.CheckIn?.Start = week!.Start.AddDays(Math.Min(0, week.DayAt(Now) - week.Collected.DefaultIfEmpty().Max()));
        Account.Missions?.lastUpdate = NotLater(today)!.Value;
        Player.EnterGroup();
        Player.ReopenClanMissions();

        DateTime? NotLater(DateTime? date) => date > Now ? Now : date;

        DateTime Earlier(DateTime date)
        {
            var moved = moves.Aggregate(date, static (moved, move) => moved >= move.From ? moved + move.By : moved);
            // Midnight stays midnight, and what was over is over.
            return moved != date && date.AddSeconds(1).TimeOfDay < TimeSpan.FromSeconds(2) ? date - days
                : date <= last && moved > Now ? Now
                : moved;
        }
    }

    /// <summary>All that a jump of the calendar may end.</summary>
    private Account.Course DescribeCourse(DateTime left) => new()
    {
        Left = left,
        Jump = Now - left,
        League = User.leagueId,
        SubLeague = User.subLeague,
        Score = Player.LeagueScore,
        LeagueEnd = User.nextLeagueReset,
        CheckIn = Account.CheckIn,
        Coins = Account.Coins,
        CoinsHeld = Player.Tokens.GetValueOrDefault(Player.SeasonShop.Coin),
        Bank = Account.PiggyBank,
        Pack = Account.BattlePack,
        Orders = [.. Account.Merits],
        Login = User.lastLoginDate,
        VipLogin = User.lastVipLoginDate,
        Missions = Account.Missions?.lastUpdate,
        FreeDraw = User.luckDrawStates?.freeResetTime,
        Draws = User.luckDrawStates?.resetTime,
    };

    /// <summary>The calendar has jumped from there. When it jumped as far the other way before, a clock was wrong in between: what he had
    /// then goes on, with what came since.</summary>
    private void TakeUpCourse(Account.Course left)
    {
        var at = Account.Courses.FindLastIndex(course => IsUndone(course, left.Jump));
        if (at < 0)
            return;
        var former = Account.Courses[at];
        Account.Courses.RemoveRange(at, Account.Courses.Count - at);
        if (former.Jump > TimeSpan.Zero)
        {
            left.SeemedAhead = true;
            TakeBack(former, left);
            if (former.CheckIn is { } week && Now < week.Start.AddDays(Account.CheckInWeek.Days))
            {
                week.HasCard |= Account.CheckIn?.HasCard == true;
                Account.CheckIn = week;
            }
            return;
        }
        KeepDays(former);
        if (former.SeemedAhead)
        {
            _again = former;
            return;
        }
        GoOn(former, left);
        _left = null;
    }

    /// <summary>A jump the other way, about as long, has led him to the day that he left, or to a later one. But when he is past where
    /// the calendar had gone on to, he had only been away.</summary>
    private bool IsUndone(Account.Course course, TimeSpan jump)
    {
        var (goneOn, pause) = (course.Jump > TimeSpan.Zero, (course.Jump + jump).Duration());
        return goneOn != jump > TimeSpan.Zero && pause <= PaidTime.LongestPause && pause <= course.Jump.Duration() / 4
            && Player.DayOf(Now) >= Player.DayOf(course.Left) && (!goneOn || Now < course.Left + course.Jump);
    }

    /// <summary>The calendar was ahead. What has ended for that hasn't, unless it is over by now, too.</summary>
    private void TakeBack(Account.Course former, Account.Course left)
    {
        if (former.SubLeague != null && former.SubLeague != left.SubLeague && Now < former.LeagueEnd)
        {
            User.leagueScore = (former.Score + Player.LeagueScore).ToString(CultureInfo.InvariantCulture);
            EnterLeague(former);
        }
        TakeUpCoins(former, left);
        if (former.Bank is { } bank && !(bank.expiringDate <= Now)
            && Math.Abs(bank.expiredBanksCount - left.Bank!.expiredBanksCount) == 1)
            Account.PiggyBank = bank;
        if (former.Pack is { } pack && !Player.Savings.HasWaitedTooLong(pack) && pack.id != left.Pack?.id
            && pack.level == Account.BattlePack?.level)
            Account.BattlePack = pack;
        foreach (var order in former.Orders.Where(order => order.endDate > Now
            && !left.Orders.Exists(other => (other.category, other.startDate) == (order.category, order.startDate))))
        {
            if (Player.MilitaryOrders.Find(order.category) is { } later)
            {
                order.totalScores += UnpaidScore(later);
                order.hasExtraRewards |= later.hasExtraRewards;
                order.hasExtraGear |= later.hasExtraGear;
                Account.Merits.Remove(later);
            }
            Account.Merits.Add(order);
        }
    }

    /// <summary>The calendar is again where it seemed to have been ahead. Maybe he had slept before, and a clock was behind since: what
    /// begins with this jump has begun already.</summary>
    private void TakeUpAgain(Account.Course former, Account.Course left)
    {
        TakeBack(former, left);
        if (former.CheckIn is not { } week)
            return;
        // This ends the last one, if it is over.
        Player.CheckIn.Show();
        if (Account.CheckIn == left.CheckIn)
            PutForward(week);
        else if (Account.CheckIn!.Start == week.Start)
            Account.CheckIn = week;
    }

    /// <summary>What has paid for a step there doesn't pay here, too.</summary>
    private static int UnpaidScore(MilitaryMerit order) =>
        order.totalScores - order.receivedRewards!.Concat(order.receivedExtraRewards!).DefaultIfEmpty().Max();

    private void EnterLeague(Account.Course former) =>
        (User.leagueId, User.subLeague, User.nextLeagueReset) = (former.League, former.SubLeague, former.LeagueEnd);

    private void TakeUpCoins(Account.Course former, Account.Course left)
    {
        if (former.Coins is not { } coins || coins.Start == left.Coins!.Start || coins.Start != Player.SeasonShop.Running?.startDate)
            return;
        Account.Coins = coins;
        Player.Tokens[Player.SeasonShop.Coin] = former.CoinsHeld + Player.Tokens.GetValueOrDefault(Player.SeasonShop.Coin);
    }

    /// <summary>Should the calendar go back, what he has here is added to what he left. Nothing is added twice.</summary>
    private void LeaveOutWhatIsHere(Account.Course left)
    {
        left.Score -= Player.LeagueScore;
        left.CoinsHeld -= Player.Tokens.GetValueOrDefault(Player.SeasonShop.Coin);
        foreach (var order in left.Orders)
            order.totalScores -= Player.MilitaryOrders.Find(order.category) is { } begun ? UnpaidScore(begun) : 0;
    }

    /// <summary>The calendar was behind. What ends on a day does so on the right one.</summary>
    private void GoOn(Account.Course former, Account.Course left)
    {
        if (former.SubLeague != null)
            EnterLeague(former);
        TakeUpCoins(former, left);
        if (former.CheckIn is { } week && Now < week.Start.AddDays(Account.CheckInWeek.Days))
            PutForward(week);
        Account.PiggyBank.expiringDate -= former.Jump;
        Account.BattlePack?.fullAt -= former.Jump;
        foreach (var order in former.Orders)
        {
            if (Player.MilitaryOrders.Find(order.category) is { } running)
                (running.startDate, running.endDate, running.dailyResetTime) = (order.startDate, order.endDate, order.dailyResetTime);
            else
                Account.Merits.Add(order);
        }
    }

    /// <summary>His week began when it began. What he took meanwhile isn't today's gift.</summary>
    private void PutForward(Account.CheckInWeek week)
    {
        var today = week.DayAt(Now);
        Account.CheckIn?.Start = week.Start.AddDays(
            week.Collected.Contains(today) ? 0 : Math.Min(0, today - 1 - Account.CheckIn.Collected.DefaultIfEmpty().Max()));
    }

    /// <summary>A day that he has had doesn't come again.</summary>
    private void KeepDays(Account.Course former)
    {
        (User.lastLoginDate, User.lastVipLoginDate) =
            (Later(User.lastLoginDate, former.Login), Later(User.lastVipLoginDate, former.VipLogin));
        Account.Missions?.lastUpdate = Later(Account.Missions.lastUpdate, former.Missions)!.Value;
        User.luckDrawStates?.freeResetTime = Later(User.luckDrawStates.freeResetTime, former.FreeDraw)!.Value;
        User.luckDrawStates?.resetTime = Later(User.luckDrawStates.resetTime, former.Draws)!.Value;

        static DateTime? Later(DateTime? one, DateTime? other) => one == null || other > one ? other : one;
    }
}
