using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets;

/// Keeps a texture at hand for what stands beside it.
public sealed class TextureContainer : Component
{
    public Texture? Texture { get; set; }
}
