/*
 * Turns an offer from the server into the shop's Store.DiscountOffer. ToStoreOffer passes on the
 * id and dates and converts each discount and alert in list order through its own method. Both
 * lists start empty, so an offer created without them still converts.
 */
using Duskroll.Shop;

namespace Duskroll.Players.Records;

/// <summary>Temporary discounts that the server offers to a player.</summary>
public sealed class DiscountOffer
{
    public UniqueId id;
    public DateTime startDate, endDate;
    public List<Discount> discounts = [];
    public List<Alert> alerts = [];

    public Store.DiscountOffer ToStoreOffer() =>
        new(
            id, startDate, endDate,
            [.. discounts.Select(discount => discount.ToStoreDiscount())],
            [.. alerts.Select(alert => alert.ToStoreAlert())]);

    public sealed class Alert
    {
        public string? type;
        public float discount;
        public Interstitial? interstitial;

        /// <summary>
        /// A missing or unknown type becomes Custom, so the alert is still created. Without an
        /// interstitial the last argument is null; otherwise its title and description are each
        /// turned into a localization key.
        /// </summary>
        internal Store.DiscountOffer.Alert ToStoreAlert() => new(
            type switch
            {
                "duroz" => Store.DiscountOffer.Type.Tank,
                "upgrades" => Store.DiscountOffer.Type.Upgrade,
                "powerups" => Store.DiscountOffer.Type.PowerUp,
                "chests" => Store.DiscountOffer.Type.Chest,
                _ => Store.DiscountOffer.Type.Custom,
            },
            new Store.SimpleDiscount(discount),
            interstitial is { } page
                ? new(Helper.CreateLocalizationKey("", page.title), Helper.CreateLocalizationKey("", page.description))
                : null);

        public sealed class Interstitial
        {
            public Dictionary<string, string>? title, description;
        }
    }
}
