namespace Duskroll.Data;

/// <summary>What a match is won by.</summary>
public enum GameMode
{
    FreeForAll = 0,
    DeathMatch = 1,
    Conquest = 2,
    CaptureTheFlag = 3,
    LastManStanding = 4,
    HardcoreDeathMatch = 5,
}
