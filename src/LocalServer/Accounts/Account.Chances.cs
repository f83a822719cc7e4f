using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// The tower, and the shops beside the store.
public sealed partial class Account
{
    /// His climb, or that there is none.
    public FortuneTower? Tower { get; set; }

    /// The day of his last free climb.
    public DateTime FreeClimb { get; set; }

    /// Today's cards.
    public PowerupShop? CardShop { get; set; }

    public TokenSeason Coins { get; set; } = new();

    public PointsBook? Points { get; set; }

    /// A season of the token shop, and what he has bought in it.
    public sealed class TokenSeason
    {
        /// As the configuration tells it; none between two seasons.
        public string? Start { get; set; }

        public Dictionary<UniqueId, int> Bought { get; set; } = [];
    }

    /// His part in a run of the points store.
    public sealed class PointsBook
    {
        public string? Start { get; set; }

        public int Points { get; set; }

        public Dictionary<string, int> Claimed { get; set; } = [];

        public DailyMissions Missions { get; set; } = new() { missions = [] };
    }
}
