/*
 * Identifies a pattern record as an asset; both constructors defer to AssetId.
 */
using Duskroll.Core.Assets;

namespace Duskroll.Garage;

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
