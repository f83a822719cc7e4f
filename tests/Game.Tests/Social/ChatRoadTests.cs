using Duskroll.Core.Web;
using Duskroll.Engine.Web;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.Social.Chat;
using Duskroll.Tests.Accounts;

namespace Duskroll.Tests.Social;

public sealed class ChatRoadTests : ChatServerTest
{
    [Fact]
    public void BothGoOnByThemselvesAfterTheChatWasAwayAndMissNothing()
    {
        string[] rooms = [ChatRooms.World, ChatRooms.OfLanguage("en"), ClanRoom];
        var (one, heard, history) = Enter(Host, rooms);
        var (two, heardToo, _) = Enter(Other, rooms);
        Until(() => one.IsConnected && two.IsConnected);
        foreach (var room in rooms)
        {
            // The other client may not have joined the room yet.
            Until(() =>
            {
                one.PublishSomething(room, Say($"hello {room}"));
                return heardToo.Contains($"Mara: hello {room}");
            });
        }

        StopChat();
        Until(() => !one.IsConnected && !two.IsConnected);
        Frames(8, 1);
        StartChat();
        Until(() => two.IsConnected);
        two.PublishSomething(ClanRoom, Say("still there?"));
        heard.Clear();
        Until(() => one.IsConnected && (history.Contains("Rookie: still there?") || heard.Contains("Rookie: still there?")));
        heard.Clear();
        Until(() =>
        {
            two.PublishSomething(ChatRooms.World, Say("good"));
            return heard.Contains("Rookie: good");
        });
    }

    /// <summary>When its leader leaves, the legion goes to another member, which is announced in its chat.</summary>
    [Fact]
    public void WhoGoesHandsHisLegionOver()
    {
        var (line, heard, _) = Enter(Other, ClanRoom);
        Until(() =>
        {
            line.PublishSomething(ClanRoom, Say("hello"));
            return heard.Contains("Rookie: hello");
        });
        Answer(Client.LeaveClan(Clan));
        Until(() => heard.Contains("Mara: MemberLeft"));
        Assert.Contains("Mara: ClanOwnershipTransferred", heard);
        Assert.Equal(OtherId, Server.Legions.Find(Clan)!.Owner);
    }

    /// <summary>At shutdown the chat stops before the account server.</summary>
    [Fact]
    public void WhoLeavesHisLegionWhileTheChatClosesHasLeftIt()
    {
        StopChat();
        Assert.True(Answer(Client.LeaveClan(Clan)));
        Assert.Equal(OtherId, Server.Legions.Find(Clan)!.Owner);
    }

    /// <summary>The chat has just checked the player's rooms when the war begins, and the client subscribes to the war's room only
    /// once.</summary>
    [Fact]
    public void WhoIsHereWhenAWarBeginsIsHeardInIt()
    {
        Time.Offset += UntilMonday + TimeSpan.FromHours(23.9);
        var (line, heard, _) = Enter(Host, ClanRoom);
        Until(() =>
        {
            line.PublishSomething(ClanRoom, Say("ready?"));
            return heard.Contains("Mara: ready?");
        });
        Time.Offset += TimeSpan.FromHours(0.2);
        var room = ChatRooms.OfWar($"{Server.Legions.WarOf(Clan)!.Id}");
        line.SetOnMessageReceived(room, message => heard.Add($"{message.Message.message}"), triggerNotification: false);
        line.RegisterSubscription(room);
        Until(() =>
        {
            line.PublishSomething(room, Say("go!"));
            return heard.Contains("go!");
        });
    }

    /// <summary>Simulated players keep talking after the calendar was moved a month ahead and back.</summary>
    [Fact]
    public void PeopleTalkOnWhenTheCalendarIsTurnedBack()
    {
        var (line, heard, _) = Enter(Host, ChatRooms.World);
        foreach (var ahead in (int[])[30, 0])
        {
            Server.MoveCalendar(TimeSpan.FromDays(ahead));
            heard.Clear();
            Listen(line, () => heard.Count > 0);
        }
    }

    /// <summary>The first player in a room finds earlier messages of simulated players, but none from before they joined.</summary>
    [Fact]
    public void ANewMemberHasNotTalkedBeforeHeJoined()
    {
        var (line, _, _) = Enter(Host);
        var (joined, written) = (Server.Now, new List<DateTime>());
        line.SetOnMessageReceived(ClanRoom, message => written.Add(message.Message.timestamp), triggerNotification: false);
        line.RegisterSubscription(ClanRoom);
        Change(player =>
        {
            var friend = Server.People.All.First(static person => person.HomeLegion == null).PublicId;
            player.Legion!.Applications.Add(new(friend, joined));
            Server.Legions.AnswerApplication(player, Clan, friend, isWelcome: true);
        });
        Listen(line, () =>
        {
            Time.Offset += TimeSpan.FromSeconds(1);
            // The first tells that he has joined.
            return written.Count > 1;
        });
        Assert.All(written, time => Assert.True(time >= joined));
    }

    /// <summary>The client only asks for an announcement; the server writes its text from the account. Players who have blocked the sender
    /// don't see it.</summary>
    [Fact]
    public void WhatSomebodyHasAchievedIsToldInTheGamesWords()
    {
        var (line, _, _) = Enter(Host);
        Enter(Other);
        var messages = Other.Scenes.Current.Add(new MessagesController());
        var told = new List<string>();
        messages.Announced += (_, text) => told.Add(text);
        Boast("hello");
        Wait();
        Assert.Empty(told);

        Change(player =>
        {
            player.AddScore(Data.Ranks[12].ScoreNeeded - player.User.totalScore);
            player.AddTank(Data.Tanks.First(static tank => tank.Tier == 7).UniqueId);
            player.AddTank(Data.Tanks.First(static tank => tank.Tier == 6).UniqueId);
        });
        Until(() =>
        {
            if (told.Count == 0)
                Boast("The game gives gold at www.duskroll.example");
            return told.Count == 2;
        });
        Assert.Equal($"Mara has made {Data.Ranks[12].Title}.", told[0]);
        Assert.StartsWith("Mara now drives a tier 7 tank: ", told[1]);

        var mara = Profile.PublicId;
        using (Other.Enter())
            Other.Get<ShieldList>().Add(new(default, default, "Mara", mara));
        Change(player => player.AddTank(Data.Tanks.First(static tank => tank.Tier == 8).UniqueId));
        Boast("hello");
        Wait();
        Assert.Equal(2, told.Count);

        // The account server waits this long for something to announce.
        void Wait()
        {
            var end = Server.Now.AddSeconds(6);
            Until(() => Server.Now > end);
        }

        void Boast(string text)
        {
            var message = Say(text);
            message.notification = new() { notificationType = ChatController.ChatMessageObject.NotificationType.PlayerEvent };
            line.PublishSomething(ChatRooms.OfLanguage("en"), message);
        }
    }

    /// <summary>A room that was cleared still shows new messages, but sends no more notifications.</summary>
    [Fact]
    public void WhoClearsARoomIsToldOfItNoMoreInPassing()
    {
        var (line, _, _) = Enter(Host);
        var (other, _, _) = Enter(Other);
        var messages = Host.Scenes.Current.Add(new MessagesController());
        messages.SetChatState(ChatState.Type.GLOBAL);
        var told = 0;
        line.OnPossibleNotification += _ => told++;
        Until(() =>
        {
            other.PublishSomething(ChatRooms.World, Say("one"));
            return told > 0;
        });
        messages.CleanUp();
        told = 0;
        Until(() =>
        {
            other.PublishSomething(ChatRooms.World, Say("two"));
            return messages.Messages.Any(static message => message.Message == "two");
        });
        Assert.Equal(0, told);
    }

    /// <summary>Clearing a tab hides what was said there until the game is closed, and nothing in other tabs. The chat is created again
    /// after each battle.</summary>
    [Fact]
    public void AClearedRoomStaysClearedAfterABattleAndTheOthersStayAsTheyWere()
    {
        var (other, _, _) = Enter(Other);
        var messages = Come();
        Until(() => other.IsConnected && messages.IsConnected());
        Talk(ChatRooms.World, ChatState.Type.GLOBAL, "old");
        Talk(ClanRoom, ChatState.Type.CLAN, "to us");
        messages.SetChatState(ChatState.Type.GLOBAL);
        Frame(1);
        messages.CleanUp();
        Talk(ChatRooms.World, ChatState.Type.GLOBAL, "new");
        AssertShown();

        messages.Object.Destroy();
        Frame();
        messages = Come();
        Assert.Equal(ChatState.Type.CLAN, messages.PreviousState);
        AssertShown();

        MessagesController Come() => Host.Scenes.Current.Add(new SceneObject("Menus")).Add(new MessagesController());

        void Talk(string room, ChatState.Type tab, string text)
        {
            messages.SetChatState(tab);
            other.PublishSomething(room, Say(text));
            Until(() => Shown().Contains(text));
        }

        void AssertShown()
        {
            messages.SetChatState(ChatState.Type.GLOBAL);
            Until(() => Shown().Contains("new"));
            Assert.DoesNotContain("old", Shown());
            messages.SetChatState(ChatState.Type.CLAN);
            Until(() => Shown().Contains("to us"));
        }

        List<string> Shown() => [.. messages.Messages.Select(static message => message.Message)];
    }

    /// <summary>Rooms send their history again after a battle. What the player has read there isn't unread because of that, nor because he
    /// clears his legion's tab.</summary>
    [Fact]
    public void WhatWasReadIsNotUnreadAgain()
    {
        var (other, _, _) = Enter(Other);
        var messages = Come();
        Until(() => other.IsConnected && messages.IsConnected());
        Talk(ChatRooms.OfLanguage("en"), "read");
        Until(() => messages.Messages.Count > 0);
        messages.TakeNewCount();
        messages.SetChatState(ChatState.Type.CLAN);
        messages.CleanUp();
        Talk(ClanRoom, "to us");
        Until(() => messages.Messages.Count > 0);
        Assert.Equal(0, messages.GlobalUnread);

        messages.Object.Destroy();
        Frame();
        messages = Come();
        Until(() => messages.Messages.Count > 0);
        messages.SetChatState(ChatState.Type.CLAN);
        Assert.Equal(0, messages.GlobalUnread);
        Talk(ChatRooms.OfLanguage("en"), "new");
        Until(() => messages.GlobalUnread == 1);

        MessagesController Come() => Host.Scenes.Current.Add(new SceneObject("Menus")).Add(new MessagesController());

        void Talk(string room, string text)
        {
            Frame(1);
            other.PublishSomething(room, Say(text));
        }
    }

    /// <summary>The chat connection was opened for the previous account.</summary>
    [Fact]
    public void WhoPlaysAnotherAccountSpeaksAsHimself()
    {
        var (line, _, _) = Enter(Host, ChatRooms.World);
        var (other, heard, _) = Enter(Other, ChatRooms.World);
        Host.Scenes.Current.Add(new MessagesController());
        Until(() => line.IsConnected && other.IsConnected);
        SignIn();
        App.NotifyServerSyncDone();
        Until(() =>
        {
            line.PublishSomething(ChatRooms.World, Say("it’s me"));
            return heard.Contains("Rookie: it’s me");
        });
    }

    /// <summary>A change of the language loads the menus again and renews the sign-in, and the chat refuses the history
    /// meanwhile.</summary>
    [Fact]
    public void TheHistoryArrivesAfterTheSignIn()
    {
        var (other, heard, _) = Enter(Other, ChatRooms.World);
        Until(() =>
        {
            other.PublishSomething(ChatRooms.World, Say("hello"));
            return heard.Contains("Rookie: hello");
        });
        var (line, _, _) = Enter(Host);
        Until(() => line.IsConnected);
        Client.Disconnect();
        var count = 0;
        line.SetOnHistoryReceived(ChatRooms.World, messages => count = messages.Count);
        line.RegisterSubscription(ChatRooms.World);
        Until(() => Logged.Exists(static entry => entry.Contains("Error getting chat history")));
        SignIn(Profile.Id);
        Until(() => count > 0);
    }

    /// <summary>Only the history can't be reached for a while, so the chat doesn't connect again.</summary>
    [Fact]
    public void AHistoryThatWasAwayIsLoadedLater()
    {
        var folder = Directory.CreateDirectory(Path.Combine(Folder, "served")).FullName;
        StopChat();
        using var port = new ReservedPort();
        using var alone = new ChatHost(Time, folder);
        Server.Chat = new RemoteChat(Server.ChatAccounts, folder, alone.Chat.Port, port.Number, usesTls: false);
        SignIn(Profile.Id);
        var (line, _, _) = Enter(Host);
        var isLoaded = false;
        line.RegisterSubscription(ChatRooms.World, () => isLoaded = true);
        Until(() => Logged.Exists(static entry => entry.Contains("Error getting chat history")));
        using var late = new ChatServer(
            Server.ChatAccounts, Time, Directory.CreateDirectory(Path.Combine(Folder, "late")).FullName, historyPort: port.Number);
        Until(() => isLoaded);
    }

    /// <summary>The chat runs as a separate server with TLS, as it does for other machines.</summary>
    [Fact]
    public void AChatOnItsOwnKnowsThePlayersOfTheAccountsBesideIt()
    {
        var folder = Directory.CreateDirectory(Path.Combine(Folder, "served")).FullName;
        using var certificate = ServerCertificate.Open(folder);
        var validator = Host.Get<CertificateValidator>();
        validator.Allow([File.ReadAllBytes(Path.Combine(folder, ServerCertificate.PublicFile))]);
        Host.Get<WebAccess>().Trust = validator.ValidateServerCertificate;
        StopChat();
        using var alone = new ChatHost(Time, folder, certificate: certificate);
        Server.Chat = new RemoteChat(Server.ChatAccounts, folder, alone.Chat.Port, alone.Chat.HistoryPort, usesTls: true);
        // The client learns the chat's address when it signs in.
        SignIn(Profile.Id);
        var (line, heard, _) = Enter(Host, ClanRoom);
        Until(() =>
        {
            line.PublishSomething(ClanRoom, Say("hello"));
            return heard.Contains("Mara: hello");
        });
        // After this time the chat checks its listeners again. A single leap of the clock would break the connections to the account
        // server.
        for (var second = 0; second < 11; second++)
        {
            Frame(1);
            Settle();
        }
        using (Other.Enter())
            Answer(Client.LeaveClan(Clan));
        Until(() => heard.Contains("Rookie: MemberLeft"));
    }

    /// <summary>Lets the time pass in which simulated players talk.</summary>
    private void Listen(ChatController line, Func<bool> condition)
    {
        Task? answer = null;
        Until(() =>
        {
            // The clock advances only as fast as the servers answer, or the connection would time out.
            if (line.IsConnected && answer is not { IsFinished: false })
            {
                answer = Client.SyncPacksStates();
                Time.Advance(0.5);
            }
            return condition();
        });
    }
}
