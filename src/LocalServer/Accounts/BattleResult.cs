using Duskroll.Data;

namespace Duskroll.LocalServer.Accounts;

/// <summary>What a match told of one player.</summary>
public sealed class BattleResult
{
#pragma warning disable IDE1006 // the names that stand in the message
    public bool win, gainedChest;

    /// <summary>Without what pickups brought.</summary>
    public int score;
    public int kills, deaths, shotsFired, shotsOnTarget, distanceDriven;

    /// <summary>The place in the final scores, from 1; 0 when nobody told.</summary>
    public int battlefieldRank;
    public int hitsAtEnemyRear, maxComboMultiplier, commonPowerupsUsed, rarePowerupsUsed, epicPowerupsUsed;
    public int softPacks, hardPacks, gasPacks, scorePacks;

    /// <summary>Repairs and boosts, too.</summary>
    public int dropsTotal;
    public UniqueId tournamentId;
#pragma warning restore IDE1006

    /// <summary>Hits with other than the plain shells. The message doesn't tell them.</summary>
    public int SpecialHits { get; set; }

    /// <summary>The message doesn't tell it, either.</summary>
    public ModeData? Mode { get; set; }

    /// <summary>With which he fought it; none where nobody told.</summary>
    public UniqueId? TankId { get; set; }

    /// <summary>No more than what a battle against the easy bots of an offline match can bring.</summary>
    public void Cap()
    {
        const int MostKills = 10;
        const int MostScore = 200;
        const int MostPacks = 6;
        const int MostDrops = 12;
        const int MostShots = 100;
        const int MostCards = 3;
        const int LongestWay = 2000;
        (score, kills, deaths) = (Math.Clamp(score, 0, MostScore), Math.Clamp(kills, 0, MostKills), Math.Clamp(deaths, 0, MostKills));
        (softPacks, hardPacks) = (Math.Clamp(softPacks, 0, MostPacks), Math.Clamp(hardPacks, 0, MostPacks));
        (gasPacks, scorePacks) = (Math.Clamp(gasPacks, 0, MostPacks), Math.Clamp(scorePacks, 0, MostPacks));
        dropsTotal = Math.Clamp(dropsTotal, 0, MostDrops);
        shotsFired = Math.Clamp(shotsFired, 0, MostShots);
        battlefieldRank = Math.Max(battlefieldRank, 0);
        (hitsAtEnemyRear, maxComboMultiplier) = (Math.Clamp(hitsAtEnemyRear, 0, shotsFired), Math.Clamp(maxComboMultiplier, 0, MostKills));
        (commonPowerupsUsed, rarePowerupsUsed, epicPowerupsUsed) =
            (Math.Clamp(
                commonPowerupsUsed, 0, MostCards), Math.Clamp(rarePowerupsUsed, 0, MostCards), Math.Clamp(epicPowerupsUsed, 0, MostCards));
        (shotsOnTarget, distanceDriven) = (Math.Clamp(shotsOnTarget, 0, shotsFired), Math.Clamp(distanceDriven, 0, LongestWay));
    }
}
