/*
 * Types an asset identifier as a Mesh; the base class receives guid and file id.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Identifies a mesh.</summary>
public sealed class MeshId : AssetId<Mesh>
{
    public MeshId()
    {
    }

    public MeshId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
