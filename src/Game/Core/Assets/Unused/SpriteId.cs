/*
 * Types an asset identifier as a Picture, although its name says sprite.
 */
namespace Duskroll.Core.Assets.Unused;

/// <summary>Identifies a vector picture.</summary>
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
