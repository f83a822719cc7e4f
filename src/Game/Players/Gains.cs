/*
 * Extends IOwner with a Gain for each source of goods: bundles, crates, missions and packs. The
 * first three write currency and energy straight to the account. The currency and energy in packs
 * and in rank and level rewards go through ApplyChange, which chooses the Apply methods by the
 * interfaces of the change; only this path applies the activity rates and the energy maximum. The
 * methods hold no state and don't notice a repeated call. A rule changed only here gives results
 * that differ from the server's next profile.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Players;

/// <summary>Rules for what rewards and purchases add to an account. The server applies them, and the game applies them at once, too, so
/// that the player sees the result before the next profile arrives. Crates are the exception: the server opens them and sends their
/// contents.</summary>
public static class Gains
{
    /// <summary>Adds a reward bundle.</summary>
    public static void Gain(this IOwner owner, Email.Annex bundle)
    {
        // These amounts are final: no activity rate multiplies them, and the energy is added in
        // full even above the maximum.
        owner.HardCurrency += bundle.hardCurrency;
        owner.SoftCurrency += bundle.softCurrency;
        owner.ExtraEnergy += bundle.energy;
        owner.TechPoints += bundle.techTreePoints;
        owner.TankTechPoints += bundle.localTechTreePoints;
        owner.VipPoints += bundle.vipPoints;
        owner.MilitaryToken += bundle.militaryToken;
        owner.LuckyTickets += bundle.luckyTicket;
        owner.AddScore(bundle.score);
        // Zero days must not get through: for a player whose VIP time has run out, ApplyVipChange
        // would move the ending date to now. With 3 days, expired time ends 3 days from now, and
        // time with 2 days left ends in 5.
        if (bundle.vipDays > 0)
            owner.ApplyVipChange(new LocalProfile.VipChange(TimeSpan.FromDays(bundle.vipDays)));
        foreach (var (id, card) in bundle.powerUpCards)
            owner.AddCards(id, card.amount);
        foreach (var ammo in bundle.ammos)
            owner.AddAmmo(ammo.id, ammo.amount);
        foreach (var token in bundle.tokens)
            owner.AddTokens(token.id, token.amount);
        // Ids that the game data doesn't know give null and are dropped by OfType, so an unknown
        // tank is skipped without an error.
        foreach (var tank in bundle.duroz.Select(owner.Data.Tanks.Get).OfType<TankData>().Select(static tank => tank.CreateItem()))
        {
            // The parts are set before the tank is handed over, so the owner receives it in its
            // final state. A tank without an entry in tankParts gets the default parts.
            tank.PartsUpgrades.SetFromInfo(bundle.tankParts.GetValueOrDefault(tank.UniqueId)?.ToInfo() ?? default);
            owner.AddTank(tank);
        }
        owner.AddConsumables([.. bundle.patterns, .. bundle.decals, .. bundle.unlimitedEnergies]);
    }

    /// <summary>Returns whether the player can keep all shells of a bundle. Those beyond the limit would be lost.</summary>
    public static bool HasRoomFor(this IOwner owner, Email.Annex bundle) => bundle.ammos.TrueForAll(
        entry => owner.Data.Ammo.Get(entry.id) is not { } shells || owner.GetAmount(shells.CreateItem()) + entry.amount <= shells.Limit);

    /// <summary>Adds a crate's contents. A second, free crate (<paramref name="isSecond"/>) has the same contents without unique items and
    /// tokens.</summary>
    public static void Gain(this IOwner owner, ChestRewards rewards, bool isSecond = false)
    {
        owner.SoftCurrency += rewards.softCurrency;
        owner.HardCurrency += rewards.hardCurrency;
        owner.ExtraEnergy += rewards.energy;
        // The server may leave out any of these collections; a missing one counts as empty.
        foreach (var (id, card) in rewards.cards ?? [])
            owner.AddCards(id, card.amount);
        foreach (var ammo in rewards.specialPrizes?.ammo ?? [])
            owner.AddAmmo(ammo.id, ammo.amount);
        // Everything above is added for both crates, shells included. Tokens, patterns, decals and
        // unlimited energy below come only from the first, so a new kind of prize belongs above or
        // below this line accordingly.
        if (isSecond)
            return;
        foreach (var token in rewards.specialPrizes?.tokens ?? [])
        {
            // Tokens count only for owners with a token shop, and only those of the integral kind;
            // others in the crate are passed over.
            if (owner.HasTokenShop && owner.Data.Tokens.Get(token.id) is IntegralTokenData)
                owner.AddTokens(token.id, token.amount);
        }
        // One filled list is enough to get here, so the other may still be null and is replaced by
        // an empty one. Without special prizes neither pattern matches.
        if (rewards.specialPrizes is { patternDecal.Count: > 0 } or { unlimitedEnergy.Count: > 0 })
            owner.AddConsumables([.. rewards.specialPrizes.patternDecal ?? [], .. rewards.specialPrizes.unlimitedEnergy ?? []]);
    }

    /// <summary>Adds a mission's reward.</summary>
    public static void Gain(this IOwner owner, MissionReward reward)
    {
        // Like crates and bundles, missions bypass AddEnergy: 9 of 10 energy and a reward of 5
        // give 14.
        owner.HardCurrency += reward.HardCurrency;
        owner.SoftCurrency += reward.SoftCurrency;
        owner.ExtraEnergy += reward.Energy;
        owner.TechPoints += reward.GlobalTechPoints;
        if (reward.VipPoints > 0)
            owner.AddVipPoints(reward.VipPoints);
        owner.AddScore(reward.Score);
        foreach (var token in reward.Tokens)
            owner.AddTokens(token.id, token.amount);
    }

    /// <summary>Adds a pack's contents. A new kind of content needs a case here; until then it throws.</summary>
    public static void Gain(this IOwner owner, IEnumerable<Store.IClaimable> contents)
    {
        // Collects ids during the loop so that the consumables reach the owner in a single call at
        // the end.
        var kept = new List<UniqueId>();
        foreach (var thing in contents)
        {
            // The first matching case wins, so the order matters for things with several
            // interfaces. Tank upgrades and coupons stand before the general profile change,
            // because ApplyChange has no branch for them and would ignore them without a word.
            switch (thing)
            {
                case Inventory.IItemPack { Item: AmmoData.Item ammo } pack:
                    // The pack's amount is multiplied by the current rate: 50 shells at a rate of
                    // 2 add 100.
                    owner.AddAmmo(ammo.UniqueId, owner.Rates.Shells * pack.Amount);
                    break;
                case Inventory.IItemPack { Item: TokenData.Item token } pack:
                    owner.AddTokens(token.UniqueId, owner.Rates.Shells * pack.Amount);
                    break;
                case Inventory.IItemCard { Item: PowerUpCardData.Item card } pack:
                    // Cards are added as they are, without a rate.
                    owner.AddCards(card.Data.UniqueId, pack.Amount);
                    break;
                case TankCustomsData.Item or UnlimitedEnergyData.Item:
                    kept.Add(((IUniquelyIdentified)thing).UniqueId);
                    break;
                case TankData.Item tank:
                    owner.AddTank(tank);
                    break;
                case LocalProfile.ITankUpgradeChange upgrade:
                    owner.RaiseParts(upgrade.Data.Info);
                    break;
                case Store.IExpirableCoupon coupon:
                    owner.AddCoupon(coupon);
                    break;
                case LocalProfile.IProfileChange change:
                    owner.ApplyChange(change);
                    break;
                default:
                    throw new InvalidOperationException($"Nobody knows what {thing} brings");
            }
        }
        if (kept.Count > 0)
            owner.AddConsumables(kept);
    }

    /// <summary>Adds the rewards of all ranks passed.</summary>
    public static void GrantRankRewards(this IOwner owner, RankData former, RankData reached)
    {
        foreach (var rank in owner.Data.Ranks.Between(former, reached))
        {
            // Uses the same path as packs, so the currency in these rewards is subject to the
            // activity rates, too.
            owner.ApplyChanges(rank.Rewards);
            if (rank.Medal is { } medal)
                owner.AddMedal(medal);
        }
    }

    /// <summary>
    /// Goes through the levels one by one, so a gain that spans several levels pays the reward of
    /// each that Between returns, not just the last.
    /// </summary>
    public static void GrantLevelRewards(this IOwner owner, PlayerLevelData former, PlayerLevelData reached)
    {
        foreach (var level in owner.Data.PlayerLevels.Between(former, reached))
            owner.ApplyChanges(level.Rewards);
    }

    public static void GrantVipLevelRewards(this IOwner owner, VipLevelData former, VipLevelData reached)
    {
        foreach (var level in owner.Data.VipLevels.Between(former, reached))
        {
            // VIP levels name a whole pack instead of listing changes. A level whose pack isn't in
            // the game data gives nothing.
            if (owner.Data.Packs.Get(level.PackReward) is { } pack)
                owner.Grant(pack);
        }
    }

    public static void ApplyChanges(this IOwner owner, IEnumerable<LocalProfile.IProfileChange> changes)
    {
        foreach (var change in changes)
            owner.ApplyChange(change);
    }

    /// <summary>Applies each kind of change that the value implements.</summary>
    public static void ApplyChange(this IOwner owner, LocalProfile.IProfileChange change)
    {
        // Separate checks instead of a switch, because one value may carry several kinds: a change
        // with both energy and currency passes through two branches. A new kind of change needs
        // its own branch here; without one it has no effect and raises no error.
        if (change is LocalProfile.IEnergyChange energy)
            owner.ApplyEnergyChange(energy);
        if (change is LocalProfile.ICurrencyChange currency)
            owner.ApplyCurrencyChange(currency);
        if (change is LocalProfile.ITechPointsChange techPoints)
            owner.ApplyTechPointsChange(techPoints);
        if (change is LocalProfile.IVipChange vip)
            owner.ApplyVipChange(vip);
        if (change is LocalProfile.IVipPointsChange vipPoints)
            owner.ApplyVipPointsChange(vipPoints);
        if (change is LocalProfile.IScoreChange score)
            owner.ApplyScoreChange(score);
        if (change is LocalProfile.IFreeEnergyChange freeEnergy)
            owner.ApplyFreeEnergyChange(freeEnergy);
        if (change is LocalProfile.INicknameChange nickname)
            owner.ApplyNicknameChange(nickname);
        if (change is LocalProfile.IMilitaryChange military)
            owner.ApplyMilitaryTokenChange(military);
    }

    /// <summary>
    /// To max out, a full load is added and AddEnergy cuts the excess. With 4 of 10 energy, 4 + 10
    /// is cut to 10. With 12 of 10, the player keeps 12, as AddEnergy never lowers the value.
    /// </summary>
    public static void ApplyEnergyChange(this IOwner owner, LocalProfile.IEnergyChange change) =>
        owner.AddEnergy(change.Energy + (change.MaxOut ? owner.MaxEnergy : 0));

    /// <summary>Refills energy up to the maximum. Only crates, bundles and missions may exceed it.</summary>
    public static void AddEnergy(this IOwner owner, int amount) =>
        owner.ExtraEnergy = Math.Max(owner.ExtraEnergy, Math.Min(owner.ExtraEnergy + amount, owner.MaxEnergy));

    /// <summary>Activities may multiply the currency of a pack.</summary>
    public static void ApplyCurrencyChange(this IOwner owner, LocalProfile.ICurrencyChange change)
    {
        // Bundles, crates and missions don't come through here, so their currency stays
        // unmultiplied. Silver and gold have separate rates.
        owner.SoftCurrency += owner.Rates.CountSilver(change.SoftCurrency);
        owner.HardCurrency += owner.Rates.CountGold(change.HardCurrency);
    }

    public static void ApplyTechPointsChange(this IOwner owner, LocalProfile.ITechPointsChange change) =>
        owner.TechPoints += change.TechPoints;

    /// <summary>Extends running VIP time; expired time starts now.</summary>
    public static void ApplyVipChange(this IOwner owner, LocalProfile.IVipChange change) =>
        owner.VipEndingDate = (owner.Now < owner.VipEndingDate ? owner.VipEndingDate : owner.Now) + change.Duration;

    /// <summary>
    /// Leaves the addition to the owner's AddVipPoints, as mission rewards do, instead of writing
    /// VipPoints itself.
    /// </summary>
    public static void ApplyVipPointsChange(this IOwner owner, LocalProfile.IVipPointsChange change) =>
        owner.AddVipPoints(change.VipPoints);

    public static void ApplyScoreChange(this IOwner owner, LocalProfile.IScoreChange change) => owner.AddScore(change.Score);

    /// <summary>Replaces the remaining time instead of extending it.</summary>
    public static void ApplyFreeEnergyChange(this IOwner owner, LocalProfile.IFreeEnergyChange change) =>
        owner.FreeEnergyEndingDate = owner.Now + change.Duration;

    /// <summary>Adds a single nickname change, whatever the amount.</summary>
    public static void ApplyNicknameChange(this IOwner owner, LocalProfile.INicknameChange change) => owner.NicknameChanges++;

    public static void ApplyMilitaryTokenChange(this IOwner owner, LocalProfile.IMilitaryChange change) =>
        owner.MilitaryToken += change.MilitaryToken;
}
