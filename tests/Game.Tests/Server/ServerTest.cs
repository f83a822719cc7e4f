using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tests.Core;
using Duskroll.Tests.Players;
using Duskroll.Tracking;

namespace Duskroll.Tests.Server;

/// <summary>A run that is connected to a local account server, whose answers the test scripts.</summary>
public abstract class ServerTest : RunTest
{
    protected const string Token = "secret-token";

    protected ServerTest()
    {
        Server = new Connector(Open, Time);
        (Greeting["accessToken"], Greeting[ProtocolVersion.Key]) = (Token, ProtocolVersion.Current);
        Greeting["date"] = Json.Write(Time.GetUtcNow());
        Host.Get<Analytics.Reports>().Reported += (name, values) => Reports.Add($"{name}({string.Join(", ", values)})");
        Client.ProfileUpdateFailed += () => Note("resync");
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port });
    }

    protected static MetagameHandlerClient Client => App.GetMetagameHandlerClient();

    private protected Connector Server { get; set; }

    /// <summary>What the connector sends in its greeting.</summary>
    protected JsonObject Greeting { get; } = [];

    /// <summary>Answers by route; other routes get an empty object.</summary>
    private protected Dictionary<string, Func<JsonObject, System.Threading.Tasks.ValueTask<JsonObject>>> Answers { get; } = [];

    /// <summary>The server's handler of each connection so far.</summary>
    private protected Waited<ScriptedHandler> Handlers { get; } = [];

    /// <summary>Events that the run reported to analytics.</summary>
    protected List<string> Reports { get; } = [];

    /// <summary>The server's handler of the current connection.</summary>
    private protected ScriptedHandler Handler { get; private set; } = null!;

    public override void Dispose()
    {
        Client.Disconnect();
        Server.Dispose();
        base.Dispose();
    }

    /// <summary>Connects, and signs in as a newcomer.</summary>
    protected void SignIn()
    {
        Assert.Equal(ConnectionResult.Success, Result(Client.Connect(App.Env)));
        App.InitializeUserProfile(SignedIn.Newcomer());
        Client.User = App.UserProfile;
    }

    protected void Answer(string route, string json) => Answers[route] = _ => new((JsonObject)Json.Parse(json)!);

    /// <summary>Waits until the task has finished, and rethrows its exception.</summary>
    protected T Result<T>(Task<T> task)
    {
        FramesUntil(() => task.IsFinished);
        task.Rethrow();
        return task.Result;
    }

    /// <summary>The next request that the server received, without the keys that all requests have.</summary>
    protected string Sent()
    {
        var (route, body) = Handler.Requests.Take();
        foreach (var key in (string[])["accessToken", "clientVersion", "country", "platform", LostAnswers.RequestKey])
            body.Remove(key);
        return $"{route[(route.LastIndexOf('.') + 1)..]} {Json.Text(body)}".Replace(App.UserProfile?.Id.ToString() ?? "-", "me");
    }

    private ScriptedHandler Open(ISession session)
    {
        Handler = new ScriptedHandler(session) { Greeting = Greeting, Answers = Answers };
        Handlers.Add(Handler);
        return Handler;
    }
}
