/*
 * Turns the user record into the signed-in player's LocalProfile. CreateLocal builds the object,
 * lets Deserialize fill the public part and then DeserializeLocal the private one. Within the
 * private part, tanks and customs reuse the equipped items of the public part, and orders come
 * after the tanks because upgrade orders search the inventory. A missing required field throws
 * InvalidDataException and leaves the profile partly filled, while tanks, customs, coupons and
 * orders without a known definition are skipped.
 */
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Server;
using Duskroll.Shop;

namespace Duskroll.Players.Records;

public sealed partial class UserProfile
{
    /// <summary>Creates the signed-in player's profile.</summary>
    public LocalProfile CreateLocal(LocalProfile.IData data)
    {
        // The constructor takes only ids and the date of the last clan contribution. Everything
        // else comes from the two calls below, which must stay in this order.
        var profile = new LocalProfile(data, id, publicId, clanIdContributingTo, lastClanMissionContributionDate);
        Deserialize(profile, data);
        DeserializeLocal(profile, data);
        return profile;
    }

    /// <summary>Fills in the private part of a profile, after the public one. The order matters: setting rank and level has added their
    /// rewards, which the server's balances overwrite here.</summary>
    public void DeserializeLocal(LocalProfile profile, LocalProfile.IData data)
    {
        SetBalances(profile);
        SetTutorials(profile);
        // Without a stored time, the next energy is due at the current server time.
        profile.NextEnergyTime = nextEnergy ?? App.ServerTime;
        // Has no fallback: a record without this date cannot be loaded.
        profile.NextLeagueReset = Required(nextLeagueReset, nameof(nextLeagueReset));
        profile.SyncLastRank();
        // A missing date here and below becomes the default DateTime, the earliest possible one,
        // so it lies in the past.
        profile.VipEndingDate = vipEndingDate ?? default;
        profile.VipInitialDate = vipInitialDate ?? default;
        profile.VipPoints = vipPoints;
        // The level is not taken from the record but looked up from the points, so the two agree.
        profile.VipLevel = data.VipLevels.GetByVipPoints(vipPoints);
        profile.LastLoginDate = lastLoginDate ?? default;
        profile.LastVipLoginDate = lastVipLoginDate ?? default;
        profile.FreeEnergyEndingDate = freeEnergyEndingDate ?? default;
        profile.AvaiableNicknameChanges = availableNicknameChanges;
        (string Service, bool IsLinked)[] links =
            [
                (SignInServices.Facebook, facebookSync), (SignInServices.GameCenter, gamecenterSync),
                (SignInServices.Google, googleplaySync), (SignInServices.Apple, appleSync),
            ];
        // Keeps the names of the services whose flag is set. With only the Facebook and Apple
        // flags true, the list has two names and AccountSynced becomes true; with none, it is
        // empty and AccountSynced is false.
        profile.LinkedServices = [.. links.Where(static link => link.IsLinked).Select(static link => link.Service)];
        profile.AccountSynced = profile.LinkedServices.Count > 0;
        profile.BannedUntil = bannedUntil;
        profile.BannedFromChatUntil = bannedFromChatUntil;
        SetStates(profile);
        AddCollections(profile, data);
        profile.ChestSlots = new UserChestSlots();
        profile.ChestSlots.InitializeChestSlots(chestSlots ?? []);
        SetAdsStates(profile);
        SetCoupons(profile, data);
        foreach (var (offer, state) in remoteOffers ?? [])
            profile.PurchaseCounts[offer] = state.count;
        // Has to run before AddOrders, which finds part and tech upgrades through the tanks in the
        // inventory.
        AddTanks(profile, data);
        AddCustoms(profile, data);
        // Emptied first, so loading into the same profile again replaces the consumables instead
        // of doubling them.
        profile.ConsumableInventory.Clear();
        foreach (var item in inventoryItems ?? [])
            profile.ConsumableInventory.Add(item);
        AddOrders(profile, data);
        foreach (var offer in discountOffers ?? [])
            profile.Discounts.AddOffer(offer.ToStoreOffer());
        // Runs once inventory, orders and discounts are filled. A new loading step belongs above
        // this line.
        profile.StartInventoryMonitor();
        profile.UpdateByResponse();
    }

    /// <summary>
    /// Unwraps a required value type, such as a date. The class version below is separate because
    /// T? is Nullable&lt;T&gt; for a struct but only an annotated reference for a class, so one
    /// generic method cannot serve both.
    /// </summary>
    private static T Required<T>(T? value, string key)
        where T : struct =>
        value ?? throw new InvalidDataException($"The user record lacks {key}");

    private static T Required<T>(T? value, string key)
        where T : class =>
        value ?? throw new InvalidDataException($"The user record lacks {key}");

    /// <summary>
    /// Some names differ between record and profile: techTreePoints goes to TechPoints, and energy
    /// to ExtraEnergy.
    /// </summary>
    private void SetBalances(LocalProfile profile)
    {
        profile.SoftCurrency = softCurrency;
        profile.HardCurrency = hardCurrency;
        profile.TechPoints = techTreePoints;
        profile.Paying = paying;
        profile.FirstIapBonusStatus = firstIapBonusStatus;
        profile.NewFirstIapBonusStatus = newFirstIapBonusStatus;
        profile.ExtraEnergy = energy;
        profile.TutorialFinished = finishedTutorial;
    }

    private void SetTutorials(LocalProfile profile)
    {
        profile.CustomsTutorialFinished = finishedCustomsTutorial;
        profile.DurozTutorialFinished = finishedDurozTutorial;
        profile.BattleTutorialFinished = finishedBattleTutorial;
        profile.EditUserTutorialFinished = finishedEditUserTutorial;
        profile.LegionTutorialFinished = finishedLegionTutorial;
        profile.LeagueTutorialFinished = finishedLeagueTutorial;
        profile.TechTreeTutorialFinished = finishedTechTreeTutorial;
        profile.InventoryTutorialFinished = finishedInventoryTutorial;
        profile.PowerUpsTutorialFinished = finishedPowerUpsTutorial;
        profile.ChestsTutorialFinished = finishedChestsTutorial;
        profile.BattlePackTutorialFinished = finishedBattlePackTutorial;
        profile.AmmoTutorialFinished = finishedAmmoTutorial;
        profile.ConsumeTutorialFinished = finishedConsumeTutorial;
        // Unlike its neighbours this is a number, and 0 stands in for a missing one.
        profile.LastLevelClanTutorialFinished = lastLevelClanTutorialFinished ?? 0;
        profile.ViewPurchaseRewardFinished = viewedPurchaseReward;
    }

    /// <summary>
    /// Copies counters, dates and states. Missing recharge, pack and set collections become empty,
    /// so readers of those three need no null check.
    /// </summary>
    private void SetStates(LocalProfile profile)
    {
        profile.ChestsReceived = numberReceivedChests;
        profile.PellixSaveUrl = pellix;
        profile.AccRecharge = accumulativeRecharge ?? [];
        profile.PacksStates = packsStates ?? [];
        // Only the fact that crates are held is kept, not their number.
        profile.HasUnseenCrates = heldCrates > 0;
        profile.ClaimedSets = claimedSets ?? [];
        profile.CameBack = cameBack;
        profile.MissionsPay = missionsPay;
        profile.estimatedExpenseDollars = estimatedExpenseDollars;
        profile.maxSinglePayment = maxSinglePayment;
        profile.MilitaryToken = militaryToken;
        profile.luckyTicket = luckyTicket;
        profile.engine = engine;
        profile.luckDrawStates = luckDrawStates;
        profile.RegisterDate = createdAt;
        profile.LastPayTime = lastPayTime;
        profile.NegativeBattleTimes = negativeBattleTimes;
        profile.LastBattleRewardedDate = lastBattleRewardedDate;
        profile.ClaimInviteRewardsTime = claimInviteRewardsTime;
        profile.ResourcesActivityWeek = resourcesActivityWeek;
    }

    /// <summary>Adds cards, ammo and tokens.</summary>
    private void AddCollections(LocalProfile profile, LocalProfile.IData data)
    {
        // The card collection is required, whereas ammo may be missing. Cards and ammo with a
        // count of 0 or less never reach the inventory.
        foreach (var (card, count) in Required(cardCollection, nameof(cardCollection)))
        {
            if (count > 0)
                profile.Inventory.Add(data.PowerUpCards[card].CreateItem(), count, true);
        }
        foreach (var (ammo, count) in ammoCollection ?? [])
        {
            if (count > 0)
                profile.Inventory.Add(data.Ammo[ammo].CreateItem(), count, true);
        }
        foreach (var (token, count) in TokensOf(data))
        {
            // Tokens go in through Set, where cards and ammo use Add.
            if (count > 0)
                profile.Inventory.Set(token.CreateItem(), count);
        }
    }

    private void SetAdsStates(LocalProfile profile)
    {
        // Placements that the profile does not have are skipped. HasPaid is not stored but derived
        // from the count: 2 gives true, 0 gives false.
        foreach (var (placement, state) in adsStates ?? [])
        {
            if (profile.GetAdsPlacementStateByUniqueId(placement) is not { } held)
                continue;
            (held.CycleStartDate, held.CycleCount, held.HasPaid) = (state.cycleStartDate, state.cycleCount, state.cycleCount > 0);
        }
    }

    private void SetCoupons(LocalProfile profile, LocalProfile.IData data)
    {
        // With no definition for the active id, the profile's DiscountCoupon is left untouched. A
        // coupon without a stored expiry gets the default date.
        if (data.IapDiscountCoupons.Get(activeCouponId)?.CreateItem() is { } discount)
        {
            discount.ExpireTime = activeCouponExpiringDate ?? default;
            profile.DiscountCoupon = discount;
        }
        // Lookups that find nothing give null, which OfType drops, so ids without a definition
        // vanish from the pending list.
        profile.PendingDiscountCoupons = new(
            (pendingCouponsIds ?? []).Select(data.IapDiscountCoupons.Get).OfType<DiscountCouponData>().Select(c => c.CreateItem()));
        // Follows the same rules as the discount coupon, with its own definitions and its own
        // pending list.
        if (data.HcRewardCoupons.Get(activeVipHcRewardId)?.CreateItem() is { } reward)
        {
            reward.ExpireTime = activeVipHcRewardExpiringDate ?? default;
            profile.HcRewardCoupon = reward;
        }
        profile.PendingHcRewardCoupons = new(
            (pendingVipHcRewardsIds ?? []).Select(data.HcRewardCoupons.Get).OfType<HcRewardCouponData>().Select(c => c.CreateItem()));
    }

    /// <summary>The equipped tank must be the instance that the public part has created.</summary>
    private void AddTanks(LocalProfile profile, LocalProfile.IData data)
    {
        // The list itself is required, though it may be empty.
        foreach (var tank in Required(duroz, nameof(duroz)))
        {
            // Matching by id adds the existing object, so EquippedTank and the inventory entry
            // stay one instance and a change to one shows in the other. Other tanks are built from
            // their definition, and those without one are skipped.
            if (profile.EquippedTank is { } equipped && equipped.UniqueId == tank.tankId)
                profile.Inventory.Add(equipped, true);
            else if (data.Duroz.Get(tank.tankId) is { } definition)
                profile.Inventory.Add(CreateTank(definition, tank), true);
        }
    }

    private void AddCustoms(LocalProfile profile, LocalProfile.IData data)
    {
        // Each list is required. Both go through Add, which differs only in the id, the equipped
        // item and the definition it is given.
        foreach (var decal in Required(decals, nameof(decals)))
            Add(decal, decal.decalId, profile.EquippedDecal, data.TankDecals.Get(decal.decalId));
        foreach (var pattern in Required(patterns, nameof(patterns)))
            Add(pattern, pattern.patternId, profile.EquippedPattern, data.TankPatterns.Get(pattern.patternId));

        void Add(RentedCustom rented, UniqueId customId, TankCustomsData.Item? equipped, TankCustomsData? definition)
        {
            // Takes the equipped item when the ids match, so that it too stays a single instance,
            // and otherwise creates a new one. A custom without either is dropped before the
            // checks below, so its missing times do not throw.
            if ((equipped?.UniqueId == customId ? equipped : definition?.CreateItem()) is not { } item)
                return;
            item.ExpireTime = rented.expiresAt;
            item.ExpireTimeNoVip = Required(rented.expiresAtNoVip, nameof(rented.expiresAtNoVip));
            item.BoughtTime = Required(rented.boughtTime, nameof(rented.boughtTime));
            profile.Inventory.Add(item, true);
        }
    }

    private void AddOrders(LocalProfile profile, LocalProfile.IData data)
    {
        // Remote offers are built first and indexed by id, because a pack order may refer to one
        // of them instead of a built-in pack.
        var offers = (ordersRemoteOffers ?? []).ToDictionary(offer => offer.Key, offer => offer.Value.Create(
            offer.Key, data.IapIdMap, data.Duroz.Get, data.TankDecals.Get, data.TankPatterns.Get, data.Chests.Get,
            data.MaxEnergyNormalPlayer));
        foreach (var order in Required(pendingOrders, nameof(pendingOrders)))
        {
            // An order whose item cannot be resolved is skipped, and the rest still load.
            if (FindBuyable(order, profile, data, offers) is not { } buyable)
                continue;
            profile.Orders.Add(new Store.Order(buyable, order.deliverTime, order.deliverTimeNoVip, order.timestamp, order.claimedAt)
            {
                UniqueId = order.id,
            });
        }
    }

    /// <summary>
    /// Resolves an order by its type and gives null when nothing matches. An upgrade is found only
    /// through a tank in the inventory that contains it, so it cannot be resolved while that tank
    /// is absent. A pack is sought among the built-in ones first and then among the remote offers,
    /// so a built-in pack wins when both have the id.
    /// </summary>
    private static Store.IBuyable? FindBuyable(
        Order order, LocalProfile profile, LocalProfile.IData data, Dictionary<UniqueId, RemoteOfferData> offers) => order.itemType switch
        {
            "tank" => data.Duroz.Get(order.itemId)?.CreateItem(),
            "upgrade" => profile.Inventory.OfType<TankData.Item>().FirstOrDefault(tank => tank.ContainsPartUpgrade(order.itemId))
                ?.GetBuyablePartUpgrade(order.itemId),
            "techUpgrade" => profile.Inventory.OfType<TankData.Item>().FirstOrDefault(tank => tank.ContainsTechTreeUpgrade(order.itemId))
                ?.GetBuyableTechTreeUpgrade(order.itemId),
            "decal" => data.TankDecals.Get(order.itemId)?.CreateItem(),
            "pattern" => data.TankPatterns.Get(order.itemId)?.CreateItem(),
            "pack" => data.Packs.Get(order.itemId)?.CreateItem() ?? offers.GetValueOrDefault(order.itemId)?.CreateRemoteOfferItem(),
            _ => null,
        };
}
