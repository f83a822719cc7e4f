/*
 * Models price discounts and the limited-time offers that bundle them. A lookup goes from
 * DiscountCollection to its first active offer, and from there to the first discount whose filters
 * accept the item. Discounts are thus never added up. Whether an offer is active depends on the
 * server's time at the moment of each call, so an offer can start or end without any change to the
 * collection.
 */
using System.Collections;
using System.Globalization;

namespace Duskroll.Shop;

public sealed partial class Store
{
    public interface IDiscount
    {
        int Apply(int price);

        bool Matches(IBuyable buyable);

        /// <summary>Returns a text with the discount filled in.</summary>
        string Format(LocalizationKey key);
    }

    /// <summary>A discount as a fraction of the price, for items that pass all filters.</summary>
    public sealed class SimpleDiscount(float value, List<Predicate<IBuyable>>? filters = null) : IDiscount
    {
        /// <summary>
        /// With no filters, the discount matches every item.
        /// </summary>
        public List<Predicate<IBuyable>> Filters { get; } = filters ?? [];

        public float Value { get; } = value;

        /// <summary>
        /// The saving is rounded down, so fractions count for the price: 25% of 99 is 24.75, which
        /// takes off 24 and leaves 75. A value above 1 gives 0 instead of a negative price.
        /// </summary>
        public int Apply(int price) => Math.Max(0, price - (int)MathF.Floor(Value * price));

        public bool Matches(IBuyable buyable) => Filters.TrueForAll(accepts => accepts(buyable));

        public string Format(LocalizationKey key) => key.GetLocalized(Value.ToString("0%", CultureInfo.InvariantCulture));

        public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"[{nameof(SimpleDiscount)}: Value={Value}]");
    }

    /// <summary>Discounts for a limited time.</summary>
    public sealed class DiscountOffer(
        UniqueId id, DateTime startDate, DateTime endDate, List<IDiscount>? discounts, List<DiscountOffer.Alert>? alerts)
        : IEnumerable<IDiscount>
    {
        /// <summary>Subject of an alert.</summary>
        public enum Type
        {
            Custom,
            Upgrade,
            Tank,
            PowerUp,
            Chest,
        }

        public UniqueId UniqueId { get; } = id;

        public List<IDiscount> Discounts { get; } = discounts ?? [];

        public DateTime StartDate { get; } = startDate;

        public DateTime EndDate { get; } = endDate;

        public List<Alert> Alerts { get; } = alerts ?? [];

        /// <summary>
        /// The time is read once so that both comparisons use the same instant. Both ends belong to
        /// the offer.
        /// </summary>
        public bool Active => App.ServerTime is var now && StartDate <= now && now <= EndDate;

        /// <summary>
        /// An offer that hasn't started yet isn't expired, so RemoveExpiredOffers keeps it.
        /// </summary>
        public bool Expired => App.ServerTime >= EndDate;

        [Unused]
        public TimeSpan RemainingTime => EndDate - App.ServerTime;

        [Unused]
        public Alert.Interstitial? Interstitial => Alerts.Select(a => a.interstitial).FirstOrDefault(i => i.HasValue);

        /// <summary>
        /// List order decides when several discounts match; null means that none does.
        /// </summary>
        public IDiscount? For(IBuyable buyable) => Discounts.Find(d => d.Matches(buyable));

        /// <summary>Returns the discount that the offer announces for a kind of item, as a fraction of the price.</summary>
        public float SavingOn(Type type)
        {
            // Reads the alerts, not Discounts, so the result is what is announced rather than what
            // For would apply. Alerts with another kind of discount are passed over, and 0 means
            // that nothing is announced for this type.
            foreach (var alert in Alerts)
            {
                if (alert.type == type && alert.discount is SimpleDiscount saved)
                    return saved.Value;
            }
            return 0;
        }

        public IEnumerator<IDiscount> GetEnumerator() => Discounts.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public readonly record struct Alert(Type type, IDiscount discount, Alert.Interstitial? interstitial)
        {
            /// <summary>Texts of the offer's announcement.</summary>
            public readonly record struct Interstitial(LocalizationKey? titleKey, LocalizationKey? descriptionKey);
        }
    }

    /// <summary>A buyer's discount offers. Only the first active one applies.</summary>
    public sealed class DiscountCollection : IEnumerable<IDiscount>
    {
        /// <summary>Raised when offers have been removed.</summary>
        public event Action? Changed;

        /// <summary>Increases with every change.</summary>
        public int Revision { get; private set; }

        /// <summary>
        /// Holds upcoming and expired offers too. Adding to this list directly leaves Revision as
        /// it was.
        /// </summary>
        public List<DiscountOffer> Offers { get; } = [];

        /// <summary>
        /// When several offers are active at once, the one added earlier wins.
        /// </summary>
        public DiscountOffer? ActiveOffer => Offers.Find(static offer => offer.Active);

        public List<IDiscount> ActiveDiscounts => ActiveOffer?.Discounts ?? [];

        /// <summary>
        /// Later offers aren't tried when the active one has no match, even if they are active as
        /// well.
        /// </summary>
        public IDiscount? For(IBuyable buyable) => ActiveOffer?.For(buyable);

        /// <summary>
        /// Raises Revision only; Changed isn't invoked here.
        /// </summary>
        public void AddOffer(DiscountOffer offer)
        {
            Offers.Add(offer);
            Revision++;
        }

        public void ClearOffers(Predicate<DiscountOffer> match)
        {
            // Listeners aren't called when nothing matched, so this can run often at little cost.
            if (Offers.RemoveAll(match) > 0)
                OnChanged();
        }

        public void RemoveExpiredOffers() => ClearOffers(static offer => offer.Expired);

        public void OnChanged()
        {
            // Counted up before the event, so that handlers already see the new revision.
            Revision++;
            Changed?.Invoke();
        }

        /// <summary>
        /// Enumerates the discounts of the active offer only, and nothing when there is none.
        /// </summary>
        public IEnumerator<IDiscount> GetEnumerator() => ActiveDiscounts.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        public override string ToString() => $"[{nameof(DiscountCollection)}: Offers={string.Join(",", Offers.Select(o => o.UniqueId))}]";
    }
}
