using Duskroll.Engine.Drawing;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Stores a texture for other components of the same object.</summary>
public sealed class TextureContainer : Component
{
    public Texture? Texture { get; set; }
}
