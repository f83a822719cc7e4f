using System.Net;
using System.Security.Cryptography;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Core.Languages;
using Duskroll.Crates;
using Duskroll.LocalServer.Content;
using Duskroll.Server;

namespace Duskroll.LocalServer.Accounts;

/// <summary>One connection, and for whom it speaks. Whatever the requests say of themselves, they act for this account alone.</summary>
public sealed class Client(AccountServer server, ISession session) : IRequestHandler
{
    private const int TokenBytes = 16;
    private const int NotFound = 404;
    private const int LongestVersion = 20;

    /// <summary>Five seconds' worth.</summary>
    private const int Attempts = 50;

    private static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(100);

    private static readonly string[] _ownIds = ["userId", "uid"];

    internal string AccessToken { get; } = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(TokenBytes));
    private readonly System.Threading.Lock _lock = new();
    private readonly Queue<(string Route, JsonObject Body)> _pushes = [];
    private object? _account;
    private bool _isKnown;

    public AccountServer Server { get; } = server;

    /// <summary>The private id of the account, or the empty one as long as the client has none.</summary>
    public UniqueId AccountId { get; private set; }

    /// <summary>By which others know him; empty until he has asked for something.</summary>
    public UniqueId PublicId { get; private set; }

    /// <summary>There is a new configuration, of which the game hears when its player is back from his battle.</summary>
    public bool IsOutdated { get; set; }

    /// <summary>The configuration that the game was told to fetch; none before it has asked.</summary>
    internal string? ConfigurationHash { get; set; }

    /// <summary>What the player reads: one of this game's languages. Until the account knows, his machine's is taken for it.</summary>
    public string Language { get; internal set; } = LocalizationData.DefaultBaseLanguage;

    /// <summary>By what name the client reaches this machine.</summary>
    public string LocalAddress => session.LocalAddress.ToString();

    internal IPAddress Address => session.Address;

    public JsonObject Greet(JsonObject client)
    {
        // A game of another version gets no token, and so comes into no battle and into no chat.
        if (Json.Read<int>(client[ProtocolVersion.Key] ?? 0) is var protocol and not ProtocolVersion.Current)
        {
            Server.Refusals.Write(Log.Level.Info, $"A game at {Address} is refused: it speaks protocol {protocol}, not {ProtocolVersion.Current}");
            return new()
            {
                ["status"] = ProtocolVersion.Refusal,
                [ProtocolVersion.Key] = ProtocolVersion.Current,
                ["googlePlayUrl"] = Server.Promotion.googlePlayUrl,
                ["appleStoreUrl"] = Server.Promotion.appleStoreUrl,
            };
        }
        SignIn(Json.Read<UniqueId>(client["userId"] ?? ""));
        Language = ServerTexts.FindLanguage(Json.Read<string>(client["locale"])) ?? Language;
        var greeting = Server.Describe();
        (greeting["accessToken"], greeting[ProtocolVersion.Key]) = (AccessToken, ProtocolVersion.Current);
        (greeting["googlePlayUrl"], greeting["appleStoreUrl"]) = (Server.Promotion.googlePlayUrl, Server.Promotion.appleStoreUrl);
        if (Server.Pages is { } pages)
        {
            (greeting["httpHost"], greeting["httpPort"]) = (LocalAddress, pages.Port);
            if (Server.Promotion.games.Count > 0)
                greeting["pellixUrl"] = $"http://{LocalAddress}:{pages.Port}/{AccountPages.OtherGames}";
        }
        if (Server.Chat is { } chat)
        {
            greeting["chatUrl"] = $"{LocalAddress}:{chat.Port}";
            greeting["chatHistoryUrl"] = $"{(chat.UsesTls ? "https" : "http")}://{LocalAddress}:{chat.HistoryPort}";
            greeting["chatSSL"] = chat.UsesTls;
        }
        return greeting;
    }

    /// <summary>From now on the connection acts for this account. Whoever did before is told so.</summary>
    public void SignIn(UniqueId id)
    {
        (AccountId, _isKnown) = (id, false);
        if (id != UniqueId.Empty)
            _account = Server.Enter(this);
    }

    public async ValueTask<JsonObject> Handle(string route, JsonObject body)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                return await Answer(route, body);
            }
            catch (NotYet) when (attempt < Attempts)
            {
                await Task.Delay(_pause, Server.Time);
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

    public void End()
    {
        Server.Leave(this);
        _account = null;
    }

    /// <summary>Tells something that may not come before the answer to what the client has just asked.</summary>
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
        if (AccountId == UniqueId.Empty)
            throw new Refusal("Nobody is signed in");
        if (!_isKnown)
            Server.Admit(AccountId, session.Address);
        _isKnown = true;
        return await Server.Use(AccountId, player =>
        {
            (PublicId, Language) = (player.User.publicId, player.Account.Language ?? Language);
            CheckSender(body, PublicId);
            if (Json.Read<string>(body["clientVersion"]) is { Length: <= LongestVersion } version)
                player.Account.GameVersion = version;
            var answer = found.Answer(this, player, body);
            if (player.Opened.Count > 0)
                answer[CrateReceipts.Key] = Json.Write(player.Opened.ConvertAll(static crate => crate.id));
            return answer;
        });
    }

    private bool TryTake(out (string Route, JsonObject Body) push)
    {
        lock (_lock)
            return _pushes.TryDequeue(out push);
    }

    /// <summary>Some requests carry nothing that names their sender, and some his public id: only another's private id is
    /// refused.</summary>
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
