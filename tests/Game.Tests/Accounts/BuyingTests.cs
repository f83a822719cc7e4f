/*
 * Sends purchase, claim, equip and inventory requests through the game client to an account server
 * and compares the answers with what the account holds afterwards. A test signs in first, then
 * sets up money, score or items with Change, which works on the server's player directly. Result
 * unwraps an answer, where null or false stands for a refusal. Profile is the client's view, which
 * Fetch brings up to date, while Kept reads the stored account, so both sides can be checked.
 * Where Resyncs is compared, it counts the refused requests of that test.
 */
using Duskroll.Data;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Tests.Accounts;

/// <summary>Buying and equipping, from the client's request to the stored account.</summary>
public sealed class BuyingTests : AccountServerTest
{
    /// <summary>
    /// The tank that a new account already owns: it can be equipped without being bought, and its
    /// nodes are paid for from `Tanks[0]`.
    /// </summary>
    private static TankData Thistle => Named(Data.Tanks, "Thistle");

    [Fact]
    public void ATankIsBoughtOnceAndDrivenAtOnce()
    {
        SignIn();
        var (gnat, nettle) = (Named(Data.Tanks, "Gnat"), Named(Data.Tanks, "Nettle"));
        // The 60 silver on top of the price must be left at the end. A second charge for the Gnat,
        // or a charge for a refused tank, would change that number.
        Change(player => player.User.softCurrency = gnat.BaseStoreInfo.SoftCurrency.Value + 60);
        Assert.NotNull(Result(Client.BuyTank(gnat.UniqueId, Store.Currency.Soft)));
        Assert.Null(Result(Client.BuyTank(gnat.UniqueId, Store.Currency.Soft)));
        // The player's rank and silver are too low for the first tank, and the second one is sold for silver only.
        Assert.Null(Result(Client.BuyTank(nettle.UniqueId, Store.Currency.Soft)));
        Assert.Null(Result(Client.BuyTank(Named(Data.Tanks, "Boulder").UniqueId, Store.Currency.FreeIap)));
        Fetch();
        // The two tanks are the one from the start and the Gnat, which is equipped without a
        // request for it.
        Assert.Equal(
            (60, "Gnat", 2), (Profile.SoftCurrency, Profile.EquippedTank!.Name, Profile.Inventory.OfType<TankData.Item>().Count()));
        // No answer is awaited for these two requests, so Settle has to let them through before
        // the account is read. The Nettle was not bought, so the Thistle stays active. The four
        // resyncs are the three refused purchases and this refused change.
        Client.EquipTank(Thistle.UniqueId);
        Client.EquipTank(nettle.UniqueId);
        Settle();
        Assert.Equal((Thistle.UniqueId, 4), (Kept().activeTankId, Resyncs));
    }

    /// <summary>The last rank's medal counts as the lower one that its tank requires, for the game and the server alike.</summary>
    [Fact]
    public void AHigherMedalOpensATankOnBothSides()
    {
        SignIn();
        var duskfall = Named(Data.Tanks, "Duskfall");
        Change(player =>
        {
            // Score and silver are set to just what the tank asks for, which leaves the medal as
            // the condition in question.
            player.AddScore(duskfall.UnlockedRank!.ScoreNeeded);
            player.User.softCurrency = duskfall.BaseStoreInfo.SoftCurrency.Value;
        });
        Fetch();
        // Makes sure that the required medal itself is missing. Otherwise the next check would
        // pass without the substitution that this test is about.
        Assert.DoesNotContain(Profile.Medals!, held => duskfall.MedalsRequirements.Exists(medal => medal.UniqueId == held.UniqueId));
        Assert.True(Profile.HasOpened(duskfall));
        Assert.NotNull(Result(Client.BuyTank(duskfall.UniqueId, Store.Currency.Soft)));
    }

    /// <summary>An upgrade with a delivery time is claimed when it is ready, or earlier for gold. Claiming is idempotent: the client
    /// repeats it when the answer was lost.</summary>
    [Fact]
    public void AnUpgradeIsBuiltAndClaimedOnce()
    {
        SignIn();
        // The silver covers exactly one purchase of the last step, so a balance of 0 right after
        // the order shows that the price is taken when ordering, not when claiming.
        var (rampart, last) = AffordLastMuzzle();
        Change(static player => player.User.hardCurrency = 10);
        // This refusal is the one resync expected at the end, and it has to leave the silver
        // untouched for the order that follows.
        Assert.Null(Result(Client.BuyTankUpgrade(rampart.Parts.Turret[2].UniqueId, Store.Currency.Soft)));
        var order = Result(Client.BuyTankUpgrade(last.UniqueId, Store.Currency.Soft))!;
        Assert.Equal(0, Kept().softCurrency);
        Fetch();
        // The fetched profile must list the order under the id from the answer, and without VIP
        // time the wait is the full delivery time.
        var pending = Assert.Single(Profile.Orders);
        Assert.Equal((order.orderId, last.BaseStoreInfo.DeliveryTime), (pending.UniqueId, pending.DeliverTime - pending.BoughtTime));

        Time.Offset += TimeSpan.FromSeconds(60);
        // The second claim stands for a repeat after a lost answer. It must neither take gold
        // again nor count as a refusal.
        for (var i = 0; i < 2; i++)
            Client.ClaimOrder(pending, App.ServerTime);
        Settle();
        var kept = Kept();
        // The last minute is skipped for 0.005 gold a second.
        Assert.Equal((10 - 1, 0, 1), (kept.hardCurrency, kept.pendingOrders!.Count, Resyncs));
        // The stored level equals the number of steps once the last one is built, because
        // AffordLastMuzzle started the gun one below it.
        Assert.Equal(rampart.Parts.Muzzle.Count, kept.duroz!.Find(tank => tank.tankId == rampart.UniqueId)!.partsLevels!.muzzle);
    }

    /// <summary>VIPs wait less for upgrades, including one that was ordered before they became VIPs.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AVipsPartIsReadySooner(bool isVipFirst)
    {
        SignIn();
        var (_, last) = AffordLastMuzzle();
        if (isVipFirst)
            Change(static player => player.AddVipTime(TimeSpan.FromDays(9)));
        Assert.NotNull(Result(Client.BuyTankUpgrade(last.UniqueId, Store.Currency.Soft)));
        // Here the order already exists when the VIP time arrives, so the delivery time has to
        // change in the stored order.
        if (!isVipFirst)
            Change(static player => player.AddVipTime(TimeSpan.FromDays(9)));
        var order = Assert.Single(Kept().pendingOrders!);
        // The order keeps the wait without VIP beside the real one, and that value must stay the
        // full delivery time in both cases.
        Assert.Equal(last.BaseStoreInfo.DeliveryTime, order.deliverTimeNoVip - order.timestamp);
        // The second of margin at either end demands a wait that is really shorter, but not gone.
        Assert.InRange(order.deliverTime, order.timestamp.AddSeconds(1), order.deliverTimeNoVip.AddSeconds(-1));
    }

    /// <summary>
    /// Points on the tank are spent before the player's shared ones. If the three nodes cost 100
    /// together, the tank holds 95 and the player 10: the purchases empty the tank and take the
    /// missing 5 from the player, who keeps 5.
    /// </summary>
    [Fact]
    public void TheTankLearnsFromItsOwnPointsFirst()
    {
        SignIn();
        var nodes = Thistle.TechTreeInfo.AllNodes;
        var (root, step, skill) = (nodes[0], nodes[1], nodes.First(node => node.Skill != null));
        var price = new[] { root, step, skill }.Sum(node => node.BaseStoreInfo.TechPoints.Value);
        Change(player => (player.Tanks[0].techTreePoints, player.User.techTreePoints) = (price - 5, 10));
        // Refused because the root has not been bought yet; the points would be enough.
        Assert.Null(Result(Client.BuyTechUpgrade(step.UniqueId, Store.Currency.TechPoints)));
        foreach (var node in new[] { root, step, skill })
            Assert.NotNull(Result(Client.BuyTechUpgrade(node.UniqueId, Store.Currency.TechPoints)));
        var kept = Kept();
        // The skill that was bought becomes the tank's active one without a request.
        Assert.Equal((0, 5, (UniqueId?)skill.UniqueId), (kept.duroz![0].techTreePoints, kept.techTreePoints, kept.duroz[0].techSkill));
        Client.DeselectTechUpgrade(Thistle.UniqueId);
        // The step comes before the first node with a skill, so it has none to select. The request
        // is refused, the skill stays empty, and this is the second resync after the refused
        // purchase above.
        Client.SelectTechUpgrade(step.UniqueId);
        Settle();
        Assert.Equal((null, 2), (Kept().duroz![0].techSkill, Resyncs));
    }

    [Fact]
    public void PacksGrantWhatTheyHoldAsOftenAsTheyAreSold()
    {
        SignIn();
        var (silver, shells, vip) = (Named(Data.Packs, "Silver 1"), Named(Data.Packs, "Fire Shells"), Named(Data.Packs, "7 Days of VIP"));
        // The gold would pay for a second silver pack, so its refusal comes from the limit on
        // sales. The 4 silver are spent on the shells, which leaves the 1000 from the silver pack.
        Change(player => (player.User.hardCurrency, player.User.softCurrency) = (500, 4));
        Assert.NotNull(Result(Client.BuyPack(silver.UniqueId, Store.Currency.Hard)));
        Assert.Null(Result(Client.BuyPack(silver.UniqueId, Store.Currency.Hard)));
        // A negative count would turn the price into a gain, so it has to be refused and must
        // leave the silver for the real purchase.
        Assert.Null(Result(Client.BuyPack(shells.UniqueId, Store.Currency.Soft, count: -1)));
        Assert.NotNull(Result(Client.BuyPack(shells.UniqueId, Store.Currency.Soft)));
        Assert.NotNull(Result(Client.BuyPack(vip.UniqueId, Store.Currency.Hard)));
        // The two packs sold for gold take 40 and 250. The VIP pack brings 70 points, and becoming
        // a VIP adds today's login bonus for VIPs.
        Fetch();
        // The price of shells depends on the player's best tank: 4 silver at tier 1.
        Assert.Equal(
            (1000, 500 - 40 - 250, true, 70 + Data.Balance.LoginBonusVip),
            (Profile.SoftCurrency, Profile.HardCurrency, Profile.HasVip, Profile.VipPoints));
        Assert.Equal(10, Kept().ammoCollection![Named(Data.Ammo, "Fire").UniqueId]);
    }

    /// <summary>Each crate holds the promised number of cards of each rarity, and custom items turn up in those that can hold
    /// them.</summary>
    [Fact]
    public void CratesHoldWhatTheyPromise()
    {
        SignIn();
        Change(player =>
        {
            player.AddScore(Data.Ranks[^1].ScoreNeeded);
            foreach (var crate in Data.Chests)
            {
                // ToList opens the 200 crates once. A lazy sequence would open new ones when it is
                // read again for the custom items.
                var opened = Enumerable.Range(0, 200).Select(_ => player.Open(crate)).ToList();
                Assert.All(opened, held =>
                {
                    // Adds up copies, not different cards, because the crate's numbers are about
                    // copies.
                    int Cards(PowerUpCardData.Rarity rarity) =>
                        held.cards!.Where(card => Data.Cards[card.Key].CardRarity == rarity).Sum(card => card.Value.amount);
                    // The total and the legendary cards must match exactly, while rare cards may
                    // exceed their minimum as far as the crate has room.
                    Assert.Equal(
                        (crate.NCards, crate.MinLegendaryCards),
                        (held.cards!.Values.Sum(card => card.amount), Cards(PowerUpCardData.Rarity.Legendary)));
                    Assert.InRange(Cards(PowerUpCardData.Rarity.Rare), crate.MinRareCards, crate.NCards);
                    Assert.InRange(held.softCurrency, crate.SoftReward.Min, crate.SoftReward.Max);
                });
                // At a chance of 0.1 per crate, 200 crates without a hit have a probability of 0.9
                // to the power of 200, less than one in a billion, so bad luck hardly fails this
                // check. Crates with a chance of 0.1 or less are left out.
                if (crate.ChanceCustoms > 0.1)
                    Assert.Contains(opened, held => held.specialPrizes!.patternDecal!.Count > 0);
            }
        });
    }

    [Fact]
    public void WhatTokensPayForIsSoldForNothingElse()
    {
        SignIn();
        var (splinter, blueprint) = (Named(Data.Patterns, "Splinter"), Named(Data.Tokens, "Blueprint"));
        Change(player =>
        {
            // With the rank reached and silver in the purse, the currency is what decides the
            // first purchase.
            player.AddScore(splinter.UnlockedRank!.ScoreNeeded);
            player.AddTokens(blueprint.UniqueId, 25);
            player.User.softCurrency = 5000;
        });
        Assert.Null(Result(Client.BuyPattern(splinter.UniqueId, Store.Currency.Soft)));
        Assert.NotNull(Result(Client.BuyPattern(splinter.UniqueId, Store.Currency.Token)));
        Assert.Null(Result(Client.BuyPattern(splinter.UniqueId, Store.Currency.Token)));
        // 20 of the 25 tokens were taken, once, and the pattern is worn without a request for it.
        Assert.Equal((5, splinter.UniqueId), (Kept().tokenCollection![blueprint.UniqueId], Kept().activePatternId));
    }

    /// <summary>Each level's gift is given once, and its price in gold if the player already owns the tank.</summary>
    [Fact]
    public void ALevelsGiftIsGivenOnce()
    {
        SignIn();
        Assert.True(Result(Client.GetNewPlayerScoreActivity())!.enabled);
        // Refused because the level is not reached yet; the same request succeeds after the change
        // below.
        Assert.Null(Result(Client.ClaimNewPlayerScoreActivityReward("20")));
        var bramble = Named(Data.Tanks, "Bramble Mk II");
        // Change returns the account as it is after the change, so this is the balance just before
        // the gift. The gift of level 20 is the tank added here, which is why it turns into gold.
        var gold = Change(player =>
        {
            player.User.levelId = Data.PlayerLevels[24].UniqueId;
            player.AddTank(bramble.UniqueId);
        }).hardCurrency;
        // An empty list differs from null: the gift was accepted and paid out as gold, with
        // nothing left to list. The repeat below gets null.
        Assert.Empty(Result(Client.ClaimNewPlayerScoreActivityReward("20"))!.rewards!);
        Assert.Null(Result(Client.ClaimNewPlayerScoreActivityReward("20")));
        // The gift is worth the tank's original price, not the current one that the shop would
        // charge.
        Assert.Equal(gold + bramble.BaseStoreInfo.HardCurrency.OriginalValue, Kept().hardCurrency);
        Assert.Equal(
            "Gold Crate", Data.Chests[Assert.Single(Result(Client.ClaimNewPlayerScoreActivityReward("15"))!.rewards!).chestId].Name);
    }

    /// <summary>Buying all packs of a set brings its tank, once.</summary>
    [Fact]
    public void ASetOfPacksIsRewardedWhenItIsComplete()
    {
        SignIn();
        var set = Server.Configuration.Values.activity!.multiPacksActivity!;
        var tank = Data.Tanks[set.excludeTankId];
        var packs = set.packs!.ConvertAll(pack => Data.Packs[pack]);
        // All packs together cost as much as the tank.
        Assert.Equal(tank.BaseStoreInfo.HardCurrency.Value, packs.Sum(pack => pack.BaseStoreInfo.HardCurrency.Value));
        Change(player =>
        {
            player.AddScore(tank.UnlockedRank!.ScoreNeeded);
            player.User.hardCurrency = 1000;
        });
        foreach (var pack in packs)
        {
            // The claim is tried before each purchase, so it is refused with no pack, with one,
            // and so on until a single pack is missing.
            Assert.Null(Result(Client.ClaimMultiPacksReward()));
            Assert.NotNull(Result(Client.BuyPack(pack.UniqueId, Store.Currency.Hard)));
        }
        Assert.NotNull(Result(Client.ClaimMultiPacksReward()));
        Assert.Contains(Kept().duroz!, held => held.tankId == tank.UniqueId);
        Assert.Null(Result(Client.ClaimMultiPacksReward()));
    }

    /// <summary>The client can't claim a payment by itself, and an order that is reported twice is granted once.</summary>
    [Fact]
    public void WhatIsPaidWithRealMoneyIsGrantedOnce()
    {
        SignIn();
        var (gold, reduced, month) = (Named(Data.Packs, "Gold 3"), Named(Data.Packs, "Gold 3 Sale"), Named(Data.Packs, "Premium Month"));
        Assert.Null(Result(Client.BuyPack(gold.UniqueId, Store.Currency.Iap)));
        static string Product(PackItemData pack) => pack.BaseStoreInfo.IapId!.ToString();
        var user = Change(player =>
        {
            // Two reports with the same order id are one payment. The pack's 600 gold are doubled
            // once as the bonus for a first payment, so 1200 is one grant with its bonus, and the
            // largest single payment stays at 9.99.
            player.BuyForMoney(Product(gold), "a");
            player.BuyForMoney(Product(gold), "a");
        });
        Assert.Equal((2 * 600, true, 1, "9.99"), (user.hardCurrency, user.paying, user.firstIapBonusStatus, user.maxSinglePayment));
        Result(Client.GetAccumulativeActivity(false));
        Assert.Equal(("9.99", "9.99"), (Profile.estimatedExpenseDollars, Profile.maxSinglePayment));

        user = Change(player =>
        {
            player.User.pendingCouponsIds = [Data.DiscountCoupons[0].UniqueId];
            // The pending coupon has to become the active one before the reduced pack is paid for,
            // which then uses it up.
            player.CatchUp();
            player.BuyForMoney(Product(reduced), "b");
            player.BuyForMoney(Product(month), "c", player.Now.AddDays(30));
        });
        // The 1200 gold from before grow by 600 and 300: later payments get no first-payment
        // bonus.
        Assert.Equal((3 * 600 + 300, default), (user.hardCurrency, user.activeCouponId));
        // The minute allows for the clock running on between the purchase and this check.
        Assert.Equal(Server.Now.AddDays(30), user.vipEndingDate!.Value, TimeSpan.FromMinutes(1));
    }

    /// <summary>Purchase limits hold whatever the client reports: its own count is only there for display.</summary>
    [Fact]
    public void WhatIsSoldOnlySoOftenIsCountedByTheServer()
    {
        SignIn();
        var (free, starter, daily) =
            (Data.Packs.First(pack => pack.BaseStoreInfo.FreeIap == true), Named(Data.Packs, "Starter Pack"), Data.Packs.First(
                pack => pack.Category == PackItemData.PackCategory.DailyHardCurrency));
        Assert.NotNull(Result(Client.BuyPack(free.UniqueId, Store.Currency.FreeIap)));
        Change(player =>
        {
            player.BuyForMoney(starter.BaseStoreInfo.IapId!.ToString(), "a");
            player.BuyForMoney(daily.BaseStoreInfo.IapId!.ToString(), "b");
        });
        // A fresh id that belongs to no pack. The server has no count of its own for it, so the
        // client's state must come back as it was reported.
        var window = UniqueId.Generate();
        // Three reports that would make the pack look unsold: a huge negative count, a cycle that
        // has just run out, and an empty state.
        foreach (var told in (UserProfile.AdState[])[new()
        {
            cycleCount = -1_000_000, cycleStartDate = Server.Now,
        }, new() { cycleStartDate = Server.Now - free.CycleDuration }, new()])
        {
            Profile.PacksStates = new() { [free.UniqueId] = told, [starter.UniqueId] = told, [window] = new() { cycleCount = 1 } };
            Settle();
            Assert.Null(Result(Client.BuyPack(free.UniqueId, Store.Currency.FreeIap)));
        }
        // By now the false states must have given way to the server's counts, or the shop would
        // offer packs that the server refuses to sell.
        Fetch();
        Result(Client.GetActivityLogs());
        Assert.All(
            (PackItemData[])[free, starter, daily],
            pack => Assert.False(Profile.isPackAvailable((PackItemData.Item)pack.CreateItem(), checkGroup: false)));
        Assert.Equal(1, Profile.GetCacheStateLog(window)!.cycleCount);

        // A cycle begins when the pack is first seen, so the client can't move its start back.
        Time.Offset += free.CycleDuration + TimeSpan.FromMinutes(1);
        // The client says that its cycle ends in one second. If the server believed it, a new
        // cycle would have begun by the last purchase, a minute later, and that purchase would go
        // through.
        Profile.PacksStates =
            new() { [free.UniqueId] = new() { cycleStartDate = Server.Now - free.CycleDuration + TimeSpan.FromSeconds(1) } };
        Settle();
        Assert.NotNull(Result(Client.BuyPack(free.UniqueId, Store.Currency.FreeIap)));
        Time.Offset += TimeSpan.FromMinutes(1);
        Assert.Null(Result(Client.BuyPack(free.UniqueId, Store.Currency.FreeIap)));
    }

    /// <summary>Each VIP level that the player's points reach brings a crate, which is opened at once.</summary>
    [Fact]
    public void EachVipLevelBringsItsPackOnce()
    {
        SignIn();
        // The points for the third entry are reached in one step, so the packs of the levels
        // passed on the way must come too. The single point added next must not bring them again.
        Change(player => player.AddVipPoints(Data.VipLevels[2].VipPointsNeeded));
        var kept = Change(player => player.AddVipPoints(1));
        Assert.True(kept.hardCurrency >= 20 + 30);
        // The account had no cards before, so the sum is exact: one silver and one gold crate were
        // opened, neither of them twice.
        Assert.Equal(
            Data.Chests.Where(c => c.Name is "Silver Crate" or "Gold Crate").Sum(c => c.NCards), kept.cardCollection!.Values.Sum());
        Assert.NotEqual(default, kept.activeCouponId);
    }

    /// <summary>VIPs get login points once a day in their own time zone. Claiming a coupon's gold activates the next coupon.</summary>
    [Fact]
    public void VipsAreGivenPointsAndGold()
    {
        SignIn();
        // The points gained by one login in a time zone an hour ahead of UTC, or -1 if there is no
        // answer.
        int Points() => Result(Client.GetVipLoginPoints(60)) is { } points ? points.newVipPoints - points.oldVipPoints : -1;
        // A player without VIP gets one point, and nothing for a second login on the same day.
        Assert.Equal([1, 0], new[] { Points(), Points() });
        var coupon = Data.RewardCoupons[0];
        Assert.Null(Result(Client.ClaimHcRewardCoupon(coupon.UniqueId)));
        // The client adds today's points as soon as the player becomes a VIP; longer VIP time brings no more of them.
        Assert.Equal(1 + 4, Change(player =>
        {
            player.AddVipTime(TimeSpan.FromDays(8));
            player.AddVipTime(TimeSpan.FromDays(1));
            // The same coupon is pending twice, so claiming it once must not remove both entries.
            // The first claim below activates the second entry, the next one leaves no active
            // coupon, and the third is refused.
            player.User.pendingVipHcRewardsIds = [coupon.UniqueId, coupon.UniqueId];
        }).vipPoints);
        Assert.Equal(0, Points());
        // It is 12:00 UTC, and the player's day begins at 23:00 UTC.
        Time.Offset += TimeSpan.FromHours(11.1);
        // The clock now shows 23:06 UTC, six minutes into the player's new day, while the date in
        // UTC is still the same.
        Assert.Equal(4, Points());

        Assert.Equal(coupon.UniqueId, Result(Client.ClaimHcRewardCoupon(coupon.UniqueId))!.activeVipHcRewardId);
        Assert.Equal(default, Result(Client.ClaimHcRewardCoupon(coupon.UniqueId))!.activeVipHcRewardId);
        Assert.Null(Result(Client.ClaimHcRewardCoupon(coupon.UniqueId)));
        Assert.Equal(2 * coupon.HcReward, Kept().hardCurrency);
    }

    [Fact]
    public void WhatIsKeptInTheInventoryIsUsedUp()
    {
        SignIn();
        var (decal, fuel) = (Data.Decals[1], Data.UnlimitedEnergyPacks[0]);
        Change(player =>
        {
            // A new account starts with something in its inventory, which would spoil the count of
            // 0 at the end.
            player.Inventory.Clear();
            player.Grant(new Email.Annex { decals = [decal.UniqueId], unlimitedEnergies = [fuel.UniqueId, fuel.UniqueId] });
        });
        Assert.True(Result(Client.GetInventory()));
        // The loop runs over a copy, because consuming an item may change the list.
        foreach (var item in Profile.ConsumableInventory.ToList())
        {
            Assert.True(Result(Client.ConsumeInventoryItem(item.id)));
            Assert.False(Result(Client.ConsumeInventoryItem(item.id)));
        }
        Assert.Equal(decal.UniqueId, Profile.EquippedDecal!.UniqueId);
        // The times of both fuel packs add up; the second doesn't replace the first. Ten seconds
        // allow for the clock running on.
        Assert.Equal(App.ServerTime + (2 * fuel.Duration), Profile.FreeEnergyEndingDate, TimeSpan.FromSeconds(10));
        Assert.Equal((Profile.FreeEnergyEndingDate, 0), (Kept().freeEnergyEndingDate, Kept().inventoryItems!.Count));
    }

    [Fact]
    public void NobodyPlaysACardMoreOftenThanHeHasIt()
    {
        SignIn();
        var (drone, shield) = (Named(Data.Cards, "Drone"), Named(Data.Cards, "Shield"));
        Change(player =>
        {
            player.AddCards(drone.UniqueId, 1);
            player.AddCards(shield.UniqueId, 2);
        });
        // Null is an empty slot, and two shields are just as many as the player has.
        Assert.True(Result(Client.BuildDeck([shield, null, shield])));
        // One drone can't fill two slots, and a deck with two slots instead of three is refused
        // even if its cards are there. Neither may replace the deck that was accepted before.
        Assert.False(Result(Client.BuildDeck([drone, null, drone])));
        Assert.False(Result(Client.BuildDeck([drone, null])));
        Assert.Equal([shield.UniqueId, null, shield.UniqueId], Kept().battleDeck!);
    }

    /// <summary>Gives the player a tank whose gun lacks only the last upgrade, and the silver to buy it.</summary>
    private (TankData Tank, TankData.PartCollection.Part.Upgrade Step) AffordLastMuzzle()
    {
        var tank = Named(Data.Tanks, "Rampart");
        // Steps are looked up by level, and the last level equals Count, so this doesn't reach
        // past the end.
        var last = tank.Parts.Muzzle[tank.Parts.Muzzle.Count];
        Change(player =>
        {
            player.AddTank(tank.UniqueId, new() { muzzle = tank.Parts.Muzzle.Count - 1 });
            player.User.softCurrency = last.BaseStoreInfo.SoftCurrency.Value;
        });
        return (tank, last);
    }

    /// <summary>
    /// First throws if no record has the name, so a renamed record stops the test here instead of
    /// passing null on.
    /// </summary>
    private static T Named<T>(IEnumerable<T> records, string name)
        where T : INamed =>
        records.First(record => record.Name == name);
}
