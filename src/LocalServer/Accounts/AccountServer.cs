using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Battle.Net;
using Duskroll.Core;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts.Legions;
using Duskroll.LocalServer.Accounts.People;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Configuration;
using Duskroll.LocalServer.Http;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players.Records;
using Duskroll.Server;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Duskroll.LocalServer.Accounts;

/// <summary>Keeps the players' accounts, and answers the game's requests about them.</summary>
public sealed class AccountServer : IDisposable
{
    /// <summary>Default name of the accounts' file.</summary>
    public const string FileName = "accounts.db";

    private readonly AccountFile _file;
    private readonly LiveAccounts _accounts;
    private readonly NewAccountLimiter _newAccounts;
    private readonly Connector _connector;
    private readonly Absences _absences;
    private readonly ConcurrentDictionary<UniqueId, Client> _clients = [];
    private readonly string _newcomer;
    private readonly IRooms _battles;
    private readonly ChatSimulator _chatSimulator;
    private readonly LiveConfiguration _configuration;
    private readonly List<LegionNews> _pendingNews = [];
    private readonly TimeAhead _calendar;

    /// <summary>Port 0 picks a free one. Players on other machines need the certificate. Battles run in this process unless
    /// <paramref name="rooms"/> is given.</summary>
    public AccountServer(
        GameData data, TimeProvider time, string file, int port = 0, X509Certificate2? certificate = null, HttpHost? http = null,
        Func<IRoomAccounts, IRooms>? rooms = null)
    {
        Pages = http == null ? null : new AccountPages(this, http);
        time = _calendar = new TimeAhead(time, default);
        (Data, Time) = (data, time);
        Proofs = new SignInProofs(time);
        Requests = new RateLimiter<UniqueId>(time, 600, TimeSpan.FromSeconds(0.05));
        LegionCalls = new RateLimiter<UniqueId>(time, 60, TimeSpan.FromSeconds(2));
        SquadCalls = new RateLimiter<UniqueId>(time, 5, TimeSpan.FromSeconds(30));
        Refusals = new LogLimit(time, atOnce: 20, secondsEach: 10);
        _newcomer = File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "newcomer.json"));
        _file = new AccountFile(file, time);
        try
        {
            (_accounts, _newAccounts) = (new LiveAccounts(_file), new NewAccountLimiter(time));
            var plan = PeoplePlan.Read();
            People = new Population(data, plan, _file.FirstDay(Now));
            _configuration = new LiveConfiguration(data, time, AnnounceNewVersion);
            _absences = new Absences(this, _file);
            Parties = new Parties(this, Path.GetDirectoryName(Path.GetFullPath(file))!, _absences);
            Standings = new Standings(_file, People, time);
            Legions = new LegionBook(this, _file, plan);
            _battles = rooms?.Invoke(Rooms) ?? new RoomServer(Rooms, time);
            Matches = new Matchmaker(this, _battles);
            _chatSimulator = new ChatSimulator(this, _file);
            // Catches up on what became due while the server was down. This needs accounts, people and legions.
            Legions.NewsAdded += _pendingNews.Add;
            Legions.TryCatchUp();
            Legions.NewsAdded -= _pendingNews.Add;
            Legions.NewsAdded += new ChatAccounts(this).PostNews;
            MailRestored();
            _connector = new Connector(session => new Client(this, session), time, port, certificate);
        }
        catch
        {
            // Releases the file, so that it can be opened again.
            Dispose();
            throw;
        }
    }

    public GameData Data { get; }

    public TimeProvider Time { get; }

    public DateTime Now => Time.GetUtcNow().UtcDateTime;

    /// <summary>True when players may move the calendar and grant themselves things.</summary>
    public bool IsForDevelopers { get; set; }

    /// <summary>How far developers have moved the calendar ahead, now and before the last change.</summary>
    public TimeSpan Ahead => _calendar.Ahead;

    public TimeSpan FormerlyAhead { get; private set; }

    /// <summary>Rewards of the Christmas event.</summary>
    public XmasEvent Christmas =>
        field ??= Json.Read<XmasEvent>(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "christmas.json")))!;

    /// <summary>The modes on offer.</summary>
    internal IReadOnlyList<UserProfile.PlayingMode> Modes => field ??= Json.Read<UserProfile>(_newcomer)!.playModes!;

    /// <summary>Loot tables of the lucky draw and the tower.</summary>
    public LootTables LootTables => field ??= LootTables.Read();

    public int Port => _connector.Port;

    /// <summary>The current configuration; replaced when something in it has ended.</summary>
    public ConfigurationDocument Configuration => _configuration.Current;

    /// <summary>The configuration before the current one.</summary>
    internal ConfigurationDocument? FormerConfiguration => _configuration.Former;

    /// <summary>Fuel cost of a battle in a mode, without VIP discount.</summary>
    internal int FuelFor(UniqueId mode) => Configuration.Values.battle?.gameModes?.GetValueOrDefault(mode)?.energyCost ?? 0;

    /// <summary>The simulated players, who have no account.</summary>
    public Population People { get; }

    public Standings Standings { get; }

    public LegionBook Legions { get; }

    /// <summary>Interface for the room servers.</summary>
    public IRoomAccounts Rooms => new RoomAccounts(this);

    /// <summary>Interface for the chat server.</summary>
    public IChatAccounts ChatAccounts => new ChatAccounts(this);

    /// <summary>The chat; null until set. It then receives the legions' news that have piled up before.</summary>
    public IChat? Chat
    {
        get;
        set
        {
            field = value;
            _pendingNews.ForEach(new ChatAccounts(this).PostNews);
            _pendingNews.Clear();
        }
    }

    /// <summary>Offers that can change while the game runs; none until set.</summary>
    public RemoteOffers RemoteOffers { get; set; } = new() { offers = [] };

    /// <summary>Links to app stores and other games.</summary>
    public Promotion Promotion { get; set; } = Promotion.Read();

    /// <summary>Rate limit for all requests of a player, by private id: many times what a game needs.</summary>
    internal RateLimiter<UniqueId> Requests { get; }

    /// <summary>Rate limits for actions that notify a whole legion, and for those that call it into a squad.</summary>
    internal RateLimiter<UniqueId> LegionCalls { get; }

    internal RateLimiter<UniqueId> SquadCalls { get; }

    /// <summary>Rate-limits the log lines of refused requests.</summary>
    internal LogLimit Refusals { get; }

    /// <summary>Number of signed-in players.</summary>
    public int PlayersHere => _clients.Count;

    /// <summary>Legions with at least one signed-in member.</summary>
    internal IEnumerable<Legion> PlayersLegions =>
        _clients.Values.Select(client => Legions.Of(client.PublicId)).OfType<Legion>().Distinct();

    /// <summary>Languages of the signed-in players, or only of <paramref name="players"/>.</summary>
    internal IEnumerable<string> LanguagesOf(IEnumerable<UniqueId>? players = null) =>
        _clients.Values.Where(client => players?.Contains(client.PublicId) != false).Select(static client => client.Language).Distinct();

    /// <summary>UTC offset in minutes of a signed-in player, if possible of one who reads this language.</summary>
    internal int FindTimeZone(string language) =>
        _clients.Values.MaxBy(client => client.Language == language) is { PublicId: var reader } ? Find(reader)?.Account.TimeZone ?? 0 : 0;

    public Matchmaker Matches { get; }

    public Parties Parties { get; }

    /// <summary>Private ids of the signed-in players.</summary>
    public ICollection<UniqueId> PlayerIds => _clients.Keys;

    /// <summary>Null without an HTTP host.</summary>
    public AccountPages? Pages { get; }

    /// <summary>Runs <paramref name="work"/> on an account, one at a time, and returns once the changes are saved. A past
    /// <paramref name="happened"/> (device clock) counts as the current time, but never one before the player's last visit. Without
    /// <paramref name="catchesUp"/> the player stays absent, and nothing that has become due is applied.</summary>
    public ValueTask<T> Use<T>(UniqueId id, Func<Player, T> work, DateTime happened = default, bool catchesUp = true)
    {
        Player? player = null;
        return _accounts.Use(id, () => Make(id), Work, () => player?.FinishSignInChanges());

        T Work(Account account)
        {
            player = new Player(account, this, TimeOf(happened, account.LastSeen));
            if (!catchesUp)
                return work(player);
            player.CatchUp();
            var answer = work(player);
            player.Promises.Record();
            player.RefreshAfterGains();
            return answer;
        }
    }

    private DateTime TimeOf(DateTime happened, DateTime lastSeen)
    {
        var now = Now;
        if (happened == default || lastSeen > now || happened + Ahead > now)
            return now;
        return happened + Ahead > lastSeen ? happened + Ahead : lastSeen;
    }

    /// <summary>Like <see cref="Use{T}"/>, but logs exceptions, so that a loop over several accounts goes on. Returns false when a retry
    /// may help.</summary>
    public async Task<bool> TryUse(UniqueId id, Action<Player> work, DateTime happened = default, bool catchesUp = true)
    {
        try
        {
            return await Use(id, player =>
            {
                work(player);
                return true;
            }, happened, catchesUp);
        }
        catch (Exception e)
        {
            RemoteFault.Write($"Changing account {_file.PublicIdOf(id)} failed", e);
            return e is not (IOException or SqliteException { SqliteErrorCode: not raw.SQLITE_CORRUPT });
        }
    }

    /// <summary>The player with this public id, to be read only; null when unknown.</summary>
    public Player? Find(UniqueId publicId) => _accounts.Find(publicId) is { } account ? new Player(account, this) : null;

    /// <summary>Profile of a player, also of a simulated one, as others may see it.</summary>
    public UserProfile? FindUser(UniqueId publicId)
    {
        var user = People.Find(publicId) is { } person ? People.Describe(person, Now) : Find(publicId)?.User;
        Legions.AddTo(user);
        return user;
    }

    /// <summary>Leaderboard entry of a player, also of a simulated one.</summary>
    internal Rankings.PlayerInfoInRank? FindInfo(UniqueId publicId)
    {
        if (People.Find(publicId) is not { } person)
            return _accounts.Find<Face>(publicId)?.User;
        var user = People.Describe(person, Now);
        return new() { publicId = publicId, name = user.name, countryFlagId = user.countryFlagId, rankId = user.rankId };
    }

    internal Task<RoomAddress> OpenRoom(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people) =>
        _battles.Open(playDataId, seats, people);

    internal Task GiveUp(UniqueId player, UniqueId battle) => _battles.GiveUp(player, battle);

    /// <summary>Signs and checks proofs of external sign-ins.</summary>
    public SignInProofs Proofs { get; }

    /// <summary>The accounts that external sign-ins lead to.</summary>
    internal SignInLinks SignIns => _file.SignIns;

    /// <summary>Flags a player as a bot, who has to solve a captcha. <paramref name="number"/> is the part of the private id that players
    /// are shown.</summary>
    public void FlagAsBot(string number)
    {
        var ids = _file.FindIds(number);
        if (ids.Count != 1)
            Log.Warning($"Nobody is flagged as a bot: {ids.Count} players have the number {number}");
        else
            Use(ids[0], static player => player.Account.IsTakenForBot = true).AsTask().GetAwaiter().GetResult();
    }

    /// <summary>Sends a push message to a player who is signed in.</summary>
    public void Push(UniqueId id, string route, JsonObject body) => FindClient(id)?.Push(route, body);

    /// <summary>Whether a battle still runs. True while this server starts: rooms may report results before they can be asked.</summary>
    internal bool IsRunning(UniqueId battle) => _battles?.IsRunning(battle) != false;

    /// <summary>The battle that a player was last called into; null while this server starts.</summary>
    internal UniqueId? FindCall(UniqueId player) => Matches?.FindCall(player);

    /// <summary>Whether a player looks for a battle.</summary>
    internal bool IsSearching(UniqueId player) => Matches?.IsSearching(player) == true;

    /// <summary>Called when the room server is back: the signed-in players get refunds for battles that were lost with the former
    /// one.</summary>
    internal void RefundLostBattles()
    {
        foreach (var client in _clients.Values)
            _ = Refund(client);

        async Task Refund(Client client)
        {
            if (await TryUse(client.AccountId, static _ => { }))
                client.Answered();
        }
    }

    /// <summary>Ends all connections. After a failed start some members are null.</summary>
    public void Dispose()
    {
        _configuration?.Dispose();
        Parties?.Stop();
        _chatSimulator?.Dispose();
        Legions?.Dispose();
        _battles?.Dispose();
        Chat?.Dispose();
        _connector?.Dispose();
        _file.Dispose();
    }

    /// <summary>What a client learns of this server in the handshake. The hash is only set when there is no page to fetch the configuration
    /// from.</summary>
    internal JsonObject Describe() =>
        new() { ["date"] = Json.Write(Now), ["metagameHash"] = Pages == null ? MetagameHandlerClient.InstalledHash : "" };

    /// <summary>Called before a connection's first request: refuses an address that creates too many accounts.</summary>
    internal void Admit(UniqueId id, IPAddress address)
    {
        if (_file.Read(id) == null)
            _newAccounts.Admit(address);
    }

    internal Client? FindClient(UniqueId id) => _clients.GetValueOrDefault(id);

    internal UniqueId? PublicIdOf(UniqueId id) => _file.PublicIdOf(id);

    internal void PushLater(UniqueId id, string route, JsonObject body) => FindClient(id)?.PushLater(route, body);

    /// <summary>Registers a client as signed in, and disconnects the account's former one. The returned object keeps the account
    /// cached.</summary>
    internal object Enter(Client client)
    {
        Client? former = null;
        _clients.AddOrUpdate(client.AccountId, client, (_, there) =>
        {
            former = there;
            return client;
        });
        if (former != client)
            former?.Kick("account share");
        _battles.SignIn(client.AccountId, client.AccessToken);
        return _accounts.Pin(client.AccountId);
    }

    internal void Leave(Client client)
    {
        if (_clients.TryRemove(new(client.AccountId, client)))
        {
            Matches.Disconnect(client.AccountId);
            _ = _absences.Begin(client.AccountId);
        }
    }

    /// <summary>Moves the calendar, and has all games fetch the new date.</summary>
    public void MoveCalendar(TimeSpan ahead)
    {
        (FormerlyAhead, _calendar.Ahead) = (_calendar.Ahead, ahead);
        AnnounceNewVersion();
    }

    /// <summary>Has all games fetch their data anew. Players in battle would lose their connection, and are notified when they are
    /// back.</summary>
    internal void AnnounceNewVersion()
    {
        foreach (var client in _clients.Values)
            _ = AnnounceNewVersion(client);
    }

    /// <summary>Called when a battle has ended: notifies the players who had been called into it but stayed in the menus.</summary>
    internal void AnnounceToOutdated()
    {
        foreach (var client in _clients.Values.Where(static client => client.IsOutdated))
            _ = AnnounceNewVersion(client);
    }

    private async Task AnnounceNewVersion(Client client)
    {
        try
        {
            await Use(client.AccountId, player =>
            {
                // A postponed notification is sent once the player is home.
                client.IsOutdated = player.IsFighting || (client.IsOutdated && player.Account.HomeSince == null);
                if (!client.IsOutdated)
                    client.Push("game.newVersion", []);
                return true;
            });
        }
        catch (Exception e)
        {
            Log.Warning($"Announcing the new configuration to {client.PublicId} failed: {e.Message}");
        }
    }

    /// <summary>Mails the players whose accounts were restored from a backup. When that fails, as on a full disk, the next start tries
    /// again.</summary>
    private void MailRestored()
    {
        foreach (var (id, time) in _file.FindRestored())
        {
            if (TryUse(id, player => Mailer.SendApology(player, new(time, DateTimeKind.Utc)), catchesUp: false).GetAwaiter().GetResult())
                TryUse(id, _ => _file.ForgetRestored(id), catchesUp: false).GetAwaiter().GetResult();
        }
    }

    private Account Make(UniqueId id)
    {
        var user = Json.Read<UserProfile>(_newcomer)!;
        (user.id, user.publicId, user.createdAt) = (id, UniqueId.Generate(), Now);
        var account = new Account { User = user };
        new Player(account, this).EnterLeagueWeek();
        return account;
    }

    /// <summary>The part of an account that leaderboards show.</summary>
    private sealed record Face(Rankings.PlayerInfoInRank User);
}
