namespace Duskroll.Players.Records;

/// A number of tokens of one kind.
public sealed class TokenReward
{
    public UniqueId id;
    public int amount;
}
