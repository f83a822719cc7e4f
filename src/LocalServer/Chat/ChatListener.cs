/*
 * Accepts TCP connections for the MQTT broker and hands each to ClientHandler. Accept runs as one
 * loop, asks the limiter about the address and starts a Serve task for each admitted socket. Serve
 * sets up TLS if there is a certificate, wraps the stream in a Channel that checks packet lengths,
 * and cleans up when the handler is done. StopAsync ends the loop and closes the sockets that are
 * listed in _open.
 */
using System.Buffers;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using System.Threading.Tasks;
using MQTTnet.Adapter;
using MQTTnet.Channel;
using MQTTnet.Diagnostics.Logger;
using MQTTnet.Formatter;
using MQTTnet.Implementations;
using MQTTnet.Server;

namespace Duskroll.LocalServer.Chat;

/// <summary>Accepts the chat broker's connections. A client that announces a larger packet than any message is disconnected before memory
/// is allocated for it.</summary>
internal sealed class ChatListener : IMqttServerAdapter
{
    /// <summary>
    /// 8192 bytes. It limits the length that a client announces, which doesn't count the packet's
    /// type and length bytes, and is also given to the buffer for outgoing packets.
    /// </summary>
    private const int MaxPacketSize = 8 << 10;

    /// <summary>Timeout of the TLS handshake, so that idle connections don't pile up.</summary>
    private static readonly TimeSpan _handshakeTimeout = TimeSpan.FromSeconds(8);

    private readonly X509Certificate2? _certificate;
    private readonly TcpListener _listener;
    private readonly CancellationTokenSource _end = new();
    /// <summary>
    /// Used as a set of the sockets being served; the values have no meaning.
    /// </summary>
    private readonly ConcurrentDictionary<Socket, bool> _open = [];
    private readonly ConnectionLimiter _limiter;
    private Task _accepting = Task.CompletedTask;

    /// <summary>Port 0 picks a free one. With a certificate other machines can connect, too, and all connections use TLS.</summary>
    public ChatListener(int port, X509Certificate2? certificate, TimeProvider time)
    {
        (_certificate, _limiter) = (certificate, new ConnectionLimiter(time));
        // Listening begins here, so Port is known before StartAsync is called.
        _listener = TcpPort.Listen(port, isOpen: certificate != null);
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
    }

    public int Port { get; }

    /// <summary>
    /// Must be set before a connection is served. Its task has to last as long as the connection,
    /// which is closed when the task completes.
    /// </summary>
    public Func<IMqttChannelAdapter, Task>? ClientHandler { get; set; }

    public Task StartAsync(MqttServerOptions options, IMqttNetLogger logger)
    {
        _accepting = Accept(logger);
        return Task.CompletedTask;
    }

    public Task StopAsync()
    {
        // Cancelled first, so that Accept takes the failure of its closed listener as the end, and
        // doesn't log it and go on.
        _end.Cancel();
        _listener.Dispose();
        foreach (var socket in _open.Keys)
            socket.Dispose();
        return _accepting;
    }

    public void Dispose() => _listener.Dispose();

    private async Task Accept(IMqttNetLogger logger)
    {
        while (!_end.IsCancellationRequested)
        {
            try
            {
                var socket = await _listener.AcceptSocketAsync(_end.Token);
                var address = ((IPEndPoint)socket.RemoteEndPoint!).Address;
                // An admitted address is given back by Leave at the end of Serve; a refused one
                // was never entered. Serve gets a task of its own, so that a slow handshake
                // doesn't hold up other clients.
                if (_limiter.TryEnter(address))
                    _ = Task.Run(() => Serve(socket, address, logger));
                else
                    socket.Dispose();
            }
            catch (Exception e) when (!_end.IsCancellationRequested)
            {
                Log.Warning($"Accepting a chat connection failed: {e.Message}");
                // The pause keeps a lasting error from turning the loop into a busy one.
                await Task.Delay(TimeSpan.FromMilliseconds(50));
            }
            catch (Exception)
            {
                return;
            }
        }
    }

    private async Task Serve(Socket socket, IPAddress address, IMqttNetLogger logger)
    {
        _open[socket] = true;
        try
        {
            socket.NoDelay = true;
            // Read now, while the socket is still open, for the channel to report later.
            var (there, here) = (socket.RemoteEndPoint!, socket.LocalEndPoint!);
            await using var stream = await Secure(new NetworkStream(socket, ownsSocket: true));
            using var channel = new Channel(new MqttTcpChannel(stream, here, there, null));
            using var line = new MqttChannelAdapter(
                channel, new MqttPacketFormatterAdapter(new MqttBufferWriter(4096, MaxPacketSize)), logger);
            await ClientHandler!(line);
        }
        catch (Exception e)
        {
            Log.Debug($"A chat connection has ended: {e.Message}");
        }
        finally
        {
            // The stream owns the socket, but isn't assigned when the handshake fails, so the
            // socket is disposed here in any case.
            socket.Dispose();
            _open.TryRemove(socket, out _);
            _limiter.Leave(address);
        }
    }

    private async Task<Stream> Secure(Stream stream)
    {
        if (_certificate == null)
            return stream;
        var secured = new SslStream(stream);
        // The handshake ends at its timeout or when the listener stops, whichever comes first. The
        // token covers nothing after it.
        using var hello = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        hello.CancelAfter(_handshakeTimeout);
        await secured.AuthenticateAsServerAsync(new SslServerAuthenticationOptions { ServerCertificate = _certificate }, hello.Token);
        return secured;
    }

    /// <summary>Checks the length of each packet: a byte for its type is followed by the length, in up to four bytes of seven
    /// bits.</summary>
    private sealed class Channel(IMqttChannel line) : IMqttChannel
    {
        /// <summary>
        /// Bytes of the current packet's body that are still to come. These three fields outlast a
        /// read, since a packet can be split at any byte.
        /// </summary>
        private int _left;
        private int _length;
        /// <summary>
        /// Position in the header: -1 when a type byte is next, otherwise the number of bits by
        /// which the next length byte is shifted (0, 7, 14 or 21).
        /// </summary>
        private int _shift = -1;

        public X509Certificate2 ClientCertificate => line.ClientCertificate;

        public EndPoint RemoteEndPoint => line.RemoteEndPoint;

        public EndPoint LocalEndPoint => line.LocalEndPoint;

        public bool IsSecureConnection => line.IsSecureConnection;

        public Task ConnectAsync(CancellationToken cancellationToken) => line.ConnectAsync(cancellationToken);

        public Task DisconnectAsync(CancellationToken cancellationToken) => line.DisconnectAsync(cancellationToken);

        public async Task<int> ReadAsync(byte[] buffer, int offset, int count, CancellationToken cancellationToken)
        {
            var read = await line.ReadAsync(buffer, offset, count, cancellationToken);
            // Checked before the adapter sees the bytes, so that an exception comes before it can
            // act on the length. At the end of the connection read is 0, and nothing is checked.
            CheckLength(buffer.AsSpan(offset, read));
            return read;
        }

        public Task WriteAsync(ReadOnlySequence<byte> buffer, bool isEndOfPacket, CancellationToken cancellationToken) =>
            line.WriteAsync(buffer, isEndOfPacket, cancellationToken);

        public void Dispose() => line.Dispose();

        /// <summary>
        /// Follows the packets through the stream. For the bytes 30 C8 01 (hex), 30 is the type, C8
        /// gives 72 and announces another byte, and 01 adds 1 &lt;&lt; 7 = 128. The length is 200,
        /// so the next 200 bytes are skipped, and the one after them is a type again.
        /// </summary>
        private void CheckLength(ReadOnlySpan<byte> bytes)
        {
            while (bytes.Length > 0)
            {
                if (_left > 0)
                {
                    var part = Math.Min(_left, bytes.Length);
                    _left -= part;
                    bytes = bytes[part..];
                    continue;
                }
                if (_shift < 0)
                {
                    (_shift, _length) = (0, 0);
                }
                else
                {
                    _length |= (bytes[0] & 0x7F) << _shift;
                    _shift += 7;
                    // A length of exactly 8192 passes. After a fourth length byte _shift is 28,
                    // which is allowed; a fifth makes it 35 and is refused, even if its bits have
                    // made _length negative.
                    if (_length > MaxPacketSize || _shift > 28)
                        throw new InvalidDataException("The packet is too large");
                    // A clear high bit marks the last length byte. With a length of 0 nothing is
                    // skipped, and the next byte is a type.
                    if ((bytes[0] & 0x80) == 0)
                        (_left, _shift) = (_length, -1);
                }
                bytes = bytes[1..];
            }
        }
    }
}
