using System.Text.Json.Nodes;
using Duskroll.LocalServer.Accounts;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Tests.Core;
using Duskroll.Tests.Players;
using Duskroll.Tracking;

namespace Duskroll.Tests.Server;

/// A run that is connected to an account server on this machine, which answers what the test tells it to.
public abstract class ServerTest : RunTest
{
    protected const string Token = "secret-token";

    protected ServerTest()
    {
        Server = new Connector(Open, Time);
        Greeting["accessToken"] = Token;
        Greeting["date"] = Json.Write(Time.GetUtcNow());
        Host.Get<Analytics.Reports>().Reported += (name, values) => Reports.Add($"{name}({string.Join(", ", values)})");
        Client.ProfileUpdateFailed += () => Note("resync");
        App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port });
    }

    protected static MetagameHandlerClient Client => App.GetMetagameHandlerClient();

    private protected Connector Server { get; set; }

    /// What the connector tells about the server.
    protected JsonObject Greeting { get; } = [];

    /// The answers by route; all others are empty objects.
    private protected Dictionary<string, Func<JsonObject, System.Threading.Tasks.ValueTask<JsonObject>>> Answers { get; } = [];

    /// The other ends of all connections so far.
    private protected Waited<ScriptedHandler> Handlers { get; } = [];

    /// What the run reported about its player.
    protected List<string> Reports { get; } = [];

    /// The current connection's other end.
    private protected ScriptedHandler Handler { get; private set; } = null!;

    public override void Dispose()
    {
        Client.Disconnect();
        Server.Dispose();
        base.Dispose();
    }

    /// Connects, and has a newcomer signed in.
    protected void SignIn()
    {
        Assert.Equal(ConnectionResult.Success, Result(Client.Connect(App.Env)));
        App.InitializeUserProfile(SignedIn.Newcomer());
        Client.User = App.UserProfile;
    }

    protected void Answer(string route, string json) => Answers[route] = _ => new((JsonObject)Json.Parse(json)!);

    /// Waits for the task's end, and looks at its fault.
    protected T Result<T>(Task<T> task)
    {
        FramesUntil(() => task.IsFinished);
        task.Rethrow();
        return task.Result;
    }

    /// The next request that arrived, without the keys that all have.
    protected string Sent()
    {
        var (route, body) = Handler.Requests.Take();
        foreach (var key in (string[])["accessToken", "clientVersion", "country", "platform"])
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
