using Duskroll.Battle.Sim;

namespace Duskroll.Battle.Net;

public sealed partial class TankNetworkManager
{
    /// One player or bot of a match, as its authority keeps it.
    public sealed partial class Client(BattleProfile userProfile, UniqueId userId, UniqueId userPublicId, TankController? tank, bool isBot)
    {
        public BattleProfile UserProfile { get; } = userProfile;

        /// None until the tank is spawned.
        public TankController? TankController { get; set; } = tank;

        public bool IsBot { get; } = isBot;

        public bool IsPlayer => !IsBot;

        /// The player's tank has stood in the match, whatever became of it.
        internal bool HasBegun { get; set; }

        /// A payment of this player is on its way.
        internal bool IsPaying { get; set; }

        /// In this match, for what he got.
        internal int GoldSpent { get; set; }

        /// The account's id; empty for bots.
        public UniqueId UserId { get; } = userId;

        public UniqueId UserPublicId { get; } = userPublicId;

        public short PlayerId => UserProfile.PlayerId;

        public bool IsValid => TankController.Exists();
    }
}
