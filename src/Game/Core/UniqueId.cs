/*
 * Holds a 128-bit id in eleven integer fields and converts it from and to bytes and text. Generate
 * and Parse each fill a 16-byte buffer, most significant byte first, and hand it to the byte
 * constructor; the private Write does the reverse for CompareTo and ToString. Text, bytes and sort
 * order therefore agree, and a change to one side of the conversion needs the same change on the
 * other.
 */
using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;

namespace Duskroll.Core;

/// The 128-bit key of nearly all game data, laid out like an RFC 4122 UUID.
public struct UniqueId : IEquatable<UniqueId>, IComparable<UniqueId>, IComparable
{
    public static readonly UniqueId Empty;

    /// <summary>
    /// UniqueIdExtensions copies these fields to and from the network as they lie in memory, so
    /// their order and sizes are part of that format: 4 + 2 + 2 + 8 single bytes = 16, without
    /// padding.
    /// </summary>
    private int _a;
    private short _b;
    private short _c;
    private byte _d;
    private byte _e;
    private byte _f;
    private byte _g;
    private byte _h;
    private byte _i;
    private byte _j;
    private byte _k;

    public UniqueId(ReadOnlySpan<byte> bytes)
    {
        if (bytes.Length < 16)
            throw new ArgumentException("Array length should be at least 16");
        _a = BinaryPrimitives.ReadInt32BigEndian(bytes);
        _b = BinaryPrimitives.ReadInt16BigEndian(bytes[4..]);
        _c = BinaryPrimitives.ReadInt16BigEndian(bytes[6..]);
        (_d, _e, _f, _g) = (bytes[8], bytes[9], bytes[10], bytes[11]);
        (_h, _i, _j, _k) = (bytes[12], bytes[13], bytes[14], bytes[15]);
    }

    public UniqueId(string text) => this = Parse(text);

    public static UniqueId Generate()
    {
        Span<byte> bytes = stackalloc byte[16];
        RandomNumberGenerator.Fill(bytes);
        // The setter overwrites six of the random bits, four for the version and two for the
        // variant, which leaves 122 random ones.
        return new UniqueId(bytes) { Version = 4 };
    }

    public uint Version
    {
        // Gives 0 unless the top two bits of _d are 10, the variant that the setter writes. The
        // ushort cast prevents sign extension: 0xC123 gives 12, not 0xFFFFC.
        readonly get => (_d & 0xC0) == 0x80 ? (uint)(ushort)_c >> 12 : 0;
        set
        {
            _d = (byte)((_d & 0x3F) | 0x80);
            _c = (short)((value << 12) | (uint)(_c & 0x0FFF));
        }
    }

    public static UniqueId Parse(string text)
    {
        var start = 0;
        while (start < text.Length && !char.IsAsciiHexDigit(text[start]))
            start++;
        var rest = text.AsSpan(start);
        // The skipped start may be an opening brace, and text after the id is ignored. Without all
        // four dashes in place, the next 32 characters must be hex digits.
        var dashed = rest.Length >= 36 && rest[8] == '-' && rest[13] == '-' && rest[18] == '-' && rest[23] == '-';
        if (!dashed && rest.Length < 32)
            throw new FormatException("Unrecognized format");
        Span<byte> bytes = stackalloc byte[16];
        var at = 0;
        for (var i = 0; i < 16; i++)
        {
            // Steps over the dash before these bytes: after four bytes, at is 8, the place of the
            // first dash.
            if (dashed && i is 4 or 6 or 8 or 10)
                at++;
            bytes[i] = (byte)((Digit(rest[at]) << 4) | Digit(rest[at + 1]));
            at += 2;
        }
        return new UniqueId(bytes);
    }

    public static bool TryParse(string text, out UniqueId id)
    {
        try
        {
            id = Parse(text);
            return true;
        }
        catch (FormatException)
        {
            id = Empty;
            return false;
        }
    }

    public readonly int CompareTo(UniqueId other)
    {
        Span<byte> mine = stackalloc byte[16], theirs = stackalloc byte[16];
        Write(mine);
        other.Write(theirs);
        // Bytes compare as unsigned, so ids sort like their ToString texts; the signed _a would
        // put 0x80000000 before 0.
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

    public override readonly int GetHashCode() =>
        _a ^ (((ushort)_b << 16) | (int)_c) ^ (_d << 24) ^ (_e << 16) ^ (_f << 8) ^ _g ^ (_h << 24) ^ (_i << 16) ^ (_j << 8) ^ _k;

    public override readonly string ToString()
    {
        Span<byte> bytes = stackalloc byte[16];
        Write(bytes);
        return new Guid(bytes, bigEndian: true).ToString("D", CultureInfo.InvariantCulture);
    }

    public static bool operator ==(UniqueId left, UniqueId right) => left.Equals(right);

    public static bool operator !=(UniqueId left, UniqueId right) => !left.Equals(right);

    private readonly void Write(Span<byte> bytes)
    {
        BinaryPrimitives.WriteInt32BigEndian(bytes, _a);
        BinaryPrimitives.WriteInt16BigEndian(bytes[4..], _b);
        BinaryPrimitives.WriteInt16BigEndian(bytes[6..], _c);
        (bytes[8], bytes[9], bytes[10], bytes[11]) = (_d, _e, _f, _g);
        (bytes[12], bytes[13], bytes[14], bytes[15]) = (_h, _i, _j, _k);
    }

    /// <summary>
    /// Checks first, so that a bad character gives the FormatException that TryParse turns into
    /// false.
    /// </summary>
    private static int Digit(char c) =>
        char.IsAsciiHexDigit(c) ? Convert.ToInt32(c.ToString(), 16) : throw new FormatException("Not a hex character");
}
