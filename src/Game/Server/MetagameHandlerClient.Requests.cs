using System.Collections;
using System.Text.Json.Nodes;
using Duskroll.Engine.Platform;
using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server.Pomelo;
using Duskroll.Tracking;

namespace Duskroll.Server;

public sealed partial class MetagameHandlerClient
{
    private const int FirstRefusal = 400;

    /// How a request minds the others and the profile.
    [Flags]
    private enum Hold
    {
        /// It goes out at once.
        Nothing = 0,

        /// It holds the profile's lock from before it is sent until its answer has been dealt with.
        Profile = 1,

        /// A refusal means that our profile isn't the server's: it is fetched anew.
        ElseResync = 2,

        ProfileElseResync = Profile | ElseResync,

        /// Its body is only written when it holds the lock.
        WrittenLate = 4,
    }

    /// Whether something that was asked has no answer yet.
    public bool IsWaiting => _client?.IsWaiting == true;

    private IUser SignedIn => User ?? throw new ObjectDisposedException(nameof(MetagameHandlerClient), "User is null");

    /// Whether the server agreed to it: no "code", or one below 400.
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

    /// A message with the keys that every request has.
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

    /// The same with the player's private id.
    private JsonObject CreateUserIdMessage(params (string Key, object? Value)[] body) =>
        CreateMessage([("userId", SignedIn.Id), .. body]);

    /// What an answer holds under a key that it must have.
    private static T Member<T>(JsonObject reply, string key) =>
        reply.TryGetPropertyValue(key, out var value) ? Json.Read<T>(value)! : throw new InvalidDataException($"The server's answer lacks {key}");

    /// Asks for something in the player's name. The task's result is the answer, or null when it is refused.
    private NetworkCoroutineTask<TReply?> Ask<TReply>(string route, Hold hold, params (string Key, object? Value)[] body) where TReply : class =>
        Ask<TReply>(route, hold, () => CreateUserIdMessage(body));

    /// The same with a message of another form.
    private NetworkCoroutineTask<TReply?> Ask<TReply>(string route, Hold hold, Func<JsonObject> message) where TReply : class =>
        Ask(route, hold, message, reply => Json.Read<TReply>(reply));

    /// The same with a result that is made from the answer, and all that follows from it.
    private NetworkCoroutineTask<TResult> Ask<TResult>(
        string route, Hold hold, Func<JsonObject> message, Func<JsonObject, TResult> accepted, Func<JsonObject, TResult>? refused = null) =>
        this.StartNetworkTask<TResult>(Request(route, hold, message, accepted, refused));

    /// Tells the server something in the player's name. The task's result is whether it agrees.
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
        var answer = new ActionTask<JsonObject?>();
        Send(client, route, body ?? message(), answer.Complete);
        yield return answer;
        var reply = answer.Result ?? throw Disconnected();
        var isAccepted = Succeeded(route, reply);
        if (!isAccepted && hold.HasFlag(Hold.ElseResync))
            ProfileUpdateFailed.Raise();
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
