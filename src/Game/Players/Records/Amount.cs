namespace Duskroll.Players.Records;

/// A number of cards.
public sealed class Amount
{
    public int amount;
}
