using Duskroll.Career;
using Duskroll.Data;

namespace Duskroll.LocalServer.Accounts;

/// <summary>One player's result of a match.</summary>
public sealed class BattleResult
{
#pragma warning disable IDE1006 // the names that stand in the message
    public bool win, gainedChest;

    /// <summary>Without the score of pickups.</summary>
    public int score;
    public int kills, deaths, shotsFired, shotsOnTarget, distanceDriven;

    /// <summary>Place in the final ranking, from 1; 0 when unknown.</summary>
    public int battlefieldRank;
    public int hitsAtEnemyRear, maxComboMultiplier, commonPowerupsUsed, rarePowerupsUsed, epicPowerupsUsed;
    public int softPacks, hardPacks, gasPacks, scorePacks;

    /// <summary>All pickups, including repairs and boosts.</summary>
    public int dropsTotal;
    public UniqueId tournamentId;
#pragma warning restore IDE1006

    /// <summary>Hits with special ammunition. Set by the server after reading the message.</summary>
    public int SpecialHits { get; set; }

    /// <summary>Set by the server after reading the message.</summary>
    public ModeData? Mode { get; set; }

    /// <summary>The tank used in the battle; null when unknown.</summary>
    public UniqueId? TankId { get; set; }

    /// <summary>League in which the battle was fought; null for the player's current one.</summary>
    public LeagueData? League { get; set; }

    /// <summary>Limits the values to what an offline match against easy bots can bring.</summary>
    public void Cap()
    {
        const int MaxKills = 10;
        const int MaxScore = 200;
        const int MaxPacks = 6;
        const int MaxDrops = 12;
        const int MaxShots = 100;
        const int MaxCards = 3;
        const int MaxDistance = 2000;
        (score, kills, deaths) = (Math.Clamp(score, 0, MaxScore), Math.Clamp(kills, 0, MaxKills), Math.Clamp(deaths, 0, MaxKills));
        (softPacks, hardPacks) = (Math.Clamp(softPacks, 0, MaxPacks), Math.Clamp(hardPacks, 0, MaxPacks));
        (gasPacks, scorePacks) = (Math.Clamp(gasPacks, 0, MaxPacks), Math.Clamp(scorePacks, 0, MaxPacks));
        dropsTotal = Math.Clamp(dropsTotal, 0, MaxDrops);
        shotsFired = Math.Clamp(shotsFired, 0, MaxShots);
        battlefieldRank = Math.Max(battlefieldRank, 0);
        (hitsAtEnemyRear, maxComboMultiplier) = (Math.Clamp(hitsAtEnemyRear, 0, shotsFired), Math.Clamp(maxComboMultiplier, 0, MaxKills));
        (commonPowerupsUsed, rarePowerupsUsed, epicPowerupsUsed) =
            (Math.Clamp(
                commonPowerupsUsed, 0, MaxCards), Math.Clamp(rarePowerupsUsed, 0, MaxCards), Math.Clamp(epicPowerupsUsed, 0, MaxCards));
        (shotsOnTarget, distanceDriven) = (Math.Clamp(shotsOnTarget, 0, shotsFired), Math.Clamp(distanceDriven, 0, MaxDistance));
    }
}
