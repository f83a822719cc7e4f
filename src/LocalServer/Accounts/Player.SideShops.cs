/*
 * Sells goods for silver, season coins and store points, and keeps what was bought and drawn in
 * Account. The day's cards and the points store's missions are drawn when first asked for and
 * stored, so reading them can change the account. TokenShop and PointsStore look into the server's
 * configuration at each access, and null means closed. A purchase first checks the offer, its
 * limit and the means, then takes the payment, and only then hands out the goods. Points come from
 * CountForPoints, which Count calls for each deed.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// The shops beside the store: today's cards for silver, the season's goods for its coins, and the points store.
public sealed partial class Player
{
    private const int CardsADay = 6;
    private const int RareCardsADay = 2;
    private const int StoreMissions = 3;
    private const int PointsOfMission = 10;

    /// <summary>Another choice each day.</summary>
    public PowerupShop CardShop
    {
        get
        {
            // A stored shop holds until its updateDate, but only if that is at most a day ahead.
            // Should the clock have been set back, say to 2 June with an updateDate of 5 June, the
            // three days between them cause a new draw instead of a long wait.
            if (Account.CardShop is { } shop && Now < shop.updateDate && shop.updateDate - Now <= TimeSpan.FromDays(1))
                return shop;
            // Storing the shop is what keeps the random choice the same for the rest of the day.
            // It ends at the midnight of Now itself, and Account.TimeZone plays no part.
            return Account.CardShop = new()
            {
                isNew = true,
                updateDate = Now.Date.AddDays(1),
                shop = new()
                {
                    powerups =
                    [
                        .. DrawShopCards()
                            .Select(card => new PowerupShopItem
                            {
                                id = card.UniqueId, name = card.Name, tier = TankTier, rarity = card.CardRarity.ToString(),
                            }),
                    ],
                },
            };
        }
    }

    public void BuyCard(UniqueId id)
    {
        // The entry belongs to the stored shop, so its count of purchases lasts as long as the
        // day's choice. The limit goes by rarity, not by card.
        if (CardShop.shop!.powerups!.Find(card => card.id == id) is not { } entry
            || entry.timesBought >= Data.PowerUpShop.FindByRarity(entry.rarity!).buyLimitation)
            throw new Refusal("It isn't on offer");
        // The price depends on how often he has bought the card today, so it must be worked out
        // before timesBought goes up.
        var price = new Store.BuyableInfo(
            Data.PowerUpShop.GetPrice(entry.rarity!, entry.timesBought, TankTier), null, null, null, TimeSpan.Zero);
        Pay(ref User.softCurrency, Store.Reduce(price, FindDiscount("powerup", id), null).SoftCurrency.Value);
        entry.timesBought++;
        AddCards(id, 1);
    }

    /// <summary>None between two seasons.</summary>
    public IntegralShopMetadata? TokenShop => server.Configuration.Values.tokenShop is { enable: true, packs: not null } shop
        && shop.StartDate < Now && Now < shop.EndDate ? shop : null;

    /// <summary>Whether there are coins for him to be had.</summary>
    public bool HasTokenShop => TokenShop is { } shop && IsOpenFrom(shop.levelUnlocked);

    /// <summary>
    /// All checks come before the payment, so a refusal leaves coins, counts and goods as they
    /// were. An unknown pack and a count below one are refused like a closed shop.
    /// </summary>
    public void ExchangeCoins(UniqueId pack, int count)
    {
        if (!HasTokenShop || TokenShop!.packs!.GetValueOrDefault(pack) is not { } goods || count < 1)
            throw new Refusal("It isn't on offer");
        var coin = Data.Tokens.OfType<IntegralTokenData>().First().UniqueId;
        // Before anything is multiplied: no number of them may become a price that pays the buyer.
        if (count > Tokens.GetValueOrDefault(coin) / Math.Max(1, goods.costTokenNum))
            throw new Refusal("He can't afford it");
        var bought = Account.Coins.Bought.GetValueOrDefault(pack) + count;
        // A buyLimit of zero or less means no limit. Otherwise it holds for the whole season,
        // across all purchases of this pack.
        if (goods.buyLimit > 0 && bought > goods.buyLimit)
            throw new Refusal("He has all of it");
        // The product can't overflow, since the division above keeps it within the coins he holds:
        // with 250 coins and a cost of 100, a count of 2 passes and costs 200, and 3 is refused.
        PayTokens(coin, goods.costTokenNum * count);
        Account.Coins.Bought[pack] = bought;
        for (var i = 0; i < count; i++)
            Grant(goods.rewards ?? new());
    }

    /// <summary>Real money brings coins, too.</summary>
    private void AddCoinsOf(decimal dollars)
    {
        // Part of a coin counts as a whole one: 4.99 dollars at a proportion of 10 give 50 coins.
        // Without an open season, or below its level, he gets none.
        if (HasTokenShop)
            AddTokens(Data.Tokens.OfType<IntegralTokenData>().First().UniqueId, (int)Math.Ceiling(dollars * TokenShop!.proportion));
    }

    /// <summary>With a season its coins are gone, and what was bought for them is counted anew.</summary>
    private void TurnCoins()
    {
        // Between seasons this is null, and the coins are removed at each call, but Account.Coins
        // is replaced only at the first, as its Start is null from then on. ExchangeCoins doesn't
        // compare seasons, so this has to run before it when a season begins.
        var season = TokenShop?.startDate;
        if (season != null && season == Account.Coins.Start)
            return;
        foreach (var coin in Data.Tokens.OfType<IntegralTokenData>())
            Tokens.Remove(coin.UniqueId);
        if (season != Account.Coins.Start)
            Account.Coins = new() { Start = season };
    }

    /// <summary>What he has to do for the points store, and what he has there.</summary>
    public PointsStoreData ShowPointsStore()
    {
        var book = RequirePoints();
        // Only the missions change with the date; points and claims stay in the book. This is the
        // one place that draws them, so deeds count for a new day's missions only once the store
        // has been shown.
        if (book.Missions.lastUpdate.Date != Now.Date)
        {
            // DistinctBy keeps the first mission for each deed, in the order of the data, before
            // the shuffle. Chance therefore picks the deeds, not the variant, and no two missions
            // ask for the same. With fewer than three deeds left there are fewer missions.
            book.Missions = new()
            {
                lastUpdate = Now.Date,
                missions = Data.Missions.Where(mission => !mission.IsEvent && mission.IsFor(Level.Level) && CanDo(mission))
                    .DistinctBy(mission => mission.Counts)
                    .OrderBy(_ => Random.Shared.Next()).Take(StoreMissions)
                    .ToDictionary(
                        mission => mission.UniqueId.ToString(),
                        mission => new DailyMissions.DailyMission { missionId = mission.UniqueId, targetValue = mission.Goal }),
            };
        }
        return new()
        {
            storePoint = book.Points, lastUpdate = book.Missions.lastUpdate, claimedLog = book.Claimed,
            dailyMissions = book.Missions.missions,
        };
    }

    public void TakeFromPointsStore(string id)
    {
        var book = RequirePoints();
        // RequirePoints has thrown if the store is closed, so PointsStore is there. A limit of
        // zero or less means that he can take it as often as he has the points.
        if (PointsStore!.rewardStore?.GetValueOrDefault(id) is not { } goods
            || (goods.limit > 0 && book.Claimed.GetValueOrDefault(id) >= goods.limit) || book.Points < goods.point)
            throw new Refusal("He can't have it");
        book.Points -= goods.point;
        book.Claimed[id] = book.Claimed.GetValueOrDefault(id) + 1;
        Grant(goods.rewards ?? new());
    }

    private Metagame.PointsStore? PointsStore =>
        server.Configuration.Values.activity?.pointsStore is { enable: true } store && Activity.IsActivityTime(store, Now)
            && IsOpenFrom(store.unlockLevel) ? store : null;

    private Account.PointsBook RequirePoints()
    {
        var start = (PointsStore ?? throw new Refusal("The points store is closed")).startDate;
        // A book belongs to one startDate. When another store opens, a new book replaces it, and
        // unspent points and former claims go with the old one.
        return Account.Points is { } book && book.Start == start ? book : Account.Points = new() { Start = start };
    }

    /// <summary>Its missions pay as soon as they are done.</summary>
    private void CountForPoints(MissionData.Deed deed, int times)
    {
        // Creates no book, unlike RequirePoints: deeds before his first look at the store don't
        // count. A closed store gives null here, which doesn't match the book's Start either.
        if (Account.Points is not { } book || PointsStore?.startDate != book.Start)
            return;
        foreach (var mission in book.Missions.missions!.Values.Where(
            mission => !mission.rewardCollected && Data.Missions.Get(mission.missionId)?.Counts == deed))
        {
            // Stops at the target: 4 of 5 and three more deeds give 5, not 7. Zero times, as Count
            // passes for a battle that wasn't won, changes nothing.
            mission.progress = Math.Min(mission.progress + times, mission.targetValue);
            if (mission.progress < mission.targetValue)
                continue;
            // The mark keeps the next deed from paying the mission again, as the loop passes over
            // marked ones.
            mission.rewardCollected = true;
            book.Points += PointsOfMission;
        }
    }

    /// <summary>
    /// A level that the data doesn't know closes nothing.
    /// </summary>
    private bool IsOpenFrom(UniqueId level) => Data.PlayerLevels.Get(level) is not { } needed || Level >= needed;

    /// <summary>The day's best one, some rare ones, and common ones. Who knows fewer of them gets more of the simpler kinds.</summary>
    private IEnumerable<PowerUpCardData> DrawShopCards()
    {
        // Shuffled once and kept as a list, so that each Take below picks at random from the same
        // order.
        var open = Data.Cards.Where(card => !card.Disabled && card != Data.RespawnShield && HasReached(card.UnlockedRank))
            .OrderBy(_ => Random.Shared.Next()).ToList();
        List<PowerUpCardData> drawn =
        [
            .. open.Where(static card => card.CardRarity == PowerUpCardData.Rarity.Legendary).Take(1),
            .. open.Where(static card => card.CardRarity == PowerUpCardData.Rarity.Rare).Take(RareCardsADay),
        ];
        // Common cards fill what is left of the six: three beside one legendary and two rare ones,
        // five if he knows only a single rare one. The list is shorter when the common ones run
        // out.
        return drawn.Concat(open.Where(static card => card.CardRarity == PowerUpCardData.Rarity.Common)).Take(CardsADay);
    }
}
