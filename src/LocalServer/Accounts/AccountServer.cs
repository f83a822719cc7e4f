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

namespace Duskroll.LocalServer.Accounts;

/// Keeps the players' accounts, and answers all that the game asks about them.
public sealed class AccountServer : IDisposable
{
    /// How the accounts' file is called where nobody says otherwise.
    public const string FileName = "accounts.db";

    private static readonly TimeSpan _longestTimer = TimeSpan.FromDays(30);

    private static readonly TimeSpan _timeOfCopy = TimeSpan.FromMinutes(5);

    private readonly AccountFile _file;
    private readonly ITimer _copying;
    private readonly LiveAccounts _accounts;
    private readonly Newcomers _newcomers;
    private readonly Connector _connector;
    private readonly ConcurrentDictionary<UniqueId, Client> _clients = [];

    /// The sign-ins that were linked since this server runs, and to which account.
    private readonly ConcurrentDictionary<(string Service, string Id), UniqueId> _links = [];
    private readonly string _newcomer;
    private readonly IRooms _battles;
    private readonly Gossip _gossip;
    private readonly object _configurationLock = new();
    private readonly List<LegionNews> _untold = [];

    private readonly TimeAhead _calendar;

    /// Rings when the configuration has to change, also when nobody asks for it.
    private readonly ITimer _end;
    private ConfigurationDocument? _configuration;

    /// Port 0 takes a free one. Players on other machines need the certificate. Battles are fought in this process, unless
    /// other rooms are given.
    public AccountServer(
        GameData data, TimeProvider time, string file, int port = 0, X509Certificate2? certificate = null, HttpHost? http = null, Func<IRoomAccounts, IRooms>? rooms = null)
    {
        Pages = http == null ? null : new AccountPages(this, http);
        time = _calendar = new TimeAhead(time, default);
        (Data, Time) = (data, time);
        Proofs = new SignInProofs(time);
        _newcomer = File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "newcomer.json"));
        _file = new AccountFile(file);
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
        Legions.BringUpToNow();
        Legions.Told -= _untold.Add;
        Legions.Told += new ChatAccounts(this).Tell;
        TellRestored();
        _copying = time.CreateTimer(_ => KeepCopy(), null, _timeOfCopy, _timeOfCopy);
        _connector = new Connector(session => new Client(this, session), time, port, certificate);
    }

    public GameData Data { get; }

    public TimeProvider Time { get; }

    public DateTime Now => Time.GetUtcNow().UtcDateTime;

    /// Whether players may turn the calendar, and give themselves things.
    public bool IsForDevelopers { get; set; }

    /// By how much developers have turned the calendar on, and had before that.
    public TimeSpan Ahead => _calendar.Ahead;

    public TimeSpan FormerlyAhead { get; private set; }

    /// The gifts of Christmas.
    public XmasEvent Christmas => field ??= Json.Read<XmasEvent>(File.ReadAllText(Path.Combine(ContentFolder.Find("server") ?? "", "christmas.json")))!;

    /// What the lucky draw and the tower give.
    public ChancePlan Chances => field ??= ChancePlan.Read();

    public int Port => _connector.Port;

    /// It stays until something ends that it tells of.
    public ConfigurationDocument Configuration
    {
        get
        {
            lock (_configurationLock)
            {
                var former = _configuration;
                _configuration = former?.At(Now) ?? new(Data, Now);
                if (_configuration != former)
                    _end.Change(Shorter(_configuration.Until - Now, _longestTimer), Timeout.InfiniteTimeSpan);
                if (_configuration != former && former != null)
                    TellOfNewVersion();
                return _configuration;
            }
        }
    }

    /// Who plays here without an account.
    public Population People { get; }

    public Standings Standings { get; }

    public LegionBook Legions { get; }

    /// What room servers ask and report.
    public IRoomAccounts Rooms => new RoomAccounts(this);

    /// What the chat server asks.
    public IChatAccounts ChatAccounts => new ChatAccounts(this);

    /// Where the players chat; nowhere until somebody sets it. It hears of what happened in the legions before.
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

    /// Offers that are made while the game runs. There are none until somebody sets some.
    public RemoteOffers RemoteOffers { get; set; } = new() { offers = [] };

    /// Where players are sent from here.
    public Promotion Promotion { get; set; } = Promotion.Read();

    /// How many players are signed in.
    public int PlayersHere => _clients.Count;

    /// Those to which somebody belongs who is signed in.
    internal IEnumerable<Legion> PlayersLegions => _clients.Values.Select(client => Legions.Of(client.PublicId)).OfType<Legion>().Distinct();

    /// What the players read who are signed in: all of them, or some.
    internal IEnumerable<string> LanguagesOf(IEnumerable<UniqueId>? players = null) =>
        _clients.Values.Where(client => players?.Contains(client.PublicId) != false).Select(static client => client.Language).Distinct();

    /// Brings players who look for a battle together.
    public Matchmaker Matches { get; }

    public Parties Parties { get; }

    /// Who is signed in.
    public ICollection<UniqueId> PlayerIds => _clients.Keys;

    /// None without a host for them.
    public AccountPages? Pages { get; }

    /// Works on an account, alone, and answers when what changed is kept.
    public ValueTask<T> Use<T>(UniqueId id, Func<Player, T> work) => _accounts.Use(id, () => Make(id), account =>
    {
        var player = new Player(account, this);
        player.BringUpToNow();
        return work(player);
    });

    /// The player of this public id as others may look at him, or none.
    public Player? Find(UniqueId publicId) => _accounts.Find(publicId) is { } account ? new Player(account, this) : null;

    /// What others may see of anybody who plays here.
    public UserProfile? FindUser(UniqueId publicId)
    {
        var user = People.Find(publicId) is { } person ? People.Describe(person, Now) : Find(publicId)?.User;
        Legions.AddTo(user);
        return user;
    }

    internal Task<RoomAddress> OpenRoom(UniqueId playDataId, IReadOnlyList<MatchSeat> seats, IReadOnlyList<UserProfile> people) => _battles.Open(playDataId, seats, people);

    /// By what somebody proves that he is signed in elsewhere.
    public SignInProofs Proofs { get; }

    /// Who is found by a sign-in elsewhere, or nobody.
    internal UserProfile? FindLinked(string service, string id) =>
        _file.FindSignIn(service, id) is { } owner && _file.Read(owner) is { } document && AccountFile.Unpack(document) is var account && account.SignIns.GetValueOrDefault(service) == id ? account.User : null;

    /// Has a sign-in lead to an account, unless it leads to another one.
    internal bool TryLink(string service, string id, UniqueId account)
    {
        // Who was given it a moment ago isn't written yet.
        if ((FindLinked(service, id) is { } owner && owner.id != account) || _links.GetOrAdd((service, id), account) != account)
            return false;
        _file.WriteSignIn(service, id, account);
        return true;
    }

    internal void Unlink(string service, string id, UniqueId account)
    {
        _file.DeleteSignIn(service, id, account);
        _links.TryRemove(new((service, id), account));
    }

    /// Who has this number has to prove that he is a person. It is what players are shown of their private id.
    public void Suspect(string number)
    {
        var ids = _file.FindIds(number);
        if (ids.Count != 1)
            Log.Warning($"{ids.Count} players have the number {number}");
        else
            Use(ids[0], static player => player.Account.IsTakenForBot = true).AsTask().GetAwaiter().GetResult();
    }

    /// Tells a player something, if he is here.
    public void Push(UniqueId id, string route, JsonObject body) => FindClient(id)?.Push(route, body);

    /// While this server starts, the rooms may tell results before it can ask them.
    internal bool IsFought(UniqueId battle) => _battles?.IsFought(battle) != false;

    /// Ends all connections, and keeps everything.
    public void Dispose()
    {
        _end.Dispose();
        _gossip.Dispose();
        Legions.Dispose();
        _battles.Dispose();
        Chat?.Dispose();
        _connector.Dispose();
        _copying.Dispose();
        _file.Dispose();
    }

    /// What a client learns about this server when he introduces himself. For the configuration he asks himself, unless
    /// there is no page that has it.
    internal JsonObject Describe() => new() { ["date"] = Json.Write(Now), ["metagameHash"] = Pages == null ? MetagameHandlerClient.InstalledHash : "" };

    /// Somebody asks for this account from there for the first time. It may not exist yet.
    internal void Admit(UniqueId id, IPAddress address)
    {
        if (_file.Read(id) == null)
            _newcomers.Admit(address);
    }

    internal Client? FindClient(UniqueId id) => _clients.GetValueOrDefault(id);

    internal void PushLater(UniqueId id, string route, JsonObject body) => FindClient(id)?.PushLater(route, body);

    /// What is answered keeps the account at hand.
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

    /// All games learn the new date.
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

    /// Games in the menus fetch all anew. Who fights does it when he is back: it would cost him the connection.
    internal void TellOfNewVersion()
    {
        foreach (var client in _clients.Values)
            _ = Tell(client);

        async Task Tell(Client client)
        {
            try
            {
                await Use(client.AccountId, player =>
                {
                    client.IsOutdated = player.Account.BattleCosts.Count > 0;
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
    }

    private void KeepCopy()
    {
        try
        {
            _file.KeepCopy();
        }
        catch (Exception e)
        {
            Log.Error("The accounts can't be copied", e);
        }
    }

    /// Who has lost something of his account finds a letter about it.
    private void TellRestored()
    {
        foreach (var id in _file.Restored)
        {
            Use(id, player =>
            {
                Post.Regret(player, _file.CopiedAt);
                return true;
            }).AsTask().GetAwaiter().GetResult();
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
}
