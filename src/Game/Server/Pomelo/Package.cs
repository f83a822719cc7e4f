namespace Duskroll.Server.Pomelo;

/// What both sides send each other. The body is only valid until its receiver returns.
public readonly ref struct Package(PackageType type, ReadOnlySpan<byte> body)
{
    public PackageType Type { get; } = type;

    public ReadOnlySpan<byte> Body { get; } = body;
}
