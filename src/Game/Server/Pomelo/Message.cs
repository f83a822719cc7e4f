using System.Text.Json.Nodes;

namespace Duskroll.Server.Pomelo;

/// <summary>Notifications and pushes have no id. A response has the route of its request, which doesn't travel with it.</summary>
public readonly record struct Message(MessageType Type, uint Id, string Route, JsonObject Data);
