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

    /// <summary>How a request minds the others and the profile.</summary>
    [Flags]
    private enum Hold
    {
        /// <summary>It goes out at once.</summary>
        Nothing = 0,

        /// <summary>It holds the profile's lock from before it is sent until its answer has been dealt with.</summary>
        Profile = 1,

        /// <summary>A refusal means that our profile isn't the server's: it is fetched anew.</summary>
        ElseResync = 2,

        ProfileElseResync = Profile | ElseResync,

        /// <summary>Its body is only written when it holds the lock.</summary>
        WrittenLate = 4,
    }

    /// <summary>What the game has booked already, and the server hasn't agreed to yet.</summary>
    private readonly List<Task> _openChanges = [];

    /// <summary>How often the game has told a change that it had booked.</summary>
    private int _changeCount;

    /// <summary>Whether something that was asked has no answer yet.</summary>
    public bool IsWaiting => _client?.IsWaiting == true;

    private IUser SignedIn => User ?? throw new ObjectDisposedException(nameof(MetagameHandlerClient), "User is null");

    /// <summary>Whether the server agreed to it: no "code", or one below 400.</summary>
    private static bool Succeeded(string route, JsonObject reply)
    {
        if (reply["code"] is not { } code || Json.Read<long>(code) is var number && number < FirstRefusal)
            return true;
        var why = $"{route} is refused: {(reply["error"] is { } error ? Secrets.Text(error) : code)}";
        // That a sign-in leads nowhere is what was asked.
        if (number == (long)UrResponseCode.UR_NO_ACCOUNT_ASSOCIATED)
            Log.Info(why);
        else
            Log.Warning(why);
        return false;
    }

    private static Error? DeserializeError(JsonObject? reply) => Json.Read<Error>(reply?["error"]);

    /// <summary>A message with the keys that every request has.</summary>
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

    /// <summary>The same with the player's private id.</summary>
    private JsonObject CreateUserIdMessage(params (string Key, object? Value)[] body) =>
        CreateMessage([("userId", SignedIn.Id), .. body]);

    /// <summary>What an answer holds under a key that it must have.</summary>
    private static T Member<T>(JsonObject reply, string key) =>
        reply.TryGetPropertyValue(key, out var value)
            ? Json.Read<T>(value)!
            : throw new InvalidDataException($"The server's answer lacks {key}");

    /// <summary>Asks for something in the player's name. The task's result is the answer, or null when it is refused.</summary>
    private NetworkCoroutineTask<TReply?> Ask<TReply>(string route, Hold hold, params (string Key, object? Value)[] body)
        where TReply : class =>
        Ask<TReply>(route, hold, () => CreateUserIdMessage(body));

    /// <summary>The same with a message of another form.</summary>
    private NetworkCoroutineTask<TReply?> Ask<TReply>(string route, Hold hold, Func<JsonObject> message) where TReply : class =>
        Ask(route, hold, message, reply => Json.Read<TReply>(reply));

    /// <summary>The same with a result that is made from the answer, and all that follows from it.</summary>
    private NetworkCoroutineTask<TResult> Ask<TResult>(
        string route, Hold hold, Func<JsonObject> message, Func<JsonObject, TResult> accepted, Func<JsonObject, TResult>? refused = null)
    {
        var request = this.StartNetworkTask<TResult>(Request(route, hold, message, accepted, refused));
        if (hold.HasFlag(Hold.ElseResync))
        {
            _changeCount++;
            _openChanges.RemoveAll(static change => change.IsFinished);
            _openChanges.Add(request);
        }
        return request;
    }

    /// <summary>Tells the server something in the player's name. The task's result is whether it agrees.</summary>
    private NetworkCoroutineTask<bool> Tell(string route, Hold hold, params (string Key, object? Value)[] body) =>
        Tell(route, hold, () => CreateUserIdMessage(body));

    private NetworkCoroutineTask<bool> Tell(string route, Hold hold, Func<JsonObject> message) => Ask(route, hold, message, _ => true);

    private IEnumerator Request<TResult>(
        string route, Hold hold, Func<JsonObject> message, Func<JsonObject, TResult> accepted, Func<JsonObject, TResult>? refused)
    {
        var client = _client ?? throw Disconnected();
        var wasOpen = !client.IsDisposed;
        var body = hold.HasFlag(Hold.WrittenLate) ? null : message();
        using var turn = hold.HasFlag(Hold.Profile) ? _profileLock.GetWaitTask() : null;
        if (turn != null)
            yield return turn;
        // What waited for its turn on a connection that is over has nothing to say on the next one.
        if (client != _client || (wasOpen && client.IsDisposed))
            throw Disconnected();
        // Nothing goes out before the server has greeted, and nobody would ever answer.
        if (!_connected && !client.IsDisposed)
            throw Disconnected();
        var answer = new ActionTask<JsonObject?>();
        Send(client, route, body ?? message(), answer.Complete);
        yield return answer;
        var reply = answer.Result ?? throw Disconnected();
        var isAccepted = Succeeded(route, reply);
        if (!isAccepted && hold.HasFlag(Hold.ElseResync))
            ProfileUpdateFailed.Raise();
        foreach (var crate in Json.Read<List<UniqueId>>(reply[CrateReceipts.Key]) ?? [])
            Host.Get<CrateReceipts>().Hear(crate);
        // Whatever the answer is written into now, windows show it.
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
