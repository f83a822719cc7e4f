namespace Duskroll.Players.Records;

/// A timed set of discounts that the server offers a player.
public sealed class DiscountOffer
{
    public UniqueId id;
    public DateTime startDate, endDate;
    public List<Discount> discounts = [];
    public List<Alert> alerts = [];

    public sealed class Alert
    {
        public string? type;
        public float discount;
        public Interstitial? interstitial;

        public sealed class Interstitial
        {
            public Dictionary<string, string>? title, description;
        }
    }
}
