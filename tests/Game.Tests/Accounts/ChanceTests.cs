/*
 * Plays the lucky draw and the fortune tower as a client and checks what the account server stores
 * and pays. The constructor prepares one signed-in player for each test. Requests go through
 * Client, and a null result stands for a refusal. Change acts on the player at the server, Kept
 * gives the balances to compare, and Time.Offset moves the clock over days and weeks. Balances are
 * read before the step they measure, so the order of lines within a test matters.
 */
using Duskroll.Events;
using Duskroll.Events.Tower;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players.Records;
using Duskroll.Server.Configuration;
using static Duskroll.Events.Tower.FortuneTowerManager;

namespace Duskroll.Tests.Accounts;

/// <summary>The lucky draw and the fortune tower on the account server.</summary>
public sealed class ChanceTests : AccountServerTest
{
    /// <summary>
    /// The 100 gold set here is what the tests count down from, so another amount would change
    /// which payments are refused.
    /// </summary>
    public ChanceTests()
    {
        SignIn();
        Change(
            static player =>
                (player.User.totalBattles, player.User.levelId, player.User.hardCurrency) =
                    (BattlesNeeded, player.Data.PlayerLevels[3].UniqueId, 100));
        Fetch();
    }

    /// <summary>
    /// Looked up in Profile at each use, so that an assertion sees the state after the latest
    /// request.
    /// </summary>
    private FortuneTower Tower => Profile.FortuneTowerData!;

    /// <summary>Leaving the tower pays out all that was found, and the prize for reaching the top, once.</summary>
    [Fact]
    public void WhoTurnsNoMineTakesEverythingHome()
    {
        Assert.Equal((true, false), (Result(Client.GetFortuneTower())!.isFree, Tower.isInTower));
        Result(Client.StartFortuneTower(FortuneTower_Free));
        Assert.Equal((1, true, false), (Tower.level, Tower.isInTower, Tower.isFree));
        var silver = Kept().softCurrency;
        for (var floor = 1; floor <= 10; floor++)
        {
            // Floors 5 and 10 have no mine: 4 % 5 is 4, which expects one, and 5 % 5 is 0, which
            // expects none.
            Assert.Equal(
                (floor, 5, floor % 5 == 0 ? 0 : 1),
                (Tower.level, Tower.currentRewards!.Count, Tower.currentRewards.Count(static card => card.death)));
            Assert.NotNull(Result(Client.UpadteFortuneTower(Tower.currentRewards.FindIndex(static card => !card.death))));
        }
        // Ten turns raise the level only nine times, from 1 to 10. The last one leaves the top
        // floor without cards, so a further turn is refused.
        Assert.Equal((10, 0), (Tower.level, Tower.currentRewards!.Count));
        Assert.Null(Result(Client.UpadteFortuneTower(0)));
        // Taken before the claim, while the finds are only noted in the tower and the purse is
        // still unchanged.
        var found = Tower.totalRewards!;
        Assert.Equal(silver, Kept().softCurrency);

        var crate = Assert.Single(Result(Client.CompleteFortuneTower(FortuneTower_Claim))!.chestRewards!.rewards!);
        Assert.Equal((silver + found.softCurrency + crate.softCurrency, found.luckyTicket + 1), (Kept().softCurrency, Kept().luckyTicket));
        Assert.False(Tower.isInTower);
        Assert.Null(Result(Client.CompleteFortuneTower(FortuneTower_Claim)));
        // The second climb of a day costs gold.
        Assert.Null(Result(Client.StartFortuneTower(FortuneTower_Free)));
        // Read after the claim, whose payout may contain gold, so that the difference is the price
        // of the climb alone.
        var gold = Kept().hardCurrency;
        Assert.NotNull(Result(Client.StartFortuneTower(FortuneTower_Gold)));
        Assert.Equal(gold - 15, Kept().hardCurrency);
        Time.Offset += TimeSpan.FromDays(1);
        Assert.True(Result(Client.GetFortuneTower())!.isFree);
    }

    /// <summary>Going on after a mine costs more each time, and the mine is gone from its floor.</summary>
    [Fact]
    public void AMineTakesAllUnlessHeGoesOn()
    {
        Result(Client.StartFortuneTower(FortuneTower_Free));
        TurnMine();
        Assert.Equal((FortuneTowerStatus_Death, 1, true), (Tower.status, Tower.deathCount, Tower.adResurgence));
        Assert.Null(Result(Client.CompleteFortuneTower(FortuneTower_Claim)));
        Assert.Null(Result(Client.UpadteFortuneTower(0)));
        // The position has to be found while the card is still marked as a mine, since going on
        // clears it.
        var mine = Tower.currentRewards!.FindIndex(static card => card.death);
        Assert.Equal(FortuneTowerStatus_Resurgence, Result(Client.ResurgenceFortuneTower(FortuneTower_Ad))!.status);
        Assert.True(IsClearedMine(Tower.currentRewards![mine]));
        Assert.Null(Result(Client.UpadteFortuneTower(mine)));
        // Going on by advertisement costs no gold and doesn't lead to the next floor.
        Assert.Equal((100, 1), (Kept().hardCurrency, Tower.level));
        // A floor has at most one mine, so the neighbouring card has none. The remainder wraps
        // from the last card, 4, to 0.
        Assert.Equal(2, Result(Client.UpadteFortuneTower((mine + 1) % 5))!.level);

        // These are floors 2, 3 and 4. The advertisement was used up on floor 1, so only gold
        // helps, and 100 - 10 - 20 - 40 leaves 30 for the mine after them.
        foreach (var price in (int[])[10, 20, 40])
        {
            TurnMine();
            Assert.Null(Result(Client.ResurgenceFortuneTower(FortuneTower_Ad)));
            var gold = Kept().hardCurrency;
            Result(Client.ResurgenceFortuneTower(FortuneTower_Gold));
            Assert.Equal(gold - price, Kept().hardCurrency);
            Result(Client.UpadteFortuneTower(Tower.currentRewards!.FindIndex(static card => !IsClearedMine(card))));
        }
        TurnMine();
        // The player has less gold than the highest price, at which it stays.
        Assert.Null(Result(Client.ResurgenceFortuneTower(FortuneTower_Gold)));
        var before = Kept().softCurrency;
        Result(Client.CompleteFortuneTower(FortuneTower_Abandon));
        Assert.Equal((before, false), (Kept().softCurrency, Tower.isInTower));
    }

    /// <summary>2026 has 53 weeks.</summary>
    [Fact]
    public void TheNewYearHasAnotherWheel()
    {
        var wheels = new List<string>();
        // The difference to the server's present time lands on this date whenever the test runs.
        // It lies in week 53, and seven days later it is week 1. Both are odd, so a wheel that
        // alternated by week number alone would repeat.
        Time.Offset += new DateTime(2026, 12, 30, 12, 0, 0, DateTimeKind.Utc) - Server.Now;
        for (var week = 0; week < 2; week++)
        {
            Change(player => wheels.Add(Json.Text(player.Activities.CurrentluckDrawRewards)));
            Time.Offset += TimeSpan.FromDays(7);
        }
        Assert.NotEqual(wheels[0], wheels[1]);
    }

    /// <summary>The game's days of the draw end a second before midnight. That second belongs to the next day, and on Sundays to the next
    /// week.</summary>
    [Fact]
    public void TheLastSecondOfAWeekBringsOneFreeDraw()
    {
        // Half a second before Monday, within the second that already counts as the new week.
        Time.Offset += UntilMonday - TimeSpan.FromSeconds(0.5);
        Change(static player => player.LuckyDraw.DrawOnce("free"));
        Assert.Throws<Refusal>(() => Change(static player => player.LuckyDraw.DrawOnce("free")));
        Assert.Equal(1, Kept().luckDrawStates!.count);
        // Now it is half a second past midnight. The count and the used free draw must survive, or
        // the player would get a second free one.
        Time.Offset += TimeSpan.FromSeconds(1);
        Assert.Equal((1, false), (Kept().luckDrawStates!.count, Kept().luckDrawStates!.free));
    }

    /// <summary>The prize is the one at the returned index on this week's wheel, and each draw takes only its own payment.</summary>
    [Fact]
    public void ADrawIsPaidOnceAndIsOnTheWheel()
    {
        Assert.Null(Result(Client.SingleLuckDraw("ticket")));
        Draw("free", gold: 0);
        Assert.Null(Result(Client.SingleLuckDraw("free")));
        Draw("gold", gold: 20);
        Change(static player => player.User.luckyTicket = 1);
        Draw("ticket", gold: 0);
        Assert.Equal((3, 3, false), (Profile.luckDrawStates.count, Profile.engine, Profile.luckDrawStates.free));
        Assert.Null(Result(Client.TenTimesLuckDraw()));
        Change(static player => player.User.hardCurrency = 200);
        Assert.Equal(10, Result(Client.TenTimesLuckDraw())!.rewards!.Count);

        // Three single draws and the ten make 13, enough for the reward at 5 but not for the one
        // at 20.
        Assert.Null(Result(Client.ClaimLuckDrawExtraRewards("20")));
        var tickets = Kept().luckyTicket;
        Assert.NotNull(Result(Client.ClaimLuckDrawExtraRewards("5")));
        Assert.Null(Result(Client.ClaimLuckDrawExtraRewards("5")));
        Assert.Equal(tickets + 1, Kept().luckyTicket);

        Time.Offset += TimeSpan.FromDays(1);
        Assert.True(Kept().luckDrawStates!.free);
        // Seven days pass a Monday from any weekday, so the count and the claimed rewards start
        // again.
        Time.Offset += TimeSpan.FromDays(7);
        Assert.Equal((0, 0), (Kept().luckDrawStates!.count, Kept().luckDrawStates!.receivedRewards.Count));

        // Makes one draw and checks both balances. With 100 gold, a price of 20, a prize of 10
        // gold and no crates, 90 must remain. The contents of crates are added because they are
        // paid at once.
        void Draw(string type, int gold)
        {
            var before = Kept();
            var (purse, silver) = (before.hardCurrency, before.softCurrency);
            var drawn = Result(Client.SingleLuckDraw(type))!;
            var prize = Assert.Single(drawn.rewards!);
            Change(
                player => Assert.Equal(
                    Json.Text(Json.Write(player.Activities.CurrentluckDrawRewards![drawn.index])), Json.Text(Json.Write(prize))));
            var crates = drawn.chestRewards!.rewards!;
            Assert.Equal(
                (purse - gold + prize.hardCurrency + crates.Sum(static crate => crate.hardCurrency), silver + prize.softCurrency
                    + crates.Sum(static crate => crate.softCurrency)),
                (Kept().hardCurrency, Kept().softCurrency));
        }
    }

    /// <summary>The client's wheel shows the same amounts of silver as the account server pays.</summary>
    [Fact]
    public void SilverOnTheWheelGrowsWithTheLeague()
    {
        App.InjectMetagame(Server.Configuration.Values);
        Assert.Equal([20, 40], Silver(App.ActivityData));
        Change(player => player.User.leagueId = Data.Leagues[^1].UniqueId);
        // The league was changed at the server only, so the client has to load the player again
        // before its wheel can show the higher amounts.
        Fetch();
        Assert.Equal([60, 120], Silver(App.ActivityData));
        Change(player => Assert.Equal([60, 120], Silver(player.Activities)));

        static IEnumerable<int> Silver(Activity activity) =>
            activity.CurrentluckDrawRewards!.Select(static prize => prize.softCurrency).Where(static silver => silver > 0);
    }

    /// <summary>When the engine is warm the next prize is a rare one, and the engine is cold afterwards.</summary>
    [Fact]
    public void AWarmEngineBringsARarePrize()
    {
        for (var i = 0; i < 20; i++)
        {
            // Both values are set anew in each round, because a draw uses up the ticket and cools
            // the engine. The prize is random, hence the repetition.
            Change(static player => (player.User.engine, player.User.luckyTicket) = (10, 1));
            Assert.InRange(Result(Client.SingleLuckDraw("ticket"))!.rewards![0].rarity, 1, 2);
            Assert.Equal(0, Kept().engine);
        }
    }

    /// <summary>
    /// Climbs by the first card until a floor has a mine, then turns it, so the player may end on a
    /// higher floor than before. It needs a running climb with a mine still ahead: from floor 10
    /// the loop would not end.
    /// </summary>
    private void TurnMine()
    {
        // The fifth floor has no mine.
        while (Tower.currentRewards!.FindIndex(static card => card.death) < 0)
            Result(Client.UpadteFortuneTower(0));
        Result(Client.UpadteFortuneTower(Tower.currentRewards.FindIndex(static card => card.death)));
    }
}
