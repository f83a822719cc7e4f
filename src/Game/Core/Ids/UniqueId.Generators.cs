/*
 * Creates ids in three ways: from random bytes, from the clock, or from a hashed name. Each way
 * passes at least 16 bytes in network order to the constructor with a version, which overwrites
 * the version and variant bits. Clock ids come from one shared TimeGenerator, whose lock guards
 * its buffer, last time and sequence number.
 */
using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Duskroll.Core.Ids;

public partial struct UniqueId
{
    public static readonly UniqueId NamespaceDNS = new("6ba7b810-9dad-11d1-80b4-00c04fd430c8");
    public static readonly UniqueId NamespaceURL = new("6ba7b811-9dad-11d1-80b4-00c04fd430c8");
    public static readonly UniqueId NamespaceOID = new("6ba7b812-9dad-11d1-80b4-00c04fd430c8");
    public static readonly UniqueId NamespaceX500 = new("6ba7b814-9dad-11d1-80b4-00c04fd430c8");

    private static readonly TimeGenerator _sequential = new();

    /// <summary>Creates a random id (version 4).</summary>
    public static UniqueId Generate()
    {
        Span<byte> bytes = stackalloc byte[Size];
        RandomNumberGenerator.Fill(bytes);
        // The version takes four bits and the variant two, so 122 of the 128 bits stay random.
        return new UniqueId(bytes, 4);
    }

    /// <summary>Creates a time-based id (version 1). <see cref="SequentialComparer"/> sorts them by creation time.</summary>
    [Unused]
    public static UniqueId GenerateSequential() => _sequential.Next();

    /// <summary>Creates the id of a name in a namespace (version 5): the same name always has the same id.</summary>
    public static UniqueId GenerateName(UniqueId space, string name) =>
        new(SHA1.HashData([.. space.ToByteArray(), .. Encoding.UTF8.GetBytes(name)]), 5);

    /// <summary>Sorts ids of version 1 by time.</summary>
    [Unused]
    public sealed class SequentialComparer : IComparer<UniqueId>
    {
        public int Compare(UniqueId x, UniqueId y)
        {
            if (x.Version != 1 || y.Version != 1)
                throw new FormatException("UniqueId's must be version 1");
            return Math.Sign(Key(x).CompareTo(Key(y)));
        }

        /// <summary>
        /// The high part of the time is in _c and the low part in _a, so the fields are compared in
        /// reverse. The casts keep values with the top bit set from sorting as negative. The last
        /// six bytes are ignored: ids that differ only there compare as equal.
        /// </summary>
        private static (ushort, ushort, uint, byte, byte) Key(UniqueId id) =>
            ((ushort)id._c, (ushort)id._b, (uint)id._a, id._d, id._e);
    }

    private sealed class TimeGenerator
    {
        private static readonly DateTime _epoch = new(1582, 10, 15, 0, 0, 0, DateTimeKind.Utc);

        private readonly System.Threading.Lock _gate = new();
        private readonly byte[] _bytes = new byte[Size];
        private DateTime _last = Now;
        private ushort _sequence;

        public TimeGenerator()
        {
            RandomNumberGenerator.Fill(_bytes.AsSpan(8));
            _sequence = BinaryPrimitives.ReadUInt16BigEndian(_bytes.AsSpan(8));
            // Bytes 10 to 15 stand for a network address. Its multicast bit, the lowest one here,
            // marks it as random instead of a real card's.
            _bytes[10] |= 3;
        }

        private static DateTime Now => TimeProvider.System.GetUtcNow().UtcDateTime;

        public UniqueId Next()
        {
            lock (_gate)
            {
                var now = Now;
                // When the clock was set back, times can repeat, so a new sequence number keeps
                // the ids apart.
                if (now < _last)
                    BinaryPrimitives.WriteUInt16BigEndian(_bytes.AsSpan(8), ++_sequence);
                // Waits for the next clock tick, because two ids with the same time and sequence
                // would be equal.
                while (now == _last)
                {
                    System.Threading.Thread.Yield();
                    now = Now;
                }
                _last = now;
                var ticks = (now - _epoch).Ticks;
                BinaryPrimitives.WriteUInt32BigEndian(_bytes, (uint)ticks);
                BinaryPrimitives.WriteUInt16BigEndian(_bytes.AsSpan(4), (ushort)(ticks >> 32));
                BinaryPrimitives.WriteUInt16BigEndian(_bytes.AsSpan(6), (ushort)((ticks >> 48) & 0x0FFF));
                return new UniqueId(_bytes, 1);
            }
        }
    }
}
