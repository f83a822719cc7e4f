using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The fortune tower, and the shops beside the store.
public sealed partial class Account
{
    /// <summary>The current climb; null while there is none.</summary>
    public FortuneTower? Tower { get; set; }

    /// <summary>Day of the last free climb.</summary>
    public DateTime FreeClimb { get; set; }

    /// <summary>Today's offers of the card shop.</summary>
    public PowerupShop? CardShop { get; set; }

    public TokenSeason Coins { get; set; } = new();

    public PointsBook? Points { get; set; }

    /// <summary>A season of the token shop, with the player's purchases in it.</summary>
    public sealed class TokenSeason
    {
        /// <summary>Start date as the configuration writes it, which identifies the season; null between two seasons.</summary>
        public string? Start { get; set; }

        public Dictionary<UniqueId, int> Bought { get; set; } = [];
    }

    /// <summary>The player's progress in one run of the points store.</summary>
    public sealed class PointsBook
    {
        public string? Start { get; set; }

        public int Points { get; set; }

        public Dictionary<string, int> Claimed { get; set; } = [];

        public DailyMissions Missions { get; set; } = new() { missions = [] };
    }
}
