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

/// <summary>Lets games come to the broker. Whoever sends more at once than a message can hold is cut off before it takes any
/// memory.</summary>
internal sealed class ChatDoor : IMqttServerAdapter
{
    private const int LongestPacket = 8 << 10;

    /// <summary>For everybody who hasn't said yet who he is, so that nobody keeps the door blocked.</summary>
    private static readonly TimeSpan _longestHello = TimeSpan.FromSeconds(8);

    private readonly X509Certificate2? _certificate;
    private readonly TcpListener _listener;
    private readonly CancellationTokenSource _end = new();
    private readonly ConcurrentDictionary<Socket, bool> _open = [];
    private Task _accepting = Task.CompletedTask;

    /// <summary>Port 0 takes a free one. Other machines are let in only with a certificate, and then everybody speaks TLS.</summary>
    public ChatDoor(int port, X509Certificate2? certificate)
    {
        _certificate = certificate;
        _listener = TcpPort.Listen(port, isOpen: certificate != null);
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
    }

    public int Port { get; }

    public Func<IMqttChannelAdapter, Task>? ClientHandler { get; set; }

    public Task StartAsync(MqttServerOptions options, IMqttNetLogger logger)
    {
        _accepting = Accept(logger);
        return Task.CompletedTask;
    }

    public Task StopAsync()
    {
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
                _ = Task.Run(() => Serve(socket, logger));
            }
            catch (Exception e) when (!_end.IsCancellationRequested)
            {
                Log.Warning($"Nobody can be let into the chat: {e.Message}");
                await Task.Delay(TimeSpan.FromMilliseconds(50));
            }
            catch (Exception)
            {
                return;
            }
        }
    }

    private async Task Serve(Socket socket, IMqttNetLogger logger)
    {
        _open[socket] = true;
        try
        {
            socket.NoDelay = true;
            var (there, here) = (socket.RemoteEndPoint!, socket.LocalEndPoint!);
            await using var stream = await Secure(new NetworkStream(socket, ownsSocket: true));
            using var channel = new Channel(new MqttTcpChannel(stream, here, there, null));
            using var line = new MqttChannelAdapter(
                channel, new MqttPacketFormatterAdapter(new MqttBufferWriter(4096, LongestPacket)), logger);
            await ClientHandler!(line);
        }
        catch (Exception e)
        {
            Log.Debug($"Somebody is gone from the chat: {e.Message}");
        }
        finally
        {
            socket.Dispose();
            _open.TryRemove(socket, out _);
        }
    }

    private async Task<Stream> Secure(Stream stream)
    {
        if (_certificate == null)
            return stream;
        var secured = new SslStream(stream);
        using var hello = CancellationTokenSource.CreateLinkedTokenSource(_end.Token);
        hello.CancelAfter(_longestHello);
        await secured.AuthenticateAsServerAsync(new SslServerAuthenticationOptions { ServerCertificate = _certificate }, hello.Token);
        return secured;
    }

    /// <summary>Reads along how long each packet says it is: a byte for its kind, then its length in up to four bytes of seven
    /// bits.</summary>
    private sealed class Channel(IMqttChannel line) : IMqttChannel
    {
        private int _left;
        private int _length;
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
            Follow(buffer.AsSpan(offset, read));
            return read;
        }

        public Task WriteAsync(ReadOnlySequence<byte> buffer, bool isEndOfPacket, CancellationToken cancellationToken) =>
            line.WriteAsync(buffer, isEndOfPacket, cancellationToken);

        public void Dispose() => line.Dispose();

        private void Follow(ReadOnlySpan<byte> bytes)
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
                    if (_length > LongestPacket || _shift > 28)
                        throw new InvalidDataException("He says too much at once");
                    if ((bytes[0] & 0x80) == 0)
                        (_left, _shift) = (_length, -1);
                }
                bytes = bytes[1..];
            }
        }
    }
}
