namespace Duskroll.Server.Pomelo;

/// <summary>What both sides send each other. The body is only valid until its receiver returns.</summary>
public readonly ref struct Package(PackageType type, ReadOnlySpan<byte> body)
{
    public PackageType Type { get; } = type;

    public ReadOnlySpan<byte> Body { get; } = body;
}
