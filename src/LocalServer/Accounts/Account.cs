using Duskroll.Battle.Net;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>All that the server saves of a player: the record that the client reads, and what only the server needs.</summary>
public sealed partial class Account
{
    public UserProfile User { get; set; } = new();

    public ActivityLogs ActivityLogs { get; set; } = new() { activityLogs = [] };

    /// <summary>True once the upgrades were migrated to today's levels and skills.</summary>
    public bool HasMovedUpgrades { get; set; }

    /// <summary>Battle history, the newest first.</summary>
    public Packed<List<UserBattleHistory.Battle>> Battles { get; set; } = new();

    /// <summary>The last credited battles, because rooms may report one again (idempotency).</summary>
    public List<UniqueId> CreditedBattles { get; set; } = [];

    /// <summary>Costs of battles that haven't ended yet.</summary>
    public Dictionary<UniqueId, BattleCost> BattleCosts { get; set; } = [];

    /// <summary>The last claimed orders, because a claim may be sent again (idempotency).</summary>
    public List<UniqueId> ClaimedOrders { get; set; } = [];

    /// <summary>Levels whose gifts were claimed.</summary>
    public List<string> ClaimedLevels { get; set; } = [];

    /// <summary>True when a developer has ended the level gifts for this account.</summary>
    public bool HasNoLevelGifts { get; set; }

    /// <summary>Days by which a developer has moved the military orders on.</summary>
    public int OrderDaysAhead { get; set; }

    /// <summary>Completed sets of packs whose reward was claimed.</summary>
    public List<UniqueId> ClaimedSets { get; set; } = [];

    /// <summary>When the player last came back after a long absence.</summary>
    public DateTime CameBack { get; set; }

    /// <summary>When a legion of simulated players sends the next invitation, while the player has none.</summary>
    public DateTime NextInvitation { get; set; }

    /// <summary>When the last personal discount began, and how many there were.</summary>
    public DateTime LastOffer { get; set; }

    public int OffersMade { get; set; }

    /// <summary>How often the player has looked at each remote offer.</summary>
    public Dictionary<UniqueId, int> OfferViews { get; set; } = [];

    /// <summary>Store order ids of payments with real money, so that each is granted once.</summary>
    public List<string> PaidOrders { get; set; } = [];

    /// <summary>Opened crates that the game has to ask for: they came with a payment, or an earlier run didn't acknowledge them.</summary>
    public List<ChestRewards> PaidCrates { get; set; } = [];

    /// <summary>Opened crates that a response contained, until the game acknowledges them.</summary>
    public List<ChestRewards> ToldCrates { get; set; } = [];

    /// <summary>Rewards of the last requests, in case their responses are lost.</summary>
    public List<RequestGains> LastGains { get; set; } = [];

    /// <summary>Version of the game that the player used last.</summary>
    public string GameVersion { get; set; } = "";

    /// <summary>True when the reward crate for rating the game was given.</summary>
    public bool HasReviewCrate { get; set; }

    /// <summary>True when the gift for new VIPs was given.</summary>
    public bool HasVipGift { get; set; }

    public OfflineBattles Offline { get; set; } = new();

    /// <summary>Precise to the minute.</summary>
    public DateTime LastSeen { get; set; }

    /// <summary>UTC offset of the player's time zone, in minutes.</summary>
    public int TimeZone { get; set; }

    public DateTime TimeZoneSince { get; set; }

    /// <summary>Minutes by which the player's days begin earlier than in his first time zone; a journey changes it by a day at
    /// most.</summary>
    public int DaysEarlier { get; set; }

    public DailyMissions? Missions { get; set; }

    /// <summary>Missions of the day before: finished ones can still be claimed.</summary>
    public DailyMissions? FormerMissions { get; set; }

    /// <summary>League group and score of the week before.</summary>
    public string? FormerSubLeague { get; set; }

    public string? FormerLeagueScore { get; set; }

    /// <summary>Scores of the weeks that paid a league prize, by week number. Players with a lower score may claim theirs much
    /// later.</summary>
    public Dictionary<int, int> PrizedWeeks { get; set; } = [];

    /// <summary>Mail, the newest first.</summary>
    public Packed<List<Email.UserEmail>> Letters { get; set; } = new();

    /// <summary>The language that the player has chosen; null until known.</summary>
    public string? Language { get; set; }

    /// <summary>Names of the letters that everybody gets once and this player has got.</summary>
    public List<string> SentLetters { get; set; } = [];

    /// <summary>Reports of other players, the newest last.</summary>
    public List<AbuseReport> Reports { get; set; } = [];

    /// <summary>Every cup that the player has ever entered.</summary>
    public List<UserTournament> Cups { get; set; } = [];

    public BattlePack? BattlePack { get; set; }

    public PiggyBank PiggyBank { get; set; } = new();

    /// <summary>Content of the piggy bank as shown when the player began to pay for it.</summary>
    public int PromisedLoad { get; set; }

    /// <summary>Number of piggy banks used up before that one.</summary>
    public int PromisedBank { get; set; }

    /// <summary>True when the game shows outdated state, and has to fetch the profile when the player is back in the menus.</summary>
    public bool HasToFetch { get; set; }

    /// <summary>When the player last entered the menus; null since he left for a battle.</summary>
    public DateTime? HomeSince { get; set; }

    /// <summary>Map of an online battle that has ended since the player was last in the menus.</summary>
    public UniqueId? EndedOn { get; set; }

    /// <summary>True when the player's last battle was lost with its server, and he has his fuel back.</summary>
    public bool IsLastBattleRefunded { get; set; }

    /// <summary>True when the player has to solve a captcha before the next battle.</summary>
    public bool IsTakenForBot { get; set; }

    public int WrongAnswers { get; set; }

    /// <summary>Pay of the last battle, while the weekend bonus can still be claimed.</summary>
    public BestPay? LastPay { get; set; }

    /// <summary>Score of the last battle, until it is doubled.</summary>
    public int? ScoreToDouble { get; set; }

    public sealed class RequestGains
    {
        public UniqueId Request { get; set; }

        public Email.Annex Rewards { get; set; } = new();
    }

    /// <summary>Pay of a battle, how many of the player's side did better, and when it was.</summary>
    public sealed class BestPay
    {
        public Email.Annex Pay { get; set; } = new();

        public int Better { get; set; }

        public bool IsTeams { get; set; }

        public DateTime Day { get; set; }
    }

    /// <summary>What a battle has cost so far, for refunds.</summary>
    public sealed class BattleCost
    {
        public int Fuel { get; set; }

        /// <summary>Fuel before the battle.</summary>
        public int FuelBefore { get; set; }

        public int Gold { get; set; }

        /// <summary>The player's league when the battle began.</summary>
        public UniqueId? League { get; set; }

        /// <summary>Cup that the battle belongs to.</summary>
        public UniqueId? Cup { get; set; }

        /// <summary>True when the cup no longer waits for the battle's result.</summary>
        public bool IsCounted { get; set; }

        /// <summary>True when the player has lost his last life in the battle.</summary>
        public bool HasFallen { get; set; }

        /// <summary>Ammunition and cards that were deducted when the player left.</summary>
        public UsedStock? Used { get; set; }
    }

    /// <summary>State of battles that were fought offline.</summary>
    public sealed class OfflineBattles
    {
        public DateTime Last { get; set; }

        /// <summary>Number of battles paid on the day of the last one.</summary>
        public int PaidToday { get; set; }

        /// <summary>Hash of the last result, to recognise it when it is sent again.</summary>
        public string LastResult { get; set; } = "";
    }
}
