namespace Duskroll.Players.Records;

/// The cards on offer in the power-up shop.
public sealed class PowerupShopItems
{
    public List<PowerupShopItem>? powerups;
}
