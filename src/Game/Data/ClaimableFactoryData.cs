using Duskroll.Shop;

namespace Duskroll.Data;

/// <summary>Defines a part of a reward or pack, and creates the claimables that grant it.</summary>
public abstract class ClaimableFactoryData : DataRecord
{
    public abstract IEnumerable<Store.IClaimable> GetClaimables();

    /// <summary>Throws when a required record is missing, which can happen for factories created at run time.</summary>
    private protected T Required<T>(T? record)
        where T : class =>
        record ?? throw new InvalidOperationException($"{this} grants no {typeof(T).Name}");
}
