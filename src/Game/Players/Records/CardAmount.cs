namespace Duskroll.Players.Records;

/// <summary>A number of cards.</summary>
public sealed class CardAmount
{
    public int amount;
}
