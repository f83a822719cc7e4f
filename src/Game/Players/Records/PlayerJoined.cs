/*
 * Holds plain data without logic: a joining player's authorization, team and profile, with the
 * room's map, mode and settings nested as Info, Config and ConnectionConfig. Each nested level is
 * a nullable reference, so a reader has to check every step before it reaches the connection
 * settings.
 */
using Duskroll.Data;

namespace Duskroll.Players.Records;

/// <summary>A player who joins a room, with the room's configuration.</summary>
public sealed class PlayerJoined
{
    public bool isAuthorized;
    public GameTeam team;
    public UserProfile? user;
    public Info? info;

    public sealed class Info
    {
        public UniqueId mapId, modeId;
        public Config? config;
    }

    public sealed class Config
    {
        public bool botsDisabled;
        public float botsUpgradesExpMax, botsUpgradesExpMin, botsSkillChance, botsDecalChance, botsPatternChance;
        public float enhancedBotsChance, botsNpcNameChance, botsMaxSpawnInterval, botsAmmoChance;
        public int botsAmmoMaxAmount;
        public bool reconnectionEnabled;
        public float reconnectionTimeout;
        public ConnectionConfig? connection;

        public sealed class ConnectionConfig
        {
            public uint disconnectionTimeout;
        }
    }
}
