using System.Globalization;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>The server hears only what a clock says. Somebody set it ahead, or back, and right again; he travels, and is away.</summary>
public sealed class WrongClockTests : AccountServerTest
{
    private static readonly TimeSpan _exact = TimeSpan.FromMinutes(3);

    /// <summary>By how much the clock is wrong.</summary>
    private TimeSpan _wrong;

    public WrongClockTests()
    {
        Time.Offset += Server.Now.Date.AddHours(12) - Server.Now;
        SignIn();
    }

    private static UniqueId Coin => Data.Tokens.OfType<IntegralTokenData>().First().UniqueId;

    private DateTime TrueNow => Server.Now - _wrong;

    /// <summary>What he had before, and what he gets meanwhile, lasts as long as it was paid for. In hours: by how much the clock is wrong,
    /// one time after the other.</summary>
    [Theory]
    [InlineData("-24")]
    [InlineData("-2")]
    [InlineData("-0.5")]
    [InlineData("-960")]
    [InlineData("960")]
    [InlineData("24 -24")]
    [InlineData("-24 24")]
    [InlineData("-960 72 -5")]
    [InlineData("960 480")]
    [InlineData("-960 -48")]
    public void WhatIsPaidForEndsOnItsOwnDay(string hours)
    {
        var paint = Data.Patterns[0];
        var ends = Change(static player => player.AddVipTime(TimeSpan.FromDays(5))) is var user ? user.vipEndingDate!.Value : default;
        Change(player =>
        {
            player.Rent(paint);
            player.User.freeEnergyEndingDate = player.Now.AddDays(3);
        });
        var (worn, fuel) = (Kept().patterns!.Single().expiresAt, Kept().freeEnergyEndingDate);
        foreach (var wrong in hours.Split(' ').Select(static text => double.Parse(text, CultureInfo.InvariantCulture)))
        {
            SetClock(TimeSpan.FromHours(wrong));
            Kept();
            Change(static player => player.AddVipTime(TimeSpan.FromDays(1)));
            ends += TimeSpan.FromDays(1);
            Play(TimeSpan.FromHours(2));
        }
        SetClock(default);
        var kept = Kept();
        Assert.Equal(ends, kept.vipEndingDate!.Value, _exact);
        Assert.Equal(fuel!.Value, kept.freeEnergyEndingDate!.Value, _exact);
        Assert.Equal((paint.UniqueId, paint.UniqueId), (kept.activePatternId, Assert.Single(kept.patterns!).patternId));
        Assert.Equal(worn, kept.patterns![0].expiresAt, _exact);
    }

    /// <summary>On that evening he looked at the game, or played. In days.</summary>
    [Theory]
    [InlineData(-100, false)]
    [InlineData(-40, true)]
    [InlineData(-9, false)]
    [InlineData(-9, true)]
    [InlineData(-1, false)]
    [InlineData(-1, true)]
    [InlineData(1, false)]
    [InlineData(1, true)]
    [InlineData(9, false)]
    [InlineData(40, true)]
    [InlineData(100, false)]
    [InlineData(100, true)]
    public void WhatAWeekOrASeasonHasBroughtIsThereAfterAnEveningWithAWrongClock(int days, bool plays)
    {
        Time.Offset += new DateTime(2026, 2, 4, 18, 0, 0) - Server.Now;
        Change(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
        });
        for (var day = 0; day < 3; day++)
        {
            Change(static player => player.CheckIn.TakeToday());
            if (day < 2)
                Time.Offset += TimeSpan.FromDays(1);
        }
        Change(player =>
        {
            player.User.leagueScore = "5000";
            player.AddTokens(Coin, 50);
            var order = Order(player);
            (order.totalScores, order.hasExtraRewards) = (100, true);
            player.Account.PiggyBank = new() { bankLoad = 100, expiringDate = player.Now.AddDays(1) };
            player.Savings.Pack!.pointsAccumulated = 10;
        });
        var before = Describe();
        SetClock(TimeSpan.FromDays(days));
        Fetch();
        if (plays)
        {
            Change(player =>
            {
                player.User.leagueScore = $"{int.Parse(player.User.leagueScore!, CultureInfo.InvariantCulture) + 100}";
                Order(player).totalScores += 7;
                player.CheckIn.OpenExtraRow();
            });
            before = before.Replace(" 5000", " 5100").Replace("order 100", "order 107").Replace("card False", "card True");
        }
        Play(TimeSpan.FromHours(1));
        SetClock(default);
        Fetch();
        Assert.Equal(before, Describe());
        Time.Offset += TimeSpan.FromDays(1);
        Change(static player => Assert.NotNull(player.CheckIn.TakeToday().reward));
    }

    /// <summary>He slept from Sunday to Monday, when a service order began. Some hours or days later the clock is behind by as much, and
    /// right again: that night was no clock's.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    [InlineData(18)]
    [InlineData(80)]
    public void ANightOverSundayIsNotTakenForAClockThatWasAhead(int hoursLater)
    {
        Change(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
        });
        Change(player => Time.Offset += Order(player).endDate.AddHours(-4) - player.Now);
        Change(static player =>
        {
            player.User.leagueScore = "5000";
            player.Account.PiggyBank = new() { bankLoad = 100, expiringDate = player.Now.AddHours(3) };
        });
        Time.Offset += TimeSpan.FromHours(12);
        Change(player =>
        {
            player.User.leagueScore = "300";
            (Order(player).totalScores, Order(player).hasExtraRewards) = (100, true);
            player.CheckIn.TakeToday();
            player.Account.PiggyBank.bankLoad = 20;
        });
        Time.Offset += TimeSpan.FromHours(hoursLater);
        var (before, behind) = (Describe(), new List<string>());
        for (var times = 0; times < 3; times++)
        {
            SetClock(TimeSpan.FromHours(-12));
            behind.Add(Describe());
            Play(TimeSpan.FromMinutes(20));
            SetClock(default);
            Assert.Equal(before, Describe());
        }
        Assert.Single(behind.Distinct());
    }

    /// <summary>The machine's battery is empty: at each start its clock is behind until the network tells the hour.</summary>
    [Fact]
    public void AClockThatWasBehindForAMomentMakesNoNewDay()
    {
        Change(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
        });
        Change(static player =>
        {
            player.AddLoginPoints();
            player.Missions.missions!.Values.First().progress = 1;
            player.LuckyDraw.Once("free");
            Order(player).dailyScore = 20;
        });
        var (points, missions) = (Kept().vipPoints, "");
        Change(player => missions = string.Join(' ', player.Missions.missions!.Keys));
        foreach (var days in new[] { -2000, -1, -9 })
        {
            SetClock(TimeSpan.FromDays(days));
            Kept();
            Time.Offset += TimeSpan.FromMinutes(2);
            SetClock(default);
            Change(player =>
            {
                player.AddLoginPoints();
                Assert.Equal(points, player.User.vipPoints);
                Assert.Equal((missions, 1), (string.Join(' ', player.Missions.missions!.Keys), player.Missions.missions.Values.First().progress));
                Assert.Equal((false, 1), (player.User.luckDrawStates!.free, player.User.luckDrawStates.count));
                Assert.Equal(20, Order(player).dailyScore);
            });
        }
    }

    /// <summary>He sets the clock ahead, takes that day's gifts, and sets it back, time and again. In hours.</summary>
    [Theory]
    [InlineData("2026-02-04 18:00", 0, 24, -25)]
    [InlineData("2026-02-05 00:30", -5, 24, -25)]
    [InlineData("2026-02-08 18:00", 0, 24, -24)]
    [InlineData("2026-02-04 18:00", 0, 72, -74)]
    [InlineData("2026-02-04 18:00", 0, 960, -960)]
    public void NoDayIsGivenAgainWhenTheCalendarReturnsToIt(string date, int zone, int on, int back)
    {
        Time.Offset += DateTime.Parse(date, CultureInfo.InvariantCulture) - Server.Now;
        Change(player => player.UseTimeZone(60 * zone));
        var (gifts, points) = (0, 0);
        Take();
        for (var round = 0; round < 4; round++)
        {
            Time.Offset += TimeSpan.FromHours(on);
            Take();
            Time.Offset += TimeSpan.FromHours(back);
            Take();
        }
        Assert.Equal((2, 2), (gifts, points));
        Time.Offset += TimeSpan.FromDays(1);
        Take();
        Time.Offset += TimeSpan.FromDays(1);
        Take();
        Assert.InRange(gifts, 3, 4);
        Assert.Equal(gifts, points);

        void Take() => Change(player =>
        {
            var before = player.User.vipPoints;
            player.AddLoginPoints();
            points += player.User.vipPoints > before ? 1 : 0;
            gifts += player.CheckIn.TakeToday().reward != null ? 1 : 0;
        });
    }

    /// <summary>By a clock that was ahead he had the first step of the next order, and the week's draws are still this week's.</summary>
    [Fact]
    public void PointsThatHavePaidByAClockThatWasAheadDoNotPayAgain()
    {
        Time.Offset += new DateTime(2026, 2, 4, 18, 0, 0) - Server.Now;
        Change(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
        });
        var step = 0;
        Change(player =>
        {
            step = player.Activities.GetMilitaryMerit(Activity.MilitaryMeritCategory_0)!.contents![0].target;
            Order(player).totalScores = 5;
        });
        SetClock(TimeSpan.FromDays(40));
        Change(player =>
        {
            Order(player).totalScores = step + 7;
            player.MilitaryOrders.Claim(Activity.MilitaryMeritCategory_0, step, "base");
        });
        SetClock(default);
        Change(player => Assert.Equal(5 + 7, Order(player).totalScores));
        Change(static player => Assert.Equal(Player.NextMonday(player.Now).AddSeconds(-1), player.User.luckDrawStates!.resetTime));
    }

    /// <summary>The extra card's gifts came when his week seemed to be over.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatAWeekHeldIsHandedOutOnce(bool isRestarted)
    {
        Change(static player =>
        {
            player.CheckIn.TakeToday();
            player.CheckIn.OpenExtraRow();
        });
        SetClock(TimeSpan.FromDays(20));
        Kept();
        if (isRestarted)
        {
            RestartServer();
            SignIn(Profile.Id);
        }
        Change(static player => player.CheckIn.Show());
        SetClock(default);
        Change(static player => Assert.Equal((1, 7), (player.CheckIn.Show().collectedList!.Count, player.CheckIn.Show().extraCollectedList!.Count)));
        var silver = Kept().softCurrency;
        Time.Offset += TimeSpan.FromDays(20);
        Change(static player => player.CheckIn.Show());
        Assert.Equal(silver, Kept().softCurrency);
    }

    /// <summary>His clock is wrong again and again, and he is away in between. VIP is there as long as it was paid for, and no hour of play
    /// more than that.</summary>
    [Theory]
    [InlineData(100)]
    [InlineData(101)]
    [InlineData(102)]
    [InlineData(103)]
    public void VipLastsAsLongAsItWasPaidFor(int seed)
    {
        var (random, steps) = (new Random(seed), new List<string>());
        var (end, paid, played) = (default(DateTime), TimeSpan.Zero, TimeSpan.Zero);
        for (var step = 0; step < 250; step++)
        {
            switch (random.Next(6))
            {
                case 0:
                    var days = TimeSpan.FromDays(random.Next(1, 8));
                    Change(player => player.AddVipTime(days));
                    end = (end > TrueNow ? end : TrueNow) + days;
                    paid += days;
                    steps.Add($"buys {days.TotalDays} days");
                    break;
                case 1:
                    SetClock(_wrong != default ? default : TimeSpan.FromMinutes(random.Next(2) == 0 ? random.Next(-600, 600) : random.Next(-60_000, 60_000)));
                    steps.Add($"clock {_wrong}");
                    break;
                case 2:
                    var away = TimeSpan.FromMinutes(random.Next(60, 3000));
                    Time.Offset += away;
                    steps.Add($"away {away}");
                    break;
                default:
                    var before = Server.Now;
                    var had = Kept().vipEndingDate - before;
                    Play(TimeSpan.FromMinutes(45));
                    played += had > TimeSpan.FromMinutes(45) ? TimeSpan.FromMinutes(45) : had > TimeSpan.Zero ? had.Value : default;
                    steps.Add("plays");
                    break;
            }
            var left = (Kept().vipEndingDate ?? default) - Server.Now;
            Assert.True(
                _wrong > TimeSpan.Zero || end < TrueNow + TimeSpan.FromMinutes(step + 1) || left > end - TrueNow - TimeSpan.FromMinutes(step + 1),
                $"{left} is left of {end - TrueNow} after {string.Join(", ", steps.TakeLast(40))}");
            Assert.True(played <= paid + TimeSpan.FromMinutes(step + 1), $"He played {played} for {paid}");
        }
    }

    /// <summary>He was away while a clock was wrong, or shortly before. In hours, and days of VIP.</summary>
    [Theory]
    [InlineData("clock -6, away 13, buys 3, clock 0")]
    [InlineData("buys 1, away 35, clock -36, buys 5, clock 0")]
    [InlineData("away 12, clock 13, clock 0, buys 1, clock 24, clock 0")]
    public void NoHourOfVipIsLostToANightsSleep(string steps)
    {
        var end = default(DateTime);
        foreach (var step in steps.Split(", ").Select(static step => step.Split(' ')))
        {
            var days = TimeSpan.FromDays(int.Parse(step[1], CultureInfo.InvariantCulture));
            var time = days / 24;
            if (step[0] == "clock")
                SetClock(time);
            else if (step[0] == "away")
                Time.Offset += time;
            else
            {
                Change(player => player.AddVipTime(days));
                end = (end > TrueNow ? end : TrueNow) + days;
            }
            Kept();
        }
        Assert.Equal(end, Kept().vipEndingDate!.Value, _exact);
    }

    /// <summary>His machine has two systems, of which one takes the clock's hours for another zone's: each evening begins with some minutes by
    /// a wrong clock.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(-2)]
    [InlineData(9)]
    [InlineData(-9)]
    public void AMonthOfVipIsOneThoughEachEveningBeginsByAWrongClock(int hours)
    {
        var end = Change(static player => player.AddVipTime(TimeSpan.FromDays(30))).vipEndingDate!.Value;
        for (var day = 0; day < 29; day++)
        {
            Time.Offset += TimeSpan.FromHours(21);
            SetClockAfterBreak(TimeSpan.FromHours(hours));
            Kept();
            Time.Offset += TimeSpan.FromMinutes(2);
            SetClockAfterBreak(default);
            Play(TimeSpan.FromHours(2));
        }
        Assert.Equal(end, Kept().vipEndingDate!.Value, TimeSpan.FromHours(1));

        void SetClockAfterBreak(TimeSpan wrong)
        {
            Time.Offset += wrong - _wrong;
            _wrong = wrong;
        }
    }

    /// <summary>He comes once a day, and on some days the clock is another one. Each day with the same clock as before brings its gift, its
    /// points and its missions, and no jump brings more than one.</summary>
    [Theory]
    [InlineData(100)]
    [InlineData(101)]
    [InlineData(102)]
    [InlineData(103)]
    public void EachDayBringsItsGiftsOnce(int seed)
    {
        var (random, jumps, gifts, points) = (new Random(seed), 0, 0, 0);
        const int Days = 150;
        for (var day = 0; day < Days; day++)
        {
            var isWrong = random.Next(6) == 0;
            if (isWrong)
            {
                jumps++;
                SetClock(_wrong != default ? default : TimeSpan.FromHours(random.Next(2) == 0 ? random.Next(-30, 30) : random.Next(-1000, 1000)));
            }
            Change(player =>
            {
                var former = player.Account.Missions;
                var (before, set) = (player.User.vipPoints, player.Missions);
                player.AddLoginPoints();
                var (hasPoints, hasGift) = (player.User.vipPoints > before, player.CheckIn.TakeToday().reward != null);
                Assert.True(isWrong || (hasPoints && hasGift && set != former), $"{hasPoints} {hasGift} {set != former} on day {day}");
                (gifts, points) = (gifts + (hasGift ? 1 : 0), points + (hasPoints ? 1 : 0));
            });
            Time.Offset += TimeSpan.FromDays(1);
        }
        Assert.InRange(gifts, Days - jumps, Days);
        Assert.InRange(points, Days - jumps, Days);
    }

    private static MilitaryMerit Order(Player player) => player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_0)!;

    /// <summary>What a week and a season have brought.</summary>
    private string Describe()
    {
        var told = "";
        Change(player =>
        {
            var (order, week) = (Order(player), player.CheckIn.Show());
            told = $"{player.User.subLeague} {player.User.leagueScore}, {player.Tokens.GetValueOrDefault(Coin)} coins, "
                + $"order {order.totalScores} {order.hasExtraRewards} until {order.endDate:d}, bank {player.Account.PiggyBank.bankLoad}, "
                + $"pack {player.Savings.Pack!.pointsAccumulated}, day {week.currentNumber} of {string.Join("", week.collectedList!)}, "
                + $"card {week.hasExtraRewards}";
        });
        return told;
    }

    private void SetClock(TimeSpan wrong)
    {
        Kept();
        Time.Offset += wrong - _wrong;
        _wrong = wrong;
    }

    /// <summary>The server hears of him all the time.</summary>
    private void Play(TimeSpan time)
    {
        for (var left = time; left > TimeSpan.Zero; left -= TimeSpan.FromMinutes(9))
        {
            Time.Offset += TimeSpan.FromMinutes(9);
            Kept();
        }
    }
}
