namespace Duskroll.Data;

/// <summary>Rules by which a match is won.</summary>
public enum GameMode
{
    FreeForAll = 0,
    DeathMatch = 1,
    Conquest = 2,
    CaptureTheFlag = 3,
    LastManStanding = 4,
    HardcoreDeathMatch = 5,
}
