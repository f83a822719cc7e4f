/*
 * Turns a configured token kind and amount into a single claimable pack.
 */
using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Grants an amount of one kind of token.</summary>
public sealed class TokenFactoryData : ClaimableFactoryData, IOverridable
{
    private Tunable<TokenData?> _tokenData;
    private Tunable<int> _amount;

    public TokenData? TokenData
    {
        get => _tokenData.Value;
        set => _tokenData.Value = value;
    }

    public int Amount
    {
        get => _amount.Value;
        set => _amount.Value = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        // As an iterator, this body runs on enumeration, not at the call, so Required is evaluated
        // only then, and enumerating twice builds two packs.
        yield return new TokenPack(Required(TokenData), Amount);
    }

    public sealed class TokenPack(TokenData token, int amount) : Inventory.IItemPack, Store.IClaimable
    {
        /// <summary>
        /// Resolved once, so replacing the factory's TokenData later leaves this pack's item
        /// unchanged.
        /// </summary>
        private readonly TokenData.Item _item = token.GetItem();
        private readonly int _amount = amount;

        public Inventory.IItem Item => _item;

        public int Amount => _amount;
    }
}
