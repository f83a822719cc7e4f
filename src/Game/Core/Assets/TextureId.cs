/*
 * Binds the generic asset id to textures, as a type distinct from Texture2DId.
 */
using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets;

/// Names any texture.
public sealed class TextureId : AssetId<Texture>
{
    public TextureId()
    {
    }

    public TextureId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
