using System.Text.Json.Nodes;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Handles the requests of one client. There is one for each connection; calls come one at a time, in the order in which the
/// client sent them.</summary>
public interface IRequestHandler
{
    /// <summary>Answers the handshake. The client sends "userId", "v", "platform" …; the result contains "accessToken", "metagameHash",
    /// "date", "status" and so on.</summary>
    JsonObject Greet(JsonObject client);

    /// <summary>Answers a request. Waiting doesn't block the client's next one. Exceptions are logged and answered with code 500.</summary>
    ValueTask<JsonObject> Handle(string route, JsonObject body);

    /// <summary>Called after a response has been sent: messages that depend on it can follow.</summary>
    void Answered()
    {
    }

    /// <summary>Called once, and last, when the connection has ended for any reason.</summary>
    void End();
}
