/*
 * Fixes the generic asset id to data records, passing guid and file id on unchanged.
 */
using Duskroll.Core.Assets;

namespace Duskroll.Data;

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
