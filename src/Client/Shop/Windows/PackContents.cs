/*
 * Turns the contents of a pack into tiles for the offer window. Of(PackItemData) handles money
 * first, through Split or OfFestival, then groups the other contents and gets their tiles from
 * Of(ClaimableFactoryData). The order of the returned list is the order of display. Nothing is
 * cached, so each call builds a new list that the caller may extend.
 */
using Duskroll.Career;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.Garage;
using Duskroll.Offers;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// <summary>A tile for an item in a pack: picture, amount and name.</summary>
public readonly record struct PackContents(Picture Picture, string Amount, string Word)
{
    /// <summary>Maximum amount of silver and gold per tile; the rest gets another tile.</summary>
    private const int SilverPortion = 8_000_000;
    private const int GoldPortion = 4500;

    /// <summary>Returns tiles for all contents: the main item first, equal items merged, and money split into portions.</summary>
    public static List<PackContents> Of(PackItemData pack)
    {
        // Money is set apart because it is split rather than merged; the loop over the other
        // contents leaves it out.
        var (shown, money) = (new List<PackContents>(), pack.ClaimablesFactories.OfType<CurrencyFactoryData>().ToList());
        foreach (var currency in money)
        {
            if (pack.ConditionType == ConditionType.Festival)
            {
                // Festival packs ignore the pack's own splits and the portions.
                shown.AddRange(OfFestival(currency, pack.PercentageOff));
                continue;
            }
            // Silver is cut into portions only in a plain pack and if this content has no gold;
            // the same holds for gold below, the other way round.
            shown.AddRange(Split(currency.SoftCurrency, pack.SoftCurrencySplits, SilverPortion, IsPlain(pack) && currency.HardCurrency == 0)
                .Select(static amount => OfSilver(amount)));
            shown.AddRange(Split(currency.HardCurrency, pack.HardCurrencySplits, GoldPortion, IsPlain(pack) && currency.SoftCurrency == 0)
                .Select(static amount => OfGold(amount)));
        }
        // Crates and free fuel come last.
        foreach (var kind in pack.ClaimablesFactories.Except(money).OrderByDescending(content => IsMain(content, pack))
            .ThenBy(static content => content is ChestFactoryData or UnlimitedEnergyFactoryData)
            .GroupBy(static content => IdOf(content) ?? content))
        {
            // The main item goes to the front, before the money tiles that are already in the
            // list; others are appended. The position is read here, before the insertion changes
            // the count.
            var (count, place) = (kind.Count(), IsMain(kind.First(), pack) ? 0 : shown.Count);
            shown.InsertRange(place, Of(kind.Last()).Select(content => content with { Amount = Multiply(content.Amount) }));

            // Two equal crates or customs show "×2" in place of their own amount, while two equal
            // portions of free fuel keep the duration and add " × 2". Contents without a key of
            // their own form a group of one and stay unchanged.
            string Multiply(string amount) =>
                count == 1 ? amount : kind.Key is TankCustomsData or ChestData ? $"×{count}" : $"{amount} × {count}";
        }
        return shown;
    }

    /// <summary>
    /// Yields the tiles of a single content without merging or splitting. Money can give two tiles.
    /// A content of another type, or one that lacks the data its pattern asks for, such as a
    /// thumbnail, gives none.
    /// </summary>
    public static IEnumerable<PackContents> Of(ClaimableFactoryData content)
    {
        switch (content)
        {
            case CurrencyFactoryData currency:
                if (currency.HardCurrency > 0)
                    yield return OfGold(currency.HardCurrency);
                if (currency.SoftCurrency > 0)
                    yield return OfSilver(currency.SoftCurrency);
                break;
            case VipFactoryData vip:
                var days = $"{vip.VipChange.Duration.TotalDays:0}";
                yield return new(Icons.Get("time"), days, Texts.DaysOfVip.GetLocalized(days));
                break;
            case VipPointsFactoryData { VipPointsChange.VipPoints: > 0 and var points }:
                yield return new(Icons.Get("vip"), $"{points:N0}", Texts.VipPoints.GetLocalized($"{points}"));
                break;
            case ScoreFactoryData score:
                yield return new(Icons.Get("scores"), $"{score.ScoreChange.Score:N0}", Texts.Score);
                break;
            case TechPointsFactoryData tech:
                yield return new(
                    Icons.Get("global-tech-points"),
                    $"{tech.TechPointsChange.TechPoints:N0}",
                    Texts.TechPoints.GetLocalized($"{tech.TechPointsChange.TechPoints}"));
                break;
            case EnergyFactoryData { EnergyChange: var energy }:
                // MaxTankPower plays no part here: a full refill has no number to show, so the
                // word replaces the amount.
                yield return new(Icons.Get("fuel"), energy.MaxOut ? Texts.Full : $"+{energy.Energy}", Texts.Fuel);
                break;
            case UnlimitedEnergyFactoryData { UnlimitedEnergyData: { } fuel }:
                yield return new(Icons.Get("fuel"), Utils.FormatTimeSpanShortestTimeLeft(fuel.Duration), Texts.FreeFuel);
                break;
            case MilitaryTokenFactoryData tokens:
                yield return new(
                    Icons.Get("military-token"),
                    $"{tokens.MilitaryToken:N0}",
                    Texts.MilitaryTokens.GetLocalized($"{tokens.MilitaryToken}"));
                break;
            case TokenFactoryData { TokenData: { Thumbnail: { } picture } token } tokens:
                yield return new(picture, $"×{tokens.Amount}", token.Title);
                break;
            case PowerUpCardFactoryData { PowerUpCardData: { Thumbnail: { } picture } card } cards:
                yield return new(picture, $"×{cards.Amount}", card.Title);
                break;
            case AmmoFactoryData { Ammo: { Thumbnail: { } picture } ammo } shells:
                yield return new(picture, $"×{shells.Amount}", ammo.Title);
                break;
            case TankCustomsFactoryData { TankCustomsData: { Thumbnail: { } picture } custom }:
                yield return new(picture, Texts.Days.GetLocalized($"{custom.Duration.TotalDays:0}"), Utils.CustomsTitle(custom));
                break;
            case TankFactoryData { Info.TankData: { Thumbnail: { } picture } tank }:
                yield return new(
                    picture, tank.Title, Texts.Tank.GetLocalized($"{tank.Tier}", $"{UIAttributes.MaxTankPower(tank.CreateItem()):N0}"));
                break;
            // Players see levels from 1.
            case TankUpgradeFactoryData { Info: { TankData: { } tank, PartsUpgrades: var levels } }:
                // The muzzle's level stands for all parts: a stored 4 is shown as 5.
                yield return new(new("places/upgrade"), Texts.PartsLevel.GetLocalized($"{levels.Muzzle + 1}"), tank.Title);
                break;
            case ChestFactoryData { ChestData: { Thumbnail: { } picture } crate }:
                yield return new(picture, "×1", crate.Title);
                break;
            case PackCouponFactoryData { PackCouponData: { } coupon }:
                yield return new(Icons.Get("coupon"), "×1", coupon.Title);
                break;
            case HcRewardCouponFactoryData { HcRewardCouponData: { } coupon }:
                yield return new(Icons.Get("coupon"), $"{coupon.HcReward:N0}", Texts.Gold);
                break;
        }
    }

    /// <summary>Splits money into the usual amount for the price and the bonus.</summary>
    private static IEnumerable<PackContents> OfFestival(CurrencyFactoryData currency, int percentOff)
    {
        var (isGold, amount) = (currency.HardCurrency > 0, AmountOf(currency));
        // The part that the price pays for: 1000 gold at 20% off is worth 800.
        var worth = amount * (1 - (percentOff / 100m));
        var category = isGold ? PackItemData.PackCategory.HardCurrency : PackItemData.PackCategory.SoftCurrency;
        // Takes the largest amount in the regular packs of this currency that doesn't exceed the
        // worth. With packs of 500, 750 and 1200 and a worth of 800 that is 750, and the bonus
        // tile says +250. If none is small enough, the rounded worth itself is used.
        var usual = App.Packs.Where(pack => pack.Category == category)
            .SelectMany(static pack => pack.ClaimablesFactories.OfType<CurrencyFactoryData>()).Select(AmountOf)
            .Where(size => size <= worth).DefaultIfEmpty((int)Math.Round(worth)).Max();
        var content = isGold ? OfGold(usual) : OfSilver(usual);
        yield return content;
        if (amount > usual)
            yield return content with { Amount = $"+{amount - usual:N0}", Word = Texts.OnTop };
    }

    /// <summary>
    /// Assumes that a content holds one currency; with both, the larger number counts.
    /// </summary>
    private static int AmountOf(CurrencyFactoryData currency) => Math.Max(currency.HardCurrency, currency.SoftCurrency);

    private static PackContents OfSilver(int amount) => new(Icons.Get("silver"), $"{amount:N0}", Texts.Silver);

    private static PackContents OfGold(int amount) => new(Icons.Get("gold"), $"{amount:N0}", Texts.Gold);

    /// <summary>
    /// Conditions under which large amounts of money may be cut into portions.
    /// </summary>
    private static bool IsPlain(PackItemData pack) =>
        pack.ConditionType is ConditionType.Level or ConditionType.Gold or ConditionType.Coins or ConditionType.Energy;

    /// <summary>
    /// Returns the amounts for the tiles. Splits given by the pack win and are returned as they
    /// are, without a check against the amount. Otherwise the money is cut into full portions and a
    /// rest, or stays whole if isCut is false.
    /// </summary>
    private static IEnumerable<int> Split(int amount, List<int> told, int portion, bool isCut)
    {
        if (amount <= 0 || told.Count > 0)
            return amount <= 0 ? [] : told;
        // Subtracting 1 keeps the rest above zero: 9000 in portions of 4500 gives one full portion
        // and a rest of 4500, not two and an empty tile. 10,000 gives 4500, 4500 and 1000.
        var full = isCut ? (amount - 1) / portion : 0;
        return [.. Enumerable.Repeat(portion, full), amount - (full * portion)];
    }

    /// <summary>
    /// Compares the pack's text with the content's type. For any other text nothing is main, and
    /// money stays in front.
    /// </summary>
    private static bool IsMain(ClaimableFactoryData content, PackItemData pack) => pack.MainClaimable switch
    {
        "tank" => content is TankFactoryData,
        "tech" => content is TechPointsFactoryData,
        "score" => content is ScoreFactoryData,
        "unlimitedEnergy" => content is UnlimitedEnergyFactoryData,
        _ => false,
    };

    /// <summary>Key by which equal contents are merged.</summary>
    private static object? IdOf(ClaimableFactoryData content) => content switch
    {
        ChestFactoryData chest => chest.ChestData,
        TankCustomsFactoryData custom => custom.TankCustomsData,
        UnlimitedEnergyFactoryData fuel => fuel.UnlimitedEnergyData,
        _ => null,
    };
}
