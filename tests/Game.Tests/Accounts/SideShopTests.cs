/*
 * Buys from the side shops through the game's client and compares its answers with the account
 * that the server keeps. The constructor gives the player a fixed level, rank and purse, from
 * which the expected amounts are counted. Shops open, renew and close by date, so the tests move
 * Time.Offset relative to Server.Now and never wait. A refused purchase answers false or null and
 * must leave the account unchanged.
 */
using Duskroll.Crates;
using Duskroll.Events;
using Duskroll.Players.Records;

namespace Duskroll.Tests.Accounts;

/// <summary>Shops for cards, for season coins and for points.</summary>
public sealed class SideShopTests : AccountServerTest
{
    /// <summary>
    /// Single throws if the data has no such token or more than one, so the tests rely on there
    /// being exactly one kind of season coin.
    /// </summary>
    private readonly UniqueId _coin = Data.Tokens.OfType<IntegralTokenData>().Single().UniqueId;

    public SideShopTests()
    {
        SignIn();
        // The tests of card prices start from these 1000 silver.
        Change(
            static player =>
                (player.User.levelId, player.User.rankId, player.User.softCurrency) =
                    (Data.PlayerLevels[9].UniqueId, Data.Ranks[^1].UniqueId, 1000));
        Fetch();
    }

    [Fact]
    public void EachCardCostsTwiceAsMuchAsBefore()
    {
        var shop = Result(Client.GetPowerupShop())!;
        var cards = shop.shop!.powerups!;
        Assert.Equal(
            (6, 1, 2),
            (cards.DistinctBy(static card => card.id)
                .Count(), cards.Count(static card => card.rarity == "Legendary"), cards.Count(static card => card.rarity == "Rare")));
        var common = cards.First(static card => card.rarity == "Common").id;
        // The prices are 10, 20, 40 and 80, so 1000 silver goes down to 990, 970, 930 and 850.
        foreach (var left in (int[])[990, 970, 930, 850])
        {
            Assert.True(Result(Client.BuyPowerup(common)));
            Assert.Equal(left, Kept().softCurrency);
        }
        // A fifth card would cost 160, which the player could pay from 850: it is the number of
        // purchases that stops him.
        Assert.False(Result(Client.BuyPowerup(common)));
        Assert.Equal((4, 850), (Kept().cardCollection![common], Kept().softCurrency));
        Assert.Equal(4, Result(Client.GetPowerupShop())!.shop!.powerups!.Find(card => card.id == common)!.timesBought);
        // Moves the clock exactly to the shop's renewal, from which on the purchases count from
        // zero again.
        Time.Offset += shop.updateDate - Server.Now;
        Assert.All(Result(Client.GetPowerupShop())!.shop!.powerups!, static card => Assert.Equal(0, card.timesBought));
    }

    /// <summary>A personal offer may apply to the cards of one rarity.</summary>
    [Theory]
    [InlineData("Common", 995)]
    [InlineData("Rare", 990)]
    public void ACardIsCheaperForWhomItsRarityIs(string rarity, int left)
    {
        // Half off the first price of 10 leaves 995 silver. An offer for rare cards doesn't touch
        // the common card bought here, which costs the full 10 and leaves 990.
        Change(player => player.User.discountOffers =
            [new() { endDate = player.Now.AddDays(1), discounts = [new() { value = 0.5f, filter = new() { rarity = rarity } }] }]);
        Result(Client.BuyPowerup(Result(Client.GetPowerupShop())!.shop!.powerups!.First(static card => card.rarity == "Common").id));
        Assert.Equal(left, Kept().softCurrency);
    }

    /// <summary>The price doubles with each purchase, up to the largest number, and never overflows.</summary>
    [Theory]
    [InlineData(0, 1, 10)]
    [InlineData(3, 4, 320)]
    [InlineData(31, 10, int.MaxValue)]
    [InlineData(5000, 10, int.MaxValue)]
    public void APriceStaysAPrice(int bought, int tier, int price) =>
        Assert.Equal(price, Data.PowerUpShop.GetPrice("Common", bought, tier));

    /// <summary>Season coins can be spent until the last second of their shop, and are removed then.</summary>
    [Fact]
    public void ASeasonsCoinsBuyItsGoodsUntilItsShopCloses()
    {
        var shop = Server.Configuration.Values.tokenShop!;
        // One hour before the shop opens. Coins given now aren't kept, as the checks below show.
        Time.Offset += shop.StartDate!.Value - Server.Now - TimeSpan.FromHours(1);
        Change(player => player.AddTokens(_coin, 70));
        Assert.Equal(
            (false, default(DateTime?)),
            (Result(Client.GetIntegralShopMetadata())!.enable, Result(Client.GetIntegralShopMetadata())!.EndDate));
        Assert.False(Kept().tokenCollection!.ContainsKey(_coin));

        // Now one hour after the opening.
        Time.Offset += TimeSpan.FromHours(2);
        var told = Result(Client.GetIntegralShopMetadata())!;
        var (crate, goods) = told.packs!.First(static pack => pack.Value.rewards!.chests.Count > 0);
        // The earlier coins are gone, so these pay for three exchanges at most, and the limit of
        // the goods must not be higher for the loop to pass.
        Change(player => player.AddTokens(_coin, goods.costTokenNum * 3));
        for (var i = 0; i < goods.buyLimit; i++)
            Assert.Single(Result(Client.ExchangeToken(crate, 1))!.rewards!);
        // Null means refused, and the count below shows that the refused exchange isn't added to
        // the purchases.
        Assert.Null(Result(Client.ExchangeToken(crate, 1)));
        Assert.Equal(goods.buyLimit, Result(Client.GetIntegralShopMetadata())!.userIntegralStore!.buyPacks![crate]);
        // What is left after the exchanges; the later amounts are counted from here, so the test
        // doesn't depend on the price of the goods.
        var coins = Kept().tokenCollection![_coin];
        // Buying this gold for money brings 50 season coins as well.
        Change(
            static player => player.BuyForMoney(
                Data.Packs.First(static pack => pack.Name == "Gold 2").BaseStoreInfo.IapId!.ToString(), "order"));
        Assert.Equal(coins + 50, Kept().tokenCollection![_coin]);
        // Coins that weren't collected from the season's order are granted when it ends, and can be spent for two more days.
        Change(static player => player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_1)!.totalScores = 70);
        // Stops one second before the end. The order's score of 70 has by now turned into 10 more
        // coins, which makes 60 with the 50 from the purchase.
        Time.Offset += told.EndDate!.Value - Server.Now - TimeSpan.FromSeconds(1);
        Assert.Equal(coins + 60, Kept().tokenCollection![_coin]);
        // The cheapest goods are taken, so that the remaining coins suffice and only the date can
        // decide.
        Assert.NotNull(Result(Client.ExchangeToken(told.packs!.MinBy(static pack => pack.Value.costTokenNum).Key, 1)));
        // Exactly at EndDate the shop counts as closed: the end isn't part of the selling time.
        Time.Offset += TimeSpan.FromSeconds(1);
        Assert.False(Kept().tokenCollection!.ContainsKey(_coin));
        Assert.Null(Result(Client.ExchangeToken(told.packs!.MinBy(static pack => pack.Value.costTokenNum).Key, 1)));
    }

    /// <summary>The total price of four goods would overflow to 0 in 32 bits.</summary>
    [Fact]
    public void NoNumberOfGoodsIsFree()
    {
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        Change(player => player.AddTokens(_coin, 70));
        // Each day has a configuration of its own.
        var packs = Server.Configuration.Values.tokenShop!.packs!;
        // Has to be read after the clock was moved, or the change below would go to the
        // configuration of another day.
        var (id, goods) = packs.First(static pack => pack.Value.rewards!.hardCurrency > 0);
        // 1 << 30 is 1,073,741,824, and four times that is 2 to the power of 32, of which 32 bits
        // keep only zeros. The rewards stay the same, so a sale would show in the gold.
        packs[id] = new() { costTokenNum = 1 << 30, rewards = goods.rewards };
        var gold = Kept().hardCurrency;
        Assert.Null(Result(Client.ExchangeToken(id, 4)));
        // Neither the coins nor the gold have moved, so the refusal comes before any part of the
        // exchange.
        Assert.Equal((70, gold), (Kept().tokenCollection![_coin], Kept().hardCurrency));
    }

    /// <summary>Returning players get the coins that were left in their order, and then lose all coins with the season.</summary>
    [Fact]
    public void OldCoinsBuyNothingInTheNextSeason()
    {
        Time.Offset += Server.Configuration.Values.tokenShop!.StartDate!.Value - Server.Now + TimeSpan.FromHours(1);
        Change(player =>
        {
            player.AddTokens(_coin, 70);
            player.MilitaryOrders.Find(Activity.MilitaryMeritCategory_1)!.totalScores = 70;
        });
        // Thirteen weeks later the shop of another season is open. Both the 70 coins held and
        // those still due from the order must be gone by then.
        Time.Offset += TimeSpan.FromDays(7 * 13);
        Assert.True(Result(Client.GetIntegralShopMetadata())!.enable);
        Assert.False(Kept().tokenCollection!.ContainsKey(_coin));
    }

    /// <summary>The points store is closed by default, and works when the configuration opens it.</summary>
    [Fact]
    public void ThePointsStoreSellsForWhatItsMissionsPay()
    {
        // Null is the answer of a closed store.
        Assert.Null(Result(Client.AskForPointsStoreMissions()));
        Server.Configuration.Values.activity!.pointsStore = new()
        {
            enable = true, startDate = $"{Server.Now.AddDays(-1):yyyy-MM-dd HH:mm:ss}",
            endDate = $"{Server.Now.AddDays(1):yyyy-MM-dd HH:mm:ss}",
            rewardStore = new() { ["gold"] = new() { point = 10, limit = 1, rewards = new() { hardCurrency = 5 } } },
        };
        Assert.Equal(3, Result(Client.AskForPointsStoreMissions())!.dailyMissions!.Count);
        // The store is open now, but the player has no points yet.
        Assert.False(Result(Client.claimPointsStoreReward("gold")));
        // The goods cost 10 of these 25 points. The 15 left would pay for them again, so the
        // second claim fails because of the limit of 1.
        Change(static player => player.Account.Points!.Points = 25);
        var gold = Kept().hardCurrency;
        Assert.True(Result(Client.claimPointsStoreReward("gold")));
        Assert.False(Result(Client.claimPointsStoreReward("gold")));
        Assert.Equal((gold + 5, 15), (Kept().hardCurrency, Result(Client.AskForPointsStoreMissions())!.storePoint));
    }
}
