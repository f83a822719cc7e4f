using System.Text.Json.Nodes;
using Duskroll.Players.Records;

namespace Duskroll.Server;

public sealed partial class MetagameHandlerClient
{
    /// <summary>Address of the room that was found for a battle, or the error when there is none. <paramref name="PartyId"/> is the squad
    /// that is called into it, empty for a player who has searched alone.</summary>
    public readonly record struct RoomInfo(string Host, int Port, Error? Error, UniqueId MapId, UniqueId ModeId, UniqueId PartyId)
    {
        public RoomInfo(JsonObject? json)
            : this(
                Json.Read<string>(json?["host"]) ?? "", Json.Read<int>(json?["port"] ?? 0), Json.Read<Error>(json?["error"]) ?? new(),
                Id(json?["mapId"]), Id(json?["modeId"]), Id(json?["partyId"]))
        {
        }

        public RoomInfo(Error? error) : this("", 0, error, default, default, default)
        {
        }

        public bool IsValid => !string.IsNullOrEmpty(Host) && Port != 0;

        private static UniqueId Id(JsonNode? text) => Json.Read<UniqueId?>(text) ?? default;
    }
}
