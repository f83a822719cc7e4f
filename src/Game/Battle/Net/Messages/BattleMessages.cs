namespace Duskroll.Battle.Net.Messages;

/// <summary>Message ids of the battle protocol and their channels.</summary>
public static class BattleMessages
{
    /// <summary>Reliable and ordered.</summary>
    public const int ReliableChannel = 0;

    /// <summary>Unreliable; outdated messages are dropped. For world events and object states.</summary>
    public const int StateChannel = 1;

    /// <summary>Reliable and ordered, for battle events.</summary>
    public const int EventChannel = 2;

    public const ushort Join = 1400;
    public const ushort Rejoin = 1410;
    public const ushort InstantRespawn = 1440;
    public const ushort UserInputs = 1450;
    public const ushort PlayPowerUpCard = 1460;
    public const ushort ChatFromPlayer = 1470;
    public const ushort PurchasePack = 1480;

    public const ushort ShotReceived = 1500;
    public const ushort ShotFired = 1510;
    public const ushort Killed = 1520;
    public const ushort WorldEvents = 1530;
    public const ushort BattleFinished = 1540;
    public const ushort TankLoot = 1550;
    public const ushort PowerUpHit = 1560;
    public const ushort SkillActivation = 1570;
    public const ushort Chat = 1580;
    public const ushort PowerUpActivation = 1590;
    public const ushort PackPurchased = 1600;
    public const ushort RemoveTankFlames = 1610;
    public const ushort RemoveTankFrozens = 1620;
    public const ushort RespawnAnswered = 1630;
}
