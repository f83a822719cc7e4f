namespace Duskroll.Server.Pomelo;

/// <summary>A frame of the protocol. Its body is only valid until the receiving callback returns.</summary>
public readonly ref struct Package(PackageType type, ReadOnlySpan<byte> body)
{
    public PackageType Type { get; } = type;

    public ReadOnlySpan<byte> Body { get; } = body;
}
