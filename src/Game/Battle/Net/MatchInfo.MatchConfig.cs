using System.Globalization;

namespace Duskroll.Battle.Net;

public sealed partial class MatchInfo
{
    /// <summary>Settings of a match: bots and reconnection.</summary>
    public sealed class MatchConfig
    {
        public bool BotsDisabled { get; set; }

        /// <summary>Exponent of the bots' upgrade levels at tier 0: higher is weaker. Decreases by 1 per tier down to the
        /// minimum.</summary>
        public float BotsUpgradesExpMax { get; set; }

        public float BotsUpgradesExpMin { get; set; }

        public float BotsSkillChance { get; set; }

        public float BotsDecalChance { get; set; }

        public float BotsPatternChance { get; set; }

        /// <summary>Chance that a bot has a name, legion and flag of its own.</summary>
        public float EnhancedBotsChance { get; set; }

        public float BotsNpcNameChance { get; set; }

        /// <summary>Maximum seconds between two bots in modes without a waiting time.</summary>
        public float BotsMaxSpawnInterval { get; set; }

        public float BotsAmmoChance { get; set; }

        public int BotsAmmoMaxAmount { get; set; }

        public bool ReconnectionEnabled { get; set; }

        public float ReconnectionTimeout { get; set; }

        public ConnectionConfig? Connection { get; set; }

        public override string ToString() => string.Format(
            CultureInfo.InvariantCulture,
            "{0} [botsDisabled={1}, botsUpgradesExpMax={2}, botsUpgradesExpMin={3}, botsSkillChance={4}, botsDecalChance={5}, "
            + "botsPatternChance={6}, enhancedBotsChance={7}, botsNpcNameChance={8}, botsMaxSpawnInterval={9}, "
            + "reconnectionEnabled={10}, reconnectionTimeout={11} botsAmmoChance={12}, botsAmmoMaxAmount={13}]",
            nameof(MatchConfig), BotsDisabled, BotsUpgradesExpMax, BotsUpgradesExpMin, BotsSkillChance, BotsDecalChance,
            BotsPatternChance, EnhancedBotsChance, BotsNpcNameChance, BotsMaxSpawnInterval, ReconnectionEnabled,
            ReconnectionTimeout, BotsAmmoChance, BotsAmmoMaxAmount);

        [Unused]
        public sealed class ConnectionConfig
        {
            public uint DisconnectionTimeout { get; set; }

            public override string ToString() =>
                string.Format(
                    CultureInfo.InvariantCulture, "{0} [DisconnectionTimeout: {1}]", nameof(ConnectionConfig), DisconnectionTimeout);
        }
    }
}
