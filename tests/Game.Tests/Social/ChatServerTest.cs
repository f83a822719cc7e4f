/*
 * Runs a chat server beside the account server and signs in two clients, the one in Host and a
 * second one in Other, each of which enters a legion. Derived tests call Enter to put a
 * ChatController into a client's scene, then read the lists that its handlers fill. Time passes
 * for both clients while a test waits in Until or Answer. StopChat followed by StartChat restarts
 * the chat on the same folder and ports.
 */
using Duskroll.LocalServer.Chat;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Chat;
using Duskroll.Tests.Accounts;
using Duskroll.Tests.Ui;
using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.Tests.Social;

/// <summary>Base of tests with two clients that are signed in to one account server and its chat.</summary>
public abstract class ChatServerTest : AccountServerTest
{
    private readonly ReservedPort _port = new();
    private readonly ReservedPort _historyPort = new();
    private string _chatFolder = "";

    protected ChatServerTest()
    {
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
        StartChat();
        SignIn();
        Change(player => player.User.name = "Mara");
        Clan = EnterLegion();
        Fetch();
        Other = new Host(Time);
        Other.Put<IConnectionKeeper>(new ScriptedKeeper());
        // App, Client and Profile act on the host that is entered, so what is set up in this block
        // belongs to the second client.
        using (Other.Enter())
        {
            App.UseEnvironment(new AppEnvironment { _url = "127.0.0.1", _port = Server.Port });
            App.Env.GUID = "";
            Answer(Client.Connect(App.Env));
            App.InitializeUserProfile(Answer(Client.GetUserProfile(Answer(Client.CreateUser())))!);
            Client.User = Profile;
            OtherId = Profile.PublicId;
            EnterLegion();
        }
    }

    protected ChatServer Chat { get; private set; } = null!;

    protected Host Other { get; }

    protected UniqueId OtherId { get; }

    protected UniqueId Clan { get; }

    protected string ClanRoom => ChatRooms.OfClan(Clan);

    public override void Dispose()
    {
        Other.Dispose();
        base.Dispose();
        // The ports are given back last, so that they stay reserved while the clients are taken
        // down.
        _port.Dispose();
        _historyPort.Dispose();
    }

    /// <summary>Stops the chat server, so that only its files are left.</summary>
    protected void StopChat() => Chat.Dispose();

    protected void StartChat()
    {
        // The folder is made by the first call alone, so that a later server finds the files of
        // the one before.
        if (_chatFolder == "")
            _chatFolder = Directory.CreateDirectory(Path.Combine(Folder, "chat")).FullName;
        Server.Chat = Chat = new ChatServer(Server.ChatAccounts, Time, _chatFolder, _port.Number, _historyPort.Number);
    }

    /// <summary>Connects a client to the chat, and collects the messages of some rooms, live and from their history.</summary>
    protected (ChatController Line, List<string> Heard, List<string> History) Enter(Host game, params string[] rooms)
    {
        using var _ = game.Enter();
        var line = game.Scenes.Current.Add(new ChatController());
        var (heard, history) = (new List<string>(), new List<string>());
        foreach (var room in rooms)
        {
            line.SetOnMessageReceived(room, message => heard.Add(Describe(message)), triggerNotification: false);
            line.SetOnHistoryReceived(room, messages =>
            {
                // A history replaces what was collected. With several rooms, the list ends up with
                // the one that arrived last.
                history.Clear();
                history.AddRange(messages.Select(Describe));
            });
            // The handlers are set before the subscription, so that nothing arrives unheard.
            line.RegisterSubscription(room);
        }
        return (line, heard, history);
    }

    protected static ChatMessageObject Say(string text) => new() { type = ChatMessageObject.ChatMessageType.Normal, message = text };

    /// <summary>Steps both clients.</summary>
    protected void Until(Func<bool> condition) => FramesUntil(() =>
    {
        Other.Step();
        return condition();
    });

    protected T Answer<T>(Task<T> task)
    {
        // Reading Result at once would block the thread that has to step the clients.
        Until(() => task.IsFinished);
        return task.Result;
    }

    /// <summary>
    /// A message whose text is null is described by its type; an empty text stays empty.
    /// </summary>
    private static string Describe(ChatMessage message) =>
        $"{message.Message.requestor?.name}: {message.Message.message ?? message.Message.type.ToString()}";
}
