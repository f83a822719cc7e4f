using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// What lasts longer than a day: military orders, and work for the legion.
public sealed partial class Account
{
    /// <summary>One military order of each kind, running or still running at the last visit.</summary>
    public List<MilitaryMerit> Merits { get; set; } = [];

    /// <summary>Battles and kills since the game last reported a score for the season's order.</summary>
    public int SeasonBattles { get; set; }

    public int SeasonKills { get; set; }

    /// <summary>Work of this week, the one before, and weeks that aren't paid yet: one entry for each legion.</summary>
    public List<ClanWork> ClanWeeks { get; set; } = [];

    /// <summary>A player's work for one legion in one week: for its mission, and in its war.</summary>
    public sealed class ClanWork
    {
        public int Week { get; set; }

        public UniqueId Legion { get; set; }

        public int Kills { get; set; }

        public bool IsWarClaimed { get; set; }

        public int Given { get; set; }

        public bool IsClaimed { get; set; }

        /// <summary>Gold that was already paid for it.</summary>
        public int Paid { get; set; }

        /// <summary>True when a letter has brought the reward that wasn't claimed in time.</summary>
        public bool IsSent { get; set; }
    }
}
