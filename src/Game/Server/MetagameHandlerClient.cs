using System.Collections;
using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Duskroll.Core.Web;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Server.Pomelo;
using Duskroll.Tracking;

namespace Duskroll.Server;

/// <summary>Client of the account server: one connection, and a method for each request.</summary>
public sealed partial class MetagameHandlerClient : AutoCreateManager<MetagameHandlerClient>
{
    private const int MaxRedirects = 10;

    private static readonly string[] _pushRoutes =
    [
        "clan.update", "game.newVersion", "party.update", "clanwar.setParticipation", "syncbattle.update", "syncBattle.start",
        "singleLifeBattle.ended", "battle.start", "party.awaited",
    ];

    private readonly System.Threading.Lock _stateLock = new();
    private PomeloClient? _client;
    private NetworkState _currentState = new(NetWorkState.DISCONNECTED, null);
    private bool _connected;
    private Lock _profileLock = new();
    private ConcurrentQueue<(string Route, JsonObject? Data)> _pushes = new();
    private string _accessToken = "";
    private string _serverMetagameHash = "";
    private NetworkAddress _httpAddress;
    private (DateTime ServerTime, TimeSpan At) _greeted;
    private Task? _connectStep;

    /// <summary>Raised when the connection is lost, with the server's reason when it kicked the client. Not raised after
    /// <see cref="Disconnect"/>.</summary>
    public event Action<DisconnectReason, JsonObject?>? EventServerDisconnected;

    public event Action<string, JsonObject?>? EventPushReceived;

    /// <summary>Called with the server's answer to each handshake.</summary>
    public Action<ConnectorConnectionResult>? Greeted { get; set; }

    /// <summary>Raised when the server refuses a change that the game has already applied, so that the profile has to be
    /// reloaded.</summary>
    public event Action? ProfileUpdateFailed;

    /// <summary>The player in whose name requests are sent. Connecting resets it to null.</summary>
    public IUser? User { get; set; }

    public bool IsConnected => _connected;

    /// <summary>True from the start of an attempt to connect until it has succeeded or failed.</summary>
    public bool IsConnecting => !_connected && _client is { IsDisposed: false };

    /// <summary>Authenticates this connection; room servers ask for it, too.</summary>
    public string AccessToken => _accessToken;

    [Unused]
    public DateTime ServerTime => App.ServerTime;

    /// <summary>True when the last server that answered a handshake has an older protocol than this game.</summary>
    public bool IsServerOld { get; private set; }

    /// <summary>True when the last server had another certificate than the one that this game was given.</summary>
    public bool IsServerUnknown { get; set; }

    public ChatHostInfo ChatHosts { get; private set; }

    public string MetagameServerHttpUrl => $"http://{_httpAddress.Host}" + (_httpAddress.Port >= 1 ? $":{_httpAddress.Port}" : "");

    /// <summary>Closes any former connection and opens a new one. The task doesn't throw when that fails: the result says so. With
    /// <paramref name="isVisit"/> the player's other devices stay connected, but the only question allowed is about his last
    /// battle.</summary>
    public NetworkCoroutineTask<ConnectionResult> Connect(AppEnvironment env, bool isVisit = false) =>
        this.StartNetworkTask<ConnectionResult>(ConnectTask(env, isVisit));

    /// <summary>Closes the connection without raising <see cref="EventServerDisconnected"/>.</summary>
    public void Disconnect()
    {
        _connected = false;
        _client?.disconnect();
    }

    /// <summary>True while a request or a step of connecting waits for the server.</summary>
    [ForTests]
    public bool IsAwaitingServer => IsWaiting || _connectStep is { IsFinished: false };

    /// <summary>From now on, each frame waits in real time for the server's pending answers, also while connecting. So the number of frames
    /// doesn't depend on the machine's speed. An answer that takes too long, since it needs the game's own clock, isn't waited for
    /// again.</summary>
    [ForTests]
    public void AwaitAnswers()
    {
        // Some seconds, and more on a busy machine.
        const int MaxSpins = 4000;
        var isLate = false;
        Host.Hook(FramePhase.Input, () =>
        {
            var wait = new System.Threading.SpinWait();
            for (var left = isLate ? 0 : MaxSpins; left > 0 && IsAwaitingServer; left--)
                wait.SpinOnce();
            isLate = IsAwaitingServer;
        });
    }

    /// <summary>Has the profile reloaded.</summary>
    public void Resync() => ProfileUpdateFailed.Raise();

    public DateTime ToServerTime(DateTime time) => time + App.ServerTimeOffset;

    public DateTime FromServerTime(DateTime time) => time - App.ServerTimeOffset;

    public string BuildMetagameServerHttpUrl(string path) => MetagameServerHttpUrl + path;

    public string BuildCaptchaHttpUrl() => BuildMetagameServerHttpUrl($"/captcha/{SignedIn.PublicId}");

    protected override void OnFrame()
    {
        NetworkState current;
        lock (_stateLock)
            current = _currentState;
        if (_connected && ReasonOf(current.State) is { } reason)
        {
            _connected = false;
            EventServerDisconnected.Raise(reason, current.Data);
        }
        while (_pushes.TryDequeue(out var push))
        {
            _newest[push.Route] = ++_number;
            EventPushReceived.Raise(push.Route, push.Data);
            App.UserProfile?.Touch();
        }
    }

    protected override void OnPaused() => _client?.Pause(true);

    protected override void OnResumed() => _client?.Pause(false);

    protected override void OnDestroyed()
    {
        _client?.disconnect();
        base.OnDestroyed();
    }

    private static DisconnectReason? ReasonOf(NetWorkState state) => state switch
    {
        NetWorkState.CLOSED => DisconnectReason.Closed,
        NetWorkState.DISCONNECTED => DisconnectReason.Disconnected,
        NetWorkState.TIMEOUT => DisconnectReason.Timeout,
        NetWorkState.ERROR => DisconnectReason.Error,
        NetWorkState.KICKED => DisconnectReason.Kicked,
        _ => null,
    };

    private static JsonObject Introduction(AppEnvironment env) => new()
    {
        ["v"] = BuildInfo.AppVersion,
        ["platform"] = Device.Platform,
        ["build"] = BuildInfo.BuildNumber,
        ["userId"] = env.GUID,
        ["locale"] = Region.Locale,
        ["fiu"] = Analytics.FirstInstallId,
        [ProtocolVersion.Key] = ProtocolVersion.Current,
    };

    private IEnumerator ConnectTask(AppEnvironment env, bool isVisit)
    {
        _profileLock.Dispose();
        _profileLock = new Lock();
        User = null;
        Disconnect();
        yield return null;
        // Asked once, since the answer can take as long as a frame.
        var (host, usesTls) = (env.HostUrl, env.UseSSL);
        for (var redirects = 0; redirects <= MaxRedirects; redirects++)
        {
            Log.Info($"Connecting to {host} of {env}");
            var (client, pushes) = Replace();
            var line = new ActionTask<NetWorkState>();
            var (validator, isUnknown) = (Host.Get<CertificateValidator>(), false);
            client.initClient(
                host, env.Port, usesTls,
                (sender, certificate, chain, errors) =>
                    !(isUnknown = !validator.ValidateServerCertificate(sender, certificate, chain, errors)),
                line.Complete);
            yield return _connectStep = line;
            IsServerUnknown = isUnknown;
            if (line.Result != NetWorkState.CONNECTED)
            {
                Analytics.FailedToConnectToServer(line.Result.ToString());
                break;
            }
            var greeting = new ActionTask<JsonObject?>();
            var introduction = Introduction(env);
            // Behind a router that forwards its ports, the server doesn't know the address that it has for this game.
            introduction["serverAddress"] = client.ServerAddress?.ToString();
            if (isVisit)
                introduction["isVisit"] = true;
            client.connect(introduction, greeting.Complete);
            yield return _connectStep = greeting;
            if (greeting.Result == null)
            {
                Analytics.FailedToConnectToMetagame("connectTask is null");
                break;
            }
            var result = new ConnectorConnectionResult(greeting.Result);
            IsServerOld = result.Protocol < ProtocolVersion.Current;
            Greeted?.Invoke(result);
            // Another call may have started a new connection meanwhile.
            if (client != _client || (result.Status == ConnectionResult.Redirect && !result.HasRedirectUrl))
                break;
            if (result.Status == ConnectionResult.Redirect)
            {
                host = result.RedirectUrl;
                Disconnect();
                yield return null;
                continue;
            }
            if (result.Status == ConnectionResult.Success)
                Activate(result, pushes, isVisit);
            else
                Log.Warning($"Handshake refused: {result.Status}. Protocol: server {result.Protocol}, game {ProtocolVersion.Current}");
            yield return result.Status;
        }
        Log.Warning("Connecting to the account server failed");
        yield return ConnectionResult.ConnectionError;
    }

    /// <summary>Creates the client of the next attempt and closes the former one, whose events are ignored from now on.</summary>
    private (PomeloClient Client, ConcurrentQueue<(string, JsonObject?)> Pushes) Replace()
    {
        var client = new PomeloClient(Clock.Source);
        var pushes = new ConcurrentQueue<(string, JsonObject?)>();
        // Pushes may arrive right after the handshake, before the connection is in use: they are queued.
        foreach (var route in _pushRoutes)
            client.on(route, data => pushes.Enqueue((route, data)));
        client.NetWorkStateChangedEvent += (state, data) =>
        {
            lock (_stateLock)
            {
                if (client == _client)
                    _currentState = new(state, data);
            }
        };
        PomeloClient? former;
        lock (_stateLock)
            (former, _client) = (_client, client);
        former?.disconnect();
        return (client, pushes);
    }

    private void Activate(ConnectorConnectionResult result, ConcurrentQueue<(string, JsonObject?)> pushes, bool isVisit)
    {
        (ChatHosts, _serverMetagameHash, _httpAddress) = (result.ChatHostInfo, result.MetagameHash, result.HttpAddress);
        // The room goes on expecting the former token after a visit.
        if (!isVisit)
            _accessToken = result.AccessToken;
        _pushes = pushes;
        _greeted = (result.ServerTime, Clock.SinceStart);
        SetServerTime();
        // The trusted clock may be set only after connecting, and then jump by days.
        AppDateTime.OnValidationChanged -= SetServerTime;
        AppDateTime.OnValidationChanged += SetServerTime;
        _connected = true;
        Log.Info($"Connected to the account server; its clock is {App.ServerTimeOffset:c} ahead");
        Analytics.ConnectedToMetagame();
    }

    private void SetServerTime(bool isValidated = true) =>
        App.ServerTimeOffset = _greeted.ServerTime + (Clock.SinceStart - _greeted.At) - AppDateTime.UtcNow;

    private readonly record struct NetworkState(NetWorkState State, JsonObject? Data);
}
