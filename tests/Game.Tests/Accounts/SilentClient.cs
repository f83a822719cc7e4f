using System.Net;
using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts;
using Duskroll.Server;

namespace Duskroll.Tests.Accounts;

/// <summary>The server's end of a connection that only records what is sent.</summary>
internal sealed class SilentClient : ISession
{
    private SilentClient(IPAddress address) => Address = address;

    public IPAddress Address { get; }

    public IPAddress LocalAddress { get; set; } = IPAddress.Loopback;

    /// <summary>The server's answer to the handshake.</summary>
    public JsonObject Greeting { get; private set; } = [];

    public List<string> Told { get; } = [];

    public List<string> Bodies { get; } = [];

    /// <summary>Connects without signing in.</summary>
    public static Client Call(AccountServer server) => new(server, new SilentClient(IPAddress.Loopback));

    /// <summary>Signs in, without an id as a new player. Older games don't tell which address they have
    /// <paramref name="reached"/>.</summary>
    public static (Client Client, SilentClient Line) Enter(
        AccountServer server, IPAddress? address = null, UniqueId id = default, string? reached = null)
    {
        var line = new SilentClient(address ?? IPAddress.Loopback);
        var client = new Client(server, line);
        line.Greeting = client.Greet(new()
        {
            ["userId"] = $"{(id == default ? UniqueId.Generate() : id)}", [ProtocolVersion.Key] = ProtocolVersion.Current,
            ["serverAddress"] = reached,
        });
        return (client, line);
    }

    public int Count(string route)
    {
        lock (Told)
            return Told.Count(route.Equals);
    }

    /// <summary>Body of the last push with this route, or null.</summary>
    public JsonObject? Last(string route)
    {
        lock (Told)
            return Told.LastIndexOf(route) is >= 0 and var last ? (JsonObject)JsonNode.Parse(Bodies[last])! : null;
    }

    public void Push(string route, JsonObject body) => Tell(route, Json.Text(body));

    public void Kick(string reason) => Tell(reason, "{}");

    private void Tell(string what, string body)
    {
        lock (Told)
        {
            Told.Add(what);
            Bodies.Add(body);
        }
    }
}
