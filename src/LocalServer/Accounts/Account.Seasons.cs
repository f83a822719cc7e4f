using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

// What lasts longer than a day: the military orders, and what he did for his clan.
public sealed partial class Account
{
    /// One of each kind that runs, or ran when he was last here.
    public List<MilitaryMerit> Merits { get; set; } = [];

    /// The next score for a season's order is told by the game, once a battle.
    public bool HasSeasonBattle { get; set; }

    /// This week and the one before, an entry for each legion that he was in.
    public List<ClanWork> ClanWeeks { get; set; } = [];

    /// What he did in one week for a legion: for its mission, and in its war.
    public sealed class ClanWork
    {
        public int Week { get; set; }

        public UniqueId Legion { get; set; }

        public int Kills { get; set; }

        public bool IsWarClaimed { get; set; }

        public int Given { get; set; }

        public bool IsClaimed { get; set; }
    }
}
