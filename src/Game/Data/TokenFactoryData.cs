using Duskroll.Garage;
using Duskroll.Shop;

namespace Duskroll.Data;

/// Grants an amount of one token.
public sealed class TokenFactoryData : ClaimableFactoryData, IOverridable
{
    private TokenData? _tokenData;
    private int _amount;
    [NonSerialized]
    private Overrides _overrides;

    public TokenData? TokenData
    {
        get => _overrides.TokenData ?? _tokenData;
        set => _overrides.TokenData = value;
    }

    public int Amount
    {
        get => _overrides.Amount ?? _amount;
        set => _overrides.Amount = value;
    }

    public override IEnumerable<Store.IClaimable> GetClaimables()
    {
        yield return new TokenPack(Required(TokenData), Amount);
    }

    public struct Overrides
    {
        public TokenData? TokenData;
        public int? Amount;
    }

    public sealed class TokenPack(TokenData token, int amount) : Inventory.IItemPack, Store.IClaimable
    {
        private readonly TokenData.Item _item = token.GetItem();
        private readonly int _amount = amount;

        public Inventory.IItem Item => _item;

        public int Amount => _amount;
    }
}
