namespace Duskroll.Ui.Widgets;

/// <summary>Kinds of items in a reward bundle. Where there is room for a single item, the highest kind is shown.</summary>
public enum RewardKind
{
    Token,
    LuckyTicket,
    MilitaryToken,
    VipDays,
    Gold,
    Silver,
    Fuel,
    TechPoints,
    TankTechPoints,
    Score,
    VipPoints,
    Pattern,
    Decal,
    Shells,
    Card,
    FreeFuel,
    Crate,
    Tank,
}
