using Duskroll.Core.Helpers;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// What the lucky draw and the tower cost, and what the draw holds this week.
public sealed partial class Activity
{
    private const int SilverStep = 5;

    public bool IsLuckdrawSaleActivity => IsOn(luckdrawSaleActivity);

    public bool IsFortuneTowerSaleActivity => IsOn(fortuneTowerSaleActivity);

    public int LuckDrawOnceHardCurrency => Reduce(luckDraw?.config?.onceHardCurrency ?? 0, luckdrawSaleActivity);

    public int LuckDrawTenHardCurrency => Reduce(luckDraw?.config?.tenTimesHardCurrency ?? 0, luckdrawSaleActivity);

    public int FortuneTowerEntryFee => Reduce(fortuneTowerConfig?.entryFee ?? 0, fortuneTowerSaleActivity);

    /// <summary>What this week's draw holds. A newer version of the game may have sets of its own. Silver is told for the first league, and
    /// grows half as fast as what a won battle pays: more would make a bought draw too good a bargain.</summary>
    public List<Email.Annex>? CurrentluckDrawRewards
    {
        get
        {
            // Home asks in each frame, and versions are read only where there are several.
            var sets = (luckDraw?.rewardsByVersion is { } all ? FindForVersion(all, GetVersionInt(Participant?.GameVersion)) : null)
                ?? luckDraw?.newRewards;
            return sets is { Count: > 0 } ? sets[Week % sets.Count].contents?.ConvertAll(ForHisLeague) : null;
        }
    }

    private static List<Metagame.AnnexList>? FindForVersion(List<Metagame.LuckDrawRewardsByVersionData> sets, int own) =>
        sets.Where(set => GetVersionInt(set.version) <= own).MaxBy(static set => GetVersionInt(set.version))?.rewards;

    /// <summary>What it costs to go on after so many deaths. From the last price on it stays the same.</summary>
    public int FortuneTowerDeathCost(int deaths) =>
        fortuneTowerConfig?.deathCost is { Count: > 0 } prices
            ? Reduce(prices[Math.Clamp(deaths, 0, prices.Count - 1)], fortuneTowerSaleActivity)
            : 0;

    private Email.Annex ForHisLeague(Email.Annex prize)
    {
        if (prize.softCurrency == 0 || Participant is not { SilverRate: > 1 } player)
            return prize;
        var own = Json.Read<Email.Annex>(Json.Write(prize))!;
        own.softCurrency = (int)MathF.Round(prize.softCurrency * (1 + player.SilverRate) / 2 / SilverStep) * SilverStep;
        return own;
    }

    private int Reduce(int price, Metagame.SaleActivity? sale) => IsOn(sale) ? Utils.CalcDiscountPrice(price, sale!.discount) : price;
}
