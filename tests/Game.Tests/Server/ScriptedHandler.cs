/*
 * Plays the server's side of one connection: Greet answers the handshake, Handle notes each
 * request and looks up its scripted answer, and End notes the close.
 */
using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts;
using Reply = System.Threading.Tasks.ValueTask<System.Text.Json.Nodes.JsonObject>;

namespace Duskroll.Tests.Server;

/// <summary>An account server behind the real connector, whose answers the test scripts.</summary>
internal sealed class ScriptedHandler(ISession session) : IRequestHandler
{
    public ISession Session { get; } = session;

    public JsonObject Greeting { get; init; } = [];

    /// <summary>Answers by route; other routes get an empty object.</summary>
    public IReadOnlyDictionary<string, Func<JsonObject, Reply>> Answers { get; init; } = new Dictionary<string, Func<JsonObject, Reply>>();

    public Waited<(string Route, JsonObject Body)> Requests { get; } = [];

    public Waited<bool> Ended { get; } = [];

    /// <summary>
    /// Null until the client has greeted.
    /// </summary>
    public JsonObject? Client { get; private set; }

    public JsonObject Greet(JsonObject client)
    {
        Client = client;
        // Copied because the same greeting serves later connections too, and a JSON node can have
        // only one parent.
        return (JsonObject)Greeting.DeepClone();
    }

    public Reply Handle(string route, JsonObject body)
    {
        // Noted before answering, so a test sees requests whose answer never completes.
        Requests.Add((route, body));
        return Answers.TryGetValue(route, out var answer) ? answer(body) : new([]);
    }

    public void End() => Ended.Add(true);
}
