namespace Duskroll.Players.Records;

/// <summary>Today's offers of the power-up shop.</summary>
public sealed class PowerupShop
{
    public bool isNew;
    public DateTime updateDate;
    public PowerupShopItems? shop;
}
