namespace Duskroll.Data;

/// What a match is won by.
public enum GameMode
{
    FreeForAll = 0,
    DeathMatch = 1,
    Conquest = 2,
    CaptureTheFlag = 3,
    LastManStanding = 4,
    HardcoreDeathMatch = 5,
}
