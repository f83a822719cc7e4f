using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// What lasts longer than a day: the military orders, and what he did for his clan.
public sealed partial class Account
{
    /// <summary>One of each kind that runs, or ran when he was last here.</summary>
    public List<MilitaryMerit> Merits { get; set; } = [];

    /// <summary>His battles, and the kills in them, since the game last told a score for the season's order.</summary>
    public int SeasonBattles { get; set; }

    public int SeasonKills { get; set; }

    /// <summary>This week and the one before, and what wasn't paid yet: an entry for each legion that he was in.</summary>
    public List<ClanWork> ClanWeeks { get; set; } = [];

    /// <summary>What he did in one week for a legion: for its mission, and in its war.</summary>
    public sealed class ClanWork
    {
        public int Week { get; set; }

        public UniqueId Legion { get; set; }

        public int Kills { get; set; }

        public bool IsWarClaimed { get; set; }

        public int Given { get; set; }

        public bool IsClaimed { get; set; }

        /// <summary>The gold that he has had for it.</summary>
        public int Paid { get; set; }

        /// <summary>A letter has brought what he didn't ask for in time.</summary>
        public bool IsSent { get; set; }
    }
}
