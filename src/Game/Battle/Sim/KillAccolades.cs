/*
 * Names the occasions for which IGameHud.ShowAccolade presents a score and a message: kills and
 * assists, pickups, the battle objective and flag events.
 */
namespace Duskroll.Battle.Sim;

public enum KillAccolades
{
    DoubleKill = 0,
    TripleKill = 1,
    QuadKill = 2,
    MultiKill = 3,
    Revenge = 4,
    OneShot = 5,
    FirstKill = 6,
    Score = 7,
    HealthPickUp = 8,
    FireRatePowerUp = 9,
    DamagePowerUp = 10,
    BattleObjective = 11,
    DiamondPickUp = 12,
    CoinPickUp = 13,
    GasPickUp = 14,
    Assist = 15,
    FlagStolen = 16,
    FlagDropped = 17,
    FlagRecovered = 18,
    FlagCaptured = 19,
}
