namespace Duskroll.Players.Records;

/// <summary>A number of tokens of one kind.</summary>
public sealed class TokenReward
{
    public UniqueId id;
    public int amount;
}
