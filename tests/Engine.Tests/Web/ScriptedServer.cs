using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading;
using Task = System.Threading.Tasks.Task;

namespace Duskroll.Engine.Tests.Web;

/// A server on a free port of this machine that answers each request with the next bytes of its script, then closes.
internal sealed class ScriptedServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly Queue<string> _answers;

    public ScriptedServer(params string[] answers)
    {
        _answers = new(answers);
        _listener.Start();
        Task.Run(Serve);
    }

    public string Address => $"http://{_listener.LocalEndpoint}/";

    /// The requests that came, each up to the end of its headers.
    public List<string> Requests { get; } = [];

    public void Dispose() => _listener.Dispose();

    private async Task Serve()
    {
        while (_answers.TryDequeue(out var answer))
        {
            using var client = await _listener.AcceptTcpClientAsync();
            var stream = client.GetStream();
            var request = new StringBuilder();
            var buffer = new byte[4096];
            while (!request.ToString().Contains("\r\n\r\n"))
                request.Append(Encoding.Latin1.GetString(buffer, 0, await stream.ReadAsync(buffer)));
            Requests.Add(request.ToString());
            await stream.WriteAsync(Encoding.Latin1.GetBytes(answer));
            if (answer.EndsWith("…wait", StringComparison.Ordinal))
                await Task.Delay(Timeout.Infinite);
        }
    }
}
