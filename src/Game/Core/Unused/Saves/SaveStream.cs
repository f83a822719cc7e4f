using System.IO.Hashing;
using System.Text;

namespace Duskroll.Core.Unused.Saves;

/// <summary>Calculates the checksum of another stream's data, and encrypts them when there is a key. Doesn't close the other
/// stream.</summary>
public sealed partial class SaveStream(Stream decoratedStream, byte[]? key = null) : Stream
{
    private readonly Crc32 _crc32 = new();
    private readonly Rc4? _rc4 = key == null ? null : new Rc4(key);

    /// <summary>Checksum (CRC-32) of all bytes so far, in encrypted form.</summary>
    public uint Crc => _crc32.GetCurrentHashAsUInt32();

    public override bool CanRead => decoratedStream.CanRead;

    public override bool CanSeek => decoratedStream.CanSeek;

    public override bool CanWrite => decoratedStream.CanWrite;

    public override long Length => decoratedStream.Length;

    public override long Position
    {
        get => decoratedStream.Position;
        set => decoratedStream.Position = value;
    }

    /// <summary>Calculates the checksum from the stream's position to its end, and restores the position.</summary>
    public static uint GetCrc(Stream stream)
    {
        var start = stream.Position;
        var crc = new Crc32();
        var chunk = new byte[512];
        for (int read; (read = stream.ReadAtLeast(chunk, chunk.Length, throwOnEndOfStream: false)) > 0;)
            crc.Append(chunk.AsSpan(0, read));
        stream.Position = start;
        return crc.GetCurrentHashAsUInt32();
    }

    public static uint GetCrc(string? text) => Crc32.HashToUInt32(Encoding.ASCII.GetBytes(text ?? ""));

    /// <summary>Encrypts the given buffer in place.</summary>
    public override void Write(byte[] buffer, int offset, int count)
    {
        _rc4?.ProcessInPlace(buffer, offset, count);
        _crc32.Append(buffer.AsSpan(offset, count));
        decoratedStream.Write(buffer, offset, count);
    }

    public override int Read(byte[] buffer, int offset, int count)
    {
        var read = decoratedStream.Read(buffer, offset, count);
        _crc32.Append(buffer.AsSpan(offset, read));
        _rc4?.ProcessInPlace(buffer, offset, read);
        return read;
    }

    public override long Seek(long offset, SeekOrigin origin) => decoratedStream.Seek(offset, origin);

    public override void SetLength(long value) => decoratedStream.SetLength(value);

    public override void Flush() => decoratedStream.Flush();
}
