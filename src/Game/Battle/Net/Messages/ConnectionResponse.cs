using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>What a room server tells a player whom it admits.</summary>
public sealed class ConnectionResponse : INetworkRecord
{
    public MatchInfo? MatchInfo { get; set; }

    /// <summary>Needed to take up the match again after a lost connection; empty when that is not offered.</summary>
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
