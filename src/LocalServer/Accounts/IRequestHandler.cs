using System.Text.Json.Nodes;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Answers one client. The connector asks for one for every connection, and calls it for one thing at a time, in the order
/// in which the client sent them.</summary>
public interface IRequestHandler
{
    /// <summary>The client introduces itself ("userId", "v", "platform" …). The answer is what it learns about this server:
    /// "accessToken", "metagameHash", "date", "status" and so on.</summary>
    JsonObject Greet(JsonObject client);

    /// <summary>The answer to a request. One that has to wait doesn't hold up the client's next one; what is thrown is logged, and
    /// answered with code 500.</summary>
    ValueTask<JsonObject> Handle(string route, JsonObject body);

    /// <summary>An answer of this handler is on its way: what follows from it can be told now.</summary>
    void Answered()
    {
    }

    /// <summary>The connection is over, whoever ended it. Called once, and nothing after it.</summary>
    void End();
}
