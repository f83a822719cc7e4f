using System.Net;
using System.Text.Json.Nodes;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The connection of one client. All of it can be called from any thread, also when the connection is over: then nothing
/// happens.</summary>
public interface ISession
{
    /// <summary>Where the client calls from.</summary>
    IPAddress Address { get; }

    /// <summary>Where the client has found this server.</summary>
    IPAddress LocalAddress { get; }

    /// <summary>Tells the client something that it didn't ask for.</summary>
    void Push(string route, JsonObject body);

    /// <summary>Tells the client why, and ends the connection.</summary>
    void Kick(string reason);
}
