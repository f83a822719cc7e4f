/*
 * Holds the battle settings and the values for a new player as data without logic. Battle is the
 * root, and its dictionaries lead from an id to a mode, map, rank, player level or league. The
 * collections are nullable and nothing here fills them, so readers must allow for null as well as
 * for an unknown id.
 */
using Duskroll.Data;

namespace Duskroll.Players.Records;

public sealed partial class Metagame
{
    public sealed class Battle
    {
        public EndBattleRewards? rewards;
        public Dictionary<UniqueId, Mode>? gameModes;
        public Dictionary<UniqueId, Map>? gameMaps;
        public Dictionary<UniqueId, Rank>? ranks;
        public Dictionary<UniqueId, PlayerLevel>? playerLevels;
        public Dictionary<UniqueId, League>? leagues;

        /// <summary>Fields to override in the records of skills and ammunition, by the record's id.</summary>
        public Dictionary<UniqueId, SimpleJsonOverride>? skills, ammo;
    }

    public sealed class EndBattleRewards
    {
        public Reward? win, lose;
    }

    /// <summary>
    /// Shared by EndBattleRewards and InitialUser, so a field added here appears in tutorial
    /// rewards too.
    /// </summary>
    public sealed class Reward
    {
        public int hard, soft;
    }

    public sealed class Mode
    {
        public int energyCost;
        public UniqueId levelUnlocked, tournament;
        public int battleTimeSeconds, waitTimeSeconds;
        /// <summary>
        /// Ids, not Map objects: a reader has to look them up in Battle.gameMaps, which may lack
        /// one.
        /// </summary>
        public List<UniqueId>? possibleMaps;
    }

    public sealed class Map
    {
        public UniqueId levelUnlocked;
    }

    public sealed class Rank
    {
        public string? name, abbreviation;
        public int scoreNeeded, hardCurrencyReward;
    }

    public sealed class PlayerLevel
    {
        public string? name;
        public int level, battlesNeeded, hardCurrencyReward;
    }

    public sealed class League
    {
        public string? name;
        public int level, rewardWin, rewardLose, rewardDropSoft, rewardDropHard, rewardDropGas, rewardDropScore;
        public int techPointsLose, techPointWin;
    }

    public sealed class InitialUser
    {
        public Reward? tutorialRewards;
        public int energy, nChestSlots, nBattleDeck, tutorialChestSoftAmount;
        public List<UniqueId>? powerUps;
    }
}
