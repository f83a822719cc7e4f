using Duskroll.Data;

namespace Duskroll.Crates;

/// Sells power-up cards.
public sealed partial class PowerupShopManager
{
    /// The price in soft currency; out of reach for a card that the shop doesn't offer.
    public int GetPrice(PowerUpCardData.Item item) => int.MaxValue;
}
