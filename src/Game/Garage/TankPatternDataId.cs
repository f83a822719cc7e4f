using Duskroll.Core.Assets;

namespace Duskroll.Garage;

/// <summary>Names a pattern.</summary>
public sealed class TankPatternDataId : AssetId<TankPatternData>
{
    public TankPatternDataId()
    {
    }

    public TankPatternDataId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
