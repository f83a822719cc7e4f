/*
 * Carries both teams' scores, one player's statistics and the list of final scores over the
 * network. The sender fills a message through the constructor with arguments, and Deserialize
 * overwrites all four properties in the order in which Serialize wrote them.
 */
using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net.Messages;

/// <summary>Result of a match: scores, and the receiving player's own statistics.</summary>
public sealed class MatchResult : INetworkRecord
{
    public MatchResult()
    {
    }

    public MatchResult(int teamA, int teamB, BattleStats stats, NetworkMessageList<PlayerScore> finalScores)
    {
        TeamA = teamA;
        TeamB = teamB;
        Stats = stats;
        FinalScores = finalScores;
    }

    public int TeamA { get; private set; }

    public int TeamB { get; private set; }

    public BattleStats Stats { get; private set; } = new();

    /// <summary>
    /// Holds at most 20 scores, because NetworkMessageList drops further ones.
    /// </summary>
    public NetworkMessageList<PlayerScore> FinalScores { get; private set; } = new();

    public void Serialize(NetworkWriter writer)
    {
        writer.Write(TeamA);
        writer.Write(TeamB);
        Stats.Serialize(writer);
        FinalScores.Serialize(writer);
    }

    public void Deserialize(NetworkReader reader)
    {
        TeamA = reader.ReadInt32();
        TeamB = reader.ReadInt32();
        Stats = reader.Read<BattleStats>();
        FinalScores = reader.Read<NetworkMessageList<PlayerScore>>();
    }
}
