namespace Duskroll.Server.Pomelo;

/// <summary>How a package lies on the stream: a byte for its type, three for the length of its body, the most significant first,
/// and the body.</summary>
public static class PackageProtocol
{
    public const int HEADER_LENGTH = 4;

    public const int LongestBody = 0xFFFFFF;

    public static byte[] Encode(PackageType type, ReadOnlySpan<byte> body = default)
    {
        if (body.Length > LongestBody)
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
