namespace Duskroll.Players.Records;

/// <summary>The cards on offer in the power-up shop.</summary>
public sealed class PowerupShopItems
{
    public List<PowerupShopItem>? powerups;
}
