using System.Text.Json.Nodes;

namespace Duskroll.Server.Pomelo;

/// <summary>Notifications and pushes have no id. A response has its request's route, which isn't part of the transmitted message.</summary>
public readonly record struct Message(MessageType Type, uint Id, string Route, JsonObject Data);
