using System.Net;
using System.Net.Sockets;

namespace Duskroll.LocalServer;

internal static class TcpPort
{
    /// <summary>Port 0 picks a free one. Other machines can only connect when <paramref name="isOpen"/> is set. Throws an
    /// <see cref="IOException"/> when the port is taken.</summary>
    public static TcpListener Listen(int port, bool isOpen)
    {
        var listener = new TcpListener(isOpen ? IPAddress.Any : IPAddress.Loopback, port);
        try
        {
            listener.Start();
            return listener;
        }
        catch (SocketException e)
        {
            listener.Dispose();
            throw Fault(port, e);
        }
    }

    public static IOException Fault(int port, Exception reason) =>
        new(
            $"Port {port} can't be used: {reason.Message}. Mostly these servers run already, or another program has it: end that first",
            reason);
}
