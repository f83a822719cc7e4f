using System.Text.Json.Nodes;
using System.Threading.Tasks;

namespace Duskroll.LocalServer.Accounts;

/// Answers one client. The connector asks for one for every connection, and calls it for one thing at a time, in the order
/// in which the client sent them.
public interface IRequestHandler
{
    /// The client introduces itself ("userId", "v", "platform" …). The answer is what it learns about this server:
    /// "accessToken", "metagameHash", "date", "status" and so on.
    JsonObject Greet(JsonObject client);

    /// The answer to a request. One that has to wait doesn't hold up the client's next one; what is thrown is logged, and
    /// answered with code 500.
    ValueTask<JsonObject> Handle(string route, JsonObject body);

    /// An answer of this handler is on its way: what follows from it can be told now.
    void Answered()
    {
    }

    /// The connection is over, whoever ended it. Called once, and nothing after it.
    void End();
}
