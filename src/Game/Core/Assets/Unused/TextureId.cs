using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Identifies a texture of any kind.</summary>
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
