/*
 * Finds the store's pack with the same product id as a special offer and derives the old amount,
 * the new amount and the percentage from the two. Gold takes precedence over silver throughout, so
 * the three numbers speak of the same currency. Tech points count only for the new amount, which
 * needs no store pack.
 */
using System.Globalization;
using Duskroll.Players.Records;
using Duskroll.Shop;

namespace Duskroll.Offers;

/// <summary>Compares special offers with the store's packs at the same price. Returns -1 when there is no such pack.</summary>
public static class SpecialOfferUtils
{
    private static readonly NumberFormatInfo _numbers = new() { NumberGroupSeparator = ".", NumberDecimalSeparator = "," };

    /// <summary>The store's pack at the same price, or null.</summary>
    public static PackItemData.Item? GetPackItem(Metagame.Pack offerPack) =>
        App.Packs.FirstOrDefault(
            pack => pack.BaseStoreInfo.IapId is { } product && product.ToString() == offerPack.purchaseInfo?.iap)?.CreatePackItem();

    /// <summary>Extra amount in percent.</summary>
    public static int GetDiscountForPack(Metagame.Pack offerPack) => GetPackItem(offerPack) switch
    {
        { } pack when offerPack.hard > 0 => CalculateDiscount(pack.HardCurrencyReward, offerPack.hard.Value),
        { } pack when offerPack.soft > 0 => CalculateDiscount(pack.SoftCurrencyReward, offerPack.soft.Value),
        _ => Fail(),
    };

    public static int GetOriginalCurrencyAmountForPack(Metagame.Pack offerPack) => GetPackItem(offerPack) switch
    {
        { } pack when offerPack.hard > 0 => pack.HardCurrencyReward,
        { SoftCurrencyReward: var silver } when offerPack.soft > 0 => silver,
        _ => Fail(),
    };

    public static int GetNewCurrencyAmountForPack(Metagame.Pack offerPack) => offerPack switch
    {
        { hard: > 0 and var gold } => gold,
        { soft: > 0 and var silver } => silver,
        { techPoints: > 0 and var points } => points,
        _ => Fail(),
    };

    /// <summary>
    /// Groups thousands with a dot whatever the device's language: 1234567 gives 1.234.567.
    /// </summary>
    public static string FormatNumber(int number) => number.ToString("#,##0", _numbers);

    /// <summary>
    /// The percentage is a share of the new amount, not of the old one: from 100 to 150 gives 50 *
    /// 100 / 150, rounded to 33. The new amount must not be zero; GetDiscountForPack passes only
    /// positive ones.
    /// </summary>
    public static int CalculateDiscount(int oldAmount, int newAmount) => (int)MathF.Round((newAmount - oldAmount) * 100f / newAmount);

    private static int Fail()
    {
        Log.Error("[SpecialOfferUtils] Invalid offer or currency");
        return -1;
    }
}
