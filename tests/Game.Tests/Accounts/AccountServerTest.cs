using System.Text.Json.Nodes;
using System.Threading;
using Duskroll.Data;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;
using Duskroll.Tests.Core;
using Duskroll.Tests.Rooms;
using Microsoft.Data.Sqlite;

namespace Duskroll.Tests.Accounts;

/// <summary>Base of tests in which a client talks to a real account server with a database and a port of its own.</summary>
public abstract class AccountServerTest : RunTest
{
    /// <summary>Shared by all tests but those that change rules: a server that starts resets the served values.</summary>
    private static readonly Lazy<GameData> _data = new(GameContent.Read);

    private readonly HttpHost _http;
    private string _accounts = "";
    private UniqueId _founder;

    protected AccountServerTest()
    {
        _http = new HttpHost(Time);
        StartServer(Directory.CreateDirectory(Path.Combine(Folder, "accounts")).FullName);
        Client.ProfileUpdateFailed += () => Resyncs++;
        Client.AwaitAnswers();
    }

    protected static GameData Data => _data.Value;

    protected virtual bool ChangesRules => false;

    protected static MetagameHandlerClient Client => App.GetMetagameHandlerClient();

    protected static LocalProfile Profile => App.UserProfile!;

    protected AccountServer Server { get; private set; } = null!;

    /// <summary>How often the client had to fetch the profile again because the server refused what it had already applied.</summary>
    protected int Resyncs { get; private set; }

    /// <summary>Time until midnight UTC before the next Monday, when weeks and wars begin.</summary>
    protected TimeSpan UntilMonday => Player.NextMonday(Server.Now) - Server.Now;

    public override void Dispose()
    {
        try
        {
            Client.Disconnect();
            Server.Dispose();
            _http.Dispose();
        }
        finally
        {
            base.Dispose();
        }
    }

    /// <summary>Server for battle rooms: in this process by default.</summary>
    protected virtual IRooms OpenRooms(IRoomAccounts accounts) => Time.Await(new RoomServer(accounts, Time));

    /// <summary>Starts a new server with a copy of the former one's files as they are now, as if that one had been killed.</summary>
    protected void RestartServer(Action<string>? damage = null)
    {
        var after = Directory.CreateDirectory(Path.Combine(Folder, Path.GetRandomFileName())).FullName;
        foreach (var file in Directory.GetFiles(_accounts))
            File.Copy(file, Path.Combine(after, Path.GetFileName(file)));
        Server.Dispose();
        if (damage != null)
        {
            var path = Path.Combine(after, AccountServer.FileName);
            // Reading the copy moves the write-ahead log into the database file.
            using (var file = new SqliteConnection($"Data Source={path};Pooling=False"))
            {
                file.Open();
                new SqliteCommand("SELECT COUNT(*) FROM accounts", file).ExecuteScalar();
            }
            damage(path);
        }
        StartServer(after);
    }

    /// <summary>Connects and fetches the account's profile; without an id a new account is created.</summary>
    protected void SignIn(UniqueId id = default)
    {
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port });
        App.Env.GUID = id == UniqueId.Empty ? "" : id.ToString();
        Assert.Equal(ConnectionResult.Success, Result(Client.Connect(App.Env)));
        // The game's clock is behind by the frames of the handshake.
        App.ServerTimeOffset += Server.Now - App.ServerTime;
        Fetch(id != UniqueId.Empty ? id : Result(Client.CreateUser()));
    }

    /// <summary>Signs the player in again, over a connection that can lose answers.</summary>
    private protected Relay ConnectOverRelay()
    {
        var line = new Relay(Server.Port);
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = line.Port, GUID = Profile.Id.ToString() });
        Assert.Equal(ConnectionResult.Success, Result(Client.Connect(App.Env)));
        Fetch();
        return line;
    }

    /// <summary>Puts the player into a legion that another player founds and that nobody else joins.</summary>
    protected UniqueId EnterLegion()
    {
        const int Closed = 2;
        var (legions, id) = (Server.Legions, Profile.PublicId);
        if (_founder == UniqueId.Empty)
        {
            var badge = new Duskroll.Players.Records.Clans.Metadata
            {
                icon = new() { background = Data.ClanBadgeBackgrounds[0].UniqueId, pattern = Data.ClanBadgePatterns[0].UniqueId },
                minimumRank = Data.Ranks[0].UniqueId,
            };
            Change(player =>
            {
                var level = player.User.levelId;
                player.User.levelId = Data.PlayerLevels[^1].UniqueId;
                legions.Found(player, "First Column", Closed, badge);
                player.User.levelId = level;
            });
            _founder = Profile.Id;
        }
        else
        {
            var legion = Use(_founder, owner =>
            {
                legions.Invite(owner, owner.Legion!.Id, id);
                return owner.Legion.Id;
            });
            Change(player => legions.AnswerInvitation(player, legion, isComing: true));
        }
        return legions.Of(id)!.Id;
    }

    /// <summary>Replaces the client's profile by the server's.</summary>
    protected void Fetch(UniqueId id)
    {
        App.InitializeUserProfile(Result(Client.GetUserProfile(id))!);
        Client.User = Profile;
        App.OpenStore(Profile);
    }

    protected void Fetch() => Fetch(Profile.Id);

    /// <summary>Changes the player's account on the server and returns the profile that is stored afterwards.</summary>
    protected UserProfile Change(Action<Player> change) => Use(Profile.Id, player =>
    {
        change(player);
        return player.User;
    });

    /// <summary>Works on any player's account on the server.</summary>
    protected T Use<T>(UniqueId id, Func<Player, T> work)
    {
        LeaveContext();
        return Server.Use(id, work).AsTask().GetAwaiter().GetResult();
    }

    protected void Use(UniqueId id, Action<Player> work) => Use(id, player =>
    {
        work(player);
        return true;
    });

    protected UserProfile Kept() => Change(_ => { });

    /// <summary>Compares what the client shows of the player's belongings with what the account holds.</summary>
    protected void AssertBothSidesAgree()
    {
        Settle();
        // An answer may lead to the next question.
        for (var quiet = 0; quiet < 3; quiet = Client.IsWaiting ? 0 : quiet + 1)
            Frame();
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(Profile));
    }

    /// <summary>Blocks the server's work for this player until the returned event is set.</summary>
    protected ManualResetEventSlim HoldAnswers() => HoldAnswers(Server, Profile.Id);

    protected static ManualResetEventSlim HoldAnswers(AccountServer server, UniqueId id)
    {
        var (held, end) = (new ManualResetEventSlim(), new ManualResetEventSlim());
        System.Threading.Tasks.Task.Run(() => server.Use(id, _ =>
        {
            held.Set();
            return end.Wait(TimeSpan.FromMinutes(5));
        }).AsTask());
        held.Wait();
        return end;
    }

    /// <summary>Waits until the server has answered everything that the client has sent, including requests that a later one
    /// overtook.</summary>
    protected void Settle()
    {
        Result(Client.SyncPacksStates());
        FramesUntil(static () => !Client.IsWaiting);
        // Pushes that the server sent before its answer may be handled only in the next frame.
        Frame();
    }

    protected T Result<T>(Task<T> task)
    {
        FramesUntil(() => task.IsFinished);
        task.Rethrow();
        return task.Result;
    }

    private void StartServer(string folder)
    {
        _accounts = folder;
        Server = new AccountServer(
            ChangesRules ? GameContent.Read() : Data, Time, Path.Combine(folder, AccountServer.FileName), http: _http, rooms: OpenRooms);
    }
}
