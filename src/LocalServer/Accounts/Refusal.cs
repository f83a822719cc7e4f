using System.Text.Json.Nodes;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Ends a request, and leaves the account as it was. The client tells refusals apart by the code in the payload and by the
/// texts that stand here; no other text may contain one of these.</summary>
public class Refusal(string text, int code = 400, int? payload = null, DateTime? until = null) : Exception(text)
{
    /// <summary>The client has another idea of what he owns: he fetches everything anew and asks again by himself.</summary>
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

/// <summary>What is asked about may be on its way: the request is tried again for a while, and refused if nothing comes.</summary>
public sealed class NotYet(string text) : Refusal(text);
