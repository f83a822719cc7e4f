using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Answer to a successful join.</summary>
public sealed class ConnectionResponse : INetworkRecord
{
    public MatchInfo? MatchInfo { get; set; }

    /// <summary>Token for reconnecting; empty when the match doesn't allow it.</summary>
    public string? ReconnectionToken { get; set; } = "";

    public void Serialize(NetworkWriter writer)
    {
        writer.WriteOptional(MatchInfo);
        writer.Write(ReconnectionToken);
    }

    public void Deserialize(NetworkReader reader)
    {
        MatchInfo = reader.ReadOptional<MatchInfo>();
        ReconnectionToken = reader.ReadString();
    }
}
