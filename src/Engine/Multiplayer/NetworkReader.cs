using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace Duskroll.Engine.Multiplayer;

/// <summary>Reads what <see cref="NetworkWriter"/> wrote. The data is untrusted: a missing or impossible value throws
/// <see cref="InvalidDataException"/>, and nothing is read beyond the end of the message.</summary>
public sealed class NetworkReader(ReadOnlyMemory<byte> data = default)
{
    private ReadOnlyMemory<byte> _data = data;

    public NetworkReader(NetworkWriter writer) : this(writer.Memory)
    {
    }

    public int Position { get; private set; }

    public int Left => _data.Length - Position;

    /// <summary>Whether infinity and NaN are rejected; one in a position would spread through the simulation.</summary>
    public bool FiniteOnly { get; set; }

    /// <summary>Starts over with other data.</summary>
    public void Reset(ReadOnlyMemory<byte> data)
    {
        _data = data;
        Position = 0;
    }

    public byte ReadByte() => Take(1)[0];

    public bool ReadBool() => ReadByte() != 0;

    public short ReadInt16() => BinaryPrimitives.ReadInt16LittleEndian(Take(2));

    public ushort ReadUInt16() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));

    public int ReadInt32() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    public uint ReadUInt32() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public float ReadFloat()
    {
        var value = BinaryPrimitives.ReadSingleLittleEndian(Take(4));
        if (FiniteOnly && !float.IsFinite(value))
            throw new InvalidDataException($"The message holds {value} where a finite number must be");
        return value;
    }

    public Vector2 ReadVector2() => new(ReadFloat(), ReadFloat());

    public Vector3 ReadVector3() => new(ReadFloat(), ReadFloat(), ReadFloat());

    public Quaternion ReadQuaternion() => new(ReadFloat(), ReadFloat(), ReadFloat(), ReadFloat());

    /// <summary>Returns a view of the message's own bytes, valid as long as the message.</summary>
    public ReadOnlySpan<byte> ReadBytes(int count) => Take(count);

    public string ReadString()
    {
        var count = ReadUInt16();
        return count == 0 ? "" : Encoding.UTF8.GetString(Take(count));
    }

    /// <summary>Reads an enum value of 16 bits.</summary>
    public T ReadEnum<T>() where T : struct, Enum
    {
        var value = ReadInt16();
        return Unsafe.SizeOf<T>() switch
        {
            1 => Unsafe.BitCast<sbyte, T>((sbyte)value),
            2 => Unsafe.BitCast<short, T>(value),
            4 => Unsafe.BitCast<int, T>(value),
            _ => Unsafe.BitCast<long, T>(value),
        };
    }

    public T Read<T>() where T : INetworkRecord, new()
    {
        var record = new T();
        record.Deserialize(this);
        return record;
    }

    /// <summary>Reads a 32-bit item count. Throws when it is negative or the rest of the message is too short for that many
    /// items.</summary>
    public int ReadCount(int smallestItem = 1)
    {
        var count = ReadInt32();
        if (count < 0 || (long)count * smallestItem > Left)
            throw new InvalidDataException($"The message announces {count} items, but has {Left} bytes left");
        return count;
    }

    public uint ReadPacked()
    {
        uint first = ReadByte();
        return first switch
        {
            <= 240 => first,
            <= 248 => 240 + ((first - 241) << 8) + ReadByte(),
            249 => 2288 + ((uint)ReadByte() << 8) + ReadByte(),
            250 => ReadByte() + ((uint)ReadUInt16() << 8),
            251 => ReadUInt32(),
            _ => throw new InvalidDataException($"No packed number begins with {first}"),
        };
    }

    /// <summary>Reads a 16-bit length and returns that many bytes for another reader; this one continues after them.</summary>
    public ReadOnlyMemory<byte> ReadSlice()
    {
        var length = ReadUInt16();
        var begin = Position;
        Take(length);
        return _data.Slice(begin, length);
    }

    private ReadOnlySpan<byte> Take(int count)
    {
        if (count < 0 || count > Left)
            throw new InvalidDataException($"The message ends after {Left} of the {count} bytes to be read");
        var taken = _data.Span.Slice(Position, count);
        Position += count;
        return taken;
    }
}
