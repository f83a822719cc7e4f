namespace Duskroll.Players.Records;

/// <summary>A number of cards.</summary>
public sealed class Amount
{
    public int amount;
}
