using Duskroll.Battle.Sim;

namespace Duskroll.Battle.Net;

public sealed partial class TankNetworkManager
{
    /// <summary>A player or bot of a match, on its authority.</summary>
    public sealed partial class Client(BattleProfile userProfile, UniqueId userId, UniqueId userPublicId, TankController? tank, bool isBot)
    {
        public BattleProfile UserProfile { get; } = userProfile;

        /// <summary>Null until the tank has spawned.</summary>
        public TankController? TankController { get; set; } = tank;

        public bool IsBot { get; } = isBot;

        public bool IsPlayer => !IsBot;

        internal Participation Participation { get; } = new();

        /// <summary>True after the player left or the reconnection timed out. He may still rejoin.</summary>
        internal bool HasLeft { get; private set; }

        /// <summary>True while a payment is processed.</summary>
        internal bool IsPaying { get; set; }

        /// <summary>Gold spent in this match on what was delivered.</summary>
        internal int GoldSpent { get; set; }

        /// <summary>Private account id; empty for bots.</summary>
        public UniqueId UserId { get; } = userId;

        public UniqueId UserPublicId { get; } = userPublicId;

        public short PlayerId => UserProfile.PlayerId;

        public bool IsValid => TankController.Exists();
    }
}
