/*
 * Checks how orders, event missions, season coins and the legion's weekly mission are earned, paid
 * and ended. The tests move time by adding to Time.Offset, and Fight credits wins directly to the
 * player, so no battle runs. They then make requests through the client and compare the answers
 * with the kept account. A claim or purchase that is refused shows as null from Result. Many steps
 * depend on the clock's position set by the steps before them, so their order matters.
 */
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>Service orders, season orders and the legion's weekly mission.</summary>
public sealed class SeasonTests : AccountServerTest
{
    private const int Service = Activity.MilitaryMeritCategory_0;

    [Fact]
    public void ADoubledBattleBringsWhatTheGameCounts()
    {
        const int season = Activity.MilitaryMeritCategory_1;
        Enlist(gold: 500);
        Time.Offset += TimeSpan.FromDays(1);
        // One battle brings 25 points and the only reward needs 50, so two counted battles are
        // just enough.
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = season, contents = [new() { target = 50, rewards = new() { luckyTicket = 1 } }],
            config = new()
            {
                enabled = true, rewardPerBattle = 25, rewardPerKill = 0, dailyLimit = 150, gearLimit = 60,
                startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}", endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        Fight(battles: 1);
        var before = Kept().totalBattles;
        var place = Data.AdsPlacements.First(static place => place.Name == "Double Reward");
        Assert.True(Result(Client.GetExtraBattleReward(place, Server.Now, 0)));
        // The count was read after the first battle, so 1 is added to include it. If the doubled
        // reward counts as one more battle, this gives 2, and 25 * 2 = 50 points.
        var counted = Kept().totalBattles - before + 1;
        Assert.Equal(2, counted);
        // The game claims points for all battles that its statistics count.
        Assert.Equal(50, Result(Client.UpadteMilitaryMerit(season, 25 * counted))!.totalScores);
    }

    [Fact]
    public void AnOrdersRewardsAreTakenOnceAndTheSecondRowIsForWhoBoughtIt()
    {
        Enlist(gold: 500);
        var steps = Server.Configuration.Values.militaryMerit![0].contents!;
        Fight(battles: 20);
        var merit = Result(Client.GetMilitaryMerit(Service))!;
        // A single win brings 25 points, as the test of the season's end shows, so twenty wins
        // would bring 500. The daily limit stops them at 100.
        Assert.Equal((100, 100), (merit.dailyScore, merit.totalScores));
        Time.Offset += TimeSpan.FromDays(1);
        // A new day clears the daily score and keeps the total. The tuple is evaluated from left
        // to right, so the request is answered before Merit reads the client's copy.
        Assert.Equal((0, 100), (Result(Client.GetMilitaryMerit(Service))!.dailyScore, Merit.totalScores));
        Fight(battles: 20);

        // The player now has 200 points, which is too few for the third step. The second step, at
        // 140, is reached, but its extra row needs the pack bought below, and its base row pays
        // only once.
        Assert.Null(Result(Client.ClaimMilitaryMerit(Service, steps[2].target, "base")));
        Assert.Null(Result(Client.ClaimMilitaryMerit(Service, steps[1].target, "extra")));
        Assert.Equal([140], Result(Client.ClaimMilitaryMerit(Service, steps[1].target, "base"))!.receivedRewards);
        Assert.Null(Result(Client.ClaimMilitaryMerit(Service, steps[1].target, "base")));
        Assert.Equal(10, Kept().militaryToken);

        Assert.NotNull(Result(Client.BuyPack(App.Packs.First(pack => pack.Name == "Full Pay").UniqueId, Store.Currency.Hard, 1)));
        Assert.NotNull(Result(Client.ClaimMilitaryMerit(Service, steps[0].target, "all")));
        // Across the purchase and the claim of both rows, gold falls from 500 to 100 and tokens
        // rise from 10 to 20.
        Assert.Equal((100, 20), (Kept().hardCurrency, Kept().militaryToken));
        // Points can only be bought in the last days.
        Assert.Null(Result(Client.ConvertMilitaryMerit(Service, steps[2].target)));
        // Moves the clock to exactly two days before the order's end, where the purchase of points
        // that was just refused is allowed. The missing points cost 3 gold, from 100 to 97.
        Time.Offset += Merit.endDate - Server.Now - TimeSpan.FromDays(2);
        Assert.Equal(steps[2].target, Result(Client.ConvertMilitaryMerit(Service, steps[2].target))!.totalScores);
        Assert.Equal(97, Kept().hardCurrency);
    }

    /// <summary>Rewards that were reached but not collected are granted when the order ends, except for a second row that wasn't bought.
    /// Moving the clock back and forth grants nothing twice.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatNobodyCollectedIsTheirsWhenTheSeasonEnds(bool hasExtraRow)
    {
        Enlist(gold: 0);
        // The score is set directly because the daily limit would keep battles from reaching 350
        // in one day.
        Change(player =>
        {
            var merit = player.MilitaryOrders.Find(Service)!;
            (merit.totalScores, merit.hasExtraRewards) = (350, hasExtraRow);
        });
        // One step is claimed by hand, so the settlement at the end has to leave it out.
        Result(Client.ClaimMilitaryMerit(Service, 140, "base"));
        var end = Result(Client.GetMilitaryMerit(Service))!.endDate;
        // Five seconds before the end, only the 10 tokens claimed by hand are there. This shows
        // that the rest comes from passing the end and not from an earlier request.
        Time.Offset += end - Server.Now - TimeSpan.FromSeconds(5);
        Assert.Equal((0, 10), (Kept().hardCurrency, Kept().militaryToken));
        Time.Offset += TimeSpan.FromSeconds(5);
        // The end adds 15 tokens for the uncollected base rewards, 10 + 15 = 25. With the extra
        // row it adds 40, which makes 50.
        Assert.Equal((0, hasExtraRow ? 50 : 25), (Kept().hardCurrency, Kept().militaryToken));
        // The letter only tells of the end. It has no annex, since the tokens are already in the
        // account.
        Assert.Single(Result(Client.GetUserEmails())!.emails!, static letter => letter is { title: "Service order", annex: null });
        // The next order starts at the very moment the last one ended, with no points.
        Assert.Equal((0, end), (Result(Client.GetMilitaryMerit(Service))!.totalScores, Merit.startDate));

        Fight(battles: 1);
        // The clock now stands before the end of the settled order. The new order must keep its 25
        // points and its start through the trip back and forth, and the tokens must stay as they
        // were.
        Time.Offset -= TimeSpan.FromDays(31);
        Assert.Equal(25, Result(Client.GetMilitaryMerit(Service))!.totalScores);
        Time.Offset += TimeSpan.FromDays(31);
        Assert.Equal((25, end), (Result(Client.GetMilitaryMerit(Service))!.totalScores, Merit.startDate));
        Assert.Equal((0, hasExtraRow ? 50 : 25), (Kept().hardCurrency, Kept().militaryToken));
    }

    /// <summary>A crate that wasn't collected is opened when the order ends, and is shown separately from a purchase at that
    /// moment.</summary>
    [Fact]
    public void AnOrdersLastCrateIsToldOfByItself()
    {
        Enlist(gold: 100);
        Change(player =>
        {
            var merit = player.MilitaryOrders.Find(Service)!;
            (merit.totalScores, merit.hasExtraRewards) = (700, true);
        });
        // The clock stops exactly at the end, so the purchase below is the first request after it
        // and the old order is settled along with it.
        Time.Offset += Result(Client.GetMilitaryMerit(Service))!.endDate - Server.Now;
        // Only chestRewards may be null here. A refused purchase would have no answer at all, and
        // reading the property would throw.
        Assert.Null(Result(
            Client.BuyPack(Data.Packs.First(static pack => pack.Name == "1 Day of VIP").UniqueId, Store.Currency.Hard))!.chestRewards);
        Fetch();
        Assert.True(Profile.HasUnseenCrates);
        Assert.Single(Result(Client.GetAccumulativeActivity(true))!.paidCrates!);
    }

    /// <summary>While season coins can be earned there are missions and an order for them. Each battle counts once for the order, up to the
    /// daily limit.</summary>
    [Fact]
    public void ASeasonBringsMissionsAndAnOrderOfItsOwn()
    {
        const int season = Activity.MilitaryMeritCategory_1;
        Enlist(gold: 0);
        // Before a season is configured, its order is null and none of the missions belongs to an
        // event.
        Assert.Null(Result(Client.GetMilitaryMerit(season)));
        Assert.DoesNotContain(Result(Client.AskForMissions(0))!.dailyMissions!.missions!.Values, mission => mission.isEvent);
        Time.Offset += TimeSpan.FromDays(1);
        Server.Configuration.Values.militaryMerit!.Add(new()
        {
            category = season, contents = [new() { target = 50, rewards = new() { luckyTicket = 1 } }, new() { target = 90 }],
            config = new()
            {
                enabled = true, rewardPerBattle = 10, rewardPerKill = 1, dailyLimit = 60, gearLimit = 60,
                startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
                endDate = $"{Server.Now.AddDays(9):yyyy-MM-dd HH:mm:ss}",
            },
        });
        // The shop stays open two days longer than the order, 11 days against 9. Its unlock level
        // is set to the first one so that a low level doesn't keep the season from this player.
        var shop = Server.Configuration.Values.tokenShop!;
        (shop.startDate, shop.endDate) = ($"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}", $"{Server.Now.AddDays(11):yyyy-MM-dd HH:mm:ss}");
        shop.levelUnlocked = Data.PlayerLevels[0].UniqueId;
        var missions = Result(Client.AskForMissions(0))!.dailyMissions!.missions!.Values.Where(mission => mission.isEvent).ToList();
        Assert.Equal(2, missions.Count);
        Fight(battles: 4);
        Assert.True(
            Result(Client.CollectDailyMissionReward(missions[0].missionId))!.missions![missions[0].missionId.ToString()].rewardCollected);
        var reward = Data.Missions[missions[0].missionId].Rewards.Tokens[0];
        // The account held none of these tokens before, so the amount kept equals the mission's
        // reward.
        Assert.Equal(reward.amount, Kept().tokenCollection![reward.id]);

        // Four battles at 10 points allow 40, however much the client claims. The next claim is
        // refused because no battle is left to count.
        Assert.Equal(40, Result(Client.UpadteMilitaryMerit(season, 1_000_000))!.totalScores);
        Assert.Null(Result(Client.UpadteMilitaryMerit(season, 10)));
        Fight(battles: 3);
        // Three more battles would make 70, but the daily limit holds both scores at 60.
        Assert.Equal(
            (60, 60), (Result(Client.UpadteMilitaryMerit(season, 30))!.totalScores, Profile.AllMilitaryMeritData[season].dailyScore));
        Assert.NotNull(Result(Client.ClaimMilitaryMerit(season, 50, "base")));
        // The score is set directly, past the daily limit. The step at 90 is now reached but lies
        // above the gear limit of 60, so only the missing gear can refuse it.
        Change(player => player.MilitaryOrders.Find(season)!.totalScores = 90);
        Assert.Null(Result(Client.ClaimMilitaryMerit(season, 90, "base")));

        // Rewards beyond the limit require the season's gear, which can be bought once.
        Change(player => player.User.hardCurrency = 500);
        var gear = App.Packs.First(pack => pack.Name == "Season Gear").UniqueId;
        Assert.NotNull(Result(Client.BuyPack(gear, Store.Currency.Hard, 1)));
        Assert.Null(Result(Client.BuyPack(gear, Store.Currency.Hard, 1)));
        // Gold falls from 500 to 400, so the refused second purchase cost nothing.
        Assert.Equal(400, Kept().hardCurrency);
        Assert.NotNull(Result(Client.ClaimMilitaryMerit(season, 90, "base")));
        // The gear opens base rewards above the limit, but not the extra row.
        Assert.Null(Result(Client.ClaimMilitaryMerit(season, 90, "extra")));
    }

    /// <summary>Season coins that weren't collected come by letter while their shop is open, for two days after the season. Players who
    /// return later find neither coins nor letters about them.</summary>
    [Theory]
    [InlineData(1, 85, "Lucky Draw,Season order")]
    [InlineData(3, 0, "")]
    [InlineData(78, 0, "")]
    public void CoinsComeAfterHimAsLongAsTheyBuySomething(int daysAway, int coins, string letters)
    {
        var coin = Data.Tokens.OfType<IntegralTokenData>().Single().UniqueId;
        // Starts 50 hours before the shop closes, which is 2 hours before the season ends. One day
        // away leads to 26 hours before closing, when coins still come. Three days lead to 22
        // hours after it, when they don't.
        Time.Offset += Server.Configuration.Values.tokenShop!.EndDate!.Value - TimeSpan.FromHours(50) - Server.Now;
        SignIn();
        Change(Veteran.Become);
        // Leaves something uncollected in each source of coins: points in the order, finished
        // event missions, and seven draws of which only the reward "5" was taken. The player
        // already holds 15 coins, so an expected 85 means that 70 were added.
        Change(player =>
        {
            player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_1)!.totalScores = 350;
            foreach (var mission in player.Missions.missions!.Values.Where(static mission => mission.isEvent))
                mission.progress = mission.targetValue;
            (player.User.luckDrawStates!.count, player.User.tokenCollection![coin]) = (7, 15);
            player.User.luckDrawStates.receivedRewards.Add("5");
        });
        Time.Offset += TimeSpan.FromDays(daysAway);
        Fetch();
        AssertBothSidesAgree();
        Assert.Equal((coins, letters), (Kept().tokenCollection!.GetValueOrDefault(coin), Letters()));

        // Other letters are left out and the titles are sorted, so the order of arrival doesn't
        // matter. No matching letter gives an empty string.
        string Letters() => string.Join(',', Result(Client.GetUserEmails())!.emails!.Select(static letter => letter.title)
            .Where(static title => title is "Lucky Draw" or "Season order").Order());
    }

    [Fact]
    public void AGiftWithMoreThanCoinsOutlivesTheirSeason()
    {
        SignIn();
        Time.Offset += Server.Configuration.Values.tokenShop!.EndDate!.Value - Server.Now + TimeSpan.FromDays(1);
        SignIn();
        Change(player =>
        {
            // Each token is sent twice, once alone and once with 5 silver, to show which letters
            // are kept after the season.
            foreach (var (token, silver) in Data.Tokens.SelectMany(static token => new[] { (token, 0), (token, 5) }))
            {
                Mailer.SendReward(player, "events.service-order", new()
                {
                    softCurrency = silver, tokens = [new() { id = token.UniqueId, amount = 2 }],
                });
                // The title marks the letter for the check below. This relies on SendReward
                // putting the newest letter first.
                player.Letters[0].title = $"{token.GetType().Name} {silver}";
            }
        });
        var letters = Result(Client.GetUserEmails())!.emails!.FindAll(static letter => letter.annex is { tokens.Count: > 0 });
        // Only the letter with nothing but season coins is gone. Several tokens can share a type
        // and so a title, hence Distinct.
        Assert.Equal(
            ["IntegralTokenData 5", "TankTokenData 0", "TankTokenData 5"],
            letters.Select(static letter => letter.title!).Distinct().Order());
    }

    [Fact]
    public void AClanFightsUntilFridayAndIsPaidFromSaturdayOn()
    {
        SignIn();
        EnterLegion();
        // The week starts on Monday at one o'clock, so adding whole days later lands at the same
        // hour of a known weekday.
        Time.Offset += UntilMonday + TimeSpan.FromHours(1);
        Fight(battles: 30);
        var first = Profile.PublicId;
        // Signing in without an id brings a second player, whose wins join the first one's: 30 +
        // 25 = 55.
        SignIn();
        EnterLegion();
        Fight(battles: 25);
        var told = Result(Client.AskForClanMission())!;
        Assert.Equal((55, 25, false), (told.clanMission!.mission!.progress, told.clanMission.ownContribution, told.clanMission.canClaim));
        Assert.Equal((30, 25), (told.contributions![first], told.contributions[Profile.PublicId]));
        Assert.Null(Result(Client.CollectClanMissionReward()));

        // It is now Saturday. The three wins no longer count, so progress stays at 55 and not 58,
        // and the reward can be claimed.
        Time.Offset += TimeSpan.FromDays(5);
        Fight(battles: 3);
        told = Result(Client.AskForClanMission())!;
        Assert.Equal((55, true), (told.clanMission!.mission!.progress, told.clanMission.canClaim));
        // The first two levels took 20 and 48 wins.
        var mission = Data.ClanMissions[told.clanMission.mission.missionId];
        Assert.Equal((2, 7), (mission.GetLevel(55), mission.GetReward(2)));
        // The reward is claimed late, and once more because the answer was lost.
        Time.Offset += TimeSpan.FromDays(2);
        var gold = Kept().hardCurrency;
        Assert.True(Result(Client.CollectClanMissionReward())!.claimed);
        // The repeated claim is answered like the first, but the gold rises by 7 only once.
        Assert.True(Result(Client.CollectClanMissionReward())!.claimed);
        Assert.Equal(gold + 7, Kept().hardCurrency);
        Assert.Equal(0, Result(Client.AskForClanMission())!.clanMission!.mission!.progress);
    }

    /// <summary>A reward that wasn't collected comes by letter, once. Its size depends on what all members reached together, even if the
    /// player has left or others fought on.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(false, 5)]
    [InlineData(true, 0)]
    public void TheLegionsGoldGoesAfterWhoDidntCollectIt(bool leaves, int weeksAway)
    {
        SignIn();
        var (mate, legion) = (Profile.Id, EnterLegion());
        Time.Offset += UntilMonday + TimeSpan.FromHours(1);
        Fight(battles: 30);
        SignIn();
        EnterLegion();
        Fight(battles: 25);
        // The player leaves after winning 25 battles and before the week ends, and those wins must
        // still count towards the 55.
        if (leaves)
            Assert.True(Result(Client.LeaveClan(legion)));
        var own = Profile.Id;
        // The loop runs once more than weeksAway, so 0 passes one week and 5 passes six. The
        // mate's single win each week keeps the legion active while the player is away.
        for (var week = 0; week <= weeksAway; week++)
        {
            Time.Offset += TimeSpan.FromDays(7);
            SignIn(mate);
            Fight(battles: 1);
        }
        SignIn(own);
        var gold = Kept().hardCurrency;
        // By now the reward can no longer be claimed directly and has to come by letter.
        Assert.Null(Result(Client.CollectClanMissionReward()));
        Fetch();
        var letter = Assert.Single(Result(Client.GetUserEmails())!.emails!, static letter => letter.title == "Your legion’s mission");
        Result(Client.MarkUserEmailAsRead(letter.emailId, true));
        Result(Client.ReceiveEmailReward(letter.emailId));
        // The 7 gold belong to the second level, which the legion's 55 wins reached together.
        Assert.Equal(gold + 7, Kept().hardCurrency);
    }

    /// <summary>The clock was wrong for an evening in the middle of the week, on which the player signed in.</summary>
    [Theory]
    [InlineData(-9)]
    [InlineData(-40)]
    [InlineData(12)]
    [InlineData(40)]
    public void AWeeksWorkForTheLegionIsPaidOnceWhateverTheClockDid(int daysWrong)
    {
        Time.Offset += UntilMonday + TimeSpan.FromHours(1);
        SignIn();
        EnterLegion();
        // The week under test begins here, on the Monday after joining.
        Time.Offset += TimeSpan.FromDays(7);
        Fight(battles: 30);
        Time.Offset += TimeSpan.FromDays(2);
        Change(static player => player.CountForWar(3000));
        // From Wednesday, -9 days leads to the Monday of the week before and 12 days to the Monday
        // after next. The larger jumps go further, -40 to before the player joined.
        Time.Offset += TimeSpan.FromDays(daysWrong);
        Fetch();
        // Undoes the wrong jump and adds two hours, so it is Wednesday again. The next 25 wins
        // must join the 30 from before the jump, or the week would pay less than 7 gold.
        Time.Offset += TimeSpan.FromHours(2) - TimeSpan.FromDays(daysWrong);
        Fetch();
        Fight(battles: 25);
        // Two later visits, 14 and then 60 more days on, give the server the chance to pay again.
        // The sums over all letters show that it doesn't.
        Time.Offset += TimeSpan.FromDays(14);
        Fetch();
        Time.Offset += TimeSpan.FromDays(60);
        Fetch();
        var gifts = Result(Client.GetUserEmails())!.emails!;
        Assert.Equal(
            7, gifts.Where(static letter => letter.title == "Your legion’s mission").Sum(static letter => letter.annex!.hardCurrency));
        Assert.Equal(3, gifts.Where(static letter => letter.title == "Your legion’s war").Sum(static letter => letter.annex!.chests.Count));
    }

    [Fact]
    public void AnotherTimeZoneMakesNoNewMissions()
    {
        SignIn();
        // Sets the clock to ten in the morning of the next day.
        Time.Offset += Server.Now.Date.AddHours(34) - Server.Now;
        Result(Client.AskForMissions(60));
        var first = Result(Client.AskForMissions(60))!.dailyMissions!.lastUpdate;
        // Fourteen offsets at 30 minutes each take seven hours, so the server's clock only gets
        // from 10:00 to 17:00 and a new set could only come from the change of zone.
        for (var zone = -720; zone <= 840; zone += 120)
        {
            Time.Offset += TimeSpan.FromMinutes(30);
            // A change by one hour may be daylight saving time, which moves the player's day.
            Assert.Equal(first, Result(Client.AskForMissions(zone))!.dailyMissions!.lastUpdate, TimeSpan.FromHours(1));
        }
        // After more than a week, a new offset is accepted. It is asked for on one day and checked
        // on the next.
        Time.Offset += TimeSpan.FromDays(8);
        Result(Client.AskForMissions(600));
        Time.Offset += TimeSpan.FromDays(1);
        Assert.Equal(600, Result(Client.AskForMissions(600))!.dailyMissions!.utcOffset);
    }

    /// <summary>
    /// Reads the client's copy at each use, so it shows the state after the latest answer.
    /// </summary>
    private static MilitaryMerit Merit => Profile.AllMilitaryMeritData[Service];

    /// <summary>Signs in a player with the rank of private, the first with service orders.</summary>
    private void Enlist(int gold)
    {
        SignIn();
        Change(player =>
        {
            // The score comes first, because levels gained by it can bring gold, which would
            // change the amount set below.
            player.AddScore(150);
            (player.User.hardCurrency, player.User.militaryToken) = (gold, 0);
        });
    }

    /// <summary>Wins battles, without the gold for levels gained by them.</summary>
    private void Fight(int battles) => Change(player =>
    {
        // Everything that the wins do to the gold is undone at the end, so tests can compare exact
        // amounts. Points, missions and battle counts stay.
        var gold = player.User.hardCurrency;
        for (var i = 0; i < battles; i++)
            player.Credit(new() { win = true }, Player.Wage.WithoutResult);
        player.User.hardCurrency = gold;
    });
}
