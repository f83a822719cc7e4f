namespace Duskroll.Players.Records;

/// <summary>Configuration of the power-up cards, by id.</summary>
public sealed class PowerUpCards
{
    public Dictionary<UniqueId, PowerUpCard>? cards;
}
