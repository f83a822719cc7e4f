namespace Duskroll.Battle.Net;

public sealed partial class PlayerStatsController
{
    /// <summary>A participant of the match; kept after the player has left.</summary>
    public sealed class PlayerStats
    {
        private const int Living = 10;

        internal PlayerStats(TankNetworkManager.Client client)
        {
            UserProfile = client.UserProfile;
            Update(client);
        }

        public bool IsBot { get; private set; }

        public UniqueId UserId { get; private set; }

        public BattleProfile UserProfile { get; private set; }

        /// <summary>Position in the order of deaths, from 1; survivors have <see cref="Living"/>.</summary>
        public int DeathOrder { get; private set; } = Living;

        /// <summary>False after the final death. <see cref="DeathOrder"/> doesn't tell: a tenth death has the value of survivors.</summary>
        public bool IsAlive { get; private set; } = true;

        internal void MarkDead(int order) => (DeathOrder, IsAlive) = (order, false);

        internal void Update(TankNetworkManager.Client client)
        {
            IsBot = client.IsBot;
            UserId = client.UserId;
            UserProfile = client.UserProfile;
        }
    }
}
