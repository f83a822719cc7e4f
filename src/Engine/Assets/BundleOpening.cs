namespace Duskroll.Engine.Assets;

/// <summary>The opening of a bundle, with its checksum looked at, away from the frame.</summary>
public sealed class BundleOpening : Operation
{
    /// <summary>The checksum is not looked at when it is 0, the hash when there is none.</summary>
    public BundleOpening(string path, uint crc = 0, string? hash = null) => Open(() => Assets.Bundle.Open(path, crc, hash));

    public BundleOpening(byte[] content, uint crc = 0) => Open(() => Assets.Bundle.Open(content, crc));

    /// <summary>Open, once this is done; none when it could not be opened. It belongs to whoever asked.</summary>
    public Bundle? Bundle { get; private set; }

    private void Open(Func<Bundle?> open) => RunApart(() =>
    {
        var bundle = open();
        return () => Bundle = bundle;
    });
}
