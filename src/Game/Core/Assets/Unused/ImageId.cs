/*
 * Ties an asset identifier, made of a guid and a file id, to Image.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Core.Assets.Unused;

/// <summary>Identifies an interface image.</summary>
public sealed class ImageId : AssetId<Image>
{
    public ImageId()
    {
    }

    public ImageId(string? guid, int fileId)
        : base(guid, fileId)
    {
    }
}
