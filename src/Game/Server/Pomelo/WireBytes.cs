using System.Buffers;

namespace Duskroll.Server.Pomelo;

/// <summary>Reads and writes the parts of binary messages. Reading beyond the end throws an <see cref="InvalidDataException"/>.</summary>
internal static class WireBytes
{
    private const int MaxNumberBytes = 5;

    public static ReadOnlySpan<byte> Take(ref ReadOnlySpan<byte> bytes, int count)
    {
        if (count < 0 || bytes.Length < count)
            throw new InvalidDataException("A message ends too early");
        var taken = bytes[..count];
        bytes = bytes[count..];
        return taken;
    }

    /// <summary>Reads a varint: seven bits a byte, lowest first; all but the last byte have the highest bit set.</summary>
    public static uint TakeNumber(ref ReadOnlySpan<byte> bytes)
    {
        var number = 0u;
        for (var i = 0; i < MaxNumberBytes; i++)
        {
            var group = Take(ref bytes, 1)[0];
            number |= (uint)(group & 0x7F) << (7 * i);
            if (group < 0x80)
                return number;
        }
        throw new InvalidDataException("A number doesn't end");
    }

    public static void WriteNumber(this ArrayBufferWriter<byte> bytes, uint number)
    {
        for (; number > 0x7F; number >>= 7)
            bytes.Write([(byte)(number | 0x80)]);
        bytes.Write([(byte)number]);
    }
}
