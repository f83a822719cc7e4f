/*
 * Moves the server's clock through Time.Offset and checks that check-ins, login points, Christmas
 * gifts, recharge events and paid time follow the player's days. The constructor sets the clock to
 * 23:00 UTC, signs in and gives 500 gold, and Pass then moves whole days without changing the
 * hour. Adding a target minus Server.Now to the offset sets the clock to that target. Ask,
 * CheckIn, Fill and TakeExtra are four forms of one check-in request. Change works on the server's
 * player, and Kept reads the stored account.
 */
using System.Globalization;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>Daily gifts and events that depend on the date.</summary>
public sealed class CalendarTests : AccountServerTest
{
    /// <summary>An hour before midnight UTC, which is also the player's time zone.</summary>
    public CalendarTests()
    {
        Time.Offset += Server.Now.Date.AddHours(23) - Server.Now;
        SignIn();
        // xUnit creates a new instance for each test case, so sums such as 500 - 3 + 10 can start
        // from this balance.
        Change(static player => player.User.hardCurrency = 500);
    }

    /// <summary>
    /// The silver of the first daily gift, which equals the reward for a win in the first league.
    /// </summary>
    private static int Win => Data.Leagues[0].RewardWin;

    /// <summary>When an event begins during the sign-in, the client takes the notice for a part of it and doesn't fetch again, so the
    /// notice is repeated with the profile.</summary>
    [Fact]
    public void WhoSignsInWhileAnEventBeginsFetchesItToo()
    {
        SignIn();
        Result(Client.GetMetagameInfo(App.Env));
        var news = 0;
        Client.EventPushReceived += (route, _) => news += route == "game.newVersion" ? 1 : 0;
        // Jumps to the moment at which the current configuration ends. The configuration that is
        // read next must already be the following one, with a later end.
        Time.Offset += Server.Configuration.Until - Server.Now;
        Assert.True(Server.Configuration.Until > Server.Now);
        FramesUntil(() => news == 1);
        // The first fetch brings the notice a second time, the next one doesn't: the count is 2
        // after both rounds.
        for (var fetched = 0; fetched < 2; fetched++)
        {
            Fetch();
            Settle();
            Assert.Equal(2, news);
        }
    }

    [Fact]
    public void AWeekIsTakenDayByDayAndItsMissedDaysAreBoughtBack()
    {
        // `is var` matches whatever comes, so it just names the answer for use within the
        // expression, and `default` is not reached.
        Assert.Equal(
            (0, 7, Win), Ask() is var first ? (first.currentNumber, first.rewards!.Count, first.rewards[0].softCurrency) : default);
        Assert.Equal(Win, CheckIn().reward!.softCurrency);
        Assert.Null(CheckIn().reward);
        // The first day is already taken, so there is nothing to buy back.
        Assert.Null(Fill(0));
        // Two days later it is day 2, and day 1 was missed.
        Pass(2);
        Assert.Equal([0, 2], CheckIn().collectedList!);
        // Day 3 still lies ahead and can't be bought.
        Assert.Null(Fill(3));
        Assert.Equal(7, Fill(1)!.reward!.powerUpCards.Values.Single().amount);
        // Buying back day 1 costs 3 gold, and the gifts taken so far include 10, which makes 507.
        Assert.Equal(500 - 3 + 10, Kept().hardCurrency);
        // Refused until the week is complete. The loop below takes days 3 to 6, after which it is
        // granted once.
        Assert.Null(Result(Client.GetNewCheckInBigReward()));
        for (var day = 3; day < 7; day++)
        {
            Pass(1);
            Assert.NotNull(CheckIn().reward);
        }
        Assert.NotNull(Result(Client.GetNewCheckInBigReward()));
        Assert.Null(Result(Client.GetNewCheckInBigReward()));
        var seal = Named(Data.Tokens, "Workshop Seal").UniqueId;
        Assert.Equal((1, 7 * Win), (Kept().tokenCollection![seal], Kept().softCurrency));
        // The day after the seventh begins a new week with nothing collected.
        Pass(1);
        Assert.Equal((0, 0), Ask() is var next ? (next.currentNumber, next.collectedList!.Count) : default);
    }

    /// <summary>A player who stays away still gets everything that was reached or paid for in the week before.</summary>
    [Fact]
    public void WhoStaysAwayFindsANewWeekAndWhatWasHis()
    {
        // Pass runs after each check-in, also after the last one, so the loop ends on the day
        // after the complete week.
        for (var day = 0; day < 7; day++, Pass(1))
            CheckIn();
        var before = Kept();
        Pass(5);
        Assert.Equal((0, 0), Ask() is var next ? (next.currentNumber, next.collectedList!.Count) : default);
        // Nobody asked for the big reward, yet the token is there, and just once.
        Assert.Equal(1, Kept().tokenCollection![Named(Data.Tokens, "Workshop Seal").UniqueId]);
        Assert.Equal(before.softCurrency, Kept().softCurrency);
        // The letter only tells of the reward. An annex would grant it a second time.
        Assert.Single(Result(Client.GetUserEmails())!.emails!, static letter => letter is { title: "Seven days", annex: null });
    }

    /// <summary>A request that arrives just after midnight still counts for the day on which the button was pressed.</summary>
    [Fact]
    public void APressAtMidnightIsForTheDayThatEnds()
    {
        CheckIn();
        Pass(1);
        // Five seconds after the midnight that ends day 1. The first press still counts for day 1,
        // the second for day 2, and the third finds nothing left.
        Time.Offset += Server.Now.Date.AddDays(1).AddSeconds(5) - Server.Now;
        Assert.Equal([0, 1], CheckIn().collectedList!);
        Assert.Equal([0, 1, 2], CheckIn().collectedList!);
        Assert.Null(CheckIn().reward);
        // The same holds for the last day of the week.
        Pass(5);
        // About three seconds past the midnight that ends the week. The first press takes day 6 of
        // the old week, and the next one opens the new week with its first day.
        Time.Offset -= TimeSpan.FromSeconds(2);
        Assert.Equal([0, 1, 2, 6], CheckIn().collectedList!);
        Assert.Equal([0], CheckIn().collectedList!);
    }

    /// <summary>The last missed day is bought just before the week ends, and the request arrives just after.</summary>
    [Fact]
    public void ADayBoughtInTheLastSecondCompletesItsWeek()
    {
        for (var day = 0; day < 7; day++)
        {
            // The clock moves before each check-in, except on day 0, so the loop ends on the
            // evening of day 6 with just day 3 missing.
            Pass(day == 0 ? 0 : 1);
            if (day != 3)
                CheckIn();
        }
        Time.Offset += Server.Now.Date.AddDays(1).AddSeconds(1) - Server.Now;
        // The purchase must go to the week that has just ended. Its token arrives without a claim,
        // while the new week is still empty.
        Assert.NotNull(Fill(3));
        Assert.Empty(Ask().collectedList!);
        Assert.Equal(1, Kept().tokenCollection![Named(Data.Tokens, "Workshop Seal").UniqueId]);
    }

    [Fact]
    public void WhatWasTakenSurvivesTheServersDeath()
    {
        CheckIn();
        var before = Kept();
        RestartServer();
        // Signs in to the same account by its id, since the restarted server has to find it in
        // what was stored. A gift that was granted but not recorded as taken would be given again
        // here.
        SignIn(before.id);
        Assert.Equal([0], Ask().collectedList!);
        Assert.Null(CheckIn().reward);
        Assert.Equal(
            (before.softCurrency, before.tokenCollection!.Values.Sum()), (Profile.SoftCurrency, Kept().tokenCollection!.Values.Sum()));
    }

    [Fact]
    public void TheExtraCardOpensASecondRowAndPaysForMissedDays()
    {
        // The second row is closed without the card.
        Assert.Null(TakeExtra(0));
        Assert.NotNull(Result(Client.BuyPack(Named(Data.Packs, "Extra Card").UniqueId, Store.Currency.Hard)));
        // 380 gold are left, which would pay for another card at 120, so it is refused because it
        // can be bought once.
        Assert.Null(Result(Client.BuyPack(Named(Data.Packs, "Extra Card").UniqueId, Store.Currency.Hard)));
        Pass(6);
        Assert.True(Ask().hasExtraRewards);
        // With the card, six missed days are filled without the 3 gold that one costs otherwise:
        // the balance shows just the price of 120 and the 10 gold among the gifts.
        for (var day = 0; day < 6; day++)
            Assert.NotNull(Fill(day));
        Assert.Equal(500 - 120 + 10, Kept().hardCurrency);
        // The extra row is taken day by day, separately from the first one. Day 6 works as well,
        // although its ordinary gift was not taken.
        for (var day = 0; day < 7; day++)
            Assert.Equal(day + 1, TakeExtra(day)!.extraCollectedList!.Count);
        Assert.Single(Result(Client.GetNewCheckinExtraBigReward())!.rewards!);
        Assert.Equal(5, Kept().luckyTicket);
    }

    /// <summary>Players who play once a day at the same hour, close to midnight, miss no day when daylight saving time begins or ends, or
    /// when they have just changed time zones.</summary>
    [Theory]
    [InlineData("0 60", "00:20")]
    [InlineData("60 120", "00:20")]
    [InlineData("60 120", "23:40")]
    [InlineData("120 60", "00:20")]
    [InlineData("120 60", "23:40")]
    [InlineData("0 60 120", "00:20")]
    [InlineData("0 60 120", "23:40")]
    [InlineData("120 60 0", "00:20")]
    [InlineData("630 660", "00:20")]
    [InlineData("660 630", "23:40")]
    [InlineData("60 0 60 120", "00:20")]
    public void AnHourMoreOrLessCostsNobodyADay(string minutes, string hour)
    {
        // The time zones the player passes through, in minutes ahead of UTC; `hour` is the local
        // time at which he plays.
        var zones = minutes.Split(' ').Select(static zone => int.Parse(zone, CultureInfo.InvariantCulture)).ToList();
        Change(player => (player.Account.TimeZone, player.Account.TimeZoneSince) = (zones[0], player.Now));
        var (first, seen) = (Server.Now.Date.AddDays(2), new List<DateTime>());
        for (var day = 0; day < 7; day++)
        {
            // Days 0 to 2 use the first zone, then one more zone is reached per day until the
            // last, which stays. For "0 60 120" that is 0, 0, 0, 60, 120, 120, 120.
            var zone = zones[Math.Clamp(day - 2, 0, zones.Count - 1)];
            // Subtracting the zone turns local time into UTC: 00:20 at 60 minutes ahead is 23:20
            // UTC on the day before.
            Time.Offset += first.AddDays(day).Add(TimeSpan.Parse(hour, CultureInfo.InvariantCulture)).AddMinutes(-zone) - Server.Now;
            var told = Result(Client.GetNewCheckInRewards(zone, -1, true, false))!;
            // The count must grow by one on seven visits in a row, so neither a skipped day nor a
            // second visit within one day goes unnoticed.
            Assert.Equal((day + 1, true), (told.collectedList!.Count, told.reward != null));
            Assert.True(Result(Client.GetVipLoginPoints(zone)) is { } points && points.newVipPoints > points.oldVipPoints);
            seen.Add(Result(Client.AskForMissions(zone))!.dailyMissions!.lastUpdate);
        }
        // Seven different update times mean that the daily missions were renewed for each visit.
        Assert.Equal(7, seen.Distinct().Count());
    }

    /// <summary>The player changes time zones each week and plays once in 24 hours.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(13)]
    [InlineData(23)]
    public void AJourneyCostsNobodyADay(int hour)
    {
        Time.Offset += Server.Now.Date.AddHours(24 + hour) - Server.Now;
        // The fixed seed gives the same journey on each run, so a failure can be repeated.
        var random = new Random(hour);
        for (var week = 0; week < 12; week++)
        {
            // Half-hour steps from -720 to 840 minutes, since the upper bound of Next is
            // exclusive. Two weeks in a row can thus lie up to 26 hours apart.
            var zone = 30 * random.Next(-24, 29);
            for (var day = 0; day < 7; day++, Pass(1))
            {
                Assert.True(
                    Result(Client.GetNewCheckInRewards(zone, -1, true, false))!.reward != null, $"No gift in week {week} on day {day}");
                Assert.True(Result(Client.GetVipLoginPoints(zone)) is { } points && points.newVipPoints > points.oldVipPoints);
            }
        }
    }

    /// <summary>Earlier changes of the time zone had brought the player's day forward, so this one prolongs today. Today's gift is still
    /// given once.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ALongerDayHasItsOneGift(bool isTaken)
    {
        Time.Offset += Server.Now.Date.AddDays(1).AddHours(7) - Server.Now;
        Change(player =>
        {
            player.Account.CheckIn = null;
            (player.Account.TimeZone, player.Account.TimeZoneSince, player.Account.DaysEarlier) = (0, player.Now.AddDays(-8), 720);
            player.AddLoginPoints();
            Assert.Equal(0, player.CheckIn.Show().currentNumber);
            if (isTaken)
                player.CheckIn.CollectToday();
        });
        Time.Offset += TimeSpan.FromHours(1);
        // At 08:00 UTC, a zone of -600 minutes shows 22:00 on the day before. The local date alone
        // would suggest another day, but the answer must stay on day 0.
        var told = Result(Client.GetNewCheckInRewards(-600, -1, true, false));
        // The reward comes now if it was not taken an hour ago, and the list of collected days is
        // the same in both cases.
        Assert.Equal((0, !isTaken), (told!.currentNumber, told.reward != null));
        Assert.Equal([0], told.collectedList!);
    }

    /// <summary>The client reports another time zone with each request. That may gain a day at most.</summary>
    [Theory]
    [InlineData("0 60")]
    [InlineData("0 30 60 30")]
    [InlineData("0 60 120 180 240 300 360 420 480 540 600 660 720 780 840")]
    [InlineData("840 -720")]
    public void NobodyGainsADayByHoppingBetweenTimeZones(string minutes)
    {
        const int Days = 60;
        var zones = minutes.Split(' ').Select(static zone => int.Parse(zone, CultureInfo.InvariantCulture)).ToList();
        var (gifts, points, missions) = (0, 0, new HashSet<UniqueId>());
        // Local midnights of these zones fall on full or half hours, so seven minutes keep the
        // hourly steps away from them.
        Time.Offset += TimeSpan.FromMinutes(7);
        for (var hour = 0; hour < Days * 24; hour++)
        {
            var zone = zones[hour % zones.Count];
            Time.Offset += TimeSpan.FromHours(1);
            Change(player =>
            {
                player.UseTimeZone(zone);
                var before = player.User.vipPoints;
                player.AddLoginPoints();
                points += player.User.vipPoints > before ? 1 : 0;
                gifts += player.CheckIn.CollectToday().reward != null ? 1 : 0;
                // A marker with a new id is put into the missions if there is none. It survives
                // while the set stays the same and is gone once the set is renewed, so the number
                // of different ids is the number of sets the player received.
                var set = player.Missions;
                if (set.missions!.Remove("marked", out var mark))
                    set.missions["marked"] = mark;
                else
                    set.missions["marked"] = new() { missionId = UniqueId.Generate() };
                missions.Add(set.missions["marked"].missionId);
            });
        }
        // 60 days of hourly requests may give between 59 and 62 gifts, login bonuses and mission
        // sets, however often the zone changed.
        Assert.All([gifts, points, missions.Count], static days => Assert.InRange(days, Days - 1, Days + 2));
    }

    /// <summary>Crates stay until they are opened, even if the answer to the request is lost; other gifts are granted at once.</summary>
    [Fact]
    public void ChristmasBringsAGiftADayAndCratesForComingOften()
    {
        Time.Offset += new DateTime(2026, 12, 20, 9, 0, 0, DateTimeKind.Utc) - Server.Now;
        var silver = Kept().softCurrency;
        var first = Result(Client.GetXmasEvent())!;
        Assert.Equal((true, 14, 0, Win), (first.enabled, first.rewards!.Count, first.dayIndex, first.reward!.softCurrency));
        Assert.Null(Result(Client.GetXmasEvent())!.reward);
        // The silver was granted with the first answer, and the second request of that day added
        // nothing.
        Assert.Equal(silver + Win, Kept().softCurrency);
        Assert.Null(Result(Client.CollectXmasBigReward()));
        // Three more days make four visits, which earn the first big reward.
        for (var day = 1; day < 4; day++)
        {
            Pass(1);
            Assert.NotNull(Result(Client.GetXmasEvent())!.reward);
        }
        Assert.Equal(("big_0", 1), Result(Client.CollectXmasBigReward()) is { } big ? (big.key, big.reward!.silverCrate) : default);
        Assert.Null(Result(Client.CollectXmasBigReward()));
        // From the fourth day to the seventh; the two days between are not visited.
        Pass(3);
        // The crate of the seventh day is added to the first.
        Assert.Equal(1, Result(Client.GetXmasEvent())!.reward!.silverCrate);
        RestartServer();
        SignIn(Kept().id);
        // It is still the same day, but crates that wait to be opened are shown again, also after
        // a restart. Opening them below uses up both.
        Assert.Equal(2, Result(Client.GetXmasEvent())!.reward!.silverCrate);
        Assert.Equal(2, Result(Client.ClaimXmasRewards())!.rewards!.Count);
        Assert.Null(Result(Client.ClaimXmasRewards()));
        Assert.Null(Result(Client.GetXmasEvent())!.reward);
        Pass(30);
        Assert.False(Result(Client.GetXmasEvent())!.enabled);
    }

    /// <summary>A player in New York plays each evening, sometimes before and sometimes after midnight. Only the gifts of the two days
    /// without a visit are missing.</summary>
    [Fact]
    public void EachOfHisDaysOfChristmasHasItsGift()
    {
        Change(player => (player.Account.TimeZone, player.Account.TimeZoneSince) = (-5 * 60, player.Now));
        var (first, visits) = (new DateTime(2026, 12, 20, 23, 30, 0, DateTimeKind.Utc), 0);
        foreach (var day in Enumerable.Range(0, 13).Where(static day => day is not (5 or 6)))
        {
            // 23:30 UTC is 18:30 for the player, and an hour more is past midnight in UTC but not
            // for him. Days 1, 4, 7 and 10 use the later time.
            Time.Offset += first.AddDays(day).AddHours(day % 3 == 1 ? 1 : 0) - Server.Now;
            Assert.Equal(++visits, Result(Client.GetXmasEvent())!.collectedRewards!.Count);
            // A second request on the same day must not add a gift.
            Assert.Equal(visits, Result(Client.GetXmasEvent())!.collectedRewards!.Count);
        }
    }

    /// <summary>The client reports another time zone each minute, so that midnight lies between any two requests: further and further in
    /// the west, or to and fro.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NobodyHasAllOfChristmasInAQuarterOfAnHour(bool isToAndFro)
    {
        Time.Offset += new DateTime(2027, 1, 1, 14, 0, 0, DateTimeKind.Utc) - Server.Now;
        for (var minute = 0; minute < 15; minute++, Time.Offset += TimeSpan.FromMinutes(1))
        {
            Change(player =>
            {
                // At minute 5, a zone of 595 minutes puts 14:05 UTC at midnight again. To and fro,
                // minute 5 is 23:05 with 540 minutes, and minute 6 is 00:06 with 600.
                player.UseTimeZone((10 * 60) - (isToAndFro ? minute % 2 * 60 : minute));
                player.Christmas.Show();
            });
        }
        Change(static player => Assert.InRange(player.Account.Christmas!.Collected.Count, 1, 2));
    }

    /// <summary>Playing counts as a visit even if the client reports logins only once a week.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(6, false)]
    [InlineData(7, true)]
    public void OnlyWhoWasAwayIsWelcomedBack(int daysBetweenVisits, bool isWelcome)
    {
        Change(static player => player.AddLoginPoints());
        for (var day = 0; day < 7; day += daysBetweenVisits)
        {
            Pass(daysBetweenVisits);
            // Reading the account is the visit here; no login points are asked for in the loop.
            // With a step of 6 the logins lie 12 days apart, but the longest absence is 6 days,
            // which is too short for a welcome.
            Kept();
        }
        Change(player =>
        {
            player.AddLoginPoints();
            Assert.Equal(isWelcome, player.Account.CameBack != default);
        });
    }

    /// <summary>Only payments during the event count towards its rewards; earlier ones decide which rewards it offers.</summary>
    [Fact]
    public void ARechargeCountsWhatIsPaidWhileItRuns()
    {
        Change(static player => player.BuyForMoney(Named(Data.Packs, "Gold 1").BaseStoreInfo.IapId!.ToString(), "before"));
        Time.Offset += new DateTime(2026, 3, 3, 9, 0, 0, DateTimeKind.Utc) - Server.Now;
        Change(static player => player.BuyForMoney(Named(Data.Packs, "Gold 3").BaseStoreInfo.IapId!.ToString(), "during"));
        var paid = Assert.Single(Result(Client.GetAccumulativeActivity(false))!.accumulativeRecharge!);
        // The earlier payment shows in the pool that is offered, but not in the total.
        Assert.Equal(("2026-03-02 00:00:00", "1"), (paid.Key, paid.Value.poolId));
        var price = Data.Products.First(static product => product.Name == "Gold 3").ExpectedPriceDollars;
        // 9.99 counts as 10, so the reward for 10 is reached by this one payment. If the earlier
        // payment counted too, the total would be higher.
        Assert.Equal((9.99m, "10"), (price, paid.Value.totalRecharge));
        Assert.Null(Result(Client.ClaimAccumulativeActivityReward("50")));
        // The rewards can be claimed in either order, the higher one first, but none of them
        // twice.
        Assert.NotNull(Result(Client.ClaimAccumulativeActivityReward("10")));
        Assert.NotNull(Result(Client.ClaimAccumulativeActivityReward("5")));
        Assert.Null(Result(Client.ClaimAccumulativeActivityReward("5")));
        Assert.Equal(2, Kept().luckyTicket);
    }

    /// <summary>The server's clock was ahead for an evening on which the player played and bought something.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    public void WhatIsPaidForEndsOnItsOwnDayWhateverTheClockDid(int daysWrong)
    {
        SignIn();
        var (vip, fuel, paint) = (Server.Now.AddDays(30), Server.Now.AddDays(2), Data.Patterns[0].UniqueId);
        Change(player =>
        {
            (player.User.vipEndingDate, player.User.freeEnergyEndingDate, player.User.activePatternId) = (vip, fuel, paint);
            player.Patterns.Add(new() { patternId = paint, expiresAt = vip });
        });
        // With 40 days, the VIP time, the fuel and the pattern have all run out by the wrong
        // clock. The read that follows makes the server deal with the account at that time.
        Pass(daysWrong);
        Kept();
        Change(static player => player.AddVipTime(TimeSpan.FromDays(1)));
        Time.Offset += TimeSpan.FromHours(2);
        Kept();
        Time.Offset -= TimeSpan.FromHours(2);
        // Together with the line above, this takes the clock back to the right time.
        Pass(-daysWrong);
        var kept = Kept();
        // The day bought under the wrong clock is added to the real end of the VIP time, not
        // counted from the wrong date. The three hours leave room for the two that were played.
        Assert.Equal(vip.AddDays(1), kept.vipEndingDate!.Value, TimeSpan.FromHours(3));
        Assert.Equal((fuel, paint, vip), (kept.freeEnergyEndingDate, kept.activePatternId, Assert.Single(kept.patterns!).expiresAt));
    }

    /// <summary>An item that was consumed stays consumed when the server's clock is put back by some minutes.</summary>
    [Fact]
    public void WhatIsUsedUpDoesNotComeBackWithTheRightTime()
    {
        SignIn();
        var paint = Kept().inventoryItems![0].id;
        Time.Offset += TimeSpan.FromHours(9);
        Assert.True(Result(Client.ConsumeInventoryItem(paint)));
        // Undoing the effects of a wrong clock must not go so far that a small correction brings
        // back an item used minutes before.
        Time.Offset -= TimeSpan.FromMinutes(5);
        Assert.DoesNotContain(Kept().inventoryItems!, item => item.id == paint);
    }

    [Fact]
    public void OnlyDevelopersTurnTheCalendar()
    {
        Assert.False(Result(Client.MockServerDate(3)));
        Assert.False(Result(Client.GiveUserToken(Data.Tokens[0].UniqueId.ToString(), 5)));
        // The same kinds of request were refused above, so this switch is what allows them.
        Server.IsForDevelopers = true;
        var pushed = new List<string>();
        Client.EventPushReceived += (route, _) => pushed.Add(route);
        var now = Server.Now;
        Assert.True(Result(Client.MockServerDate(3)));
        // Shifts add up to 5 days, a rollback undoes the last one and leaves 3, and a reset clears
        // the rest. Rounding hides the time that the test itself takes.
        Assert.True(Result(Client.MockServerDate(2)));
        Assert.Equal(5, Math.Round((Server.Now - now).TotalDays));
        Assert.True(Result(Client.RollBackServerDate()));
        Assert.Equal(3, Math.Round((Server.Now - now).TotalDays));
        Assert.True(Result(Client.ResetServerDate()));
        Assert.Equal(0, Math.Round((Server.Now - now).TotalDays));
        // Four changes of the date must bring at least four notices to the client.
        FramesUntil(() => pushed.Count >= 4);
        Assert.True(Result(Client.SkipCheckinDayCheat(2)));
        Assert.Equal(2, Ask().currentNumber);
    }

    private void Pass(int days) => Time.Offset += TimeSpan.FromDays(days);

    /// <summary>
    /// With -1 for the day and both flags off, the week is read and nothing is taken.
    /// </summary>
    private NewCheckInEvent Ask() => Result(Client.GetNewCheckInRewards(0, -1, false, false))!;

    /// <summary>
    /// Takes today's gift. If it is already taken, the answer still comes, but its reward is null.
    /// </summary>
    private NewCheckInEvent CheckIn() => Result(Client.GetNewCheckInRewards(0, -1, true, false))!;

    /// <summary>
    /// Names a day to buy back. Null means that the day was refused, so the result stays nullable.
    /// </summary>
    private NewCheckInEvent? Fill(int day) => Result(Client.GetNewCheckInRewards(0, day, true, false));

    /// <summary>
    /// The last flag selects the extra row, where a day is named as well. Null is a refusal here
    /// too.
    /// </summary>
    private NewCheckInEvent? TakeExtra(int day) => Result(Client.GetNewCheckInRewards(0, day, false, true));

    private static T Named<T>(IEnumerable<T> records, string name)
        where T : Duskroll.Data.DataRecord => records.First(record => record.Name == name);
}
