namespace Duskroll.Players.Records;

/// <summary>The configured power-up cards, by id.</summary>
public sealed class PowerUpCards
{
    public Dictionary<UniqueId, PowerUpCard>? cards;
}
