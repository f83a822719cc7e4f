using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>Which match is played, and what. Only a match that runs in this process has a configuration.</summary>
public sealed partial class MatchInfo : INetworkRecord
{
    public MatchInfo()
    {
    }

    public MatchInfo(UniqueId playDataId) => PlayDataId = playDataId;

    public UniqueId BattleId { get; set; }

    /// <summary>The play: a map with a mode.</summary>
    public UniqueId PlayDataId { get; set; }

    public MatchConfig? Config { get; set; }

    public void Serialize(NetworkWriter writer)
    {
        writer.Write(PlayDataId);
        writer.Write(BattleId);
    }

    public void Deserialize(NetworkReader reader)
    {
        PlayDataId = reader.ReadUniqueId();
        BattleId = reader.ReadUniqueId();
    }
}
