using Task = System.Threading.Tasks.Task;

namespace Duskroll.Server.Pomelo;

/// <summary>Sends and receives packages over a stream, for client and server. Reassembles packages that arrive in parts, and sends one at a
/// time. Callbacks run on network threads.</summary>
public sealed class Transporter(Stream stream, Action<Package> messageProcesser, Action<Exception> onDisconnect)
{
    public const int HeadLength = PackageProtocol.HEADER_LENGTH;

    /// <summary>Size of one read, in bytes.</summary>
    public const int BufferSize = 1024;

    private const int MaxIdleBuffer = 64 << 10;

    private readonly System.Threading.Lock _lock = new();
    private readonly Queue<(byte[] Package, Action? Sent)> _sendBuffers = new();
    private readonly byte[] _headBuffer = new byte[HeadLength];
    private byte[] _buffer = new byte[BufferSize];
    private int _bufferOffset;
    private int _pkgLength;
    private int _reserved;
    private bool _sending;
    private bool _readsBody;
    private volatile bool _closed;

    /// <summary>Maximum size of a received body, in bytes. A longer one closes the connection.</summary>
    public int MaxBodyLength { get; init; } = PackageProtocol.MaxBodyLength;

    /// <summary>Memory for the package being received and those waiting to be sent. Exceeding it closes the connection.</summary>
    public MemoryBudget Memory { get; init; } = new(2 * PackageProtocol.MaxBodyLength);

    /// <summary>Reads until the connection ends, and reports why unless <see cref="Close"/> was called. Never throws.</summary>
    public async Task Receive()
    {
        var read = new byte[BufferSize];
        try
        {
            while (!_closed)
            {
                var count = await stream.ReadAsync(read);
                if (count == 0)
                    throw new EndOfStreamException("The other side has closed it");
                ProcessBytes(read.AsSpan(0, count));
            }
        }
        // Any error of one connection, also in the message's handler, must end only this connection.
        catch (Exception e)
        {
            if (!_closed)
                onDisconnect(e);
        }
    }

    /// <summary>Queues a package. <paramref name="sent"/> is called after it was written; never when the connection closes first.</summary>
    public void Send(byte[] package, Action? sent = null)
    {
        bool isStuck;
        lock (_lock)
        {
            if (_closed)
                return;
            isStuck = !TryReserve(package.Length);
            if (!isStuck)
                _sendBuffers.Enqueue((package, sent));
            if (_sending && !isStuck)
                return;
            _sending = true;
        }
        if (isStuck)
            onDisconnect(new IOException("The other side doesn't read any more"));
        else
            _ = SendQueued();
    }

    public void Close()
    {
        lock (_lock)
        {
            if (_closed)
                return;
            _closed = true;
            _sendBuffers.Clear();
            Memory.Release(_reserved);
        }
    }

    /// <summary>Processes the next received bytes and hands on each completed package.</summary>
    internal void ProcessBytes(ReadOnlySpan<byte> bytes)
    {
        while (!_closed)
        {
            if (!_readsBody)
            {
                Collect(ref bytes, _headBuffer, HeadLength);
                if (_bufferOffset < HeadLength)
                    return;
                _pkgLength = PackageProtocol.BodyLength(_headBuffer);
                if (_pkgLength > MaxBodyLength)
                    throw new InvalidDataException($"A package of {_pkgLength} bytes is too long");
                _bufferOffset = 0;
                _readsBody = true;
            }
            // The buffer grows with the received data, not to the announced length, which may be a lie.
            if (_buffer.Length < _pkgLength && _buffer.Length < _bufferOffset + bytes.Length)
                Grow(Math.Min(_pkgLength, 2 * (_bufferOffset + bytes.Length)));
            Collect(ref bytes, _buffer, _pkgLength);
            if (_bufferOffset < _pkgLength)
                return;
            _bufferOffset = 0;
            _readsBody = false;
            messageProcesser(new Package((PackageType)_headBuffer[0], _buffer.AsSpan(0, _pkgLength)));
            if (_buffer.Length > MaxIdleBuffer)
                Shrink();
        }
    }

    private void Grow(int length)
    {
        lock (_lock)
        {
            if (!_closed && !TryReserve(length - _buffer.Length))
                throw new InvalidDataException("Too much is sent at once");
        }
        Array.Resize(ref _buffer, length);
    }

    private void Shrink()
    {
        Release(_buffer.Length - BufferSize);
        _buffer = new byte[BufferSize];
    }

    /// <summary>Must be called under the lock.</summary>
    private bool TryReserve(int bytes)
    {
        if (!Memory.TryReserve(bytes))
            return false;
        _reserved += bytes;
        return true;
    }

    private void Release(int bytes)
    {
        lock (_lock)
        {
            if (_closed)
                return;
            Memory.Release(bytes);
            _reserved -= bytes;
        }
    }

    private void Collect(ref ReadOnlySpan<byte> bytes, byte[] target, int length)
    {
        var count = Math.Min(length - _bufferOffset, bytes.Length);
        bytes[..count].CopyTo(target.AsSpan(_bufferOffset));
        _bufferOffset += count;
        bytes = bytes[count..];
    }

    private async Task SendQueued()
    {
        try
        {
            while (true)
            {
                (byte[] Package, Action? Sent) next;
                lock (_lock)
                {
                    if (!_sendBuffers.TryDequeue(out next))
                    {
                        _sending = false;
                        return;
                    }
                }
                await stream.WriteAsync(next.Package);
                Release(next.Package.Length);
                next.Sent?.Invoke();
            }
        }
        catch (Exception e)
        {
            onDisconnect(e);
        }
    }
}
