using Duskroll.Battle.Net;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>All that the server keeps of a player: the record that the client reads, and beside it what only the server needs.</summary>
public sealed partial class Account
{
    public UserProfile User { get; set; } = new();

    public ActivityLogs ActivityLogs { get; set; } = new() { activityLogs = [] };

    /// <summary>His tanks have as many levels and the skills that they have now.</summary>
    public bool HasMovedUpgrades { get; set; }

    /// <summary>The newest first.</summary>
    public List<UserBattleHistory.Battle> Battles { get; set; } = [];

    /// <summary>The battles that were credited last: their rooms may tell of them again.</summary>
    public List<UniqueId> CreditedBattles { get; set; } = [];

    /// <summary>What the battles cost him that haven't ended yet.</summary>
    public Dictionary<UniqueId, BattleCost> BattleCosts { get; set; } = [];

    /// <summary>The orders that were claimed last: their claims may come again.</summary>
    public List<UniqueId> ClaimedOrders { get; set; } = [];

    /// <summary>The levels whose gifts he has got.</summary>
    public List<string> ClaimedLevels { get; set; } = [];

    /// <summary>A developer has ended them for him.</summary>
    public bool HasNoLevelGifts { get; set; }

    /// <summary>A developer has moved his orders on.</summary>
    public int OrderDaysAhead { get; set; }

    /// <summary>The sets of packs that he completed, and was rewarded for.</summary>
    public List<UniqueId> ClaimedSets { get; set; } = [];

    /// <summary>When he came back after a long time.</summary>
    public DateTime CameBack { get; set; }

    /// <summary>When one of the server's legions asks him to come, while he has none.</summary>
    public DateTime NextInvitation { get; set; }

    /// <summary>When something last got cheaper for him alone, and how often that was.</summary>
    public DateTime LastOffer { get; set; }

    public int OffersMade { get; set; }

    /// <summary>How often he has looked at the offers that were made while the game runs.</summary>
    public Dictionary<UniqueId, int> OfferViews { get; set; } = [];

    /// <summary>The store's orders that were paid with real money.</summary>
    public List<string> PaidOrders { get; set; } = [];

    /// <summary>Opened crates for which his game asks, as no answer has told of them: they came with a payment, or another run of the game
    /// was to show them. Each waits until it is acknowledged.</summary>
    public List<ChestRewards> PaidCrates { get; set; } = [];

    /// <summary>Opened crates that an answer has told of, until his game acknowledges them.</summary>
    public List<ChestRewards> ToldCrates { get; set; } = [];

    /// <summary>The one that he played last.</summary>
    public string GameVersion { get; set; } = "";

    /// <summary>He rated the game, and has got his crate for that.</summary>
    public bool HasReviewCrate { get; set; }

    /// <summary>The gift for new VIPs was given.</summary>
    public bool HasVipGift { get; set; }

    public OfflineBattles Offline { get; set; } = new();

    /// <summary>To the minute.</summary>
    public DateTime LastSeen { get; set; }

    /// <summary>Minutes between the player's time and UTC.</summary>
    public int TimeZone { get; set; }

    public DateTime TimeZoneSince { get; set; }

    /// <summary>By how many minutes his days begin earlier than in his first time zone; after a journey it may be a day less.</summary>
    public int DaysEarlier { get; set; }

    public DailyMissions? Missions { get; set; }

    /// <summary>Those of the day before: what was done can still be claimed.</summary>
    public DailyMissions? FormerMissions { get; set; }

    /// <summary>Where he fought in the week before, and what he scored there.</summary>
    public string? FormerSubLeague { get; set; }

    public string? FormerLeagueScore { get; set; }

    /// <summary>What he scored in the weeks in which he had a prize, by their number: who was behind him may come for his own much
    /// later.</summary>
    public Dictionary<int, int> PrizedWeeks { get; set; } = [];

    /// <summary>The newest first.</summary>
    public List<Email.UserEmail> Letters { get; set; } = [];

    /// <summary>What he has chosen to read, of this game's languages; none as long as nobody knows.</summary>
    public string? Language { get; set; }

    /// <summary>Those that everybody gets once.</summary>
    public List<string> SentLetters { get; set; } = [];

    /// <summary>Whom he has reported, the newest last.</summary>
    public List<AbuseReport> Reports { get; set; } = [];

    /// <summary>The cups that he has ever entered.</summary>
    public List<UserTournament> Cups { get; set; } = [];

    public BattlePack? BattlePack { get; set; }

    public PiggyBank PiggyBank { get; set; } = new();

    /// <summary>With how much in it he was promised the bank that he is about to pay for.</summary>
    public int PromisedLoad { get; set; }

    /// <summary>How many banks he had used up before that one.</summary>
    public int PromisedBank { get; set; }

    /// <summary>His game believes something else than what stands here, and has to fetch it when he is back in the menus.</summary>
    public bool HasToFetch { get; set; }

    /// <summary>When he last came into the menus; none since he set out for a battle.</summary>
    public DateTime? HomeSince { get; set; }

    /// <summary>The map of an online battle that ended since he was last in the menus.</summary>
    public UniqueId? EndedOn { get; set; }

    /// <summary>Before he gets a battle he has to prove that he is a person.</summary>
    public bool IsTakenForBot { get; set; }

    public int WrongAnswers { get; set; }

    /// <summary>The last battle's pay, as long as the weekend may add to it.</summary>
    public BestPay? LastPay { get; set; }

    /// <summary>What the last battle brought, until it is doubled.</summary>
    public int? ScoreToDouble { get; set; }

    /// <summary>What a battle paid him, how many of his side were better, and when that was.</summary>
    public sealed class BestPay
    {
        public Email.Annex Pay { get; set; } = new();

        public int Better { get; set; }

        public bool IsTeams { get; set; }

        public DateTime Day { get; set; }
    }

    /// <summary>What was taken for a battle.</summary>
    public sealed class BattleCost
    {
        public int Fuel { get; set; }

        /// <summary>How much he had.</summary>
        public int FuelBefore { get; set; }

        public int Gold { get; set; }

        /// <summary>The cup for which it is fought.</summary>
        public UniqueId? Cup { get; set; }

        /// <summary>The cup doesn't wait for its result any more.</summary>
        public bool IsCounted { get; set; }

        /// <summary>He has lost his last life there.</summary>
        public bool HasFallen { get; set; }

        /// <summary>What he had used when he left, and has no more.</summary>
        public UsedStock? Used { get; set; }
    }

    /// <summary>What the account remembers of battles that were fought without a server.</summary>
    public sealed class OfflineBattles
    {
        public DateTime Last { get; set; }

        /// <summary>How many were paid on the day of the last one.</summary>
        public int PaidToday { get; set; }

        /// <summary>The last one's result, by its hash: when its answer was lost, it comes again.</summary>
        public string LastResult { get; set; } = "";
    }
}
