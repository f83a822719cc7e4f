using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Engine.Storage;
using Duskroll.Events;
using Duskroll.Players;
using Duskroll.Shop;

namespace Duskroll.Garage;

/// <summary>Suggests improvements before a battle: claiming a finished part, a stronger tank, a pattern or decal, or an upgrade.</summary>
public sealed class TankAdvisor : ITankAdvisor
{
    private const int BattlesBeforeAdvice = 4;

    /// <summary>Seconds after a refused reminder of a finished part during which it isn't repeated, so that the next click starts the
    /// battle.</summary>
    private const double ClaimPause = 3;

    private double _claimRefusedAt = double.NegativeInfinity;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    private static LocalProfile Player => App.UserProfile!;

    private static AdviseCounter Counter => new(Player.PublicId);

    public void InjectBattleStats()
    {
        if (App.UserProfile != null)
            Counter.BattlesTillNextAdvise--;
    }

    /// <summary>Returns null when the battle should start without advice.</summary>
    public Advice? AdviseBeforeBattle()
    {
        if (App.UserProfile is not { EquippedTank: { } tank } player || player.Stats.Battles < BattlesBeforeAdvice)
            return null;
        if (ClaimUpgrade(tank) is { } ready)
            return ready;
        if (Counter.BattlesTillNextAdvise > 0)
            return null;
        if (Counter.GiveBuySuggestion && AdviseWeakPlayer(tank) is { } help)
        {
            Counter.ResetRefusalRecords();
            return help;
        }
        return AdviseTank(CanBuyOrOwned) ?? BuyUpgrade(tank);
    }

    public void RecordAcceptAdvice() => Counter.RecordAdviceAccepted();

    public void RecordRefuseAdvice(Advice advice)
    {
        Counter.RecordAdviceRefused();
        if (advice.Type == AdviseType.UpgradeClaim)
            _claimRefusedAt = Host.Current.Clock.UnscaledTime;
    }

    /// <summary>Players whose tank is too weak for their rank need a stronger one, or a pattern or decal when the gap is small.</summary>
    private static Advice? AdviseWeakPlayer(TankData.Item own)
    {
        var expected = GameData.Current.Tanks
            .Where(tank => tank.UnlockedRank is { } rank && rank.ScoreNeeded <= Player.Rank.ScoreNeeded)
            .OrderByDescending(tank => tank.UnlockedRank!.ScoreNeeded).FirstOrDefault();
        if (expected == null || UIAttributes.BaseTankPower(own) >= UIAttributes.BaseTankPower(expected.CreateItem()))
            return null;
        return (expected.Tier - own.Tier) switch
        {
            // Also without VIP: the tank is a reason to get it.
            > 1 => AdviseTank(tank => tank.Data.RequiresPremium && !Player.HasTank(tank.Data) && Player.IsRankUnlocked(tank))
                ?? AdviseTank(tank => tank.Tier >= expected.Tier && NeedCheapestIAP(tank)),
            1 => AdviseCustom(own, NeedCheapestIAP) ?? AdviseCustom(own, CanBuyOrOwned),
            _ => null,
        };
    }

    /// <summary>The highest affordable tank that is stronger than all the player's tanks, and of no lower tier. Each is suggested only
    /// once.</summary>
    private static Advice? AdviseTank(Func<TankData.Item, bool> isTarget)
    {
        var tanks = Player.Inventory.OfType<TankData.Item>().ToList();
        var strongest = tanks.Select(UIAttributes.MaxTankPower).DefaultIfEmpty().Max();
        var tier = tanks.Select(static tank => tank.Tier).DefaultIfEmpty().Max();
        // Prefers the equipped tank's class.
        var kind = Player.EquippedTank?.Data.Kind;
        var tank = GameData.Current.Tanks.Reverse().OrderByDescending(static data => data.Tier).ThenByDescending(data => data.Kind == kind)
            .Select(static data => data.CreateItem())
            .FirstOrDefault(
                tank => tank.Data.IsReleased && tank.Tier >= tier && UIAttributes.MaxTankPower(tank) > strongest && isTarget(tank)
                    && Preferences.GetInt(KeyOf(tank)) == 0);
        if (tank == null)
            return null;
        Preferences.Set(KeyOf(tank), 1);
        return new(AdviseType.NewTank, tank.Data);

        static string KeyOf(TankData.Item tank) => $"AdviseSuggestion.tankAlreadyOffered-{tank.UniqueId}-{Player.PublicId}";
    }

    /// <summary>Only when the tank has no pattern or decal yet.</summary>
    private static Advice? AdviseCustom(TankData.Item own, Func<TankCustomsData.Item, bool> isTarget)
    {
        return (own.EquippedPattern == null ? Find(AdviseType.Pattern, GameData.Current.Patterns) : null)
            ?? (own.EquippedDecal == null ? Find(AdviseType.Decal, GameData.Current.Decals) : null);

        Advice? Find(AdviseType type, IEnumerable<TankCustomsData> customs) =>
            customs.Reverse().Select(data => data.CreateItem()).FirstOrDefault(
                custom => custom.Data.IsReleased && IsStronger(custom) && isTarget(custom)) is { } found ? new(type, found.Data) : null;

        bool IsStronger(TankCustomsData.Item custom) =>
            UIAttributes.TankPower(own.CurrentAttributes * custom.AttributesChange) > UIAttributes.TankPower(own.CurrentAttributes);
    }

    /// <summary>Suggests an affordable upgrade for the part with the lowest level, but not the last suggestion again.</summary>
    private static Advice? BuyUpgrade(TankData.Item own)
    {
        var (partKey, levelKey) = ($"AdviseSuggestion.partName-{Player.PublicId}", $"AdviseSuggestion.level-{Player.PublicId}");
        var last = ((TankData.PartName)Preferences.GetInt(partKey), Preferences.GetInt(levelKey));
        var next = own.PartsUpgrades
            .Where(part => (part.Name, part.Level) != last && part.Level < own.PartsUpgrades.GetMaxLevel(part.Name))
            .Select(part => own.GetBuyablePartUpgrade(part.Name, 0))
            .Where(upgrade => App.Store.CanBuy(upgrade) == Store.OrderError.None)
            .OrderBy(upgrade => upgrade.Level)
            .ThenByDescending(upgrade => upgrade.BaseStoreInfo.SoftCurrency.RawValue ?? int.MinValue)
            .FirstOrDefault();
        if (next == null)
            return null;
        Preferences.Set(partKey, (int)next.PartName);
        Preferences.Set(levelKey, next.Level - 1);
        return new(AdviseType.UpgradeBuy, next);
    }

    private static bool CanBuyOrOwned(Store.IBuyable item) =>
        Player.IsRankUnlocked(item as RankData.IUnlockable)
        && (App.Store.CanBuy(item) is Store.OrderError.None or Store.OrderError.ClaimablePending
            || Player.Inventory.Contains(item as Inventory.IItem));

    /// <summary>True when the player lacks only currency, and no more of it than the smallest pack contains.</summary>
    private static bool NeedCheapestIAP(Store.IBuyable item)
    {
        if (App.Store.CanBuy(item) != Store.OrderError.NotEnoughCurrency)
            return false;
        var (category, balance) = App.Store.GetBestCurrencyForBuyable(item) switch
        {
            Store.Currency.Soft => (PackItemData.PackCategory.SoftCurrency, Player.SoftCurrency),
            Store.Currency.Hard => (PackItemData.PackCategory.HardCurrency, Player.HardCurrency),
            _ => (PackItemData.PackCategory.Packages, int.MaxValue),
        };
        var missing = App.Store.GetPrice(item).Value - (long)balance;
        return missing > 0 && App.Store.Sells(category)
            && App.Packs.Where(pack => pack.Category == category).SelectMany(pack => pack.ClaimablesFactories).OfType<CurrencyFactoryData>()
            .Select(money => category == PackItemData.PackCategory.SoftCurrency ? money.SoftCurrency : money.HardCurrency).DefaultIfEmpty()
                .Min() >= missing;
    }

    private Advice? ClaimUpgrade(TankData.Item own)
    {
        if (Host.Current.Clock.UnscaledTime - _claimRefusedAt < ClaimPause)
            return null;
        var ready = Player.Orders.Where(order => order.State == Store.OrderState.Delivered)
            .SelectMany(order => order.Buyable.Claimables.OfType<TankData.Item.BuyablePartUpgrade>())
                .FirstOrDefault(upgrade => upgrade.Tank == own);
        return ready == null ? null : new(AdviseType.UpgradeClaim, ready);
    }
}
