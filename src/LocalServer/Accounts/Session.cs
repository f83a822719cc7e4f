using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Server.Pomelo;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Server side of one connection. A faulty client loses at most its own.</summary>
internal sealed class Session : ISession, IDisposable
{
    private const int Accepted = 200;
    private const int Failed = 500;
    private const int MaxRequestSize = 256 << 10;

    /// <summary>Maximum number of unanswered requests; no game has so many.</summary>
    private const int MaxOpen = 200;

    /// <summary>Memory for each value of a request, in bytes: its JSON tree takes up to sixty times the memory of the text.</summary>
    private const int BytesPerValue = 200;

    /// <summary>Memory for requests of one connection, in bytes: 150 requests of a game that reconnects take a third of a
    /// megabyte.</summary>
    private const int OwnMemory = 512 << 10;
    private const int MaxMemory = 8 << 20;

    /// <summary>A dead connection is noticed after four intervals.</summary>
    private static readonly TimeSpan _heartbeat = TimeSpan.FromSeconds(3);

    private readonly Lock _lock = new();
    private readonly MemoryBudget _memory;
    private readonly LogLimit _log;
    private readonly Stream _line;
    private readonly HeartBeatService _heartBeatService;
    private readonly MessageProtocol _messageProtocol = new();
    private readonly IRequestHandler _handler;
    private readonly List<byte[]> _early = [];
    private Transporter? _transporter;
    private int _open;
    private bool _greeted;
    private volatile bool _kicked;

    /// <summary>True from the end of the TLS handshake until the client's first package.</summary>
    private volatile bool _awaitsFirstPackage;

    /// <summary><paramref name="memory"/> and <paramref name="log"/> are shared by all connections.</summary>
    public Session(
        Stream line, IPAddress address, Func<ISession, IRequestHandler> open, TimeProvider time, MemoryBudget memory, LogLimit log,
        X509Certificate2? certificate = null, IPAddress? here = null)
    {
        (_line, Address, LocalAddress, _log) = (line, address, here ?? IPAddress.Loopback, log);
        _memory = new MemoryBudget(MaxMemory, OwnMemory, memory);
        _handler = open(this);
        _heartBeatService = new HeartBeatService(time, _heartbeat, Beat, _ => Dispose());
        Running = Task.Run(() => Run(certificate));
    }

    public IPAddress Address { get; }

    public IPAddress LocalAddress { get; }

    /// <summary>True when the client hung up as soon as it had seen the server's certificate.</summary>
    public bool IsRejected { get; private set; }

    /// <summary>Completes when the handler has ended.</summary>
    public Task Running { get; }

    public void Push(string route, JsonObject body) => Send(new(MessageType.MSG_PUSH, 0, route, body));

    public void Kick(string reason)
    {
        lock (_lock)
        {
            if (_kicked)
                return;
            _kicked = true;
            // Closing at once could lose the reason. The client closes when it has read it, or times out.
            _transporter?.Send(Encode(PackageType.PKG_KICK, new JsonObject { ["reason"] = reason }), EndSending);
        }
    }

    public void Dispose()
    {
        _heartBeatService.Dispose();
        _transporter?.Close();
        _line.Dispose();
    }

    private static byte[] Encode(PackageType type, JsonObject body) =>
        PackageProtocol.Encode(type, Encoding.UTF8.GetBytes(Json.Text(body)));

    private async Task Run(X509Certificate2? certificate)
    {
        try
        {
            var stream = _line;
            if (certificate != null)
            {
                var secured = new SslStream(stream);
                await secured.AuthenticateAsServerAsync(certificate);
                (stream, _awaitsFirstPackage) = (secured, true);
            }
            _transporter = new Transporter(stream, Process, Disconnected) { MaxBodyLength = MaxRequestSize, Memory = _memory };
            await _transporter.Receive();
        }
        catch (Exception e)
        {
            Disconnected(e);
        }
        finally
        {
            Dispose();
            End();
        }
    }

    private void End()
    {
        try
        {
            _handler.End();
        }
        catch (Exception e)
        {
            Log.Error($"Error at the end of the connection of {Address}", e);
        }
    }

    private void Disconnected(Exception reason)
    {
        // Some systems reject a certificate within the handshake, which then fails with the client's alert.
        IsRejected |= reason is AuthenticationException { InnerException: not null } || (_awaitsFirstPackage && reason is IOException);
        if (reason is InvalidDataException or JsonException or InvalidCastException)
            _log.Write(Log.Level.Warning, $"{Address} is disconnected: {reason.Message}");
        else if (reason is not (IOException or SocketException or ObjectDisposedException or AuthenticationException))
            _log.Write(Log.Level.Error, $"Error in the connection of {Address}: {reason}");
        Dispose();
    }

    private void Process(Package package)
    {
        if (_kicked)
            return;
        _awaitsFirstPackage = false;
        _heartBeatService.ResetTimeout();
        if (package.Type == PackageType.PKG_HANDSHAKE && !_greeted)
            Greet(package.Body);
        else if (package.Type == PackageType.PKG_DATA && _greeted)
            Process(package.Body);
        else if (package.Type is not (PackageType.PKG_HEARTBEAT or PackageType.PKG_HANDSHAKE_ACK))
            throw new InvalidDataException($"No package of type {package.Type} belongs here");
    }

    private void Greet(ReadOnlySpan<byte> request)
    {
        var greeting = new JsonObject
        {
            ["code"] = Accepted,
            ["sys"] = new JsonObject { ["heartbeat"] = (int)_heartbeat.TotalSeconds },
            ["user"] = GreetUser(request),
        };
        lock (_lock)
        {
            _transporter!.Send(Encode(PackageType.PKG_HANDSHAKE, greeting));
            _greeted = true;
            foreach (var push in _early)
                _transporter.Send(push);
            _early.Clear();
        }
    }

    private JsonObject GreetUser(ReadOnlySpan<byte> request)
    {
        var size = Reserve(request);
        try
        {
            return _handler.Greet((Json.Parse(request) as JsonObject)?["user"] as JsonObject ?? []);
        }
        finally
        {
            _memory.Release(size);
        }
    }

    private void Process(ReadOnlySpan<byte> request)
    {
        if (Interlocked.Increment(ref _open) > MaxOpen)
            throw new InvalidDataException("It asks on and on, and waits for no answer");
        var size = Reserve(request);
        try
        {
            var message = _messageProtocol.Decode(request);
            if (message.Type is not (MessageType.MSG_REQUEST or MessageType.MSG_NOTIFY))
                throw new InvalidDataException("A client sends only requests");
            _ = Answer(message, size);
        }
        catch
        {
            _memory.Release(size);
            throw;
        }
    }

    /// <summary>Reserves memory for a request's JSON tree, and returns how much, in bytes. Each value in the text follows a comma or a
    /// bracket.</summary>
    private int Reserve(ReadOnlySpan<byte> text)
    {
        var values = 1 + text.Count((byte)',') + text.Count((byte)'[') + text.Count((byte)'{');
        var size = text.Length + (BytesPerValue * values);
        return _memory.TryReserve(size) ? size : throw new InvalidDataException("It asks for more at once than any game");
    }

    private async Task Answer(Message request, int size)
    {
        JsonObject reply;
        try
        {
            reply = await _handler.Handle(request.Route, request.Data);
        }
        catch (Exception e)
        {
            RemoteFault.Write($"Error in {request.Route}", e);
            reply = new Refusal("The server has failed", Failed).ToJson();
        }
        if (request.Type == MessageType.MSG_REQUEST)
            Send(new(MessageType.MSG_RESPONSE, request.Id, request.Route, reply));
        _handler.Answered();
        _memory.Release(size);
        Interlocked.Decrement(ref _open);
    }

    /// <summary>Sends a message; before the handshake, when the client wouldn't listen, it is queued.</summary>
    private void Send(Message message)
    {
        var package = PackageProtocol.Encode(PackageType.PKG_DATA, _messageProtocol.Encode(message));
        lock (_lock)
        {
            if (_kicked)
                return;
            if (_greeted)
                _transporter!.Send(package);
            else
                _early.Add(package);
        }
    }

    private void EndSending() => (_line as NetworkStream)?.Socket.Shutdown(SocketShutdown.Send);

    private void Beat()
    {
        if (_greeted && !_kicked)
            _transporter!.Send(PackageProtocol.Encode(PackageType.PKG_HEARTBEAT));
    }
}
