namespace Duskroll.Players.Records;

/// A fraction off the price of whatever passes the filter.
public sealed class Discount
{
    public float value;
    public Filter filter = new();

    public sealed class Filter
    {
        public string? type, rarity, itemId;
    }
}
