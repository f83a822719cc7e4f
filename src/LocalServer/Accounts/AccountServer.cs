using System.Collections.Concurrent;
using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Text.Json.Nodes;
using System.Threading;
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

/// <summary>Keeps the players' accounts, and answers all that the game asks about them.</summary>
public sealed class AccountServer : IDisposable
{
    /// <summary>How the accounts' file is called where nobody says otherwise.</summary>
    public const string FileName = "accounts.db";

    private static readonly TimeSpan _longestTimer = TimeSpan.FromDays(30);

    private readonly AccountFile _file;
    private readonly LiveAccounts _accounts;
    private readonly Newcomers _newcomers;
    private readonly Connector _connector;
    private readonly ConcurrentDictionary<UniqueId, Client> _clients = [];

    /// <summary>The sign-ins that are being linked, and to which account.</summary>
    private readonly ConcurrentDictionary<(string Service, string Id), UniqueId> _links = [];
    private readonly string _newcomer;
    private readonly IRooms _battles;
    private readonly Gossip _gossip;
    private readonly object _configurationLock = new();
    private readonly List<LegionNews> _untold = [];

    private readonly TimeAhead _calendar;

    /// <summary>Rings when the configuration has to change, also when nobody asks for it.</summary>
    private readonly ITimer _end;
    private ConfigurationDocument? _configuration;

    /// <summary>Port 0 takes a free one. Players on other machines need the certificate. Battles are fought in this process, unless
    /// other rooms are given.</summary>
    public AccountServer(
        GameData data, TimeProvider time, string file, int port = 0, X509Certificate2? certificate = null, HttpHost? http = null,
        Func<IRoomAccounts, IRooms>? rooms = null)
    {
        Pages = http == null ? null : new AccountPages(this, http);
        time = _calendar = new TimeAhead(time, default);
        (Data, Time) = (data, time);
        Proofs = new SignInProofs(time);
        LegionCalls = new PlayerRateLimiter(time, 60, TimeSpan.FromSeconds(2));
        SquadCalls = new PlayerRateLimiter(time, 5, TimeSpan.FromSeconds(30));
        Refusals = new LogLimit(time, atOnce: 20, secondsEach: 10);
        _newcomer = File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "newcomer.json"));
        _file = new AccountFile(file, time);
        try
        {
            (_accounts, _newcomers) = (new LiveAccounts(_file), new Newcomers(time));
            var plan = PeoplePlan.Read();
            People = new Population(data, plan, _file.FirstDay(Now));
            _end = time.CreateTimer(_ => RingAtEnd(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
            Parties = new Parties(this, Path.GetDirectoryName(Path.GetFullPath(file))!);
            Standings = new Standings(_file, People, time);
            Legions = new LegionBook(this, _file, plan);
            _battles = rooms?.Invoke(Rooms) ?? new RoomServer(Rooms, time);
            Matches = new Matchmaker(this, _battles);
            _gossip = new Gossip(this, _file);
            // What was due while the server was away: the people who do it look at accounts and legions.
            Legions.Told += _untold.Add;
            Legions.TryBringUpToNow();
            Legions.Told -= _untold.Add;
            Legions.Told += new ChatAccounts(this).Tell;
            TellRestored();
            _connector = new Connector(session => new Client(this, session), time, port, certificate);
        }
        catch
        {
            // Whoever tries again finds the file free.
            Dispose();
            throw;
        }
    }

    public GameData Data { get; }

    public TimeProvider Time { get; }

    public DateTime Now => Time.GetUtcNow().UtcDateTime;

    /// <summary>Whether players may turn the calendar, and give themselves things.</summary>
    public bool IsForDevelopers { get; set; }

    /// <summary>By how much developers have turned the calendar on, and had before that.</summary>
    public TimeSpan Ahead => _calendar.Ahead;

    public TimeSpan FormerlyAhead { get; private set; }

    /// <summary>The gifts of Christmas.</summary>
    public XmasEvent Christmas =>
        field ??= Json.Read<XmasEvent>(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "christmas.json")))!;

    /// <summary>What the lucky draw and the tower give.</summary>
    public ChancePlan Chances => field ??= ChancePlan.Read();

    public int Port => _connector.Port;

    /// <summary>It stays until something ends that it tells of.</summary>
    public ConfigurationDocument Configuration
    {
        get
        {
            lock (_configurationLock)
            {
                var former = _configuration;
                _configuration = former?.At(Now) ?? new(Data, Now);
                if (_configuration != former)
                {
                    FormerConfiguration = former;
                    _end.Change(Shorter(_configuration.Until - Now, _longestTimer), Timeout.InfiniteTimeSpan);
                }
                if (_configuration != former && former != null)
                    TellOfNewVersion();
                return _configuration;
            }
        }
    }

    /// <summary>What a battle of a mode costs who isn't a VIP.</summary>
    internal int FuelFor(UniqueId mode) => Configuration.Values.battle?.gameModes?.GetValueOrDefault(mode)?.energyCost ?? 0;

    /// <summary>What it told before that.</summary>
    internal ConfigurationDocument? FormerConfiguration { get; private set; }

    /// <summary>Who plays here without an account.</summary>
    public Population People { get; }

    public Standings Standings { get; }

    public LegionBook Legions { get; }

    /// <summary>What room servers ask and report.</summary>
    public IRoomAccounts Rooms => new RoomAccounts(this);

    /// <summary>What the chat server asks.</summary>
    public IChatAccounts ChatAccounts => new ChatAccounts(this);

    /// <summary>Where the players chat; nowhere until somebody sets it. It hears of what happened in the legions before.</summary>
    public IChat? Chat
    {
        get;
        set
        {
            field = value;
            _untold.ForEach(new ChatAccounts(this).Tell);
            _untold.Clear();
        }
    }

    /// <summary>Offers that are made while the game runs. There are none until somebody sets some.</summary>
    public RemoteOffers RemoteOffers { get; set; } = new() { offers = [] };

    /// <summary>Where players are sent from here.</summary>
    public Promotion Promotion { get; set; } = Promotion.Read();

    /// <summary>How often somebody may do what his whole legion hears of, and how often he may call it into a squad.</summary>
    internal PlayerRateLimiter LegionCalls { get; }

    internal PlayerRateLimiter SquadCalls { get; }

    /// <summary>Tells what is refused.</summary>
    internal LogLimit Refusals { get; }

    /// <summary>How many players are signed in.</summary>
    public int PlayersHere => _clients.Count;

    /// <summary>Those to which somebody belongs who is signed in.</summary>
    internal IEnumerable<Legion> PlayersLegions =>
        _clients.Values.Select(client => Legions.Of(client.PublicId)).OfType<Legion>().Distinct();

    /// <summary>What the players read who are signed in: all of them, or some.</summary>
    internal IEnumerable<string> LanguagesOf(IEnumerable<UniqueId>? players = null) =>
        _clients.Values.Where(client => players?.Contains(client.PublicId) != false).Select(static client => client.Language).Distinct();

    /// <summary>By how many minutes a clock is ahead of UTC here; that of somebody who reads this language, if there is one.</summary>
    internal int FindTimeZone(string language) =>
        _clients.Values.MaxBy(client => client.Language == language) is { PublicId: var reader } ? Find(reader)?.Account.TimeZone ?? 0 : 0;

    /// <summary>Brings players who look for a battle together.</summary>
    public Matchmaker Matches { get; }

    public Parties Parties { get; }

    /// <summary>Who is signed in.</summary>
    public ICollection<UniqueId> PlayerIds => _clients.Keys;

    /// <summary>None without a host for them.</summary>
    public AccountPages? Pages { get; }

    /// <summary>Works on an account, alone, and answers when what changed is kept. What happened before, by the device's clock, is done as
    /// of that time, unless he was here since.</summary>
    public ValueTask<T> Use<T>(UniqueId id, Func<Player, T> work, DateTime happened = default)
    {
        Player? player = null;
        return _accounts.Use(id, () => Make(id), Work, () => player?.SettleSignIns());

        T Work(Account account)
        {
            player = new Player(account, this, TimeOf(happened, account.LastSeen));
            player.BringUpToNow();
            var answer = work(player);
            player.Promises.Note();
            player.TellOfGains();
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

    /// <summary>Works on one of several accounts. His failure is his alone: it is logged, and the others' turn comes. Answers false when it
    /// may go well another time.</summary>
    public async Task<bool> TryUse(UniqueId id, Action<Player> work, DateTime happened = default)
    {
        try
        {
            return await Use(id, player =>
            {
                work(player);
                return true;
            }, happened);
        }
        catch (Exception e)
        {
            Log.Error("Something can't be kept for a player", e);
            return e is not (IOException or SqliteException { SqliteErrorCode: not raw.SQLITE_CORRUPT });
        }
    }

    /// <summary>The player of this public id as others may look at him, or none.</summary>
    public Player? Find(UniqueId publicId) => _accounts.Find(publicId) is { } account ? new Player(account, this) : null;

    /// <summary>What others may see of anybody who plays here.</summary>
    public UserProfile? FindUser(UniqueId publicId)
    {
        var user = People.Find(publicId) is { } person ? People.Describe(person, Now) : Find(publicId)?.User;
        Legions.AddTo(user);
        return user;
    }

    /// <summary>What rankings show of anybody who plays here.</summary>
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

    /// <summary>By what somebody proves that he is signed in elsewhere.</summary>
    public SignInProofs Proofs { get; }

    /// <summary>Who is found by a sign-in elsewhere, or nobody.</summary>
    internal UserProfile? FindLinked(string service, string id) =>
        _file.FindSignIn(service, id) is { } owner && _file.Read(owner) is { } document && AccountFile.Unpack(document) is var account
            && account.SignIns.GetValueOrDefault(service) == id ? account.User : null;

    /// <summary>Has a sign-in lead to an account, unless it leads to another one.</summary>
    internal bool TryLink(string service, string id, UniqueId account)
    {
        // Who was given it a moment ago isn't written yet.
        if ((FindLinked(service, id) is { } owner && owner.id != account) || _links.GetOrAdd((service, id), account) != account)
            return false;
        _file.WriteSignIn(service, id, account);
        return true;
    }

    /// <summary>An account was linked or unlinked, or couldn't be kept so: it tells whether the sign-in leads there.</summary>
    internal void SettleSignIn(string service, string id, UniqueId account)
    {
        try
        {
            if (FindLinked(service, id)?.id != account)
                _file.DeleteSignIn(service, id, account);
        }
        catch (Exception e) when (e is IOException or SqliteException)
        {
            // Without the account's own word it leads nowhere.
            Log.Warning($"A sign-in that leads nowhere stays in the file: {e.Message}");
        }
        _links.TryRemove(new((service, id), account));
    }

    /// <summary>Who has this number has to prove that he is a person. It is what players are shown of their private id.</summary>
    public void Suspect(string number)
    {
        var ids = _file.FindIds(number);
        if (ids.Count != 1)
            Log.Warning($"{ids.Count} players have the number {number}");
        else
            Use(ids[0], static player => player.Account.IsTakenForBot = true).AsTask().GetAwaiter().GetResult();
    }

    /// <summary>Tells a player something, if he is here.</summary>
    public void Push(UniqueId id, string route, JsonObject body) => FindClient(id)?.Push(route, body);

    /// <summary>While this server starts, the rooms may tell results before it can ask them.</summary>
    internal bool IsFought(UniqueId battle) => _battles?.IsFought(battle) != false;

    /// <summary>The battle into which a player was called last; none while this server starts.</summary>
    internal UniqueId? FindCall(UniqueId player) => Matches?.FindCall(player);

    /// <summary>Ends all connections, and keeps everything. Some of it isn't there yet when a start fails.</summary>
    public void Dispose()
    {
        _end?.Dispose();
        Parties?.End();
        _gossip?.Dispose();
        Legions?.Dispose();
        _battles?.Dispose();
        Chat?.Dispose();
        _connector?.Dispose();
        _file.Dispose();
    }

    /// <summary>What a client learns about this server when he introduces himself. For the configuration he asks himself, unless
    /// there is no page that has it.</summary>
    internal JsonObject Describe() =>
        new() { ["date"] = Json.Write(Now), ["metagameHash"] = Pages == null ? MetagameHandlerClient.InstalledHash : "" };

    /// <summary>Somebody asks for this account from there for the first time. It may not exist yet.</summary>
    internal void Admit(UniqueId id, IPAddress address)
    {
        if (_file.Read(id) == null)
            _newcomers.Admit(address);
    }

    internal Client? FindClient(UniqueId id) => _clients.GetValueOrDefault(id);

    internal void PushLater(UniqueId id, string route, JsonObject body) => FindClient(id)?.PushLater(route, body);

    /// <summary>What is answered keeps the account at hand.</summary>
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
        return _accounts.Keep(client.AccountId);
    }

    internal void Leave(Client client)
    {
        if (_clients.TryRemove(new(client.AccountId, client)))
        {
            Matches.Leave(client.AccountId);
            Parties.Lose(client.AccountId);
            Legions.LeaveLobby(client.PublicId);
        }
    }

    /// <summary>All games learn the new date.</summary>
    public void MoveCalendar(TimeSpan ahead)
    {
        (FormerlyAhead, _calendar.Ahead) = (_calendar.Ahead, ahead);
        TellOfNewVersion();
    }

    private static TimeSpan Shorter(TimeSpan one, TimeSpan other) => one < other ? one : other;

    private void RingAtEnd()
    {
        if (Configuration.Until - Now is var left && left > TimeSpan.Zero)
            _end.Change(Shorter(left, _longestTimer), Timeout.InfiniteTimeSpan);
    }

    /// <summary>Games in the menus fetch all anew. Who fights does it when he is back: it would cost him the connection.</summary>
    internal void TellOfNewVersion()
    {
        foreach (var client in _clients.Values)
            _ = TellOfNewVersion(client);
    }

    /// <summary>A battle is over. Who was called there and stayed at home hears what he wasn't told because of it.</summary>
    internal void TellWhoStayedAtHome()
    {
        foreach (var client in _clients.Values.Where(static client => client.IsOutdated))
            _ = TellOfNewVersion(client);
    }

    private async Task TellOfNewVersion(Client client)
    {
        try
        {
            await Use(client.AccountId, player =>
            {
                // Who waited for it is told once he is home.
                client.IsOutdated = player.IsFighting || (client.IsOutdated && player.Account.HomeSince == null);
                if (!client.IsOutdated)
                    client.Push("game.newVersion", []);
                return true;
            });
        }
        catch (Exception e)
        {
            Log.Warning($"A player can't be told of the new configuration: {e.Message}");
        }
    }

    /// <summary>Who has lost something of his account finds a letter about it. When the disk is full he gets it after a later
    /// start.</summary>
    private void TellRestored()
    {
        foreach (var (id, time) in _file.FindRestored())
        {
            if (TryUse(id, player => Post.Regret(player, new(time, DateTimeKind.Utc))).GetAwaiter().GetResult())
                TryUse(id, _ => _file.ForgetRestored(id)).GetAwaiter().GetResult();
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

    /// <summary>The part of an account that rankings show.</summary>
    private sealed record Face(Rankings.PlayerInfoInRank User);
}
