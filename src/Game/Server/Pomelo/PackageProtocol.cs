namespace Duskroll.Server.Pomelo;

/// <summary>Framing of packages: one byte for the type, three for the length of the body (big-endian), and the body.</summary>
public static class PackageProtocol
{
    public const int HEADER_LENGTH = 4;

    public const int MaxBodyLength = 0xFFFFFF;

    public static byte[] Encode(PackageType type, ReadOnlySpan<byte> body = default)
    {
        if (body.Length > MaxBodyLength)
            throw new ArgumentException($"A package of {body.Length} bytes is too long");
        var package = new byte[HEADER_LENGTH + body.Length];
        package[0] = (byte)type;
        package[1] = (byte)(body.Length >> 16);
        package[2] = (byte)(body.Length >> 8);
        package[3] = (byte)body.Length;
        body.CopyTo(package.AsSpan(HEADER_LENGTH));
        return package;
    }

    public static int BodyLength(ReadOnlySpan<byte> header) => (header[1] << 16) | (header[2] << 8) | header[3];
}
