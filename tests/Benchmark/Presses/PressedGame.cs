using System.Threading;
using Duskroll.Battle.Net;
using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Engine.Tests.Web;
using Duskroll.Engine.Web;
using Duskroll.LocalServer;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.LocalServer.Content;
using Duskroll.LocalServer.Http;
using Duskroll.LocalServer.Rooms;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shell;
using Duskroll.Shop.Windows;
using Duskroll.Social.Chat;
using Duskroll.Social.Linking.Windows;
using Duskroll.Tests.Accounts;
using Waiting = System.Threading.Tasks.Task;

namespace Duskroll.Benchmark.Presses;

/// <summary>The complete game without a window, with all of its servers, on a manual clock. Servers answer between two frames.</summary>
internal sealed class PressedGame : IDisposable
{
    private const string PlayerFolder = "player";

    private static readonly Lazy<GameData> _data = new(GameContent.Read);

    /// <summary>Maximum real time to wait for an answer in each frame; some only come when the game's clock advances.</summary>
    private static readonly TimeSpan _longestAnswer = TimeSpan.FromMilliseconds(300);

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("duskroll");
    private readonly HttpHost _http;
    private readonly AssetServer _assets;
    private readonly UniqueId _id;
    private UserFolder? _kept;
    private AccountServer? _accounts;
    private ChatServer? _chat;
    private Relay? _line;
    private int _port;
    private bool _isLate;
    private Host? _host;

    /// <summary>An empty id starts as a new player.</summary>
    public PressedGame(DateTimeOffset start, UniqueId id)
    {
        (Time, _id) = (new(start), id);
        _http = new HttpHost(Time);
        _assets = new AssetServer(_http, Path.Combine(_folder.FullName, AssetServer.FolderName));
        Connect();
    }

    /// <summary>Creates another game on a copy of this one's files, with servers of its own, on the same clock. It can be started as if the
    /// player had closed the original.</summary>
    public PressedGame(PressedGame original)
    {
        (Time, _id) = (original.Time, original._id);
        original.Host.Get<Preferences>().Save();
        var player = _folder.CreateSubdirectory(PlayerFolder);
        foreach (var file in original._folder.EnumerateFiles())
            file.CopyTo(Path.Combine(_folder.FullName, file.Name));
        foreach (var file in new DirectoryInfo(Path.Combine(original._folder.FullName, PlayerFolder)).EnumerateFiles("*.json"))
            file.CopyTo(Path.Combine(player.FullName, file.Name));
        _http = new HttpHost(Time);
        _assets = original._assets;
        Connect();
    }

    public ManualTime Time { get; }

    public Host Host => _host!;

    public bool IsConnected => _accounts != null;

    /// <summary>The running battles; null while the server is stopped.</summary>
    public RoomServer? Rooms { get; private set; }

    /// <summary>Stops the simulated players from writing in the chat.</summary>
    public bool IsChatQuiet
    {
        set => _accounts?.Chat = value ? new QuietChat(_chat!) : _chat;
    }

    /// <summary>Game time without jumps of the clock.</summary>
    public TimeSpan Played { get; private set; }

    /// <summary>The account as stored on the server; null while the server is stopped, or before the account exists.</summary>
    public UserProfile? Kept(Action<Player>? change = null)
    {
        var id = _host == null ? _id : App.UserProfile?.Id ?? UniqueId.Empty;
        return id == UniqueId.Empty ? null : _accounts?.Use(id, player =>
        {
            change?.Invoke(player);
            return player.User;
        }).AsTask().GetAwaiter().GetResult();
    }

    /// <summary>Starts the game, or restarts it.</summary>
    public void Start(string language, ulong seed)
    {
        End();
        _kept = UserFolder.Lock(Path.Combine(_folder.FullName, PlayerFolder))!;
        _host = new Host(Time, seed);
        _kept.AddStoresTo(_host);
        _host.Put<Browser>(new RecordingBrowser());
        _host.Get<Display>().Resize(1280, 720);
        var preferences = _host.Get<Preferences>();
        if (language.Length > 0)
            preferences.Set(App.ChosenLanguageKey, language);
        GameRun.Start(_host);
        TrialBilling.Open(_host, () => _accounts).Page = TrialStorePage.Show;
        TrialSignIn.Open(_host, "Robin", TrialSignInPage.Ask, (user, answer) => answer(_accounts?.Proofs.Sign(user) ?? ""));
        using var _ = _host.Enter();
        App.UseTimeServer(_http.Address);
        App.GetMetagameHandlerClient().AddressEchoUrl = _http.Address + "address";
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = _line!.Port, _assetsUrl = _assets.Url });
        if (_id != UniqueId.Empty)
            App.Env.GUID = _id.ToString();
    }

    public void Frame(double seconds)
    {
        Played += TimeSpan.FromSeconds(seconds);
        Time.Advance(seconds);
        Step();
    }

    /// <summary>Runs a frame without advancing the clock, which another game has done.</summary>
    public void Step()
    {
        Host.Step();
        using var _ = Host.Enter();
        var client = App.GetMetagameHandlerClient();
        _isLate = client.IsWaiting && (_isLate || !SpinWait.SpinUntil(() => !client.IsWaiting, _longestAnswer));
        if (IsConnected && !client.IsConnected)
            Host.WaitForWork(TimeSpan.FromMilliseconds(5));
    }

    /// <summary>Breaks the connection between the next request and its response.</summary>
    public void LoseNextAnswer() => _line!.LoseAnswerTo("metagame.");

    /// <summary>Stops the account server with its rooms and its chat.</summary>
    public void Disconnect()
    {
        var accounts = _accounts;
        // The server also closes the chat.
        IsChatQuiet = false;
        (_accounts, Rooms) = (null, null);
        accounts?.Dispose();
    }

    public void Connect()
    {
        if (_accounts != null)
            return;
        _accounts = new AccountServer(
            _data.Value, Time, Path.Combine(_folder.FullName, AccountServer.FileName), _port, http: _http,
            rooms: accounts => Rooms = new RoomServer(accounts, Time) { Wait = Wait });
        _accounts.Chat = _chat = new ChatServer(_accounts.ChatAccounts, Time, _folder.FullName);
        _port = _accounts.Port;
        _line ??= new Relay(_port);
    }

    public void Dispose()
    {
        End();
        Disconnect();
        _line?.Dispose();
        _http.Dispose();
        _folder.Delete(recursive: true);
    }

    private void End()
    {
        _host?.Dispose();
        _host = null;
        _kept?.Dispose();
    }

    /// <summary>A room that is being stopped can't wait for the game's next frame, so real time ends the wait, too.</summary>
    private Waiting Wait(TimeSpan time) => Waiting.WhenAny(Waiting.Delay(time, Time), Waiting.Delay(100));

    /// <summary>A chat in which players can write, but that drops the server's announcements.</summary>
    private sealed class QuietChat(IChat chat) : IChat
    {
        public int Port => chat.Port;

        public int HistoryPort => chat.HistoryPort;

        public bool UsesTls => chat.UsesTls;

        public void Tell(string room, ChatController.ChatMessageObject message)
        {
            // Dropped.
        }

        public void Dispose() => chat.Dispose();
    }
}
