/*
 * Types an asset identifier as a Texture, the same type argument that TextureId uses.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Identifies a 2D texture.</summary>
public sealed class Texture2DId : AssetId<Texture>
{
    public Texture2DId()
    {
    }

    public Texture2DId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
