namespace Duskroll.Battle.Net;

/// <summary>Stock that a battle has used so far: the change of each shell type's amount, and the cards played, in order.</summary>
public sealed record UsedStock(Dictionary<UniqueId, int> Shells, List<BattleStats.PowerUpCard> Cards)
{
    /// <summary>True when the player is only disconnected or has rejoined, and may use more.</summary>
    public bool MayComeBack { get; init; }

    public static UsedStock Of(BattleStats stats) =>
        new(stats.ConsumedAmmo.ToDictionary(static ammo => ammo.Key, static ammo => ammo.Value.Diff), [.. stats.ConsumedCards]);
}
