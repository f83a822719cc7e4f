namespace Duskroll.Players.Records;

/// Today's offers of the power-up shop.
public sealed class PowerupShop
{
    public bool isNew;
    public DateTime updateDate;
    public PowerupShopItems? shop;
}
