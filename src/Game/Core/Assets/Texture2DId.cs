/*
 * Binds the generic asset id to textures, as a type distinct from TextureId.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets;

/// Names a flat texture.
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
