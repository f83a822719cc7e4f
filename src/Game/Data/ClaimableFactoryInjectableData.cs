using Duskroll.Players;

namespace Duskroll.Data;

/// <summary>A factory whose content is set at run time.</summary>
public abstract class ClaimableFactoryInjectableData : ClaimableFactoryData
{
    /// <summary>Type of the accepted changes; others are ignored.</summary>
    public abstract Type GetInjectDataType { get; }

    public abstract void InjectData(LocalProfile.IProfileChange change);
}
