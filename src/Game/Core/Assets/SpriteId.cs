/*
 * Binds the generic asset id to pictures, adding only constructors.
 */
namespace Duskroll.Core.Assets;

/// Names a drawing.
public sealed class SpriteId : AssetId<Picture>
{
    public SpriteId()
    {
    }

    public SpriteId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
