/*
 * Computes a CRC-32 one byte at a time through a table of 256 precomputed entries, so data can be
 * added in several pieces.
 */
namespace Duskroll.Core.Saves;

public sealed partial class SaveStream
{
    /// The sum of zlib and PNG.
    public sealed class Crc32
    {
        private static readonly uint[] _table = [.. Enumerable.Range(0, 256).Select(MakeEntry)];

        public uint Value { get; private set; }

        public void Add(byte[] buffer, int offset, int count)
        {
            // Value is stored inverted; undoing that here lets a later call continue the same sum.
            var value = ~Value;
            foreach (var b in buffer.AsSpan(offset, count))
                value = _table[(byte)(value ^ b)] ^ (value >> 8);
            Value = ~value;
        }

        private static uint MakeEntry(int index)
        {
            var entry = (uint)index;
            for (var bit = 0; bit < 8; bit++)
                entry = (entry & 1) != 0 ? (entry >> 1) ^ 0xEDB88320 : entry >> 1;
            return entry;
        }
    }
}
