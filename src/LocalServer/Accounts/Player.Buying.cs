using Duskroll.Career;
using Duskroll.Core.Clocks;
using Duskroll.Core.Helpers;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// Purchases. Prices and rules come from the game's data; what the client believes to own doesn't matter.
public sealed partial class Player
{
    private const int ClaimsRemembered = 50;

    /// <summary>Tolerance for requests that come early because the clocks differ.</summary>
    public static readonly TimeSpan Grace = TimeSpan.FromSeconds(2);

    /// <summary>Tolerance for requests that were sent in time but arrive late. Beyond this latency the connection counts as lost.</summary>
    public static readonly TimeSpan MaxLatency = TimeSpan.FromSeconds(12);

    /// <summary>Charges the price, and grants at once what has no delivery time.</summary>
    public UserProfile.Order Buy(string type, UniqueId itemId, string currency, int count)
    {
        var pack = type == "pack" ? Data.Packs.Get(itemId) : null;
        if (count < 1 || count > (pack?.PerPurchaseLimit ?? 1))
            throw new Refusal("That many can't be bought at once");
        CompensateLatency(pack, count);
        var price = type switch
        {
            "tank" => CheckTank(itemId),
            "decal" => CheckCustom(Data.Decals.Get(itemId)),
            "pattern" => CheckCustom(Data.Patterns.Get(itemId)),
            "upgrade" => CheckPartUpgrade(itemId),
            "techUpgrade" => CheckTechUpgrade(itemId),
            "pack" => CheckPack(pack, count),
            _ => throw new Refusal($"Nothing is sold as {type}"),
        };
        var tokens = type == "tank" ? AskSales(sales => sales.PriceInTokens(Data.Tanks[itemId])) : 0;
        if (tokens > User.militaryToken)
            throw new Refusal("He can't afford it");
        // A tank may cost tokens alone, or besides its price.
        if (tokens == 0 || currency != Store.GetCurrencyString(Store.Currency.Unknown) || price.Currency != Store.Currency.Unknown)
            Pay(
                Store.Reduce(
                    price with { TankTier = TankTier }, price.HasVipInfo ? null : FindDiscount(type, itemId), FindSale(type, itemId)),
                currency, count, type, itemId);
        User.militaryToken -= tokens;
        var order = new UserProfile.Order
        {
            id = UniqueId.Generate(),
            itemId = itemId,
            itemType = type,
            timestamp = Now,
            deliverTimeNoVip = Now + price.DeliveryTime,
            deliverTime = Now + price.DeliveryTime.Times(HasVip ? 1.0 / VipLevel.UpgradeSpeedMultiplier : 1),
        };
        if (!price.AutoClaim)
            Orders.Add(order);
        else
            Deliver(order, count);
        return order;
    }

    /// <summary>Compensates latency: when VIP time, a personal discount or a pack's cycle ended while the request was under way, the
    /// purchase counts as of just before. If the player pressed later, his game has to fetch the profile, since he has more than it
    /// shows.</summary>
    private void CompensateLatency(PackItemData? pack, int count)
    {
        var cycle = pack?.CycleLimit > 0 ? User.packsStates?.GetValueOrDefault(pack.UniqueId) : null;
        DateTime?[] ends =
        [
            User.vipEndingDate, .. (User.discountOffers ?? []).Select(static offer => (DateTime?)offer.endDate),
            cycle?.cycleCount + count <= pack?.CycleLimit ? cycle!.cycleStartDate + pack!.CycleDuration : null,
        ];
        if (ends.Where(end => end <= Now && Now - end < MaxLatency).Min() is not { } ended)
            return;
        Now = ended.AddMilliseconds(-1);
        HasUnaskedGains = true;
    }

    /// <summary>Asks the sales that apply to the player. One that ended while the request was under way still counts. If the player pressed
    /// later, his game has to fetch the profile, since he has more than it shows.</summary>
    public T AskSales<T>(Func<Activity, T> ask)
    {
        var now = ask(Activities);
        // Now may have been set back to before the sale's end.
        if (server.FormerConfiguration is not { } former || former.Until > server.Now || server.Now - former.Until >= MaxLatency
            || ask(former.Activities.For(this, MaxLatency)) is var before && Equals(before, now))
            return now;
        HasUnaskedGains = true;
        return before;
    }

    /// <summary>Delivers an order, for gold when there is time left. Idempotent. The client counts the time from the press, not from the
    /// arrival here, so its price is accepted as far as latency explains the difference.</summary>
    public void Claim(UniqueId orderId, int? hardCurrency = null)
    {
        if (Account.ClaimedOrders.Contains(orderId))
            return;
        var order = Orders.Find(order => order.id == orderId) ?? throw new Refusal("There is no such order");
        if (order.itemId != Data.Balance.FreeUpgradeId)
        {
            var price = PriceUntil(order.deliverTime);
            var paid = User.hardCurrency - hardCurrency ?? price;
            // Any other difference isn't a price: the game lacks a reward whose response is still on its way, for example.
            var isExplained = PriceUntil(order.deliverTime - MaxLatency) <= paid && paid <= PriceUntil(order.deliverTime + MaxLatency);
            PayGold(isExplained ? paid : price);
        }
        Orders.Remove(order);
        Account.ClaimedOrders.Insert(0, orderId);
        if (Account.ClaimedOrders.Count > ClaimsRemembered)
            Account.ClaimedOrders.RemoveAt(ClaimsRemembered);
        Deliver(order, 1);

        int PriceUntil(DateTime end) => order.itemType == "upgrade"
            ? AskSales(sales => sales.PriceOfHaste(
                PriceOfWaiting(end), FindTank(tank => tank.Parts.AllUpgrades.Contains(order.itemId)).Data.Tier))
            : PriceOfWaiting(end);
    }

    /// <summary>Grants a bought pack. A copy that is cheaper by a coupon or a sale has the original's content, but VIP points of its own.
    /// Uses up the coupon.</summary>
    private void GrantBought(PackItemData pack, bool isForMoney)
    {
        if (pack.Category == PackItemData.PackCategory.MilitaryPack)
            MilitaryOrders.Open(pack.Opens);
        var coupon = FindCoupon(pack);
        var original = FindOriginal(pack, coupon);
        Rates = AskSales(sales => sales.GetRates(original, isForMoney));
        Grant(original == pack ? pack.ClaimablesFactories
            : [
                .. original.ClaimablesFactories.Where(static content => content is not VipPointsFactoryData),
                .. pack.ClaimablesFactories.OfType<VipPointsFactoryData>(),
            ]);
        Rates = PackRates.Plain;
        if (coupon != null && User.activeCouponId == coupon.UniqueId)
            RollOverDiscountCoupons(isUsed: true);
    }

    /// <summary>Returns the regular pack of a copy that a coupon or a sale makes cheaper; otherwise the pack itself.</summary>
    private PackItemData FindOriginal(PackItemData pack, PackCouponData? coupon) =>
        Data.Packs.Get(coupon?.CouponerizingMap.Find(pair => pair.value == pack.UniqueId).key ?? Activities.FindOriginal(pack)) ?? pack;

    private PackCouponData? FindCoupon(PackItemData copy) =>
        Data.DiscountCoupons.OfType<PackCouponData>()
            .FirstOrDefault(coupon => coupon.CouponerizingMap.Exists(pair => pair.value == copy.UniqueId));

    /// <summary>True when the player has reached the pack's purchase limit.</summary>
    public bool HasAllOf(PackItemData? pack) => pack?.IsUsedUp(User.packsStates ?? [], Now) == true;

    public void PayGold(int price) => Pay(ref User.hardCurrency, price);

    /// <summary>Price in gold for not waiting until <paramref name="end"/>.</summary>
    public int PriceOfWaiting(DateTime end)
    {
        var left = end - Now - Grace;
        return left.TotalSeconds <= (HasVip ? LocalProfile.VipSecondsToClaim : 0)
            ? 0
            : Store.SkipDeliveryCost.Of(left, Data.Balance.SkipDeliveryCosts);
    }

    /// <summary>Rents and equips a decal or pattern, from now on.</summary>
    public void Rent(TankCustomsData custom)
    {
        UserProfile.RentedCustom rented;
        if (custom is TankDecalData)
        {
            Decals.RemoveAll(decal => decal.decalId == custom.UniqueId);
            var decal = new UserProfile.Decal { decalId = custom.UniqueId };
            Decals.Add(decal);
            (rented, User.activeDecalId) = (decal, custom.UniqueId);
        }
        else
        {
            Patterns.RemoveAll(pattern => pattern.patternId == custom.UniqueId);
            var pattern = new UserProfile.Pattern { patternId = custom.UniqueId };
            Patterns.Add(pattern);
            (rented, User.activePatternId) = (pattern, custom.UniqueId);
        }
        rented.boughtTime = Now;
        rented.expiresAtNoVip = Now + custom.Duration;
        rented.expiresAt = Now + custom.Duration.Times(HasVip ? VipLevel.CustomBonusTime : 1);
    }

    /// <summary>The player's tank that matches, as one with a part upgrade or tech tree node.</summary>
    public (UserProfile.Tank Held, TankData Data) FindTank(Predicate<TankData> match)
    {
        var held = Tanks.Find(tank => Data.Tanks.Get(tank.tankId) is { } data && match(data))
            ?? throw new Refusal("He doesn't own this tank");
        return (held, Data.Tanks[held.tankId]);
    }

    public static void Pay(ref int balance, int price)
    {
        if (price > balance)
            throw new Refusal("He can't afford it");
        balance -= price;
    }

    private void Pay(Store.BuyableInfo price, string currency, int count, string type, UniqueId itemId)
    {
        if (currency == Store.GetCurrencyString(Store.Currency.Soft) && price.SoftCurrency.HasValue)
            Pay(ref User.softCurrency, price.SoftCurrency.Value * count);
        else if (currency == Store.GetCurrencyString(Store.Currency.Hard) && price.HardCurrency.HasValue)
            Pay(ref User.hardCurrency, price.HardCurrency.Value * count);
        else if (currency == Store.GetCurrencyString(Store.Currency.TechPoints) && price.TechPoints.HasValue && type == "techUpgrade")
            PayTechPoints(FindTank(tank => tank.TechTreeInfo.AllNodes.Contains(itemId)).Held, price.TechPoints.Value);
        else if (currency == Store.GetCurrencyString(Store.Currency.Unknown) && price.TokenCost is { } tokens)
            PayTokens(tokens.id, tokens.num * count);
        else if (currency != Store.GetCurrencyString(Store.Currency.FreeIap) || price.FreeIap != true)
            throw new Refusal("It isn't sold for that");
    }

    /// <summary>The player's personal discount. Only the first that runs counts; VIP prices have none.</summary>
    public Store.IDiscount? FindDiscount(string type, UniqueId itemId)
    {
        if (User.discountOffers?.Find(offer => offer.startDate <= Now && Now < offer.endDate) is not { } own)
            return null;
        // Discounts on part upgrades are listed by tank.
        var id = type == "upgrade" ? FindTank(tank => tank.Parts.AllUpgrades.Contains(itemId)).Data.UniqueId : itemId;
        return own.discounts.Find(discount => discount.Matches(type, id, Data.Cards.Get(itemId)?.CardRarity))?.ToStoreDiscount();
    }

    /// <summary>The sale that currently applies to an item.</summary>
    private Metagame.ItemDiscountActivity? FindSale(string type, UniqueId itemId)
    {
        return FindIn(Activities) ?? AskSales(FindIn);

        Metagame.ItemDiscountActivity? FindIn(Activity sales) => type switch
        {
            "tank" => sales.FindSale(Data.Tanks[itemId]),
            "decal" => sales.FindSale(Data.Decals[itemId]),
            "pattern" => sales.FindSale(Data.Patterns[itemId]),
            "upgrade" => sales.FindSaleOfParts(FindTank(tank => tank.Parts.AllUpgrades.Contains(itemId)).Data.Tier),
            _ => null,
        };
    }

    public void PayTokens(UniqueId id, int price)
    {
        var held = Tokens.GetValueOrDefault(id);
        Pay(ref held, price);
        Tokens[id] = held;
    }

    /// <summary>Spends the tank's own points first.</summary>
    private void PayTechPoints(UserProfile.Tank tank, int price)
    {
        var own = Math.Min(price, tank.techTreePoints);
        Pay(ref User.techTreePoints, price - own);
        tank.techTreePoints -= own;
    }

    private T CheckUnlocked<T>(T? item)
        where T : class, RankData.IUnlockable =>
        item == null ? throw new Refusal("There is no such thing")
        : HasReached(item.UnlockedRank) ? item
        : throw new Refusal("His rank doesn't allow it yet");

    private void CheckDates(Utils.LimitedTimeOffer offer)
    {
        if (offer.IsLimitedTimeOffer && (Now <= offer.StartDate || Now >= offer.EndDate))
            throw new Refusal("It isn't on offer now");
    }

    private Store.BuyableInfo CheckCustom(TankCustomsData? custom)
    {
        CheckDates(new(CheckUnlocked(custom).StartDateStr, custom!.EndDateStr));
        if (ServerDate.Parse(custom.StartTime) > Now)
            throw new Refusal("It can't be had yet");
        return custom.IsLock ? throw new Refusal("It isn't for sale") : custom.BaseStoreInfo;
    }

    private Store.BuyableInfo CheckTank(UniqueId id)
    {
        var tank = CheckUnlocked(Data.Tanks.Get(id));
        if (ServerDate.Parse(tank.StartTime) > Now)
            throw new Refusal("It can't be had yet");
        if (Owns(id) || Orders.Exists(order => order.itemId == id))
            throw new Refusal("He has this tank");
        if (tank.MedalsRequirements.Exists(required => !Medals.Exists(required.IsFulfilledBy)))
            throw new Refusal("He lacks a medal for it");
        return !tank.RequiresPremium || HasVip ? tank.BaseStoreInfo : throw new Refusal("Only VIPs can buy it");
    }

    private Store.BuyableInfo CheckPartUpgrade(UniqueId id)
    {
        var (held, tank) = FindTank(tank => tank.Parts.AllUpgrades.Contains(id));
        var upgrade = tank.Parts.AllUpgrades[id];
        if (upgrade.Level != LevelOf(held.partsLevels!, upgrade.Name) + 1)
            throw new Refusal("It isn't this part's next level");
        CheckIdle("upgrade", tank.Parts.AllUpgrades.Contains);
        return tank.Parts[upgrade.Name][upgrade.Level].BaseStoreInfo;
    }

    private Store.BuyableInfo CheckTechUpgrade(UniqueId id)
    {
        var (held, tank) = FindTank(tank => tank.TechTreeInfo.AllNodes.Contains(id));
        var node = tank.TechTreeInfo.AllNodes[id];
        if (HasNode(held, id) || (node.Parent != null && !HasNode(held, node.Parent.UniqueId)))
            throw new Refusal("It isn't his tech tree's next node");
        CheckIdle("techUpgrade", tank.TechTreeInfo.AllNodes.Contains);
        return node.BaseStoreInfo;
    }

    private static bool HasNode(UserProfile.Tank tank, UniqueId node) =>
        tank.techUpgrades?.Exists(upgrade => upgrade.upgradeId == node) == true;

    /// <summary>Refuses a second order of the same kind for one tank.</summary>
    private void CheckIdle(string type, Func<UniqueId, bool> isOfTank)
    {
        if (Orders.Exists(order => order.itemType == type && isOfTank(order.itemId)))
            throw new Refusal("The tank is being worked on");
    }

    /// <summary>Checks whether a pack can be bought, and counts the purchase.</summary>
    private Store.BuyableInfo CheckPack(PackItemData? pack, int count)
    {
        CheckDates(CheckUnlocked(pack).LimitedTimeOffer);
        CheckOccasion(pack!);
        if (FindCoupon(pack!) is { } coupon ? !HasVip || coupon.UniqueId != User.activeCouponId
            : Activities.FindOriginal(pack!) is { } original
                && AskSales(sales => sales.FindReduced(Data.Packs[original])) != pack!.UniqueId)
            throw new Refusal("It isn't on offer now");
        var sold = FindOriginal(pack!, FindCoupon(pack!));
        var shells = AskSales(sales => sales.GetRates(sold, isForMoney: false).Shells);
        foreach (var content in pack!.CreateItem().Claimables.OfType<Garage.Inventory.IItemPack>())
        {
            if (GetAmount(content.Item)
                + ((long)content.Amount * (content.Item is AmmoData.Item ? shells : 1) * count) > content.Item.Limit)
                throw new Refusal("He has no room for it");
        }
        if (CountPurchase(pack, count) > pack.CycleLimit && pack.CycleLimit > 0)
            throw new Refusal("It can't be bought that often");
        return HasVip && pack.VipStoreInfo.HasVipInfo ? pack.VipStoreInfo : pack.BaseStoreInfo;
    }

    public int GetAmount(Garage.Inventory.IItem item) => item switch
    {
        AmmoData.Item ammo => Ammo.GetValueOrDefault(ammo.UniqueId),
        TokenData.Item token => Tokens.GetValueOrDefault(token.UniqueId),
        _ => 0,
    };

    private void Deliver(UserProfile.Order order, int count)
    {
        switch (order.itemType)
        {
            case "tank":
                AddTank(order.itemId);
                User.activeTankId = order.itemId;
                break;
            case "decal":
                Rent(Data.Decals[order.itemId]);
                break;
            case "pattern":
                Rent(Data.Patterns[order.itemId]);
                break;
            case "upgrade":
                var (held, tank) = FindTank(tank => tank.Parts.AllUpgrades.Contains(order.itemId));
                var upgrade = tank.Parts.AllUpgrades[order.itemId];
                ref var level = ref LevelOf(held.partsLevels!, upgrade.Name);
                level = Math.Max(level, upgrade.Level);
                Savings.FillBank(Data.PiggyBank.UpgradeDeposit);
                Count(Career.MissionData.Deed.Upgrade);
                break;
            case "techUpgrade":
                var (worked, data) = FindTank(tank => tank.TechTreeInfo.AllNodes.Contains(order.itemId));
                (worked.techUpgrades ??= []).Add(new() { upgradeId = order.itemId });
                if (data.TechTreeInfo.AllNodes[order.itemId].Skill != null)
                    worked.techSkill ??= order.itemId;
                break;
            default:
                for (var i = 0; i < count; i++)
                    GrantBought(Data.Packs[order.itemId], isForMoney: false);
                break;
        }
    }
}
