using Duskroll.Battle.Sim;

namespace Duskroll.Battle.Net;

public sealed partial class TankNetworkManager
{
    /// <summary>One player or bot of a match, as its authority keeps it.</summary>
    public sealed partial class Client(BattleProfile userProfile, UniqueId userId, UniqueId userPublicId, TankController? tank, bool isBot)
    {
        public BattleProfile UserProfile { get; } = userProfile;

        /// <summary>None until the tank is spawned.</summary>
        public TankController? TankController { get; set; } = tank;

        public bool IsBot { get; } = isBot;

        public bool IsPlayer => !IsBot;

        internal Stay Stay { get; } = new();

        /// <summary>He said goodbye, or stayed away for too long. He may come back all the same.</summary>
        internal bool HasLeft { get; private set; }

        /// <summary>A payment of this player is on its way.</summary>
        internal bool IsPaying { get; set; }

        /// <summary>In this match, for what he got.</summary>
        internal int GoldSpent { get; set; }

        /// <summary>The account's id; empty for bots.</summary>
        public UniqueId UserId { get; } = userId;

        public UniqueId UserPublicId { get; } = userPublicId;

        public short PlayerId => UserProfile.PlayerId;

        public bool IsValid => TankController.Exists();
    }
}
