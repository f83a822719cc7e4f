namespace Duskroll.Players.Records;

/// <summary>An amount of one kind of token.</summary>
public sealed class TokenReward
{
    public UniqueId id;
    public int amount;
}
