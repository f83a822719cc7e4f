/*
 * Holds the 16 bytes of an id in fields and converts them from and to text, bytes, Guid and battle
 * messages. Write and the constructor that takes a span are the two ends of the network order, and
 * most conversions go through them. Parsing goes through Read, which reports faults as a message,
 * so that Parse can throw and TryParse can return false. Equality compares the fields, while
 * ordering compares the bytes in network order.
 */
using System.Buffers.Binary;
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Core.Ids;

/// <summary>A UUID (RFC 4122), the key of nearly all game data. Text and bytes are in network order; in battle messages the first three
/// fields are little-endian.</summary>
public partial struct UniqueId : IEquatable<UniqueId>, IComparable<UniqueId>, IComparable
{
    /// <summary>
    /// Never assigned, so it equals default(UniqueId). Read also hands it out when parsing fails.
    /// </summary>
    public static readonly UniqueId Empty;

    private const int Size = 16;

    private int _a;
    private short _b;
    /// <summary>
    /// This field and _d can't be readonly, because the setter of Version rewrites their upper
    /// bits.
    /// </summary>
    private short _c;
    private byte _d;
    private byte _e;
    private byte _f;
    private byte _g;
    private byte _h;
    private byte _i;
    private byte _j;
    private byte _k;

    public UniqueId(int a, short b, short c, byte d, byte e, byte f, byte g, byte h, byte i, byte j, byte k)
    {
        (_a, _b, _c, _d, _e) = (a, b, c, d, e);
        (_f, _g, _h, _i, _j, _k) = (f, g, h, i, j, k);
    }

    public UniqueId(uint a, ushort b, ushort c, byte d, byte e, byte f, byte g, byte h, byte i, byte j, byte k)
        : this((int)a, (short)b, (short)c, d, e, f, g, h, i, j, k)
    {
    }

    /// <summary>Reads an id in network order.</summary>
    public UniqueId(ReadOnlySpan<byte> bytes)
    {
        // Longer input is accepted and cut: GenerateName passes the 20 bytes of a SHA-1 hash, of
        // which the first 16 are used.
        if (bytes.Length < Size)
            throw new ArgumentException("Array length should be at least 16");
        _a = BinaryPrimitives.ReadInt32BigEndian(bytes);
        _b = BinaryPrimitives.ReadInt16BigEndian(bytes[4..]);
        _c = BinaryPrimitives.ReadInt16BigEndian(bytes[6..]);
        (_d, _e, _f, _g) = (bytes[8], bytes[9], bytes[10], bytes[11]);
        (_h, _i, _j, _k) = (bytes[12], bytes[13], bytes[14], bytes[15]);
    }

    /// <summary>
    /// The version is set after the bytes are read, so it replaces the bits that were there.
    /// </summary>
    public UniqueId(ReadOnlySpan<byte> bytes, uint version) : this(bytes) => Version = version;

    /// <summary>Reads an id from a battle message.</summary>
    public UniqueId(NetworkReader reader)
        : this(reader.ReadInt32(), reader.ReadInt16(), reader.ReadInt16(), reader.ReadByte(), reader.ReadByte(),
            reader.ReadByte(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte(), reader.ReadByte())
    {
    }

    public UniqueId(Guid guid)
    {
        // Guid's default byte order reverses the first three fields. Big-endian keeps the bytes in
        // the order of the text, so both types print the same id.
        Span<byte> bytes = stackalloc byte[Size];
        guid.TryWriteBytes(bytes, bigEndian: true, out _);
        this = new UniqueId(bytes);
    }

    public UniqueId(string text) => this = Parse(text);

    public readonly int A => _a;
    [Unused]
    public readonly short B => _b;
    [Unused]
    public readonly short C => _c;
    [Unused]
    public readonly byte D => _d;
    [Unused]
    public readonly byte E => _e;
    [Unused]
    public readonly byte F => _f;
    [Unused]
    public readonly byte G => _g;
    [Unused]
    public readonly byte H => _h;
    [Unused]
    public readonly byte I => _i;
    [Unused]
    public readonly byte J => _j;
    [Unused]
    public readonly byte K => _k;

    /// <summary>
    /// The version is the top four bits of _c. It counts only when the top two bits of _d are 10,
    /// the RFC variant; otherwise the getter returns 0. The cast to ushort stops a negative _c from
    /// filling the upper bits with ones.
    /// </summary>
    public uint Version
    {
        readonly get => (_d & 0xC0) == 0x80 ? (uint)(ushort)_c >> 12 : 0;
        set
        {
            _d = (byte)((_d & 0x3F) | 0x80);
            // Keeps the lower 12 bits: version 4 turns 0x1234 into 0x4234.
            _c = (short)((value << 12) | (uint)(_c & 0x0FFF));
        }
    }

    /// <summary>Parses an id with or without dashes. Ignores characters around it, like braces.</summary>
    public static UniqueId Parse(string text) =>
        Read(text, out var id) is { } fault ? throw new FormatException(fault) : id;

    /// <summary>
    /// The id is Empty when this returns false. A null text counts as an empty one and also gives
    /// false.
    /// </summary>
    public static bool TryParse(string text, out UniqueId id) => Read(text, out id) == null;

    public readonly byte[] ToByteArray()
    {
        var bytes = new byte[Size];
        Write(bytes);
        return bytes;
    }

    /// <summary>Writes the bytes to an array and returns their number.</summary>
    [Unused]
    public readonly int GetBytes(byte[] array, int offset)
    {
        if (array.Length < offset + Size)
            throw new ArgumentException("Array doesn't fit data");
        Write(array.AsSpan(offset));
        return Size;
    }

    /// <summary>Writes the id to a battle message.</summary>
    public readonly void Serialize(NetworkWriter writer)
    {
        // The constructor that takes a NetworkReader reads the fields in this same order, so both
        // must change together.
        writer.Write(_a);
        writer.Write(_b);
        writer.Write(_c);
        writer.Write([_d, _e, _f, _g, _h, _i, _j, _k]);
    }

    public readonly Guid ToGuid()
    {
        Span<byte> bytes = stackalloc byte[Size];
        Write(bytes);
        return new Guid(bytes, bigEndian: true);
    }

    public readonly int CompareTo(UniqueId other)
    {
        // Comparing unsigned bytes gives the same order as the lowercase text. Comparing the
        // signed fields would put 80000000-… before 7fffffff-….
        Span<byte> mine = stackalloc byte[Size], theirs = stackalloc byte[Size];
        Write(mine);
        other.Write(theirs);
        return Math.Sign(mine.SequenceCompareTo(theirs));
    }

    public readonly int CompareTo(object? obj) => obj switch
    {
        null => 1,
        UniqueId id => CompareTo(id),
        _ => throw new ArgumentException("Argument of UniqueId.CompareTo should be a UniqueId", nameof(obj)),
    };

    public readonly bool Equals(UniqueId other) =>
        _a == other._a && _b == other._b && _c == other._c && _d == other._d && _e == other._e && _f == other._f
        && _g == other._g && _h == other._h && _i == other._i && _j == other._j && _k == other._k;

    public override readonly bool Equals(object? obj) => obj is UniqueId id && Equals(id);

    /// <summary>
    /// Uses the same fields as Equals, so equal ids have equal hashes.
    /// </summary>
    public override readonly int GetHashCode() =>
        _a ^ (((ushort)_b << 16) | (int)_c) ^ (_d << 24) ^ (_e << 16) ^ (_f << 8) ^ _g ^ (_h << 24) ^ (_i << 16) ^ (_j << 8) ^ _k;

    /// <summary>
    /// Gives 36 lowercase characters with dashes, which Parse reads back to the same id.
    /// </summary>
    public override readonly string ToString() => ToGuid().ToString("D");

    public static bool operator ==(UniqueId left, UniqueId right) => left.Equals(right);

    public static bool operator !=(UniqueId left, UniqueId right) => !left.Equals(right);

    public static explicit operator string(UniqueId id) => id.ToString();

    public static explicit operator UniqueId(string text) => Parse(text);

    public static explicit operator byte[](UniqueId id) => id.ToByteArray();

    public static explicit operator Guid(UniqueId id) => id.ToGuid();

    private readonly void Write(Span<byte> bytes)
    {
        BinaryPrimitives.WriteInt32BigEndian(bytes, _a);
        BinaryPrimitives.WriteInt16BigEndian(bytes[4..], _b);
        BinaryPrimitives.WriteInt16BigEndian(bytes[6..], _c);
        (bytes[8], bytes[9], bytes[10], bytes[11]) = (_d, _e, _f, _g);
        (bytes[12], bytes[13], bytes[14], bytes[15]) = (_h, _i, _j, _k);
    }

    /// <summary>Parses an id. Returns an error message, or null on success.</summary>
    private static string? Read(string text, out UniqueId id)
    {
        id = Empty;
        var rest = text.AsSpan();
        // Skips to the first hex digit, so "{6ba7…" works. A prefix that itself contains a digit
        // or a letter from a to f isn't skipped whole.
        while (rest.Length > 0 && !char.IsAsciiHexDigit(rest[0]))
            rest = rest[1..];
        // Dashes count only when all four are in place. Otherwise the text must start with 32 hex
        // digits in a row, and a dash among them is an error.
        var dashed = rest.Length >= 36 && rest[8] == '-' && rest[13] == '-' && rest[18] == '-' && rest[23] == '-';
        if (!dashed && rest.Length < 2 * Size)
            return "Unrecognized format";
        Span<byte> bytes = stackalloc byte[Size];
        for (int i = 0, at = 0; i < Size; i++, at += 2)
        {
            // Steps over the dash before these bytes. Byte 4 would start at 8, where the dash is,
            // and so starts at 9; the last byte then ends at 35.
            if (dashed && i is 4 or 6 or 8 or 10)
                at++;
            if (!char.IsAsciiHexDigit(rest[at]) || !char.IsAsciiHexDigit(rest[at + 1]))
                return "Not a hex character";
            bytes[i] = (byte)((Digit(rest[at]) << 4) | Digit(rest[at + 1]));
        }
        id = new UniqueId(bytes);
        return null;
    }

    /// <summary>
    /// Works only for hex digits, which Read checks first. '7' is 0x37 and gives 7 + 0; 'a' is 0x61
    /// and gives 1 + 9 = 10. Upper case gives the same, as only the low four bits and bit 6 matter.
    /// </summary>
    private static int Digit(char hex) => (hex & 0xF) + (9 * (hex >> 6));
}
