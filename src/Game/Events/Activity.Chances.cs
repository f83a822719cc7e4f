using Duskroll.Core.Helpers;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.Events;

// Prices of the lucky draw and the tower, and this week's prizes of the draw.
public sealed partial class Activity
{
    private const int SilverStep = 5;

    public bool IsLuckdrawSaleActivity => IsOn(luckdrawSaleActivity);

    public bool IsFortuneTowerSaleActivity => IsOn(fortuneTowerSaleActivity);

    public int LuckDrawOnceHardCurrency => Reduce(luckDraw?.config?.onceHardCurrency ?? 0, luckdrawSaleActivity);

    public int LuckDrawTenHardCurrency => Reduce(luckDraw?.config?.tenTimesHardCurrency ?? 0, luckdrawSaleActivity);

    public int FortuneTowerEntryFee => Reduce(fortuneTowerConfig?.entryFee ?? 0, fortuneTowerSaleActivity);

    /// <summary>This week's prizes, from the newest list that the game's version supports. Silver is defined for the first league and grows
    /// half as fast as the pay for victories.</summary>
    public List<Email.Annex>? CurrentluckDrawRewards
    {
        get
        {
            // Called in each frame: versions are only parsed when there are several lists.
            var sets = (luckDraw?.rewardsByVersion is { } all ? FindForVersion(all, GetVersionInt(Participant?.GameVersion)) : null)
                ?? luckDraw?.newRewards;
            return sets is { Count: > 0 } ? sets[Week % sets.Count].contents?.ConvertAll(ForHisLeague) : null;
        }
    }

    private static List<Metagame.AnnexList>? FindForVersion(List<Metagame.LuckDrawRewardsByVersionData> sets, int own) =>
        sets.Where(set => GetVersionInt(set.version) <= own).MaxBy(static set => GetVersionInt(set.version))?.rewards;

    /// <summary>Price of a revival in the tower after a number of deaths. The last price also applies to all further ones.</summary>
    public int FortuneTowerDeathCost(int deaths) => Reduce(GetFullDeathCost(deaths), fortuneTowerSaleActivity);

    /// <summary>Price of a revival in the tower without a sale.</summary>
    public int GetFullDeathCost(int deaths) =>
        fortuneTowerConfig?.deathCost is { Count: > 0 } prices ? prices[Math.Clamp(deaths, 0, prices.Count - 1)] : 0;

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
