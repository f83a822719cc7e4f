using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Task = System.Threading.Tasks.Task;

namespace Duskroll.Engine.Tests.Web;

/// <summary>A server on a free local port that answers each request with the next bytes of its script, then closes the
/// connection.</summary>
internal sealed class ScriptedServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource _end = new();
    private readonly Queue<string> _answers;

    public ScriptedServer(params string[] answers)
    {
        _answers = new(answers);
        _listener.Start();
        Task.Run(Serve);
    }

    public string Address => $"http://{_listener.LocalEndpoint}/";

    /// <summary>The received requests, each up to the end of its headers.</summary>
    public List<string> Requests { get; } = [];

    public void Dispose()
    {
        _end.Cancel();
        _listener.Dispose();
    }

    /// <summary>Clients may open a connection without using it, so each is served independently.</summary>
    private async Task Serve()
    {
        while (!_end.IsCancellationRequested)
            _ = Serve(await _listener.AcceptTcpClientAsync(_end.Token));
    }

    private async Task Serve(TcpClient client)
    {
        using var _ = client;
        var stream = client.GetStream();
        var request = new StringBuilder();
        var buffer = new byte[4096];
        while (!request.ToString().Contains("\r\n\r\n"))
        {
            var count = await stream.ReadAsync(buffer, _end.Token);
            if (count == 0)
                return;
            request.Append(Encoding.Latin1.GetString(buffer, 0, count));
        }
        string answer;
        lock (_answers)
        {
            Requests.Add(request.ToString());
            answer = _answers.Dequeue();
        }
        await stream.WriteAsync(Encoding.Latin1.GetBytes(answer), _end.Token);
        if (answer.EndsWith("…wait", StringComparison.Ordinal))
            await Task.Delay(Timeout.Infinite, _end.Token);
    }
}
