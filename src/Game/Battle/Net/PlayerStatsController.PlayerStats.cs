namespace Duskroll.Battle.Net;

public sealed partial class PlayerStatsController
{
    /// <summary>One player of the match, also after the player has left.</summary>
    public sealed class PlayerStats
    {
        private const int Living = 10;

        internal PlayerStats(TankNetworkManager.Client client)
        {
            UserProfile = client.UserProfile;
            Take(client);
        }

        public bool IsBot { get; private set; }

        public UniqueId UserId { get; private set; }

        public BattleProfile UserProfile { get; private set; }

        /// <summary>The number of this player's death in the match, from 1. The living come after all of them.</summary>
        public int DeathOrder { get; private set; } = Living;

        /// <summary>There may be so many deaths that their numbers reach that of the living.</summary>
        public bool IsAlive { get; private set; } = true;

        internal void Fall(int order) => (DeathOrder, IsAlive) = (order, false);

        internal void Take(TankNetworkManager.Client client)
        {
            IsBot = client.IsBot;
            UserId = client.UserId;
            UserProfile = client.UserProfile;
        }
    }
}
