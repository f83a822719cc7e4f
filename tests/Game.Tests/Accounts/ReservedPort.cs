using System.Net;
using System.Net.Sockets;

namespace Duskroll.Tests.Accounts;

/// <summary>A port for a server that stops and restarts. Meanwhile connections are refused, and the system assigns the port to no other
/// process.</summary>
internal sealed class ReservedPort : IDisposable
{
    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);

    public ReservedPort()
    {
        _socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        Number = ((IPEndPoint)_socket.LocalEndPoint!).Port;
        // Other systems don't let a server listen on a port that another socket is bound to.
        if (!OperatingSystem.IsLinux())
            _socket.Dispose();
    }

    public int Number { get; }

    public void Dispose() => _socket.Dispose();
}
