using System.Runtime.InteropServices;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Gives the image on its object the picture for the system that the game runs on.</summary>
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
