using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.LocalServer.Accounts;

// Applies gains to the account. What they bring is defined in Gains, which the game uses, too.
public sealed partial class Player
{
    private const int MaxAddressLength = 1000;

    /// <summary>How long unused items stay in the inventory.</summary>
    private static readonly TimeSpan _keepingTime = TimeSpan.FromDays(30);

    /// <summary>Maximum number of requests whose rewards are kept.</summary>
    private const int MaxGains = 5;

    /// <summary>Rewards that the player has asked for with this request. Crates among them are in <see cref="Opened"/>.</summary>
    public List<Email.Annex> Granted { get; } = [];

    /// <summary>Crates that were opened during this request, with their contents.</summary>
    public List<ChestRewards> Opened { get; } = [];

    public PackRates Rates { get; private set; } = PackRates.Plain;

    bool IOwner.HasTokenShop => SeasonShop.IsOpen;

    int IOwner.SoftCurrency { get => User.softCurrency; set => User.softCurrency = value; }

    int IOwner.HardCurrency { get => User.hardCurrency; set => User.hardCurrency = value; }

    int IOwner.TechPoints { get => User.techTreePoints; set => User.techTreePoints = value; }

    int IOwner.TankTechPoints { get => ActiveTank?.techTreePoints ?? 0; set => ActiveTank?.techTreePoints = value; }

    int IOwner.MilitaryToken { get => User.militaryToken; set => User.militaryToken = value; }

    int IOwner.LuckyTickets { get => User.luckyTicket; set => User.luckyTicket = value; }

    int IOwner.NicknameChanges { get => User.availableNicknameChanges; set => User.availableNicknameChanges = value; }

    int IOwner.ExtraEnergy { get => User.energy; set => User.energy = value; }

    int IOwner.VipPoints { get => User.vipPoints; set => AddVipPoints(value - User.vipPoints); }

    DateTime IOwner.FreeEnergyEndingDate { get => User.freeEnergyEndingDate ?? default; set => User.freeEnergyEndingDate = value; }

    DateTime IOwner.VipEndingDate
    {
        get => User.vipEndingDate ?? default;
        set
        {
            User.vipInitialDate ??= Now;
            User.vipEndingDate = value;
            UpdateVipBenefits();
            AddVipLoginPoints();
            server.Parties.ShowUnlocked(this);
        }
    }

    private UserProfile.Tank? ActiveTank => Tanks.Find(tank => tank.tankId == User.activeTankId);

    /// <summary>Grants a reward bundle. Its crates are opened last: the game counts their contents when it hears of them, and their fuel
    /// may exceed the maximum.</summary>
    public void Grant(Email.Annex bundle)
    {
        Granted.Add(bundle);
        this.Gain(bundle);
        foreach (var id in bundle.chests)
            Open(Data.Chests[id]);
    }

    /// <summary>Keeps this request's rewards, for a game that doesn't get the response.</summary>
    public void RememberGains(UniqueId request)
    {
        var rewards = LocalProfile.SumUp(Granted);
        rewards.chests.Clear();
        if (request == UniqueId.Empty || !rewards.HasRewards)
            return;
        Account.LastGains.Add(new() { Request = request, Rewards = rewards });
        if (Account.LastGains.Count > MaxGains)
            Account.LastGains.RemoveAt(0);
    }

    public List<Email.Annex> GainsOf(List<UniqueId> requests) =>
        [.. Account.LastGains.Where(gains => requests.Contains(gains.Request)).Select(static gains => gains.Rewards)];

    public void Grant(PackItemData pack) => Grant(pack.ClaimablesFactories);

    private void Grant(IReadOnlyList<ClaimableFactoryData> contents)
    {
        this.Gain(contents.SelectMany(static content => content.GetClaimables()));
        foreach (var content in contents.OfType<ChestFactoryData>())
            Open(content.ChestData!, Rates.HasSecondCrates);
    }

    /// <summary>Spends fuel. It refills by itself from the moment when some is missing.</summary>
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

    /// <summary>Adds score, which raises the rank.</summary>
    public void AddScore(int score)
    {
        var former = Rank;
        User.totalScore += score;
        if (Data.Ranks.GetByScore(User.totalScore) is not { } reached || reached <= former)
            return;
        User.rankId = reached.UniqueId;
        this.GrantRankRewards(former, reached);
        AddRankFeat();
    }

    /// <summary>Counts a battle, which raises the level.</summary>
    public void AddBattle()
    {
        User.totalBattles++;
        Account.SeasonBattles++;
        RaiseLevel();
    }

    private void RaiseLevel()
    {
        var former = Level;
        if (Data.PlayerLevels.GetByBattles(User.totalBattles) is not { } reached || reached <= former)
            return;
        User.levelId = reached.UniqueId;
        server.Parties.ShowUnlocked(this);
        this.GrantLevelRewards(former, reached);
    }

    /// <summary>Adds VIP points, which raise the VIP level.</summary>
    public void AddVipPoints(int points)
    {
        var former = VipLevel;
        User.vipPoints += points;
        if (VipLevel == former)
            return;
        UpdateVipBenefits();
        this.GrantVipLevelRewards(former, VipLevel);
    }

    public void AddVipTime(TimeSpan duration) => this.ApplyVipChange(new LocalProfile.VipChange(duration));

    /// <summary>Grants medals to players who reached a rank before it had one.</summary>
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

    void IOwner.AddTank(TankData.Item tank) => AddTank(tank.UniqueId, Email.PartsLevels.Of(tank.PartsUpgrades));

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
        AddTankFeat(id);
    }

    void IOwner.AddCoupon(Store.IExpirableCoupon coupon)
    {
        if (coupon is DiscountCouponData.Item)
        {
            (User.pendingCouponsIds ??= []).Add(IdOf(coupon));
            RollOverDiscountCoupons();
        }
        else
        {
            (User.pendingVipHcRewardsIds ??= []).Add(IdOf(coupon));
            RollOverRewardCoupons();
        }
    }

    void IOwner.AddConsumables(IReadOnlyList<UniqueId> things)
    {
        foreach (var id in things)
            Keep(id);
    }

    /// <summary>Puts a pattern, decal or free fuel into the inventory, until the player uses it.</summary>
    public void Keep(UniqueId itemId)
    {
        var type = Data.UnlimitedEnergyPacks.Contains(itemId) ? UserProfile.InventoryItem.ConsumableType.UnlimitedEnergy
            : Data.Patterns.Contains(itemId) ? UserProfile.InventoryItem.ConsumableType.Pattern
            : UserProfile.InventoryItem.ConsumableType.Decal;
        Inventory.Add(new() { id = UniqueId.Generate(), itemId = itemId, type = type, expiresAt = Now + _keepingTime });
    }

    /// <summary>Counts a watched ad. Each placement has its own reward and a limit for each cycle.</summary>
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

    private static void Add(Dictionary<UniqueId, int> held, Inventory.IItem? item, UniqueId id, int amount)
    {
        if (item == null || amount <= 0)
            return;
        var before = held.GetValueOrDefault(id);
        held[id] = (int)Math.Max(before, Math.Min((long)before + amount, item.Limit));
    }

    /// <summary>Raises part levels, and removes orders for levels that are reached.</summary>
    void IOwner.RaiseParts(TankData.FactoryInfo info)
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

    /// <summary>Recalculates deliveries, rented items and the opening crate with the VIP level's speed.</summary>
    private void UpdateVipBenefits()
    {
        if (!HasVip)
            return;
        foreach (var order in Orders)
            order.deliverTime = order.deliverTimeNoVip.SpedUp(order.timestamp, VipLevel.UpgradeSpeedMultiplier);
        foreach (var custom in (IEnumerable<UserProfile.RentedCustom>)[.. Decals, .. Patterns])
        {
            if (custom is { expiresAtNoVip: { } end, boughtTime: { } bought })
                custom.expiresAt = end.Prolonged(bought, VipLevel.CustomBonusTime);
        }
        foreach (var slot in User.chestSlots ?? [])
        {
            if (slot is { timeOpened: { } opened, deliverTimeNoVip: { } end })
                slot.deliverTime = end.SpedUp(opened, VipLevel.ChestSpeedMultiplier);
        }
    }

    /// <summary>Pays gold for visiting the page of another game, once for each listed address.</summary>
    public void PayForVisit(string url)
    {
        if (url.Length > MaxAddressLength || server.Promotion.FindListed(url) is not { } listed
            || User.pellix.Exists(old => server.Promotion.FindListed(old) == listed))
            throw new Refusal("Nothing is paid for that address");
        Grant(new Email.Annex { hardCurrency = Data.Balance.PellixRewardHard });
        User.pellix.Add(url);
    }

    /// <summary>Scales a calendar's silver to the player's league: it is given in won battles.</summary>
    public Email.Annex ScaleToLeague(Email.Annex gift)
    {
        var own = Json.Read<Email.Annex>(Json.Write(gift))!;
        own.softCurrency *= League.RewardWin;
        return own;
    }

    /// <summary>Draws an index by weight.</summary>
    public static int DrawIndex(IReadOnlyList<int> weights)
    {
        var drawn = Random.Shared.Next(weights.Sum());
        for (var i = 0; ; i++)
        {
            drawn -= weights[i];
            if (drawn < 0)
                return i;
        }
    }
}
