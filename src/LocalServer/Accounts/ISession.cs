using System.Net;
using System.Text.Json.Nodes;

namespace Duskroll.LocalServer.Accounts;

/// <summary>The connection of one client. Thread-safe. Calls after its end do nothing.</summary>
public interface ISession
{
    /// <summary>The client's address.</summary>
    IPAddress Address { get; }

    /// <summary>The address of this machine that the connection arrived at.</summary>
    IPAddress LocalAddress { get; }

    /// <summary>Sends a push message.</summary>
    void Push(string route, JsonObject body);

    /// <summary>Sends the reason, and disconnects the client.</summary>
    void Kick(string reason);
}
