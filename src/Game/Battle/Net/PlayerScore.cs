/*
 * Carries one player's identity and result counts over the network, copied from the profile when
 * constructed.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

public record struct PlayerScore(short PlayerId, int Kills, int Deaths, int Score) : INetworkRecord
{
    public PlayerScore(BattleProfile profile)
        : this(profile.PlayerId, profile.Stats.Kills, profile.Stats.Deaths, profile.Stats.Score)
    {
    }

    public readonly void Serialize(NetworkWriter writer)
    {
        writer.Write(PlayerId);
        writer.Write(Kills);
        writer.Write(Deaths);
        writer.Write(Score);
    }

    public void Deserialize(NetworkReader reader)
    {
        // Must match the order and types in Serialize; swapped ints would be read without an
        // error, as wrong values.
        PlayerId = reader.ReadInt16();
        Kills = reader.ReadInt32();
        Deaths = reader.ReadInt32();
        Score = reader.ReadInt32();
    }
}
