namespace Duskroll.Engine.Assets;

/// <summary>Opens and verifies a bundle in the background.</summary>
public sealed class BundleOpening : Operation
{
    /// <summary>A checksum of 0 and a null hash aren't verified.</summary>
    public BundleOpening(string path, uint crc = 0, string? hash = null) => Open(() => Assets.Bundle.Open(path, crc, hash));

    public BundleOpening(byte[] content, uint crc = 0) => Open(() => Assets.Bundle.Open(content, crc));

    /// <summary>The open bundle, once done; null when it couldn't be opened. The caller disposes it.</summary>
    public Bundle? Bundle { get; private set; }

    private void Open(Func<Bundle?> open) => RunApart(() =>
    {
        var bundle = open();
        return () => Bundle = bundle;
    });
}
