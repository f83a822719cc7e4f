using System.Net;
using System.Text.Json.Nodes;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The connection of one client. Thread-safe. Calls after its end do nothing.</summary>
public interface ISession
{
    /// <summary>The client's address.</summary>
    IPAddress Address { get; }

    /// <summary>This server's address as the client reaches it.</summary>
    IPAddress LocalAddress { get; }

    /// <summary>Sends a push message.</summary>
    void Push(string route, JsonObject body);

    /// <summary>Sends the reason, and disconnects the client.</summary>
    void Kick(string reason);
}
