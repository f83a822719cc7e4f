namespace Duskroll.Data;

/// <summary>Kinds of items that can be collected in battles.</summary>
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
