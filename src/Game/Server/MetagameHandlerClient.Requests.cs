using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Crates;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Pomelo;
using Duskroll.Tracking;

namespace Duskroll.Server;

public sealed partial class MetagameHandlerClient
{
    private const int FirstRefusal = 400;

    /// <summary>How a request uses the profile's lock, and what its refusal means.</summary>
    [Flags]
    private enum Hold
    {
        /// <summary>Sent at once, without the lock.</summary>
        Nothing = 0,

        /// <summary>Holds the profile's lock from before sending until the answer has been handled, so that such requests run one after
        /// another.</summary>
        Profile = 1,

        /// <summary>Changes the profile: one that is being fetched meanwhile is fetched again.</summary>
        Change = 2,

        /// <summary>A change that also reloads the profile when the server refuses: the game's copy is out of date then.</summary>
        ElseResync = Change | 4,

        ProfileElseResync = Profile | ElseResync,

        /// <summary>Creates the message after the lock has been taken, not before.</summary>
        WrittenLate = 8,
    }

    /// <summary>Changes that the server hasn't confirmed yet. Most are applied already (optimistic updates).</summary>
    private readonly List<Task> _openChanges = [];

    /// <summary>Number of such changes sent so far.</summary>
    private int _changeCount;

    /// <summary>True while a request waits for its answer.</summary>
    public bool IsWaiting => _client?.IsWaiting == true;

    private IUser SignedIn => User ?? throw new ObjectDisposedException(nameof(MetagameHandlerClient), "User is null");

    /// <summary>Returns whether the answer is a success: no "code", or one below 400.</summary>
    private static bool Succeeded(string route, JsonObject reply)
    {
        if (reply["code"] is not { } code || Json.Read<long>(code) is var number && number < FirstRefusal)
            return true;
        var why = $"{route} is refused: {(reply["error"] is { } error ? Secrets.Text(error) : code)}";
        // Expected when a device asks whether a sign-in has an account.
        if (number == (long)UrResponseCode.UR_NO_ACCOUNT_ASSOCIATED)
            Log.Info(why);
        else
            Log.Warning(why);
        return false;
    }

    private static Error? DeserializeError(JsonObject? reply) => Json.Read<Error>(reply?["error"]);

    /// <summary>Creates a message with the members that every request has.</summary>
    private JsonObject CreateMessage(params (string Key, object? Value)[] body)
    {
        var message = new JsonObject();
        if (_accessToken != "")
            message["accessToken"] = _accessToken;
        message["clientVersion"] = BuildInfo.AppVersion;
        message["country"] = Region.Id;
        message["platform"] = Device.Platform;
        foreach (var (key, value) in body)
            message[key] = Json.Write(value);
        return message;
    }

    /// <summary>Like <see cref="CreateMessage"/>, with the player's private id.</summary>
    private JsonObject CreateUserIdMessage(params (string Key, object? Value)[] body) =>
        CreateMessage([("userId", SignedIn.Id), .. body]);

    /// <summary>Returns a required member of an answer.</summary>
    private static T Member<T>(JsonObject reply, string key) =>
        reply.TryGetPropertyValue(key, out var value)
            ? Json.Read<T>(value)!
            : throw new InvalidDataException($"The server's answer lacks {key}");

    /// <summary>Sends a request with the player's id. The result is the answer, or null when the server refuses.</summary>
    private NetworkCoroutineTask<TReply?> Ask<TReply>(string route, Hold hold, params (string Key, object? Value)[] body)
        where TReply : class =>
        Ask<TReply>(route, hold, () => CreateUserIdMessage(body));

    /// <summary>Like above, with any message.</summary>
    private NetworkCoroutineTask<TReply?> Ask<TReply>(string route, Hold hold, Func<JsonObject> message) where TReply : class =>
        Ask(route, hold, message, reply => Json.Read<TReply>(reply));

    /// <summary>Like above, with a result that <paramref name="accepted"/> or <paramref name="refused"/> makes from the answer.</summary>
    private NetworkCoroutineTask<TResult> Ask<TResult>(
        string route, Hold hold, Func<JsonObject> message, Func<JsonObject, TResult> accepted, Func<JsonObject, TResult>? refused = null)
    {
        var request = this.StartNetworkTask<TResult>(Request(route, hold, message, accepted, refused));
        if (hold.HasFlag(Hold.Change))
        {
            _changeCount++;
            _openChanges.RemoveAll(static change => change.IsFinished);
            _openChanges.Add(request);
        }
        return request;
    }

    /// <summary>Sends a command with the player's id. The result is true when the server accepts.</summary>
    private NetworkCoroutineTask<bool> Tell(string route, Hold hold, params (string Key, object? Value)[] body) =>
        Tell(route, hold, () => CreateUserIdMessage(body));

    private NetworkCoroutineTask<bool> Tell(string route, Hold hold, Func<JsonObject> message) => Ask(route, hold, message, _ => true);

    /// <summary>Asks for public data: the request doesn't contain the player's id.</summary>
    private NetworkCoroutineTask<TReply?> AskAbout<TReply>(string route, params (string Key, object? Value)[] body) where TReply : class =>
        Ask<TReply>(route, Hold.Nothing, () => CreateMessage(body));

    /// <summary>Returns one member of the answer; its absence is an error.</summary>
    private NetworkCoroutineTask<T?> AskFor<T>(string key, string route, params (string Key, object? Value)[] body) where T : class =>
        Ask(route, Hold.Nothing, () => CreateUserIdMessage(body), reply => Member<T?>(reply, key));

    private IEnumerator Request<TResult>(
        string route, Hold hold, Func<JsonObject> message, Func<JsonObject, TResult> accepted, Func<JsonObject, TResult>? refused)
    {
        var client = _client ?? throw Disconnected();
        var wasOpen = !client.IsDisposed;
        var body = hold.HasFlag(Hold.WrittenLate) ? null : message();
        using var turn = hold.HasFlag(Hold.Profile) ? _profileLock.GetWaitTask() : null;
        if (turn != null)
            yield return turn;
        // A request that waited for the lock while its connection ended must not be sent over the next one.
        if (client != _client || (wasOpen && client.IsDisposed))
            throw Disconnected();
        // Before the handshake is over a request would never be answered.
        if (!_connected && !client.IsDisposed)
            throw Disconnected();
        var answer = new ActionTask<JsonObject?>();
        var id = UniqueId.Generate();
        body ??= message();
        body[LostAnswers.RequestKey] = $"{id}";
        var lost = Host.Get<LostAnswers>();
        Send(client, route, body, answer.Complete);
        lost.Begin(id);
        yield return answer;
        lost.End(id, isAnswered: answer.Result != null);
        if (answer.Result is not { } reply)
            throw new LostAnswerException();
        var isAccepted = Succeeded(route, reply);
        if (!isAccepted && hold.HasFlag(Hold.ElseResync))
            ProfileUpdateFailed.Raise();
        foreach (var crate in Json.Read<List<UniqueId>>(reply[CrateReceipts.Key]) ?? [])
            Host.Get<CrateReceipts>().TryAdd(crate);
        // The answer's handler may change the profile, which windows show.
        App.UserProfile?.Touch();
        if (isAccepted)
            yield return accepted(reply);
        else if (refused != null)
            yield return refused(reply);
    }

    private static void Send(PomeloClient client, string route, JsonObject body, Action<JsonObject?> answer)
    {
        if (client.IsDisposed)
            Analytics.AttemptRequestWithDisposedClient(route, Secrets.Text(body), client.netWorkState.ToString());
        client.request(route, body, answer);
    }

    private static TimeoutException Disconnected() => new("Disconnected");
}
