/*
 * Simulates errors of the server's clock by moving Time.Offset, and checks that end dates and
 * progress are right once the error is gone. The field _wrong holds the current error, and TrueNow
 * subtracts it from the server's time, so expected ends can be computed while the clock is wrong.
 * SetClock changes both together, while a test that adds to Time.Offset directly lets real time
 * pass. The server learns of a jump only by the next request, so the tests call Kept or Play
 * between the steps, even where they don't use the result.
 */
using System.Globalization;
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>The server's clock is wrong for some time and then put right, while a player plays, buys or is away.</summary>
public sealed class WrongClockTests : AccountServerTest
{
    /// <summary>
    /// The difference that is allowed, in either direction, between an expected end and the one
    /// that was kept.
    /// </summary>
    private static readonly TimeSpan _exact = TimeSpan.FromMinutes(3);

    /// <summary>The clock's current error.</summary>
    private TimeSpan _wrong;

    /// <summary>
    /// Starts at noon, so that a few hours in either direction stay on the same day. The clock must
    /// be moved before signing in, or the account would see this jump as well.
    /// </summary>
    public WrongClockTests()
    {
        Time.Offset += Server.Now.Date.AddHours(12) - Server.Now;
        SignIn();
    }

    private static UniqueId Coin => Data.Tokens.OfType<IntegralTokenData>().First().UniqueId;

    /// <summary>
    /// If the clock shows 10:00 and is two hours behind, the error is -2 hours and the true time is
    /// 12:00.
    /// </summary>
    private DateTime TrueNow => Server.Now - _wrong;

    /// <summary>VIP, free fuel and rentals last for their full time, whether they began before the clock was wrong or meanwhile.</summary>
    [Theory]
    [InlineData(-960)]
    [InlineData(-24)]
    [InlineData(-2)]
    [InlineData(-0.5)]
    [InlineData(2)]
    [InlineData(24)]
    [InlineData(960)]
    public void WhatIsPaidForEndsOnItsOwnDay(double hoursWrong)
    {
        var paint = Data.Patterns[0];
        // The pattern matches whatever Change returns and only gives it a name within the
        // expression.
        var ends = Change(static player => player.AddVipTime(TimeSpan.FromDays(5))) is var user ? user.vipEndingDate!.Value : default;
        Change(player =>
        {
            player.Rent(paint);
            player.User.freeEnergyEndingDate = player.Now.AddDays(3);
        });
        // Both ends are read before the clock is touched, as they are what the corrected account
        // is compared with.
        var (worn, fuel) = (Kept().patterns!.Single().expiresAt, Kept().freeEnergyEndingDate);
        SetClock(TimeSpan.FromHours(hoursWrong));
        // The first request by the wrong clock comes before the purchase, so the new day of VIP is
        // added to an account that has already met the error.
        Kept();
        Change(static player => player.AddVipTime(TimeSpan.FromDays(1)));
        // The purchase prolongs VIP that is still running in true time, so the end moves by
        // exactly a day, even if the clock is 960 hours, or 40 days, ahead and the five days seem
        // long over.
        ends += TimeSpan.FromDays(1);
        Play(TimeSpan.FromHours(2));
        SetClock(default);
        var kept = Kept();
        Assert.Equal(ends, kept.vipEndingDate!.Value, _exact);
        Assert.Equal(fuel!.Value, kept.freeEnergyEndingDate!.Value, _exact);
        // The paint must still be owned, just once, and still be worn. Restoring its end alone
        // wouldn't be enough if it had been taken off as expired.
        Assert.Equal((paint.UniqueId, paint.UniqueId), (kept.activePatternId, Assert.Single(kept.patterns!).patternId));
        Assert.Equal(worn, kept.patterns![0].expiresAt, _exact);
    }

    /// <summary>Breaks between sessions while the clock is wrong don't shorten VIP, free fuel and rentals. Both times are in
    /// hours.</summary>
    [Theory]
    [InlineData(40 * 24, 0.2)]
    [InlineData(40 * 24, 4)]
    [InlineData(24, 2)]
    [InlineData(-24, 0.2)]
    [InlineData(-9 * 24, 2)]
    public void BreaksOnADayWithAWrongClockCostNothing(double wrong, double pause)
    {
        Change(static player =>
        {
            player.AddVipTime(TimeSpan.FromDays(5));
            player.User.freeEnergyEndingDate = player.Now.AddDays(2);
            player.Rent(Data.Patterns[0]);
        });
        var before = Kept();
        SetClock(TimeSpan.FromHours(wrong));
        // With the longest pause, three rounds take about 18 hours of true time. That is less than
        // the two days of fuel and the five of VIP, so neither may really end here.
        for (var breaks = 0; breaks < 3; breaks++)
        {
            Play(TimeSpan.FromHours(2));
            Time.Offset += TimeSpan.FromHours(pause);
        }
        SetClock(default);
        var kept = Kept();
        // Nothing was bought by the wrong clock, so the ends must come back exactly, without the
        // tolerance that other tests allow.
        Assert.Equal(
            (before.vipEndingDate, before.freeEnergyEndingDate, before.activePatternId),
            (kept.vipEndingDate, kept.freeEnergyEndingDate, kept.activePatternId));
        Assert.Equal(before.patterns![0].expiresAt, Assert.Single(kept.patterns!).expiresAt);
    }

    /// <summary>
    /// Fuel that is used while the clock is wrong gets its end from that clock. With the clock a
    /// day ahead, that end is a day too late and has to move back when the clock is put right, but
    /// the used item must not return.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(-1)]
    public void FreeFuelThatWasUsedByAWrongClockIsUsed(int days)
    {
        var fuel = Data.UnlimitedEnergyPacks[0];
        Change(player => player.Keep(fuel.UniqueId));
        // The item that was just given is the last of the inventory.
        var item = Kept().inventoryItems!.Last().id;
        SetClock(TimeSpan.FromDays(days));
        Assert.True(Result(Client.ConsumeInventoryItem(item)));
        // The expected end counts from the true time of use, so it must be taken before more time
        // passes.
        var end = TrueNow + fuel.Duration;
        Play(TimeSpan.FromMinutes(30));
        SetClock(default);
        Assert.DoesNotContain(Kept().inventoryItems!, held => held.id == item);
        Assert.Equal(end, Kept().freeEnergyEndingDate!.Value, _exact);
    }

    /// <summary>The rental had ended by the wrong clock, or the player prolonged it.</summary>
    [Theory]
    [InlineData(40)]
    [InlineData(1)]
    [InlineData(-1)]
    [InlineData(-40)]
    public void PaintThatWasRentedAnewByAWrongClockLastsItsWholeTime(int days)
    {
        Change(static player => player.Rent(Data.Patterns[0]));
        // Five minutes are more than the tolerance of three, so an end that was still counted from
        // the first rental would fail the comparison below.
        Time.Offset += TimeSpan.FromMinutes(5);
        SetClock(TimeSpan.FromDays(days));
        Change(static player => player.Rent(Data.Patterns[0]));
        var end = TrueNow + Data.Patterns[0].Duration;
        Play(TimeSpan.FromMinutes(30));
        SetClock(default);
        Assert.Equal(end, Assert.Single(Kept().patterns!).expiresAt, _exact);
        Assert.Equal(Data.Patterns[0].UniqueId, Kept().activePatternId);
    }

    /// <summary>While the clock is wrong, by a number of days, the player only signs in, or also buys the second rows of the service order
    /// and the check-in.</summary>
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
    public void WhatAWeekOrASeasonHasBroughtIsThereAfterAnEveningWithAWrongClock(int days, bool pays)
    {
        // This is a Wednesday evening. The check-ins fall on Wednesday, Thursday and Friday, and
        // the last one of the test on Saturday, so true time stays within one week while the wrong
        // clock may show another.
        Time.Offset += new DateTime(2026, 2, 4, 18, 0, 0) - Server.Now;
        Change(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
        });
        for (var day = 0; day < 3; day++)
        {
            Change(static player => player.CheckIn.CollectToday());
            // The clock stays on the third day, so that the error begins on an evening whose
            // check-in is already collected.
            if (day < 2)
                Time.Offset += TimeSpan.FromDays(1);
        }
        Change(player =>
        {
            player.User.leagueScore = "5000";
            player.AddTokens(Coin, 50);
            // A player who pays later begins without the order's second row, and the other one
            // owns it from the start and must not lose it.
            var order = Order(player);
            (order.totalScores, order.hasExtraRewards) = (100, !pays);
            // The bank expires in a day, so a clock that is nine days ahead already shows it as
            // expired.
            player.Account.PiggyBank = new() { bankLoad = 100, expiringDate = player.Now.AddDays(1) };
            player.Savings.Pack!.pointsAccumulated = 10;
        });
        var before = Describe();
        SetClock(TimeSpan.FromDays(days));
        Fetch();
        if (pays)
        {
            Change(player =>
            {
                Order(player).hasExtraRewards = true;
                player.CheckIn.OpenExtraRow();
            });
            // The order's second row and the card are the two flags in the text. Both were False
            // for this player and are bought now, so replacing the word everywhere gives the
            // expected text.
            before = before.Replace("False", "True");
        }
        Play(TimeSpan.FromHours(1));
        SetClock(default);
        Fetch();
        Assert.Equal(before, Describe());
        // On the next true day there must be a reward to collect, so the wrong evening may not
        // have used up that day.
        Time.Offset += TimeSpan.FromDays(1);
        Change(static player => Assert.NotNull(player.CheckIn.CollectToday().reward));
    }

    /// <summary>The player plays each evening, and on one of them the clock is wrong. Only that evening and the next may bring less than
    /// usual.</summary>
    [Theory]
    [InlineData(-50_000)]
    [InlineData(-24)]
    [InlineData(-3)]
    [InlineData(3)]
    [InlineData(24)]
    [InlineData(72)]
    [InlineData(50_000)]
    public void TheDaysAfterAnEveningWithAWrongClockAreAsAlways(int hoursWrong)
    {
        // The defaults switch the checks off until something is rented: the true time is later
        // than both default dates, and an end of null equals that of an account without VIP.
        var (end, paint, decal, brought) = (default(DateTime?), default(DateTime), default(DateTime), "");
        Change(static player => player.User.totalBattles = 100);
        for (var evening = 0; evening < 10; evening++)
        {
            if (evening == 2)
                end = Change(player =>
                {
                    player.AddVipTime(TimeSpan.FromDays(20));
                    player.Rent(Data.Patterns[0]);
                    paint = player.Patterns[0].expiresAt;
                }).vipEndingDate;
            if (evening == 4)
            {
                // Only on this evening is the clock wrong. On the others, SetClock with no error
                // moves nothing.
                SetClock(TimeSpan.FromHours(hoursWrong));
                Change(static player => player.Rent(Data.Decals[0]));
                // The decal is rented by the wrong clock, but its full time is expected from the
                // true moment.
                decal = TrueNow + Data.Decals[0].Duration;
            }
            // The visit comes before the clock is put right, so on evening 4 the daily things are
            // collected by the wrong time.
            brought = Visit();
            Play(TimeSpan.FromHours(2));
            SetClock(default);
            // Evening 4, with the wrong clock, and the one after it may bring anything. All others
            // must bring the whole list, in the order in which Visit notes it.
            Assert.True(evening is 4 or 5 || brought == "points, gift, missions, draw, climb, fuel", $"On evening {evening}: {brought}");
            Assert.Equal(end, Kept().vipEndingDate);
            Assert.True(TrueNow > paint || Assert.Single(Kept().patterns!).expiresAt == paint);
            // The decal may be off by four hours, whereas VIP and paint, which were bought by the
            // right clock, must be exact.
            if (TrueNow < decal)
                Assert.Equal(decal, Assert.Single(Kept().decals!).expiresAt, TimeSpan.FromHours(4));
            // Two hours of play take 14 steps of nine minutes, so an evening begins 24 hours and 6
            // minutes after the last one. Ten evenings drift by an hour and don't reach midnight.
            Time.Offset += TimeSpan.FromHours(22);
        }

        // Collects all that a day offers and returns the names of what was there. Each thing is
        // used up in the same visit, so it is noted again only if a new day has renewed it.
        string Visit()
        {
            List<string> all = [];
            Change(player =>
            {
                // The old values are read first, because the calls below can replace them.
                // Missions count as new if the player's differ from those that the account held
                // before.
                var (points, missions) = (player.User.vipPoints, player.Account.Missions);
                player.AddLoginPoints();
                Note("points", player.User.vipPoints > points);
                Note("gift", player.CheckIn.CollectToday().reward != null);
                Note("missions", player.Missions != missions);
                Note("draw", player.User.luckDrawStates!.free);
                player.User.luckDrawStates.free = false;
                Note("climb", player.Tower.Show().isFree);
                // Marks the climb as used for the day that the clock shows, which may be a wrong
                // one.
                player.Account.FreeClimb = player.Now.Date;
                Note("fuel", player.User.energy >= player.MaxEnergy);
                // The tank is emptied, so it is full at the next visit only if it has been
                // refilled since.
                player.SpendEnergy(player.User.energy);
            });
            return string.Join(", ", all);

            void Note(string what, bool isThere)
            {
                if (isThere)
                    all.Add(what);
            }
        }
    }

    /// <summary>The player was away on the night to Monday, when a service order began. That night must not be taken for a clock that was
    /// ahead, even when the clock is behind by as much later.</summary>
    [Theory]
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
        // Moves to four hours before the order ends. The break of twelve hours that follows leads
        // to eight hours after it, when the bank of three hours has expired as well.
        Change(player => Time.Offset += Order(player).endDate.AddHours(-4) - player.Now);
        Change(static player =>
        {
            player.User.leagueScore = "5000";
            player.Account.PiggyBank = new() { bankLoad = 100, expiringDate = player.Now.AddHours(3) };
        });
        Time.Offset += TimeSpan.FromHours(12);
        Change(player =>
        {
            // These values belong to the new week and the new order. They differ from those of the
            // evening before, so a return to the old state would show in the text.
            player.User.leagueScore = "300";
            (Order(player).totalScores, Order(player).hasExtraRewards) = (100, true);
            player.CheckIn.CollectToday();
            player.Account.PiggyBank.bankLoad = 20;
        });
        Time.Offset += TimeSpan.FromHours(hoursLater);
        var (before, behind) = (Describe(), new List<string>());
        for (var times = 0; times < 3; times++)
        {
            // With 6 hours later, the true time is 14 hours after the order's end and the clock
            // shows 2 hours after it. That is earlier than the last visit, at 8 hours, but still
            // in the new order.
            SetClock(TimeSpan.FromHours(-12));
            behind.Add(Describe());
            Play(TimeSpan.FromMinutes(20));
            SetClock(default);
            Assert.Equal(before, Describe());
        }
        // What the player sees while the clock is behind needn't equal the true progress, but must
        // be the same each time.
        Assert.Single(behind.Distinct());
    }

    /// <summary>The battery of the machine's clock is empty, so the clock is behind at each start until the network corrects it.</summary>
    [Fact]
    public void AClockThatWasBehindForAMomentMakesNoNewDay()
    {
        Change(static player =>
        {
            player.AddScore(150);
            player.User.levelId = Data.PlayerLevels[^1].UniqueId;
        });
        // Leaves a trace in everything that a new day would reset: login points, a mission, the
        // free draw and the order's daily score.
        Change(static player =>
        {
            player.AddLoginPoints();
            player.Missions.missions!.Values.First().progress = 1;
            player.LuckyDraw.DrawOnce("free");
            Order(player).dailyScore = 20;
        });
        var (points, missions) = (Kept().vipPoints, "");
        Change(player => missions = string.Join(' ', player.Missions.missions!.Keys));
        // Each error lasts two minutes. After a clock that showed an earlier day, the right time
        // looks like the start of a new one.
        foreach (var days in new[] { -2000, -1, -9 })
        {
            SetClock(TimeSpan.FromDays(days));
            Kept();
            Time.Offset += TimeSpan.FromMinutes(2);
            SetClock(default);
            Change(player =>
            {
                // Asks for the login points again, which must add nothing as they were already
                // given on this true day.
                player.AddLoginPoints();
                Assert.Equal(points, player.User.vipPoints);
                Assert.Equal(
                    (missions, 1), (string.Join(' ', player.Missions.missions!.Keys), player.Missions.missions.Values.First().progress));
                Assert.Equal((false, 1), (player.User.luckDrawStates!.free, player.User.luckDrawStates.count));
                Assert.Equal(20, Order(player).dailyScore);
            });
        }
    }

    /// <summary>The extra card's gifts were granted when the week seemed to be over, and must not be granted again.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatAWeekHeldIsHandedOutOnce(bool isRestarted)
    {
        Change(static player =>
        {
            player.CheckIn.CollectToday();
            player.CheckIn.OpenExtraRow();
        });
        // Twenty days ahead, the week of the check-in is over by the clock, although the player
        // has been there for one day only.
        SetClock(TimeSpan.FromDays(20));
        Kept();
        // After a restart, the server can know what was handed out only from what it has stored.
        if (isRestarted)
        {
            RestartServer();
            SignIn(Profile.Id);
        }
        Change(static player => player.CheckIn.Show());
        SetClock(default);
        // The week is back with its one collected day, but all seven gifts of the extra row count
        // as collected, because they were granted early.
        Change(static player => Assert.Equal(
            (1, 7), (player.CheckIn.Show().collectedList!.Count, player.CheckIn.Show().extraCollectedList!.Count)));
        // The silver is noted before the week ends in true time. Showing the check-in after that
        // must not pay the gifts a second time.
        var silver = Kept().softCurrency;
        Time.Offset += TimeSpan.FromDays(20);
        Change(static player => player.CheckIn.Show());
        Assert.Equal(silver, Kept().softCurrency);
    }

    /// <summary>The player was away while the clock was wrong, or shortly before. Times are in hours, purchases in days of VIP.</summary>
    [Theory]
    [InlineData("buys 1, away 35, clock -36, buys 5, clock 0")]
    [InlineData("away 12, clock 13, clock 0, buys 1, clock 24, clock 0")]
    public void NoHourOfVipIsLostToANightsSleep(string steps)
    {
        var end = default(DateTime);
        foreach (var step in steps.Split(", ").Select(static step => step.Split(' ')))
        {
            var days = TimeSpan.FromDays(int.Parse(step[1], CultureInfo.InvariantCulture));
            // The number was read as days, and a 24th of it is as many hours: "away 35" becomes 35
            // days / 24 = 35 hours.
            var time = days / 24;
            if (step[0] == "clock")
                SetClock(time);
            else if (step[0] == "away")
                Time.Offset += time;
            else
            {
                Change(player => player.AddVipTime(days));
                // A purchase prolongs VIP that is running, and otherwise starts now. In the first
                // case, one day ends at hour 24 and the player returns at hour 35, so five days
                // end at hour 35 + 120 = 155, though the clock shows hour -1 and the first day
                // seems unfinished.
                end = (end > TrueNow ? end : TrueNow) + days;
            }
            Kept();
        }
        Assert.Equal(end, Kept().vipEndingDate!.Value, _exact);
    }

    /// <summary>A machine with two operating systems, one of which reads the hardware clock in another time zone: each evening begins with
    /// a wrong clock for some minutes.</summary>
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
            // A round takes 21 hours, 2 minutes and 14 steps of nine minutes, together 23 hours
            // and 8 minutes. After 29 rounds about 28 days have passed, so the 30 days of VIP are
            // still running.
            Time.Offset += TimeSpan.FromHours(21);
            SetClockAfterBreak(TimeSpan.FromHours(hours));
            Kept();
            Time.Offset += TimeSpan.FromMinutes(2);
            SetClockAfterBreak(default);
            Play(TimeSpan.FromHours(2));
        }
        // The clock was wrong for 29 times 2 minutes, or 58 minutes, so an hour covers a loss of
        // just these.
        Assert.Equal(end, Kept().vipEndingDate!.Value, TimeSpan.FromHours(1));

        // Unlike SetClock, this makes no request before the jump. The server sees the break and
        // the error as one step: 21 hours away and 9 behind look like 12 hours.
        void SetClockAfterBreak(TimeSpan wrong)
        {
            Time.Offset += wrong - _wrong;
            _wrong = wrong;
        }
    }

    /// <summary>
    /// Callers change the returned order directly and rely on there being one, so the player must
    /// have it by then.
    /// </summary>
    private static MilitaryMerit Order(Player player) => player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_0)!;

    /// <summary>Progress of the week and the season, as text.</summary>
    private string Describe()
    {
        var told = "";
        // The text is built inside Change because only there a Player is at hand. The flags are
        // written as True and False, which one test replaces.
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

    /// <summary>
    /// The request before the jump tells the server the last time by the old clock, so the jump
    /// isn't mixed with a break. The clock moves by the difference of the errors: from 24 hours
    /// ahead to none, it goes back by 24.
    /// </summary>
    private void SetClock(TimeSpan wrong)
    {
        Kept();
        Time.Offset += wrong - _wrong;
        _wrong = wrong;
    }

    /// <summary>Lets time pass with a request every few minutes.</summary>
    private void Play(TimeSpan time)
    {
        // The time is rounded up to whole steps, so 20 minutes become 27 and two hours become 126
        // minutes. The last step ends with a request too.
        for (var left = time; left > TimeSpan.Zero; left -= TimeSpan.FromMinutes(9))
        {
            Time.Offset += TimeSpan.FromMinutes(9);
            Kept();
        }
    }
}
