/*
 * Binds the generic asset id to data records, passing its arguments on unchanged.
 */
using Duskroll.Core.Assets;

namespace Duskroll.Data.Unused;

/// <summary>Identifies a data record.</summary>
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
