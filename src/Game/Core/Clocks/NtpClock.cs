/*
 * Asks one NTP server at a time for the time over UDP and publishes the answer in ServerTime and
 * Ready. Sync cancels the running query, picks the next host and starts Query without waiting for
 * it. Query resolves the host, exchanges one packet and posts ReadReply to the host, which decodes
 * the time. Callers poll Ready, and ServerTime holds a new answer only once it is true.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using System.Threading;

namespace Duskroll.Core.Clocks;

/// <summary>Queries the time from public NTP servers, a different one each time.</summary>
public sealed class NtpClock : IDisposable
{
    private const int PacketSize = 48;
    private const int TransmitTimeOffset = 40;

    /// <summary>Header of an NTP request: version 4, client mode.</summary>
    private const byte Request = 0x23;

    private static readonly DateTime _epoch = new(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly Host _host = Host.Current;
    private readonly TimeServers _servers = Host.Current.Get<TimeServers>();
    /// <summary>
    /// Set from the start, so that the first Sync has something to cancel.
    /// </summary>
    private CancellationTokenSource _query = new();
    private int _lastServer;

    /// <summary>True when the last query has been answered.</summary>
    public bool Ready { get; private set; }

    public DateTime ServerTime { get; private set; }

    /// <summary>Starts a query to the next server.</summary>
    public void Sync()
    {
        // Only cancels, so the clock can still be used afterwards; each query gets its own token.
        Dispose();
        _query = new CancellationTokenSource();
        Ready = false;
        if (_servers.NtpHosts.Count == 0)
            return;
        // Advances before use: with three hosts the first query goes to index 1, then 2, then 0.
        _lastServer = (_lastServer + 1) % _servers.NtpHosts.Count;
        _ = Query(_servers.NtpHosts[_lastServer], _servers.NtpPort, _query.Token);
    }

    /// <summary>Cancels the current query.</summary>
    public void Dispose() => _query.Cancel();

    private async System.Threading.Tasks.Task Query(string server, int port, CancellationToken end)
    {
        try
        {
            if (await FindAddress(server, end) is not { } address)
                return;
            using var socket = new UdpClient(AddressFamily.InterNetwork);
            socket.Connect(address, port);
            var request = new byte[PacketSize];
            request[0] = Request;
            await socket.SendAsync(request, end);
            // Has no timeout: if the packet is lost, this waits until the next Sync or Dispose
            // cancels it.
            var reply = (await socket.ReceiveAsync(end)).Buffer;
            // A shorter reply would lack the eight bytes of the transmit time at offset 40.
            if (reply.Length >= PacketSize)
                _host.Post(() => ReadReply(reply.AsSpan(TransmitTimeOffset), end));
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException)
        {
            // Without an answer Ready stays false.
        }
    }

    /// <summary>
    /// Returns null after logging a failed lookup; a cancellation passes through to Query, which
    /// ends silently.
    /// </summary>
    private static async System.Threading.Tasks.Task<IPAddress?> FindAddress(string server, CancellationToken end)
    {
        try
        {
            if (await Dns.GetHostAddressesAsync(server, AddressFamily.InterNetwork, end) is [var first, ..])
                return first;
            Log.Warning($"The time server {server} has no address");
        }
        catch (Exception e) when (e is SocketException or ArgumentException)
        {
            Log.Warning($"Resolving the time server {server} failed: {e.Message}");
        }
        return null;
    }

    private void ReadReply(ReadOnlySpan<byte> time, CancellationToken end)
    {
        // Ignore the answer to a cancelled query.
        if (end.IsCancellationRequested)
            return;
        var seconds = BinaryPrimitives.ReadUInt32BigEndian(time);
        // An unsynchronized server sends 0.
        if (seconds == 0)
            return;
        // The second word counts 1/2^32 seconds: 0x80000000 * 1000 >> 32 gives 500 ms.
        var milliseconds = (BinaryPrimitives.ReadUInt32BigEndian(time[4..]) * 1000L) >> 32;
        ServerTime = _epoch.AddTicks(((seconds * 1000L) + milliseconds) * TimeSpan.TicksPerMillisecond);
        Ready = true;
    }
}
