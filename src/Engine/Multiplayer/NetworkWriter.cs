/*
 * Appends values to one growing byte array, with Length as both the write position and the end of
 * the valid bytes. The Write methods reserve their space through Take, which grows the array when
 * needed, and composite values are sequences of simpler writes, so call order is the wire layout.
 * A slice reserves its length first and has it filled in by EndSlice, once the content is known.
 * No type or field names are written, so a reader has to read the same types in the same order.
 */
using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace Duskroll.Engine.Multiplayer;

/// <summary>Writes values in wire format: little-endian, without padding. The buffer is reused after <see cref="Clear"/>.</summary>
public sealed class NetworkWriter(int capacity = 64)
{
    private const int MaxTextLength = short.MaxValue;

    private byte[] _buffer = new byte[Math.Max(capacity, 16)];

    public int Length { get; private set; }

    /// <summary>
    /// A view of the live buffer, as is Memory. Later writes after Clear or Truncate change its
    /// bytes, and growth leaves it on the old array; ToArray gives a lasting copy.
    /// </summary>
    public ReadOnlySpan<byte> Written => _buffer.AsSpan(0, Length);

    public ReadOnlyMemory<byte> Memory => _buffer.AsMemory(0, Length);

    public byte[] ToArray() => Written.ToArray();

    public void Clear() => Length = 0;

    public void Write(byte value) => Take(1)[0] = value;

    public void Write(bool value) => Write((byte)(value ? 1 : 0));

    public void Write(short value) => BinaryPrimitives.WriteInt16LittleEndian(Take(2), value);

    public void Write(ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(Take(2), value);

    public void Write(int value) => BinaryPrimitives.WriteInt32LittleEndian(Take(4), value);

    public void Write(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Take(4), value);

    public void Write(float value) => BinaryPrimitives.WriteSingleLittleEndian(Take(4), value);

    public void Write(Vector2 value)
    {
        Write(value.X);
        Write(value.Y);
    }

    public void Write(Vector3 value)
    {
        Write(value.X);
        Write(value.Y);
        Write(value.Z);
    }

    public void Write(Quaternion value)
    {
        Write(value.X);
        Write(value.Y);
        Write(value.Z);
        Write(value.W);
    }

    /// <summary>Writes raw bytes, without a length.</summary>
    public void Write(ReadOnlySpan<byte> bytes) => bytes.CopyTo(Take(bytes.Length));

    /// <summary>Writes a 16-bit length and UTF-8 bytes. Null is written as an empty string.</summary>
    public void Write(string? text)
    {
        // The limit and the prefix count UTF-8 bytes, not characters: "é" counts as 2. The check
        // comes before the first write, so a text that is too long leaves the writer unchanged.
        var count = text == null ? 0 : Encoding.UTF8.GetByteCount(text);
        if (count > MaxTextLength)
            throw new ArgumentException($"Serialize(string) too long: {count}");
        Write((ushort)count);
        if (count > 0)
            Encoding.UTF8.GetBytes(text, Take(count));
    }

    /// <summary>Writes an enum value as 16 bits.</summary>
    public void WriteEnum<T>(T value) where T : struct, Enum => Write(Unsafe.SizeOf<T>() switch
    {
        // BitCast needs equal sizes, hence one arm for each enum size. Single bytes are
        // sign-extended, so 0xFF goes out as 0xFFFF; of wider enums only the low 16 bits go out.
        1 => (short)Unsafe.BitCast<T, sbyte>(value),
        2 => Unsafe.BitCast<T, short>(value),
        4 => (short)Unsafe.BitCast<T, int>(value),
        _ => (short)Unsafe.BitCast<T, long>(value),
    });

    public void Write<T>(T record) where T : INetworkRecord => record.Serialize(this);

    /// <summary>Writes an integer in one to five bytes, fewer for smaller values.</summary>
    public void WritePacked(uint value)
    {
        switch (value)
        {
            case <= 240:
                Write((byte)value);
                break;
            // The first byte holds the range and the high bits: 1000 - 240 = 760 = 2 * 256 + 248,
            // so 243 and 248 are written. At most 2047 remains, which keeps the first byte within
            // 241 to 248, clear of the markers 249 to 251.
            case <= 2287:
                Write((byte)(((value - 240) >> 8) + 241));
                Write((byte)(value - 240));
                break;
            case <= 67823:
                Write((byte)249);
                Write((byte)((value - 2288) >> 8));
                Write((byte)(value - 2288));
                break;
            case <= 0xFFFFFF:
                Write((byte)250);
                Write((byte)value);
                Write((ushort)(value >> 8));
                break;
            default:
                Write((byte)251);
                Write(value);
                break;
        }
    }

    /// <summary>Begins a part with a 16-bit length prefix. Pass the result to <see cref="EndSlice"/>.</summary>
    public int BeginSlice()
    {
        Write((ushort)0);
        return Length;
    }

    /// <summary>
    /// Measures from the position after the prefix, so the prefix doesn't count itself. If
    /// BeginSlice returns 12 and Length is now 17, 5 is written at position 10.
    /// </summary>
    public void EndSlice(int begin)
    {
        var length = Length - begin;
        if (length > ushort.MaxValue)
            throw new InvalidOperationException($"A message part of {length} bytes is too long");
        WriteAt(begin - 2, (ushort)length);
    }

    /// <summary>Discards everything after <paramref name="length"/> bytes.</summary>
    public void Truncate(int length) => Length = Math.Min(Length, length);

    /// <summary>Overwrites two bytes at a position.</summary>
    internal void WriteAt(int position, ushort value) => BinaryPrimitives.WriteUInt16LittleEndian(_buffer.AsSpan(position), value);

    private Span<byte> Take(int count)
    {
        // Resizing replaces the array, so a span taken earlier must not be written to afterwards.
        // Doubling keeps copies rare; a single large write gets exactly what it needs.
        if (Length + count > _buffer.Length)
            Array.Resize(ref _buffer, Math.Max(_buffer.Length * 2, Length + count));
        var taken = _buffer.AsSpan(Length, count);
        Length += count;
        return taken;
    }
}
