/*
 * Binds the generic asset id to data records and adds only its constructors.
 */
using Duskroll.Data;

namespace Duskroll.Core.Assets;

/// Names a data record.
public sealed class DataAssetId : AssetId<DataRecord>
{
    public DataAssetId()
    {
    }

    public DataAssetId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
