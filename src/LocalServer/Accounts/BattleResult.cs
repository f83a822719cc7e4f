using Duskroll.Career;
using Duskroll.Data;
using static Duskroll.Battle.Net.TankNetworkManager;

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
        const int MaxDrops = 12;
        const int MaxShots = 100;
        const int MaxCards = 3;
        const int MaxDistance = 2000;
        Limit(ref score, MaxOfflineFightScore);
        Limit(ref kills, MaxOfflineKills);
        Limit(ref deaths, MaxOfflineKills);
        Limit(ref maxComboMultiplier, MaxOfflineKills);
        Limit(ref softPacks, MaxOfflinePacks);
        Limit(ref hardPacks, MaxOfflinePacks);
        Limit(ref gasPacks, MaxOfflinePacks);
        Limit(ref scorePacks, MaxOfflinePacks);
        Limit(ref dropsTotal, MaxDrops);
        Limit(ref shotsFired, MaxShots);
        Limit(ref shotsOnTarget, shotsFired);
        Limit(ref hitsAtEnemyRear, shotsFired);
        Limit(ref commonPowerupsUsed, MaxCards);
        Limit(ref rarePowerupsUsed, MaxCards);
        Limit(ref epicPowerupsUsed, MaxCards);
        Limit(ref distanceDriven, MaxDistance);
        battlefieldRank = Math.Max(battlefieldRank, 0);

        static void Limit(ref int value, int max) => value = Math.Clamp(value, 0, max);
    }
}
