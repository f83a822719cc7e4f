namespace Duskroll.Battle.Sim;

/// Something on the battlefield that a tank collects by driving into it.
public partial class Item : Component
{
    public enum ItemType
    {
        FixPackItem = 0,
        SoftCurrencyItem = 1,
        HardCurrencyItem = 2,
        DamagePowerUpItem = 3,
        FireRatePowerUpItem = 4,
        ScoreItem = 5,
        GasItem = 6,
        None = 7,
    }
}
