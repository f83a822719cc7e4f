using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using System.Threading;
using System.Threading.Tasks;
using Duskroll.Core.Languages;
using Duskroll.Crates;
using Duskroll.LocalServer.Content;
using Duskroll.Server;
using Duskroll.Server.Routes;

namespace Duskroll.LocalServer.Accounts;

/// <summary>A client's connection, and the account it is signed in to. Requests act for this account only, whatever ids they
/// contain.</summary>
public sealed class Client(AccountServer server, ISession session) : IRequestHandler
{
    private const int TokenBytes = 16;
    private const int NotFound = 404;
    private const int MaxVersionLength = 20;
    private const int AnyPort = 9;

    /// <summary>Retries for five seconds in all.</summary>
    private const int Attempts = 50;

    /// <summary>Maximum number of requests that wait for a retry at the same time; a game has one or two. Each retry costs as much as a new
    /// request.</summary>
    private const int MaxWaiting = 5;

    private static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(100);

    private static readonly string[] _ownIds = ["userId", "uid"];

    internal string AccessToken { get; } = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(TokenBytes));
    private readonly Lock _lock = new();
    private readonly SemaphoreSlim _turn = new(1, 1);
    private readonly Queue<(string Route, JsonObject Body)> _pushes = [];
    private object? _account;
    private bool _isKnown;

    /// <summary>The address that the game says it has connected to; null for older games.</summary>
    private IPAddress? _reachedAddress;

    /// <summary>True for a connection beside the player's usual one, which can only ask about his last battle.</summary>
    private bool _isVisit;
    private int _waiting;
    private volatile bool _hasEnded;

    public AccountServer Server { get; } = server;

    /// <summary>Private id of the account; empty until sign-in.</summary>
    public UniqueId AccountId { get; private set; }

    /// <summary>Public id of the account; empty until the first request.</summary>
    public UniqueId PublicId { get; private set; }

    /// <summary>True when the game has to be told of a new configuration once its player is back from battle.</summary>
    public bool IsOutdated { get; set; }

    /// <summary>Hash of the configuration that the game was told to fetch; null before its first request.</summary>
    internal string? ConfigurationHash { get; set; }

    /// <summary>The player's language: the machine's, until the account has one.</summary>
    public string Language { get; internal set; } = LocalizationData.DefaultBaseLanguage;

    /// <summary>This server's address as the client reaches it: that of a router, if one forwards the ports to this machine.</summary>
    public string ServerAddress => (_reachedAddress ?? session.LocalAddress).ToString();

    internal IPAddress Address => session.Address;

    /// <summary>True when the game runs on this server's machine.</summary>
    internal bool IsOnThisMachine => IPAddress.IsLoopback(Address) || Address.Equals(session.LocalAddress);

    public JsonObject Greet(JsonObject client)
    {
        // Without a token a game of another version can't enter battles or the chat.
        if (Json.Read<int>(client[ProtocolVersion.Key] ?? 0) is var protocol and not ProtocolVersion.Current)
        {
            Server.Refusals.Write(
                Log.Level.Info, $"A game at {Address} is refused: it speaks protocol {protocol}, not {ProtocolVersion.Current}");
            return new()
            {
                ["status"] = ProtocolVersion.Refusal,
                [ProtocolVersion.Key] = ProtocolVersion.Current,
                ["googlePlayUrl"] = Server.Promotion.googlePlayUrl,
                ["appleStoreUrl"] = Server.Promotion.appleStoreUrl,
            };
        }
        _isVisit = Json.Read<bool>(client["isVisit"] ?? false);
        // Only sent back to this game, so a false one misleads nobody else. The servers use IPv4.
        if (IPAddress.TryParse(Json.Read<string>(client["serverAddress"]), out var reached)
            && reached.AddressFamily == AddressFamily.InterNetwork)
            _reachedAddress = reached;
        SignIn(Json.Read<UniqueId>(client["userId"] ?? ""));
        Language = ServerTexts.FindLanguage(Json.Read<string>(client["locale"])) ?? Language;
        var greeting = Server.Describe();
        (greeting["accessToken"], greeting[ProtocolVersion.Key]) = (AccessToken, ProtocolVersion.Current);
        (greeting["googlePlayUrl"], greeting["appleStoreUrl"]) = (Server.Promotion.googlePlayUrl, Server.Promotion.appleStoreUrl);
        if (Server.Pages is { } pages)
        {
            (greeting["httpHost"], greeting["httpPort"]) = (ServerAddress, pages.Port);
            if (Server.Promotion.games.Count > 0)
                greeting["pellixUrl"] = $"http://{ServerAddress}:{pages.Port}/{AccountPages.OtherGames}";
        }
        if (Server.Chat is { } chat)
        {
            greeting["chatUrl"] = $"{ServerAddress}:{chat.Port}";
            greeting["chatHistoryUrl"] = $"{(chat.UsesTls ? "https" : "http")}://{ServerAddress}:{chat.HistoryPort}";
            greeting["chatSSL"] = chat.UsesTls;
        }
        return greeting;
    }

    /// <summary>Signs this connection in to an account, and disconnects the account's former one.</summary>
    public void SignIn(UniqueId id)
    {
        (AccountId, _isKnown) = (id, false);
        if (id != UniqueId.Empty && !_isVisit)
            _account = Server.Enter(this);
    }

    public async ValueTask<JsonObject> Handle(string route, JsonObject body)
    {
        if (AccountId != UniqueId.Empty && !IsOnThisMachine && !await AwaitTurn())
            return [];
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                return await Answer(route, body);
            }
            catch (NotYet) when (attempt < Attempts && !_hasEnded && Volatile.Read(ref _waiting) < MaxWaiting)
            {
                Interlocked.Increment(ref _waiting);
                try
                {
                    await Task.Delay(_pause, Server.Time);
                }
                finally
                {
                    Interlocked.Decrement(ref _waiting);
                }
            }
            catch (Refusal refusal)
            {
                Server.Refusals.Write(Log.Level.Debug, $"{route} is refused: {refusal.Message}");
                return refusal.ToJson();
            }
            catch (InvalidCastException e)
            {
                Server.Refusals.Write(Log.Level.Debug, $"{route} is refused: {e.Message}");
                return new Refusal("Something in the request is of another kind").ToJson();
            }
        }
    }

    public void Answered()
    {
        while (TryTake(out var push))
            session.Push(push.Route, push.Body);
    }

    /// <summary>The address that this machine's datagrams to the client come from. With several addresses it may be another one than
    /// <see cref="ServerAddress"/>, and a game accepts datagrams only from the address that it sends its own to.</summary>
    internal string FindDatagramAddress()
    {
        // A router that forwards the ports answers from its own address.
        if (_reachedAddress?.Equals(session.LocalAddress) == false)
            return ServerAddress;
        try
        {
            using var socket = new Socket(Address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
            // Sends nothing; the system only chooses the route.
            socket.Connect(Address, AnyPort);
            return ((IPEndPoint)socket.LocalEndPoint!).Address.ToString();
        }
        catch (SocketException)
        {
            return ServerAddress;
        }
    }

    public void End()
    {
        _hasEnded = true;
        Server.Leave(this);
        _account = null;
    }

    /// <summary>Queues a push message until the response to the current request has been sent.</summary>
    internal void PushLater(string route, JsonObject body)
    {
        lock (_lock)
            _pushes.Enqueue((route, body));
    }

    internal void Push(string route, JsonObject body) => session.Push(route, body);

    internal void Kick(string reason) => session.Kick(reason);

    private async ValueTask<JsonObject> Answer(string route, JsonObject body)
    {
        if (RouteTable.Find(route) is not { } found)
            throw new Refusal("There is no such route", NotFound);
        if (!found.NeedsPlayer)
        {
            CheckSender(body, UniqueId.Empty);
            return found.Answer(this, null, body);
        }
        if (AccountId == UniqueId.Empty || (_isVisit && route != BattleHandler.IsFighting))
            throw new Refusal("Nobody is signed in");
        if (!_isKnown)
            Server.Admit(AccountId, session.Address);
        _isKnown = true;
        return await Server.Use(AccountId, player =>
        {
            // The player's game has signed in again, and may have fetched the account without this request's outcome.
            if (!_isVisit && Server.FindClient(AccountId) is { } latest && latest != this)
                throw new Refusal("A newer connection has replaced this one");
            (PublicId, Language) = (player.User.publicId, player.Account.Language ?? Language);
            CheckSender(body, PublicId);
            if (Json.Read<string>(body["clientVersion"]) is { Length: <= MaxVersionLength } version)
                player.Account.GameVersion = version;
            var answer = found.Answer(this, player, body);
            player.RememberGains(Json.Read<UniqueId>(body[LostAnswers.RequestKey] ?? ""));
            if (player.Opened.Count > 0)
                answer[CrateReceipts.Key] = Json.Write(player.Opened.ConvertAll(static crate => crate.id));
            return answer;
        });
    }

    /// <summary>Applies the rate limit for requests: manipulated clients could otherwise take the time that battles need. What is beyond it
    /// waits in a queue. Returns false when the connection ends meanwhile.</summary>
    private async ValueTask<bool> AwaitTurn()
    {
        await _turn.WaitAsync();
        try
        {
            while (!_hasEnded)
            {
                if (Server.Requests.Take(AccountId) == TimeSpan.Zero)
                    return true;
                await Task.Delay(_pause, Server.Time);
            }
            return false;
        }
        finally
        {
            _turn.Release();
        }
    }

    private bool TryTake(out (string Route, JsonObject Body) push)
    {
        lock (_lock)
            return _pushes.TryDequeue(out push);
    }

    /// <summary>Refuses requests that contain another player's private id. Some contain no sender at all, and some the public id.</summary>
    private void CheckSender(JsonObject body, UniqueId publicId)
    {
        if (body["accessToken"] is { } token && Json.Read<string>(token) != AccessToken)
            throw new Refusal("This is another connection's token");
        foreach (var key in _ownIds)
        {
            if (body[key] is { } id && Json.Read<UniqueId>(id) is var named && named != AccountId && named != publicId)
                throw new Refusal("This is another player's id");
        }
    }
}
