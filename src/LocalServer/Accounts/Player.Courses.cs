using System.Globalization;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

public sealed partial class Account
{
    /// <summary>The last ones, the newest at the end.</summary>
    public List<Course> Courses { get; set; } = [];

    /// <summary>What belongs to a week or a season, as it stood when the calendar jumped. What the jump didn't end isn't kept.</summary>
    public sealed class Course
    {
        public DateTime Left { get; set; }

        public TimeSpan Jump { get; set; }

        public UniqueId League { get; set; }

        public string? SubLeague { get; set; }

        public int Score { get; set; }

        public DateTime? LeagueEnd { get; set; }

        public CheckInWeek? CheckIn { get; set; }

        public TokenSeason? Coins { get; set; }

        public int CoinsHeld { get; set; }

        public PiggyBank? Bank { get; set; }

        public BattlePack? Pack { get; set; }

        public List<MilitaryMerit> Orders { get; set; } = [];

        /// <summary>When he last came, also as a VIP, and when he got his missions.</summary>
        public DateTime? Login { get; set; }

        public DateTime? VipLogin { get; set; }

        public DateTime? Missions { get; set; }

        /// <summary>Until when he has had his free draw, and until when his draws are counted.</summary>
        public DateTime? FreeDraw { get; set; }

        public DateTime? Draws { get; set; }
    }
}

// A clock that was wrong ends no week and no season.
public sealed partial class Player
{
    private const int CoursesRemembered = 5;

    private UniqueId Coin => Data.Tokens.OfType<Crates.IntegralTokenData>().First().UniqueId;

    /// <summary>All that a jump of the calendar may end.</summary>
    private Account.Course DescribeCourse(DateTime left) => new()
    {
        Left = left,
        Jump = Now - left,
        League = User.leagueId,
        SubLeague = User.subLeague,
        Score = LeagueScore,
        LeagueEnd = User.nextLeagueReset,
        CheckIn = Account.CheckIn,
        Coins = Account.Coins,
        CoinsHeld = Tokens.GetValueOrDefault(Coin),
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
    private bool TakeUpCourse(Account.Course left)
    {
        var at = Account.Courses.FindLastIndex(course => course.Jump > TimeSpan.Zero != left.Jump > TimeSpan.Zero
            && Now >= course.Left - _toTheMinute && (course.Jump + left.Jump).Duration() is var pause
            && pause <= PaidTime.LongestPause && pause <= course.Jump.Duration() / 4);
        if (at < 0)
            return false;
        var former = Account.Courses[at];
        Account.Courses.RemoveRange(at, Account.Courses.Count - at);
        if (former.SubLeague != null && former.SubLeague != left.SubLeague)
        {
            (User.leagueId, User.subLeague, User.nextLeagueReset) = (former.League, former.SubLeague, former.LeagueEnd);
            if (former.Jump > TimeSpan.Zero)
                User.leagueScore = (former.Score + left.Score).ToString(CultureInfo.InvariantCulture);
        }
        if (former.Coins is { } coins && coins.Start != Account.Coins.Start)
        {
            Account.Coins = coins;
            Tokens[Coin] = former.CoinsHeld + Tokens.GetValueOrDefault(Coin);
        }
        if (former.Jump > TimeSpan.Zero)
            TakeBack(former);
        else
            GoOn(former);
        return true;
    }

    /// <summary>The calendar was ahead. What has ended for that hasn't.</summary>
    private void TakeBack(Account.Course former)
    {
        if (former.CheckIn is { } week && Now < week.Start.AddDays(Account.CheckInWeek.Days))
            Account.CheckIn = week;
        if (former.Bank is { } bank && bank.expiredBanksCount == Account.PiggyBank.expiredBanksCount - 1)
            Account.PiggyBank = bank;
        if (former.Pack is { } pack && pack.level == Account.BattlePack?.level)
            Account.BattlePack = pack;
        foreach (var order in former.Orders)
        {
            if (MilitaryOrders.Find(order.category) is { } later)
            {
                // What has paid for a step there doesn't pay here, too.
                order.totalScores += later.totalScores - later.receivedRewards!.Concat(later.receivedExtraRewards!).DefaultIfEmpty().Max();
                order.hasExtraRewards |= later.hasExtraRewards;
                order.hasExtraGear |= later.hasExtraGear;
                Account.Merits.Remove(later);
            }
            Account.Merits.Add(order);
        }
    }

    /// <summary>The calendar was behind. What ends on a day does so on the right one.</summary>
    private void GoOn(Account.Course former)
    {
        if (former.CheckIn is { } week && Now < week.Start.AddDays(Account.CheckInWeek.Days))
            Account.CheckIn?.Start = week.Start;
        Account.PiggyBank.expiringDate -= former.Jump;
        Account.BattlePack?.fullAt -= former.Jump;
        foreach (var order in former.Orders)
        {
            if (MilitaryOrders.Find(order.category) is { } running)
                (running.startDate, running.endDate, running.dailyResetTime) = (order.startDate, order.endDate, order.dailyResetTime);
            else
                Account.Merits.Add(order);
        }
        // A day that he has had doesn't come again.
        (User.lastLoginDate, User.lastVipLoginDate) =
            (Later(User.lastLoginDate, former.Login), Later(User.lastVipLoginDate, former.VipLogin));
        Account.Missions?.lastUpdate = Later(Account.Missions.lastUpdate, former.Missions)!.Value;
        User.luckDrawStates?.freeResetTime = Later(User.luckDrawStates.freeResetTime, former.FreeDraw)!.Value;
        User.luckDrawStates?.resetTime = Later(User.luckDrawStates.resetTime, former.Draws)!.Value;

        static DateTime? Later(DateTime? one, DateTime? other) => one == null || other > one ? other : one;
    }

    /// <summary>Remembers what has ended with a jump.</summary>
    private void KeepCourse(Account.Course course)
    {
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
        if (course is { SubLeague: null, Coins: null, CheckIn: null, Bank: null, Pack: null, Orders.Count: 0 })
            return;
        Account.Courses.Add(course);
        Account.Courses.RemoveRange(0, Math.Max(0, Account.Courses.Count - CoursesRemembered));
    }
}
