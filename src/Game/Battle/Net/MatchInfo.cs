using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>Id and play of a match. Config is set only where the match itself runs.</summary>
public sealed partial class MatchInfo : INetworkRecord
{
    public MatchInfo()
    {
    }

    public MatchInfo(UniqueId playDataId) => PlayDataId = playDataId;

    public UniqueId BattleId { get; set; }

    /// <summary>Id of the play, which combines a map and a mode.</summary>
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
