using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// What he gains. The client adds the same by itself, and is shown the server's own figures with the next profile.
public sealed partial class Player
{
    private const int LongestAddress = 1000;

    /// <summary>How long he may keep what waits to be used.</summary>
    private static readonly TimeSpan _keepingTime = TimeSpan.FromDays(30);

    /// <summary>The crates that were opened for him while this request was answered, with what they held.</summary>
    public List<ChestRewards> Opened { get; } = [];

    /// <summary>Grants a reward bundle, whatever it comes from.</summary>
    public void Grant(Email.Annex bundle)
    {
        User.softCurrency += bundle.softCurrency;
        User.hardCurrency += bundle.hardCurrency;
        User.energy += bundle.energy;
        User.techTreePoints += bundle.techTreePoints;
        User.militaryToken += bundle.militaryToken;
        User.luckyTicket += bundle.luckyTicket;
        if (Tanks.Find(tank => tank.tankId == User.activeTankId) is { } active)
            active.techTreePoints += bundle.localTechTreePoints;
        AddScore(bundle.score);
        AddVipPoints(bundle.vipPoints);
        if (bundle.vipDays > 0)
            AddVipTime(TimeSpan.FromDays(bundle.vipDays));
        foreach (var (id, card) in bundle.powerUpCards)
            AddCards(id, card.amount);
        foreach (var ammo in bundle.ammos)
            AddAmmo(ammo.id, ammo.amount);
        foreach (var token in bundle.tokens)
            AddTokens(token.id, token.amount);
        foreach (var id in bundle.duroz)
            AddTank(id, bundle.tankParts.GetValueOrDefault(id));
        foreach (var id in (UniqueId[])[.. bundle.patterns, .. bundle.decals, .. bundle.unlimitedEnergies])
            Keep(id);
        foreach (var id in bundle.chests)
            Open(Data.Chests[id]);
    }

    /// <summary>Grants what a pack holds. Its crates are opened at once, but last: their fuel goes over the brim of the tank that the pack
    /// fills.</summary>
    public void Grant(PackItemData pack) => Grant(pack.ClaimablesFactories, PackRates.Plain);

    private void Grant(IEnumerable<ClaimableFactoryData> contents, PackRates rates)
    {
        foreach (var content in contents.OrderBy(static content => content is ChestFactoryData))
        {
            if (content is ChestFactoryData { ChestData: { } crate })
                Open(crate, rates.HasSecondCrates);
            else
                content.GetClaimables().ToList().ForEach(claimable => Grant(claimable, rates));
        }
    }

    private void Grant(Store.IClaimable claimable, PackRates rates)
    {
        switch (claimable)
        {
            case Inventory.IItemPack { Item: AmmoData.Item ammo } pack:
                AddAmmo(ammo.UniqueId, rates.Shells * pack.Amount);
                break;
            case Inventory.IItemPack { Item: TokenData.Item token } pack:
                AddTokens(token.UniqueId, rates.Shells * pack.Amount);
                break;
            case Inventory.IItemCard { Item: PowerUpCardData.Item card } pack:
                AddCards(card.Data.UniqueId, pack.Amount);
                break;
            case TankCustomsData.Item or UnlimitedEnergyData.Item:
                Keep(((IUniquelyIdentified)claimable).UniqueId);
                break;
            case TankData.Item tank:
                AddTank(tank.UniqueId, LevelsOf(tank.PartsUpgrades));
                break;
            case LocalProfile.ITankUpgradeChange { Data.Info: var info }:
                RaiseParts(info);
                break;
            case DiscountCouponData.Item coupon:
                (User.pendingCouponsIds ??= []).Add(coupon.Data.UniqueId);
                TurnDiscountCoupons();
                break;
            case HcRewardCouponData.Item coupon:
                (User.pendingVipHcRewardsIds ??= []).Add(coupon.Data.UniqueId);
                TurnRewardCoupons();
                break;
            case LocalProfile.ICurrencyChange currency:
                Apply(rates.Count(currency));
                break;
            case LocalProfile.IProfileChange change:
                Apply(change);
                break;
            default:
                throw new InvalidOperationException($"Nobody knows how to grant {claimable}");
        }
    }

    public void Apply(LocalProfile.IProfileChange change)
    {
        if (change is LocalProfile.IEnergyChange energy)
            AddEnergy(energy.Energy + (energy.MaxOut ? MaxEnergy : 0));
        if (change is LocalProfile.ICurrencyChange currency)
        {
            User.softCurrency += currency.SoftCurrency;
            User.hardCurrency += currency.HardCurrency;
        }
        if (change is LocalProfile.ITechPointsChange techPoints)
            User.techTreePoints += techPoints.TechPoints;
        if (change is LocalProfile.IVipChange vip)
            AddVipTime(vip.Duration);
        if (change is LocalProfile.IVipPointsChange vipPoints)
            AddVipPoints(vipPoints.VipPoints);
        if (change is LocalProfile.IScoreChange score)
            AddScore(score.Score);
        if (change is LocalProfile.IFreeEnergyChange freeEnergy)
            User.freeEnergyEndingDate = Now + freeEnergy.Duration;
        if (change is LocalProfile.INicknameChange)
            User.availableNicknameChanges++;
        if (change is LocalProfile.IMilitaryChange military)
            User.militaryToken += military.MilitaryToken;
    }

    /// <summary>Fills up to the brim; only crates, bundles and missions lift it higher.</summary>
    public void AddEnergy(int amount) => User.energy = Math.Max(User.energy, Math.Min(User.energy + amount, MaxEnergy));

    /// <summary>Fuel comes back by itself from the moment when something is missing.</summary>
    public void SpendEnergy(int amount)
    {
        if (Now < User.freeEnergyEndingDate)
            return;
        if (amount > User.energy)
            throw new Refusal("He lacks fuel");
        if (User.energy >= MaxEnergy)
            User.nextEnergy = Now + Data.Balance.TimePerNextEnergy;
        User.energy -= amount;
    }

    /// <summary>The score raises the rank, and each rank on the way brings its gifts.</summary>
    public void AddScore(int score)
    {
        User.totalScore += score;
        var former = User.rankId;
        for (var next = Data.Ranks.GetNext(Rank); next != null && User.totalScore >= next.ScoreNeeded; next = Data.Ranks.GetNext(next))
        {
            User.rankId = next.UniqueId;
            AddMedal(next.Medal);
            ApplyAll(next.Rewards);
        }
        if (User.rankId != former)
            NoteRank();
    }

    /// <summary>The battles raise the level, and each level on the way brings its gifts.</summary>
    public void AddBattle()
    {
        User.totalBattles++;
        RaiseLevel();
    }

    /// <summary>Each level on the way brings its gifts.</summary>
    private void RaiseLevel()
    {
        for (var next = Data.PlayerLevels.GetNext(Level); next != null
            && User.totalBattles >= next.BattlesNeeded; next = Data.PlayerLevels.GetNext(next))
        {
            User.levelId = next.UniqueId;
            ApplyAll(next.Rewards);
        }
    }

    /// <summary>The points raise the VIP level, and each level on the way brings its pack.</summary>
    public void AddVipPoints(int points)
    {
        var former = VipLevel;
        User.vipPoints += points;
        if (VipLevel == former)
            return;
        UpdateVipBenefits();
        for (var next = Data.VipLevels.GetNext(former); next != null
            && next.VipLevel <= VipLevel.VipLevel; next = Data.VipLevels.GetNext(next))
        {
            if (Data.Packs.Get(next.PackReward) is { } pack)
                Grant(pack);
        }
    }

    public void AddVipTime(TimeSpan duration)
    {
        User.vipInitialDate ??= Now;
        User.vipEndingDate = (HasVip ? User.vipEndingDate!.Value : Now) + duration;
        UpdateVipBenefits();
        AddVipLoginPoints();
    }

    /// <summary>A rank's medal is also for who had the rank before it brought one.</summary>
    public void AddMissedMedals()
    {
        var own = Rank;
        foreach (var rank in Data.Ranks.TakeWhile(rank => rank <= own))
            AddMedal(rank.Medal);
    }

    public void AddMedal(MedalData? medal)
    {
        if (medal != null && !Medals.Contains(medal.UniqueId))
            Medals.Add(medal.UniqueId);
    }

    public void AddCards(UniqueId id, int amount) => Add(Cards, Data.Cards.Get(id)?.CreateItem(), id, amount);

    public void AddAmmo(UniqueId id, int amount) => Add(Ammo, Data.Ammo.Get(id)?.CreateItem(), id, amount);

    public void AddTokens(UniqueId id, int amount) => Add(Tokens, Data.Tokens.Get(id)?.CreateItem(), id, amount);

    /// <summary>A tank that he has already is no gain.</summary>
    public void AddTank(UniqueId id, Email.PartsLevels? levels = null)
    {
        if (!Data.Tanks.Contains(id) || Owns(id))
            return;
        var parts = levels ?? new Email.PartsLevels();
        Tanks.Add(new()
        {
            tankId = id,
            partsLevels = new()
            {
                track = parts.track, engine = parts.engine, muzzle = parts.muzzle, turret = parts.turret, chassis = parts.chassis,
            },
            techUpgrades = [],
        });
        NoteTank(id);
    }

    /// <summary>Patterns, decals and free fuel wait until he uses them.</summary>
    public void Keep(UniqueId itemId)
    {
        var type = Data.UnlimitedEnergyPacks.Contains(itemId) ? UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy
            : Data.Patterns.Contains(itemId) ? UserProfile.InventoryItem.ConsumableType.Pattern
            : UserProfile.InventoryItem.ConsumableType.Decal;
        Inventory.Add(new() { id = UniqueId.Generate(), itemId = itemId, type = type, expiresAt = Now + _keepingTime });
    }

    /// <summary>Counts a video that he has seen. Each place shows a few in a cycle of time, and pays its own thing.</summary>
    public AdsPlacementData CountView(UniqueId placementId, bool doublesBattle)
    {
        if (Data.AdsPlacements.Get(placementId) is not { } placement || placement.DoublesBattle != doublesBattle)
            throw new Refusal("No place for videos pays this");
        var states = User.adsStates ??= [];
        if (!states.TryGetValue(placementId, out var state) || Now - state.cycleStartDate >= placement.CycleDuration)
            states[placementId] = state = new() { cycleStartDate = Now };
        return ++state.cycleCount <= Math.Max(placement.CycleLimit, placement.GetCustomLimit(Level.Level))
            ? placement
            : throw new Refusal("He has seen enough for now");
    }

    private void ApplyAll(IEnumerable<LocalProfile.IProfileChange> changes)
    {
        foreach (var change in changes)
            Apply(change);
    }

    private static void Add(Dictionary<UniqueId, int> held, Inventory.IItem? item, UniqueId id, int amount)
    {
        if (item == null || amount <= 0)
            return;
        var before = held.GetValueOrDefault(id);
        held[id] = (int)Math.Max(before, Math.Min((long)before + amount, item.Limit));
    }

    private static Email.PartsLevels LevelsOf(TankData.PartCollection.UpgradeLevels levels) => new()
    {
        track = levels[TankData.PartName.Track],
        engine = levels[TankData.PartName.Engine],
        muzzle = levels[TankData.PartName.Muzzle],
        turret = levels[TankData.PartName.Turret],
        chassis = levels[TankData.PartName.Chassis],
    };

    /// <summary>What was being built to a level that he has now is done with.</summary>
    private void RaiseParts(TankData.FactoryInfo info)
    {
        if (Tanks.Find(tank => tank.tankId == info.TankData?.UniqueId)?.partsLevels is not { } held)
            return;
        foreach (var (part, _) in info.TankData!.Parts)
        {
            ref var level = ref LevelOf(held, part);
            level = Math.Max(level, Math.Min(info.PartsUpgrades[part], info.TankData.Parts[part].Count));
        }
        var upgrades = info.TankData.Parts.AllUpgrades;
        Orders.RemoveAll(order =>
            upgrades.Contains(order.itemId) && upgrades[order.itemId] is var built && built.Level <= LevelOf(held, built.Name));
    }

    private static ref int LevelOf(Email.PartsLevels levels, TankData.PartName part)
    {
        switch (part)
        {
            case TankData.PartName.Muzzle:
                return ref levels.muzzle;
            case TankData.PartName.Turret:
                return ref levels.turret;
            case TankData.PartName.Chassis:
                return ref levels.chassis;
            case TankData.PartName.Track:
                return ref levels.track;
            default:
                return ref levels.engine;
        }
    }

    /// <summary>Deliveries, customs and the opening crate get their time anew, each from the time without VIP.</summary>
    private void UpdateVipBenefits()
    {
        if (!HasVip)
            return;
        foreach (var order in Orders)
            order.deliverTime = order.timestamp + (order.deliverTimeNoVip - order.timestamp).Times(1.0 / VipLevel.UpgradeSpeedMultiplier);
        foreach (var custom in (IEnumerable<UserProfile.RentedCustom>)[.. Decals, .. Patterns])
        {
            if (custom is { expiresAtNoVip: { } end, boughtTime: { } bought })
                custom.expiresAt = bought + (end - bought).Times(VipLevel.CustomBonusTime);
        }
        foreach (var slot in User.chestSlots ?? [])
        {
            if (slot is { timeOpened: { } opened, deliverTimeNoVip: { } end })
                slot.deliverTime = opened + (end - opened).Times(1.0 / VipLevel.ChestSpeedMultiplier);
        }
    }

    /// <summary>Gold for a look at another game. Each listed address pays once.</summary>
    public void PayForLook(string url)
    {
        if (url.Length > LongestAddress || server.Promotion.FindListed(url) is not { } listed
            || User.pellix.Exists(old => server.Promotion.FindListed(old) == listed))
            throw new Refusal("Nothing is paid for that address");
        User.hardCurrency += Data.Balance.PellixRewardHard;
        User.pellix.Add(url);
    }
}
