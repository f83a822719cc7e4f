/*
 * Turns a pack's entry in the configuration into the list of contents that the pack holds. Read
 * goes through the kinds one after another: Each resolves the ids to records, Add picks or creates
 * the content, writes it, reports it and appends it to the shared list, and AddAmounts does the
 * same for plain amounts. The pack's own list isn't changed here, although reused contents are;
 * the caller assigns the returned list. A reader serves one pack and one call of Read, since the
 * list is never cleared.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Server.Configuration;

/// <summary>Builds a pack's contents from the server's configuration. Reuses matching contents that the pack already has, to keep their
/// titles.</summary>
internal sealed class PackReader(PackItemData pack, GameData data, Action<IOverridable> overridden)
{
    private readonly PackItemData _pack = pack;
    private readonly GameData _data = data;
    private readonly Action<IOverridable> _overridden = overridden;
    /// <summary>
    /// Result so far and, at the same time, the record of which old contents are taken.
    /// </summary>
    private readonly List<ClaimableFactoryData> _contents = [];

    /// <summary>
    /// The order of the calls is the order of the contents, whatever order the pack had before. Old
    /// contents that the configuration doesn't name are left out.
    /// </summary>
    public List<ClaimableFactoryData> Read(Metagame.Pack told)
    {
        Each(told.durozUpgrades, levels => levels.Key, _data.Tanks, (tank, levels) =>
            Add<TankUpgradeFactoryData>(tank.Name, held => held.Info.TankData == tank, held =>
                held.Info = new(tank, levels.Value.ToInfo(), null, null)));
        // A tank the pack already holds keeps its part upgrades, decal and pattern, as the
        // configuration names only the tank here.
        Each(told.duroz, id => id, _data.Tanks, (tank, _) =>
            Add<TankFactoryData>(tank.Name, held => held.Info.TankData == tank, held =>
                held.Info = new(tank, held.Info.PartsUpgrades, held.Info.DecalData, held.Info.PatternData)));
        Each(told.tokens, token => token.id, _data.Tokens, (token, amount) =>
            Add<TokenFactoryData>(
                token.Name,
                held => held.TokenData == token,
                held => (held.TokenData, held.Amount) = (token, amount.amount)));
        Each(told.decals, id => id, _data.Decals, (decal, _) => AddCustom(decal));
        Each(told.patterns, id => id, _data.Patterns, (pattern, _) => AddCustom(pattern));
        Each(told.unlimitedEnergies, id => id, _data.UnlimitedEnergyPacks, (energy, _) =>
            Add<UnlimitedEnergyFactoryData>(
                energy.Name,
                held => held.UnlimitedEnergyData == energy,
                held => held.UnlimitedEnergyData = energy));
        Each(told.coupons, id => id, _data.DiscountCoupons, (coupon, _) =>
            Add<PackCouponFactoryData>(
                coupon.Name,
                held => held.PackCouponData == coupon,
                held => held.PackCouponData = coupon as PackCouponData));
        Each(told.hcVipRewards, id => id, _data.RewardCoupons, (coupon, _) =>
            Add<HcRewardCouponFactoryData>(
                coupon.Name,
                held => held.HcRewardCouponData == coupon,
                held => held.HcRewardCouponData = coupon));
        Each(told.chests, id => id, _data.Chests, (chest, _) =>
            Add<ChestFactoryData>(chest.Name, held => held.ChestData == chest, held => held.ChestData = chest));
        Each(told.ammo, ammo => ammo.id, _data.Ammo, (ammo, amount) =>
            Add<AmmoFactoryData>(ammo.Name, held => held.Ammo == ammo, held => (held.Ammo, held.Amount) = (ammo, amount.amount)));
        Each(told.powerUpCards, card => card.Key, _data.Cards, (card, amount) =>
            Add<PowerUpCardFactoryData>(card.Name, held => held.PowerUpCardData == card, held =>
                (held.PowerUpCardData, held.Amount) = (card, amount.Value.amount)));
        AddAmounts(told);
        return _contents;
    }

    /// <summary>Adds amounts, which have no record. Zero adds nothing; some amounts may be negative.</summary>
    private void AddAmounts(Metagame.Pack told)
    {
        if ((told.vipDays ?? 0) is not 0 and var vipDays)
            Add<VipFactoryData>("Vip", held => held.VipChange = new(TimeSpan.FromDays(vipDays)));
        // Both currencies share one content, added when either isn't zero: 500 soft and no hard
        // gives (500, 0).
        if ((told.soft ?? 0, told.hard ?? 0) is not (0, 0) and var (soft, hard))
            Add<CurrencyFactoryData>("Currency", held => (held.SoftCurrency, held.HardCurrency) = (soft, hard));
        if ((told.energy ?? 0) is not 0 and var energy)
        {
            // Energy that reaches the paying players' maximum is stored as a full refill without
            // an amount. With a maximum of 30, 30 gives (true, 0), 10 gives (false, 10) and -5
            // gives (false, -5).
            var isFull = energy >= _data.Balance.MaxEnergyPayingPlayer;
            Add<EnergyFactoryData>("Energy", held => held.EnergyChange = new(isFull, isFull ? 0 : energy));
        }
        // Null and numbers below 1 add nothing, here and in the next three cases, unlike the days
        // of VIP, which may be negative.
        if (told.vipPoints is >= 1 and var vipPoints)
            Add<VipPointsFactoryData>("VipPoints", held => held.VipPointsChange = new(vipPoints));
        if (told.militaryToken is >= 1 and var militaryToken)
            Add<MilitaryTokenFactoryData>("MilitaryToken", held => held.MilitaryToken = militaryToken);
        if (told.score is >= 1 and var score)
            Add<ScoreFactoryData>("Score", held => held.ScoreChange = new(score));
        if (told.techPoints is >= 1 and var techPoints)
            Add<TechPointsFactoryData>("TechPoints", held => held.TechPointsChange = new(techPoints));
        if ((told.freeEnergyDays ?? 0) is not 0 and var freeDays)
            Add<FreeEnergyFactoryData>("FreeEnergy", held => held.FreeEnergyChange = new(TimeSpan.FromDays(freeDays)));
        if ((told.nicknameChanges ?? 0) is not 0 and var nicknames)
            Add<NicknameFactoryData>("ChangeNickname", held => held.NicknameChange = new(nicknames));
    }

    private void AddCustom(TankCustomsData custom) =>
        Add<TankCustomsFactoryData>(custom.Name, held => held.TankCustomsData == custom, held => held.TankCustomsData = custom);

    private void Each<TTold, TRecord>(
        IEnumerable<TTold>? told, Func<TTold, UniqueId> id, UniquelyIdentifiedList<TRecord> records, Action<TRecord, TTold> add)
        where TRecord : class, IUniquelyIdentified
    {
        // A missing list counts as empty, and an unknown id costs the pack only that one content.
        foreach (var item in told ?? [])
        {
            if (records.Get(id(item)) is { } record)
                add(record, item);
            else
                Log.Warning($"The server's configuration has an unknown {typeof(TRecord).Name} in {_pack.Name}: {id(item)}");
        }
    }

    /// <summary>
    /// Amounts have no record to compare, so the first content of the type that isn't taken is
    /// reused.
    /// </summary>
    private void Add<T>(string name, Action<T> write)
        where T : ClaimableFactoryData, IOverridable, new() =>
        Add(name, _ => true, write);

    private void Add<T>(string name, Func<T, bool> isSame, Action<T> write)
        where T : ClaimableFactoryData, IOverridable, new()
    {
        // Except leaves out what has already been taken. If the configuration names a token twice
        // and the pack holds it once, the first entry reuses that content and the second gets a
        // new one. The name is set on new contents only.
        var content = _pack.ClaimablesFactories.Except(_contents).OfType<T>().FirstOrDefault(isSame) ?? new T { Name = name };
        write(content);
        _overridden(content);
        _contents.Add(content);
    }
}
