using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The tower, and the shops beside the store.
public sealed partial class Account
{
    /// <summary>His climb, or that there is none.</summary>
    public FortuneTower? Tower { get; set; }

    /// <summary>The day of his last free climb.</summary>
    public DateTime FreeClimb { get; set; }

    /// <summary>Today's cards.</summary>
    public PowerupShop? CardShop { get; set; }

    public TokenSeason Coins { get; set; } = new();

    public PointsBook? Points { get; set; }

    /// <summary>A season of the token shop, and what he has bought in it.</summary>
    public sealed class TokenSeason
    {
        /// <summary>As the configuration tells it; none between two seasons.</summary>
        public string? Start { get; set; }

        public Dictionary<UniqueId, int> Bought { get; set; } = [];
    }

    /// <summary>His part in a run of the points store.</summary>
    public sealed class PointsBook
    {
        public string? Start { get; set; }

        public int Points { get; set; }

        public Dictionary<string, int> Claimed { get; set; } = [];

        public DailyMissions Missions { get; set; } = new() { missions = [] };
    }
}
