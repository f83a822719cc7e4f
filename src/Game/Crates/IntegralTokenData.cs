/*
 * Gives the season's shop a token type of its own, with TokenData's behavior otherwise unchanged.
 */
using Duskroll.Data;

namespace Duskroll.Crates;

/// <summary>Currency of the season's shop.</summary>
[RecordFolder("tokens/shop")]
public sealed class IntegralTokenData : TokenData
{
    public override TokenData.Item CreateItem() => new Item(this);

    public new sealed class Item(IntegralTokenData data) : TokenData.Item(data);
}
