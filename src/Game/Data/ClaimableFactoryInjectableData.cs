using Duskroll.Players;

namespace Duskroll.Data;

/// A factory that grants what it is given at run time.
public abstract class ClaimableFactoryInjectableData : ClaimableFactoryData
{
    /// The interface of the changes that it accepts; it ignores all others.
    public abstract Type GetInjectDataType { get; }

    public abstract void InjectData(LocalProfile.IProfileChange change);
}
