/*
 * Maps each currency of the store to its icon, looking up the pictures once per instance so that
 * GetSprite only selects among them.
 */
using Duskroll.Shop;

namespace Duskroll.Ui;

/// <summary>Icons of the currencies.</summary>
public sealed class CurrencyThumbs
{
    private readonly Picture _soft = Icons.Get("silver");
    private readonly Picture _hard = Icons.Get("gold");
    private readonly Picture _techPoints = Icons.Get("tech-points");
    private readonly Picture _globalTechPoints = Icons.Get("global-tech-points");
    private readonly Picture _militaryToken = Icons.Get("military-token");

    /// <summary>
    /// A new currency needs both a field and a case here, since a value without a case throws
    /// instead of returning a blank picture.
    /// </summary>
    public Picture GetSprite(Store.Currency type) => type switch
    {
        Store.Currency.Soft => _soft,
        Store.Currency.Hard => _hard,
        Store.Currency.TechPoints => _techPoints,
        Store.Currency.GlobalTechPoints => _globalTechPoints,
        Store.Currency.MilitaryToken => _militaryToken,
        _ => throw new ArgumentException("[GetSprite] Unkown type"),
    };
}
