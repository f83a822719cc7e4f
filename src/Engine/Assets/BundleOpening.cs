namespace Duskroll.Engine.Assets;

/// The opening of a bundle, with its checksum looked at, away from the frame.
public sealed class BundleOpening : Operation
{
    /// The checksum is not looked at when it is 0, the hash when there is none.
    public BundleOpening(string path, uint crc = 0, string? hash = null) => Open(() => Assets.Bundle.Open(path, crc, hash));

    public BundleOpening(byte[] content, uint crc = 0) => Open(() => Assets.Bundle.Open(content, crc));

    /// Open, once this is done; none when it could not be opened. It belongs to whoever asked.
    public Bundle? Bundle { get; private set; }

    private void Open(Func<Bundle?> open) => RunApart(() =>
    {
        var bundle = open();
        return () => Bundle = bundle;
    });
}
