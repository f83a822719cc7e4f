using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Keeps a texture at hand for what stands beside it.</summary>
public sealed class TextureContainer : Component
{
    public Texture? Texture { get; set; }
}
