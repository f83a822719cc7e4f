using Duskroll.Career;
using Duskroll.Data;
using Duskroll.Events;
using Duskroll.LocalServer.Accounts.Parts;
using Duskroll.Players;
using Duskroll.Players.Records;

namespace Duskroll.LocalServer.Accounts;

/// <summary>A player during one request: the account, and the game's rules for it. Changes are saved when the request succeeds and dropped
/// when it is refused. Activities beside the battles have their own classes in the folder Parts, and <see cref="Gains"/> defines what a
/// gain brings.</summary>
public sealed partial class Player(Account account, AccountServer server, DateTime? now = null) : IOwner
{
    public Account Account { get; } = account;

    /// <summary>The record that the client reads.</summary>
    public UserProfile User => Account.User;

    public DateTime Now { get; private set; } = now ?? server.Now;

    public AccountServer Server => server;

    public GameData Data => server.Data;

    /// <summary>Events and sales, as they apply to this player.</summary>
    public Activity Activities => field ??= server.Configuration.Activities.For(this);

    bool IParticipant.Paying => User.paying;

    float IParticipant.SilverRate => (float)League.RewardWin / Data.Leagues[0].RewardWin;

    int IParticipant.Week => User.resourcesActivityWeek;

    string IParticipant.GameVersion => Account.GameVersion;

    ActivityLogs? IParticipant.ActivityLogs => Account.ActivityLogs;

    bool IParticipant.ActivityLogsChanged
    {
        set
        {
            // Nothing to mark: the logs are saved with the account.
        }
    }

    public CupRuns Cups => field ??= new(this);

    public Savings Savings => field ??= new(this);

    public ClockJumps Clock => field ??= new(this);

    public TowerClimb Tower => field ??= new(this);

    public LuckyDraw LuckyDraw => field ??= new(this);

    public CheckInCalendar CheckIn => field ??= new(this);

    public ChristmasCalendar Christmas => field ??= new(this);

    public MilitaryOrders MilitaryOrders => field ??= new(this);

    public Promises Promises => field ??= new(this);

    public CardShop CardShop => field ??= new(this);

    public SeasonShop SeasonShop => field ??= new(this);

    public PointsStore PointsStore => field ??= new(this);

    public List<UserProfile.Tank> Tanks => User.duroz ??= [];

    public List<UserProfile.Decal> Decals => User.decals ??= [];

    public List<UserProfile.Pattern> Patterns => User.patterns ??= [];

    public List<UserProfile.InventoryItem> Inventory => User.inventoryItems ??= [];

    public List<UserProfile.Order> Orders => User.pendingOrders ??= [];

    public List<UserBattleHistory.Battle> Battles => Account.Battles.Value;

    public List<Email.UserEmail> Letters => field ??= ReadLetters();

    public List<UniqueId> Medals => User.medals ??= [];

    public Dictionary<UniqueId, int> Cards => User.cardCollection ??= [];

    public Dictionary<UniqueId, int> Ammo => User.ammoCollection ??= [];

    public Dictionary<UniqueId, int> Tokens => User.tokenCollection ??= [];

    public RankData Rank => Data.Ranks.Get(User.rankId) ?? Data.Ranks[0];

    public PlayerLevelData Level => Data.PlayerLevels.Get(User.levelId) ?? Data.PlayerLevels[0];

    public LeagueData League => Data.Leagues.Get(User.leagueId) ?? Data.Leagues[0];

    public bool HasVip => Now < User.vipEndingDate;

    public VipLevelData VipLevel => Data.VipLevels.GetByVipPoints(User.vipPoints) ?? Data.VipLevels[0];

    public int MaxEnergy =>
        User.firstIapBonusStatus == LocalProfile.FIRST_IAP_BONUS_RECEIVED
            ? Data.Balance.MaxEnergyPayingPlayer
            : Data.Balance.MaxEnergyNormalPlayer;

    /// <summary>Tier of the player's best tank; some prices depend on it.</summary>
    public int TankTier => Tanks.Max(tank => Data.Tanks.Get(tank.tankId)?.Tier) ?? 1;

    public bool Owns(UniqueId tankId) => Tanks.Exists(tank => tank.tankId == tankId);

    public UserProfile.Tank RequireTank(UniqueId id) =>
        Tanks.Find(tank => tank.tankId == id) ?? throw new Refusal("He doesn't own this tank");

    public bool IsOpenFrom(UniqueId level) => Data.PlayerLevels.Get(level) is not { } needed || Level >= needed;

    /// <summary>Always true for VIPs.</summary>
    public bool HasReached(PlayerLevelData? level) => HasVip || level == null || Level >= level;

    public bool HasReached(RankData? rank) => rank == null || Rank >= rank;

    /// <summary>True when the player was given something that his game didn't ask for, and so doesn't show.</summary>
    public bool HasUnaskedGains { get; set; }

    /// <summary>Has the game fetch the profile after such a gain. The new connection would end a search or a battle, so it waits until the
    /// player is home again.</summary>
    public void RefreshAfterGains()
    {
        if (HasUnaskedGains && (IsFighting || server.IsSearching(User.id)))
            Account.HasToFetch = true;
        else if (HasUnaskedGains)
            Push("game.newVersion", []);
    }

    /// <summary>Sends a push message after the response.</summary>
    public void Push(string route, System.Text.Json.Nodes.JsonObject body) => server.PushLater(User.id, route, body);
}
