using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// All that the server keeps of a player: the record that the client reads, and beside it what only the server needs.
public sealed partial class Account
{
    public UserProfile User { get; set; } = new();

    public ActivityLogs ActivityLogs { get; set; } = new() { activityLogs = [] };

    /// His tanks have as many levels and the skills that they have now.
    public bool HasMovedUpgrades { get; set; }

    /// The newest first.
    public List<UserBattleHistory.Battle> Battles { get; set; } = [];

    /// The battles that were credited last: their rooms may tell of them again.
    public List<UniqueId> CreditedBattles { get; set; } = [];

    /// What the battles cost him that haven't ended yet.
    public Dictionary<UniqueId, BattleCost> BattleCosts { get; set; } = [];

    /// The orders that were claimed last: their claims may come again.
    public List<UniqueId> ClaimedOrders { get; set; } = [];

    /// The levels whose gifts he has got.
    public List<string> ClaimedLevels { get; set; } = [];

    /// A developer has ended them for him.
    public bool HasNoLevelGifts { get; set; }

    /// A developer has moved his orders on.
    public int OrderDaysAhead { get; set; }

    /// The sets of packs that he completed, and was rewarded for.
    public List<UniqueId> ClaimedSets { get; set; } = [];

    /// When he came back after a long time.
    public DateTime CameBack { get; set; }

    /// When one of the server's legions asks him to come, while he has none.
    public DateTime NextInvitation { get; set; }

    /// When something last got cheaper for him alone, and how often that was.
    public DateTime LastOffer { get; set; }

    public int OffersMade { get; set; }

    /// How often he has looked at the offers that were made while the game runs.
    public Dictionary<UniqueId, int> OfferViews { get; set; } = [];

    /// The store's orders that were paid with real money.
    public List<string> PaidOrders { get; set; } = [];

    /// The crates that came with them, until his game has shown them.
    public List<ChestRewards> PaidCrates { get; set; } = [];

    /// He rated the game, and has got his crate for that.
    public bool HasReviewCrate { get; set; }

    /// The gift for new VIPs was given.
    public bool HasVipGift { get; set; }

    public OfflineBattles Offline { get; set; } = new();

    /// To the minute.
    public DateTime LastSeen { get; set; }

    /// Minutes between the player's time and UTC.
    public int TimeZone { get; set; }

    public DateTime TimeZoneSince { get; set; }

    public DailyMissions? Missions { get; set; }

    /// Those of the day before: what was done can still be claimed.
    public DailyMissions? FormerMissions { get; set; }

    /// Where he fought in the week before, and what he scored there.
    public string? FormerSubLeague { get; set; }

    public string? FormerLeagueScore { get; set; }

    /// The newest first.
    public List<Email.UserEmail> Letters { get; set; } = [];

    /// What he has chosen to read, of this game's languages; none as long as nobody knows.
    public string? Language { get; set; }

    /// Those that everybody gets once.
    public List<string> SentLetters { get; set; } = [];

    /// Whom he has reported, the newest last.
    public List<AbuseReport> Reports { get; set; } = [];

    public BattlePack? BattlePack { get; set; }

    public PiggyBank PiggyBank { get; set; } = new();

    /// With how much in it his game was promised the bank, and until when.
    public int PromisedLoad { get; set; }

    public DateTime PromisedUntil { get; set; }

    /// His game believes something else than what stands here, and has to fetch it when he is back in the menus.
    public bool HasToFetch { get; set; }

    /// The map of an online battle that ended since he was last in the menus.
    public UniqueId? EndedOn { get; set; }

    /// Before he gets a battle he has to prove that he is a person.
    public bool IsTakenForBot { get; set; }

    public int WrongAnswers { get; set; }

    /// The last battle's pay, as long as the weekend may add to it.
    public BestPay? LastPay { get; set; }

    /// What the last battle brought, until it is doubled.
    public int? ScoreToDouble { get; set; }

    /// What a battle paid him, how many of his side were better, and when that was.
    public sealed class BestPay
    {
        public Email.Annex Pay { get; set; } = new();

        public int Better { get; set; }

        public bool IsTeams { get; set; }

        public DateTime Day { get; set; }
    }

    /// What was taken for a battle.
    public sealed class BattleCost
    {
        public int Fuel { get; set; }

        /// How much he had.
        public int FuelBefore { get; set; }

        public int Gold { get; set; }
    }

    /// What the account remembers of battles that were fought without a server.
    public sealed class OfflineBattles
    {
        public DateTime Last { get; set; }

        /// How many were paid on the day of the last one.
        public int PaidToday { get; set; }

        /// The last one's result, by its hash: when its answer was lost, it comes again.
        public string LastResult { get; set; } = "";
    }
}
