/*
 * Answers with the hash of the server's configuration, and notes on the Client object which hash
 * it was told.
 */
using System.Text.Json.Nodes;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts.Routes;

/// <summary>The game's configuration.</summary>
public static class ConfigurationRoutes
{
    [Route(MetagameHandler.GetMetadataHash)]
    public static JsonObject GetMetadataHash(AccountServer server, Client client) =>
        new() { ["shasum"] = client.ConfigurationHash = server.Configuration.Hash };
}
