using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// Which match is played, and what. Only a match that runs in this process has a configuration.
public sealed partial class MatchInfo : INetworkRecord
{
    public MatchInfo()
    {
    }

    public MatchInfo(UniqueId playDataId) => PlayDataId = playDataId;

    public UniqueId BattleId { get; set; }

    /// The play: a map with a mode.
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
