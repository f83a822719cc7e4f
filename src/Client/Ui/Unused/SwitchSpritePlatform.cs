using System.Runtime.InteropServices;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Sets its object's image to the picture for the current operating system.</summary>
public sealed class SwitchSpritePlatform : Component
{
    public List<PlatformImage> Images { get; } = [];

    protected override void OnStart()
    {
        if (Images.Find(i => RuntimeInformation.IsOSPlatform(i.Platform)) is { } image)
            Get<Image>()?.Picture = image.Sprite;
    }

    public sealed record PlatformImage(OSPlatform Platform, Picture Sprite);
}
