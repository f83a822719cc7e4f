using System.Collections;
using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Duskroll.Core.Web;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Server.Pomelo;
using Duskroll.Tracking;

namespace Duskroll.Server;

/// <summary>The account server, as the game sees it: one connection, and an operation for each thing that can be asked of it.</summary>
public sealed partial class MetagameHandlerClient : AutoCreateManager<MetagameHandlerClient>
{
    private const int MostRedirects = 10;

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

    /// <summary>The connection is lost, with the server's reason when it is a kick. <see cref="Disconnect"/> doesn't raise it.</summary>
    public event Action<DisconnectReason, JsonObject?>? EventServerDisconnected;

    public event Action<string, JsonObject?>? EventPushReceived;

    /// <summary>What the server says of itself when a line stands.</summary>
    public Action<ConnectorConnectionResult>? Greeted { get; set; }

    /// <summary>The server refused something that the game had booked already: its profile is not the server's any more.</summary>
    public event Action? ProfileUpdateFailed;

    /// <summary>On whose behalf the requests go out. Nobody's after a connection, until somebody is set.</summary>
    public IUser? User { get; set; }

    public bool IsConnected => _connected;

    /// <summary>Proves for whom this connection speaks; the room servers ask for it, too.</summary>
    public string AccessToken => _accessToken;

    [Unused]
    public DateTime ServerTime => App.ServerTime;

    /// <summary>The last server that greeted speaks an older protocol than this game.</summary>
    public bool IsServerOld { get; private set; }

    public ChatHostInfo ChatHosts { get; private set; }

    public string MetagameServerHttpUrl => $"http://{_httpAddress.Host}" + (_httpAddress.Port >= 1 ? $":{_httpAddress.Port}" : "");

    /// <summary>Connects anew, whatever there was before. However the attempt ends, its task has a result.</summary>
    public NetworkCoroutineTask<ConnectionResult> Connect(AppEnvironment env) => this.StartNetworkTask<ConnectionResult>(ConnectTask(env));

    /// <summary>Ends the connection without a word to anybody.</summary>
    public void Disconnect()
    {
        _connected = false;
        _client?.disconnect();
    }

    /// <summary>Has the profile fetched anew.</summary>
    public void Resync() => ProfileUpdateFailed.Raise();

    public DateTime ToServerTime(DateTime time) => time + App.ServerTimeOffset;

    [Unused]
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

    private IEnumerator ConnectTask(AppEnvironment env)
    {
        _profileLock.Dispose();
        _profileLock = new Lock();
        User = null;
        Disconnect();
        yield return null;
        var host = env.HostUrl;
        for (var redirects = 0; redirects <= MostRedirects; redirects++)
        {
            Log.Info($"Connecting to {host} of {env}");
            var (client, pushes) = Replace();
            var line = new ActionTask<NetWorkState>();
            client.initClient(host, env.Port, env.UseSSL, Host.Get<CertificateValidator>().ValidateServerCertificate, line.Complete);
            yield return line;
            if (line.Result != NetWorkState.CONNECTED)
            {
                Analytics.FailedToConnectToServer(line.Result.ToString());
                break;
            }
            var greeting = new ActionTask<JsonObject?>();
            client.connect(Introduction(env), greeting.Complete);
            yield return greeting;
            if (greeting.Result == null)
            {
                Analytics.FailedToConnectToMetagame("connectTask is null");
                break;
            }
            var result = new ConnectorConnectionResult(greeting.Result);
            IsServerOld = result.Protocol < ProtocolVersion.Current;
            Greeted?.Invoke(result);
            // Somebody else may have begun to connect meanwhile.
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
                Take(result, pushes);
            else
                Log.Warning($"No way in: {result.Status}. The server speaks protocol {result.Protocol}, this game {ProtocolVersion.Current}");
            yield return result.Status;
        }
        Log.Warning("The account server can't be reached");
        yield return ConnectionResult.ConnectionError;
    }

    /// <summary>A client for the next attempt. What happens to the former one doesn't matter any more.</summary>
    private (PomeloClient Client, ConcurrentQueue<(string, JsonObject?)> Pushes) Replace()
    {
        var client = new PomeloClient(Clock.Source);
        var pushes = new ConcurrentQueue<(string, JsonObject?)>();
        // The server may push as soon as it has greeted.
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

    private void Take(ConnectorConnectionResult result, ConcurrentQueue<(string, JsonObject?)> pushes)
    {
        (ChatHosts, _accessToken, _serverMetagameHash, _httpAddress) =
            (result.ChatHostInfo, result.AccessToken, result.MetagameHash, result.HttpAddress);
        _pushes = pushes;
        _greeted = (result.ServerTime, Clock.SinceStart);
        SetServerTime();
        // The trusted clock may learn only now what time it is, and jump by days.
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
