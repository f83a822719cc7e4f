using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Says what a reward or a pack grants, and makes the claimables that grant it.</summary>
public abstract class ClaimableFactoryData : DataRecord
{
    public abstract IEnumerable<Store.IClaimable> GetClaimables();

    /// <summary>What the factory cannot do without; one that was made at run time may lack it.</summary>
    private protected T Required<T>(T? record)
        where T : class =>
        record ?? throw new InvalidOperationException($"{this} grants no {typeof(T).Name}");
}
