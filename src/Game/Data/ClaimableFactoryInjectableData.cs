using Duskroll.Players;

namespace Duskroll.Data;

/// <summary>A factory that grants what it is given at run time.</summary>
public abstract class ClaimableFactoryInjectableData : ClaimableFactoryData
{
    /// <summary>The interface of the changes that it accepts; it ignores all others.</summary>
    public abstract Type GetInjectDataType { get; }

    public abstract void InjectData(LocalProfile.IProfileChange change);
}
