namespace Duskroll.Battle.Net;

/// <summary>What a battle has taken from a player's stock so far: by kind how many shells more or less he has, and the cards that he
/// played, in order.</summary>
public sealed record UsedStock(Dictionary<UniqueId, int> Shells, List<BattleStats.PowerUpCard> Cards)
{
    /// <summary>Only his line is broken, or he is back: he may fight on, and use more.</summary>
    public bool MayComeBack { get; init; }

    public static UsedStock Of(BattleStats stats) =>
        new(stats.ConsumedAmmo.ToDictionary(static ammo => ammo.Key, static ammo => ammo.Value.Diff), [.. stats.ConsumedCards]);
}
