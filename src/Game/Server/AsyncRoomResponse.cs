using System.Text.Json.Nodes;
using Duskroll.Players.Records;

namespace Duskroll.Server;

/// <summary>Answer to a matchmaking request: whether the search has begun. The room itself is pushed later.</summary>
public readonly record struct AsyncRoomResponse(Error Error, string Jid, bool Success)
{
    public AsyncRoomResponse(JsonObject json)
        : this(new(), Json.Read<string>(json["jid"]) ?? "", Json.Read<bool>(json["success"] ?? false))
    {
    }

    public AsyncRoomResponse(Error? error) : this(error ?? new(), "", false)
    {
    }
}
