namespace Duskroll.Players.Records;

/// The configured power-up cards, by id.
public sealed class PowerUpCards
{
    public Dictionary<UniqueId, PowerUpCard>? cards;
}
