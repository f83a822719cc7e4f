using System.Net;
using System.Text.Json.Nodes;

namespace Duskroll.LocalServer.Accounts;

/// The connection of one client. All of it can be called from any thread, also when the connection is over: then nothing
/// happens.
public interface ISession
{
    /// Where the client calls from.
    IPAddress Address { get; }

    /// Where the client has found this server.
    IPAddress LocalAddress { get; }

    /// Tells the client something that it didn't ask for.
    void Push(string route, JsonObject body);

    /// Tells the client why, and ends the connection.
    void Kick(string reason);
}
