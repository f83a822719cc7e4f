/*
 * Turns the bytes of a WAV file into an AudioClip by walking its chunks once, front to back. Read
 * remembers channels, rate and sample size from the format chunk and ends at the first data chunk,
 * which Samples converts, so the format must come before the data or the result is null.
 */
using System.Buffers.Binary;
using Duskroll.Engine.Sound;

namespace Duskroll.Engine.Assets;

/// <summary>Reads WAV files with 16-bit samples.</summary>
[Unused]
public static class WaveFile
{
    /// <summary>Returns null when the format isn't supported.</summary>
    public static AudioClip? Read(byte[] file, string name)
    {
        var data = file.AsSpan();
        if (data.Length < 12 || !data[..4].SequenceEqual("RIFF"u8) || !data[8..12].SequenceEqual("WAVE"u8))
            return null;
        var (channels, rate, bits) = (0, 0, 0);
        for (var rest = data[12..]; rest.Length >= 8;)
        {
            // Cut to the bytes that are left, so a truncated file still yields its samples.
            var length = (int)Math.Min(BinaryPrimitives.ReadUInt32LittleEndian(rest[4..]), (uint)rest.Length - 8);
            var chunk = rest.Slice(8, length);
            // Only format 1, uncompressed PCM, is taken.
            if (rest[..4].SequenceEqual("fmt "u8) && length >= 16 && BinaryPrimitives.ReadInt16LittleEndian(chunk) == 1)
            {
                channels = BinaryPrimitives.ReadInt16LittleEndian(chunk[2..]);
                rate = BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]);
                bits = BinaryPrimitives.ReadInt16LittleEndian(chunk[14..]);
            }
            else if (rest[..4].SequenceEqual("data"u8))
            {
                return bits == 16 && channels is 1 or 2 && rate > 0 ? new AudioClip(name, Samples(chunk), channels, rate) : null;
            }
            // Chunks are padded to even sizes: length 5 advances 8 + 5 + 1 = 14 bytes.
            rest = rest[Math.Min(rest.Length, 8 + length + (length & 1))..];
        }
        return null;
    }

    private static short[] Samples(ReadOnlySpan<byte> data)
    {
        // An odd last byte is dropped.
        var samples = new short[data.Length / 2];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = BinaryPrimitives.ReadInt16LittleEndian(data[(i * 2)..]);
        return samples;
    }
}
