namespace Duskroll.Data;

/// <summary>What lies on a battlefield to be collected.</summary>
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
