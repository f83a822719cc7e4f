using System.Net;
using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts;

namespace Duskroll.Tests.Accounts;

/// <summary>The other end of a connection without a line: what the server tells is only written down.</summary>
internal sealed class SilentClient : ISession
{
    private SilentClient(IPAddress address) => Address = address;

    public IPAddress Address { get; }

    public IPAddress LocalAddress => IPAddress.Loopback;

    public List<string> Told { get; } = [];

    public List<string> Bodies { get; } = [];

    /// <summary>Somebody who doesn't say who he is.</summary>
    public static Client Call(AccountServer server) => new(server, new SilentClient(IPAddress.Loopback));

    /// <summary>Somebody new, who is signed in.</summary>
    public static (Client Client, SilentClient Line) Enter(AccountServer server, IPAddress? address = null)
    {
        var line = new SilentClient(address ?? IPAddress.Loopback);
        var client = new Client(server, line);
        client.Greet(new() { ["userId"] = UniqueId.Generate().ToString() });
        return (client, line);
    }

    public void Push(string route, JsonObject body)
    {
        Tell(route);
        lock (Told)
            Bodies.Add(Json.Text(body));
    }

    public void Kick(string reason) => Tell(reason);

    private void Tell(string what)
    {
        lock (Told)
            Told.Add(what);
    }
}
