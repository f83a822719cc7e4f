using Duskroll.Core.Assets;

namespace Duskroll.Garage;

/// Names a pattern.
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
