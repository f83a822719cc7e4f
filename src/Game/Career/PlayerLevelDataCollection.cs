/*
 * Sorts the levels once, on construction, so a BattlesNeeded changed later must keep its place in
 * the order for the lookups to stay right.
 */
namespace Duskroll.Career;

/// <summary>The player levels, lowest first.</summary>
public sealed class PlayerLevelDataCollection(IEnumerable<PlayerLevelData> levels)
    : UniquelyIdentifiedList<PlayerLevelData>(levels.Order().ToList())
{
    public PlayerLevelData? GetByBattles(int battle) => this.LastReached(battle, level => level.BattlesNeeded);

    public PlayerLevelData? GetNext(PlayerLevelData level) => this.Neighbour(level, 1);

    public PlayerLevelData? GetPrev(PlayerLevelData level) => this.Neighbour(level, -1);
}
