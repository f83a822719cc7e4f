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
using Microsoft.Data.Sqlite;

namespace Duskroll.Tests.Accounts;

/// <summary>A game that speaks to the real account server, which has a file and a port of its own.</summary>
public abstract class AccountServerTest : RunTest
{
    /// <summary>Each server that starts puts the served values back, so who changes some has his own.</summary>
    private static readonly Lazy<GameData> _data = new(GameContent.Read);

    private readonly HttpHost _http;
    private string _accounts = "";
    private UniqueId _founder;

    protected AccountServerTest()
    {
        _http = new HttpHost(Time);
        StartServer(Directory.CreateDirectory(Path.Combine(Folder, "accounts")).FullName);
        Client.ProfileUpdateFailed += () => Resyncs++;
        AwaitAnswers();
    }

    protected static GameData Data => _data.Value;

    protected virtual bool ChangesRules => false;

    protected static MetagameHandlerClient Client => App.GetMetagameHandlerClient();

    protected static LocalProfile Profile => App.UserProfile!;

    protected AccountServer Server { get; private set; } = null!;

    /// <summary>How often the server refused what the game had booked already.</summary>
    protected int Resyncs { get; private set; }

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

    /// <summary>Where battles are fought; in this process, unless a test has another idea.</summary>
    protected virtual IRooms OpenRooms(IRoomAccounts accounts) => new RoomServer(accounts, Time);

    /// <summary>A new server with what lay on disk when the former one was killed, or with what was left of it.</summary>
    protected void RestartServer(Action<string>? damage = null)
    {
        var after = Directory.CreateDirectory(Path.Combine(Folder, Path.GetRandomFileName())).FullName;
        foreach (var file in Directory.GetFiles(_accounts))
            File.Copy(file, Path.Combine(after, Path.GetFileName(file)));
        Server.Dispose();
        if (damage != null)
        {
            var path = Path.Combine(after, AccountServer.FileName);
            // What stands in its log is in the file itself, too, once somebody has looked at it.
            using (var file = new SqliteConnection($"Data Source={path};Pooling=False"))
            {
                file.Open();
                new SqliteCommand("SELECT COUNT(*) FROM accounts", file).ExecuteScalar();
            }
            damage(path);
        }
        StartServer(after);
    }

    /// <summary>Connects, and fetches the profile of the account; without an id it is a new one.</summary>
    protected void SignIn(UniqueId id = default)
    {
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port });
        App.Env.GUID = id == UniqueId.Empty ? "" : id.ToString();
        Assert.Equal(ConnectionResult.Success, Result(Client.Connect(App.Env)));
        Fetch(id != UniqueId.Empty ? id : Result(Client.CreateUser()));
    }

    /// <summary>Puts the player into a legion of players, which the first of them founds. Nobody else comes there.</summary>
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
            LeaveContext();
            var legion = Server.Use(_founder, owner =>
            {
                legions.Invite(owner, owner.Legion!.Id, id);
                return owner.Legion.Id;
            }).AsTask().GetAwaiter().GetResult();
            Change(player => legions.AnswerInvitation(player, legion, isComing: true));
        }
        return legions.Of(id)!.Id;
    }

    /// <summary>Takes over the server's view of the player.</summary>
    protected void Fetch(UniqueId id)
    {
        App.InitializeUserProfile(Result(Client.GetUserProfile(id))!);
        Client.User = Profile;
        App.OpenStore(Profile);
    }

    protected void Fetch() => Fetch(Profile.Id);

    /// <summary>What the server keeps, after something was done to it.</summary>
    protected UserProfile Change(Action<Player> change)
    {
        LeaveContext();
        return Server.Use(Profile.Id, player =>
        {
            change(player);
            return player.User;
        }).AsTask().GetAwaiter().GetResult();
    }

    protected UserProfile Kept() => Change(_ => { });

    /// <summary>What the game shows of the player is what his account holds.</summary>
    protected void AssertBothSidesAgree()
    {
        Settle();
        // An answer may lead to the next question.
        for (var quiet = 0; quiet < 3; quiet = Client.IsWaiting ? 0 : quiet + 1)
            Frame();
        Assert.Equal(Holdings.Of(Kept()), Holdings.Of(Profile));
    }

    /// <summary>The server is busy with this player until the event is set.</summary>
    protected ManualResetEventSlim HoldAnswers()
    {
        var (id, held, end) = (Profile.Id, new ManualResetEventSlim(), new ManualResetEventSlim());
        System.Threading.Tasks.Task.Run(() => Server.Use(id, _ =>
        {
            held.Set();
            return end.Wait(TimeSpan.FromMinutes(5));
        }).AsTask());
        held.Wait();
        return end;
    }

    /// <summary>Waits for the answers to all that the game booked already, also for one that the last one has overtaken.</summary>
    protected void Settle()
    {
        Result(Client.SyncPacksStates());
        FramesUntil(static () => !Client.IsWaiting);
        // What the server said before its answer may be heard only now.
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
