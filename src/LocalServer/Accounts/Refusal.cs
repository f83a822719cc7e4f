using System.Text.Json.Nodes;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Ends a request with an error, and leaves the account unchanged. Clients recognise refusals by the payload's code and by the
/// constants here; no other text may contain one of these.</summary>
public class Refusal(string text, int code = 400, int? payload = null, DateTime? until = null) : Exception(text)
{
    /// <summary>The client's state is outdated: it fetches everything anew and retries by itself.</summary>
    public const string Mismatch = "mismatch";

    public int Code { get; } = code;

    public JsonObject ToJson()
    {
        var error = new JsonObject { ["error"] = Message, ["code"] = Code };
        if (payload is { } told)
            error["payload"] = new JsonObject { ["code"] = told, ["until"] = Json.Write(until) };
        return new JsonObject { ["code"] = Code, ["error"] = error };
    }
}

/// <summary>The requested data may be on its way: the request is retried for some seconds, and then refused.</summary>
public sealed class NotYet(string text) : Refusal(text);
