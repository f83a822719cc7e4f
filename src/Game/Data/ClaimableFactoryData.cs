using Duskroll.Shop;

namespace Duskroll.Data;

/// Says what a reward or a pack grants, and makes the claimables that grant it.
public abstract class ClaimableFactoryData : DataRecord
{
    public abstract IEnumerable<Store.IClaimable> GetClaimables();

    /// What the factory cannot do without; one that was made at run time may lack it.
    private protected T Required<T>(T? record)
        where T : class =>
        record ?? throw new InvalidOperationException($"{this} grants no {typeof(T).Name}");
}
