/*
 * Tests the chat window, the room of a legion war and the small windows around them, mostly
 * without a chat server. The constructor gives the player a legion and accepted rules, and adds
 * the ChatController and the MessagesController. Tests then hand messages made by Say straight to
 * the MessagesController, let some frames pass so that the window catches up, and compare what
 * Shown reads from the screen. One test runs a real chat server, to follow an application from the
 * server to the button that accepts it.
 */
using Duskroll.Battle.Entry.Windows;
using Duskroll.Core.Clocks;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Storage;
using Duskroll.Home;
using Duskroll.LocalServer.Accounts;
using Duskroll.LocalServer.Chat;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social;
using Duskroll.Social.Chat;
using Duskroll.Social.Chat.Windows;
using Duskroll.Social.Legions;
using Duskroll.Tests.Ui;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Tests.Social;

/// <summary>The chat window and the chat of a legion war.</summary>
public sealed class ChatWindowTests : WindowTest
{
    /// <summary>Type of a legion that answers each application.</summary>
    private const int AsksFirst = 1;

    private readonly MessagesController _messages;
    /// <summary>
    /// Marek and Polly write what the player reads. Marek's id is filled in by the constructor,
    /// since it comes from the server.
    /// </summary>
    private readonly UserInfo _marek = new() { name = "Marek" };
    private readonly UserInfo _polly = new() { publicID = UniqueId.Generate(), name = "Polly" };

    public ChatWindowTests()
    {
        // Marek is somebody the server has in its list of people, while Polly's id is made up and
        // known to these tests alone.
        _marek.publicID = Server.People.All[0].PublicId;
        // With the rules accepted, their window doesn't get in the way.
        // TheRulesComeBeforeTheFirstWordToBothLegions sets this back to 0.
        Host.Get<Preferences>().Set(MessagesController.CheckTermsOfServiceSaveKey, 1);
        // The player owns this legion, which exists in the profile but wasn't founded on the
        // server.
        Profile.PlayerClan =
            new() { Clan = new() { publicId = UniqueId.Generate(), name = "Night Column", ownerPublicID = Profile.PublicId } };
        Host.Scenes.Current.Add(new ChatController());
        _messages = Host.Scenes.Current.Add(new MessagesController());
        Frame();
    }

    /// <summary>
    /// "hi" arrives live and in two histories, "hello" in two histories, and both may stand there
    /// once. The order follows the timestamps and not the arrival: ages of 3, 2, 1 and -0.05
    /// minutes give hello, hi, missed, just now from top to bottom.
    /// </summary>
    [Fact]
    public void EachMessageStandsThereOnceTheNewestAtTheBottom()
    {
        var window = Open<ChatWindow>();
        var (hello, hi) = (Say(_marek, "hello", 3), Say(_polly, "hi", 2));
        _messages.AddMessageGlobal(hi);
        _messages.GlobalHistoryReceived([hello, hi]);
        // The client's clock may be behind by seconds, never by a minute.
        _messages.AddMessageGlobal(Say(_marek, "from the future", -1));
        // This one is 3 seconds ahead of the server's time and is shown, whereas the one before it
        // is a full minute ahead and must be left out.
        _messages.AddMessageGlobal(Say(_marek, "just now", -0.05));
        // The player had left the room for a moment.
        _messages.GlobalHistoryReceived([hello, hi, Say(_polly, "missed", 1)]);
        Frames(5);
        Assert.Equal(["hello", "hi", "missed", "just now"], Shown(window));
    }

    /// <summary>The rooms' histories arrive in any order.</summary>
    [Fact]
    public void ANoticeStandsInEveryRoomWhicheverIsThereFirst()
    {
        // The first notice arrives before the histories of the other rooms, the second after them.
        // The empty histories in between must not wipe out the notice that is already there, and
        // its second arrival must not double it.
        _messages.SetChatState(ChatState.Type.GLOBAL);
        var (early, late) = (Notice("The war is near", 2), Notice("The war has begun", 1));
        _messages.NotificationHistoryReceived([early]);
        _messages.GlobalHistoryReceived([]);
        _messages.ClanHistoryReceived([]);
        _messages.NotificationHistoryReceived([late, early]);
        // Messages has the newest first, so the notice of 1 minute ago comes before that of 2
        // minutes ago. The window shows the reverse, with the newest at the bottom.
        foreach (var room in (ChatState.Type[])[ChatState.Type.GLOBAL, ChatState.Type.CLAN, ChatState.Type.NOTIFICATION])
        {
            _messages.SetChatState(room);
            Assert.Equal(["The war has begun", "The war is near"], _messages.Messages.Select(static message => message.Message));
        }

        ChatMessage Notice(string text, double minutesAgo)
        {
            // The type stays Normal; it is the notification inside the message that makes it a
            // notice.
            var notice = Say(_marek, text, minutesAgo);
            notice.Message.notification = new() { notificationType = NotificationType.Notification };
            return notice;
        }
    }

    /// <summary>It is 12:00 UTC on January 1.</summary>
    [Theory]
    [InlineData(0, "2026-01-01 02:00", "02:00 01/01")]
    [InlineData(9, "2025-12-31 16:00", "01:00 01/01")]
    [InlineData(-5, "2026-01-01 11:30", "06:30 01/01")]
    [InlineData(-5, "2026-01-01 02:00", "12/31")]
    public void AMessageHasTheTimeOfThePlayersClock(int hoursAhead, string said, string expected)
    {
        // With 9 hours ahead, 16:00 UTC on December 31 is 01:00 on January 1, which is today for
        // the player, so the time is shown. With 5 hours behind, 02:00 UTC on January 1 is still
        // 21:00 on December 31, and a message from another day has its date alone.
        Time.Zone = TimeZoneInfo.CreateCustomTimeZone("His", TimeSpan.FromHours(hoursAhead), "His", "His");
        Assert.Equal(expected, MessageDate.Of(ServerDate.Parse(said)!.Value));
    }

    /// <summary>Until the player has unlocked the chat it has no unread badges, and shows the progress towards it.</summary>
    [Fact]
    public void AClosedChatCallsNobody()
    {
        // The message waits in the legion's room, and while the chat is open to the player one
        // badge counts it.
        _messages.AddMessageClan(Say(_marek, "hello", 3));
        var window = Open<ChatWindow>();
        Assert.Contains(window.GetAllBelow<AlertBadge>(), static sign => sign.Count == 1);
        // Three kills are fewer than the five that the chat asks for, which closes it while the
        // window is already open. The badge must go without a new message or a new window.
        Profile.Stats = Profile.Stats with { Kills = 3 };
        Frames(5);
        Assert.DoesNotContain(window.GetAllBelow<AlertBadge>(), static sign => sign.Count > 0);
        Press("Squads");
        Assert.Contains("3 / 5", window.GetAllBelow<Label>().Select(static label => label.Text));
        // The progress takes the place of the note for an empty list, so the two must not be
        // visible together.
        Assert.DoesNotContain(window.GetAllBelow<EmptyNote>(), static note => note.ActiveInScene);
    }

    /// <summary>The badge counts what others have written to the legion, without blocked players, and a press leads there whichever room
    /// was open last.</summary>
    [Fact]
    public void TheBadgeAtHomeLeadsToWhatItCounts()
    {
        Manager.BootScreen = (UIScreen)Manager.Take("GarageHome")!;
        Manager.ShowScreen(Manager.BootScreen);
        Frames(30, 0.02);
        var button = Manager.BootScreen.Object.GetBelow<ChatButton>()!;
        // Choosing World makes it the room that was open last, so that the press at the end can't
        // reach the legion's room by mere memory.
        Open<ChatWindow>();
        Press("World");
        Manager.Back();
        Frames(60, 0.02);
        // Of the three messages to the legion one is left to count: Polly's. The second is the
        // player's own, and Marek's drops out once he is blocked.
        _messages.AddMessageClan(Say(_polly, "hi", 3));
        _messages.AddMessageClan(Say(new() { publicID = Profile.PublicId, name = "Robin" }, "", 2, ChatMessageType.ClanWarOptIn));
        _messages.AddMessageClan(Say(_marek, "rude", 1));
        Host.Get<ShieldList>().Add(new(default, default, "Marek", _marek.publicID));
        // The messages are already there when Marek is blocked, so the controller is told to go
        // through them again. His later message to the world comes after the block and isn't
        // counted as unread either.
        _messages.UpdateShieldContent();
        _messages.AddMessageGlobal(Say(_marek, "very rude", 1));
        Frames(5);
        // The first number is the badge at home, the second the unread messages of the world.
        Assert.Equal((1, 0), (((IHomePart)button).News, _messages.GlobalUnread));
        Press(button);
        Assert.Equal(ChatState.Type.CLAN, _messages.State);
        Assert.Equal(0, ((IHomePart)button).News);
    }

    /// <summary>Without a connection the notices aren't just blank, and a new squad is marked until its tab is opened.</summary>
    [Fact]
    public void EachTabTellsWhatThereIs()
    {
        var window = Open<ChatWindow>();
        Press("Notices");
        Assert.Contains(window.GetAllBelow<Label>(), static label => label is { ActiveInScene: true, Text: "Connecting…" });
        // The update names a squad whose one listed member is Polly, which is enough to mark the
        // tab.
        Manager.BattleInvites.UpdateParty(System.Text.Json.Nodes.JsonNode.Parse(
            $$"""{ "action": { "party": "{{UniqueId.Generate()}}", "members": [{ "publicId": "{{_polly.publicID}}", "name": "Polly" }] } }""")!
            .AsObject());
        Frames(5);
        var squads = window.GetAllBelow<Tab>().Single(static tab => tab.Label!.Text == "Squads");
        Assert.True(squads.Badge.IsOn);
        Press(squads);
        Frames(5);
        // Opening the tab takes away both the badge and the news behind it; if HasNews stayed set,
        // the mark could come back.
        Assert.Equal((false, false), (squads.Badge.IsOn, Manager.BattleInvites.HasNews));
        Assert.Contains(window.GetAllBelow<Label>(), static label => label is { ActiveInScene: true, Text: "Polly" });
    }

    /// <summary>Markup in a name would cover the buttons beside it.</summary>
    [Fact]
    public void NamesOfOthersHaveNoMarkup()
    {
        // The tag would enlarge the text enormously if a label obeyed it. The ten letters after it
        // are what CheckLabels searches for.
        const string Name = "<size=900>WWWWWWWWWW";
        var window = Open<ChatWindow>();
        Manager.BattleInvites.UpdateParty(System.Text.Json.Nodes.JsonNode.Parse(
            $$"""
            { "action": { "party": "{{UniqueId.Generate()}}", "members": [{ "publicId": "{{_polly.publicID}}", "name": "{{Name}}" }] } }
            """)!.AsObject());
        Press("Squads");
        Frames(5);
        // The name is checked in two places: here in the list of squads, and at the end with the
        // message and whatever Block has opened.
        CheckLabels();
        Press("World");
        _messages.GlobalHistoryReceived([Say(new() { publicID = _polly.publicID, name = Name }, "hi", 2)]);
        Frames(5);
        Press(window.Object.GetAllBelow<MessageItem>().Single().Object.GetBelow<Button>()!);
        Press("Block");
        CheckLabels();

        void CheckLabels()
        {
            var named = Manager.GetAllBelow<Label>()
                .Where(static label => label.ActiveInScene && label.Text.Contains("WWW", StringComparison.Ordinal)).ToList();
            // Assert.All passes on an empty list, so without this line the test would succeed even
            // if no label had the name.
            Assert.NotEmpty(named);
            // The tag must be readable in the shown text, since a tag that took effect would be
            // missing there. Case is ignored, so a label may show the name in capitals.
            Assert.All(named, static label => Assert.Contains(Name, label.ShownText, StringComparison.OrdinalIgnoreCase));
        }
    }

    /// <summary>While the player reads older messages the list doesn't move, and a button counts the new ones.</summary>
    [Fact]
    public void WhoHasScrolledUpStaysThere()
    {
        var window = Open<ChatWindow>();
        // The ages run from 200 minutes for "0" down to 101 for "99", so "99" is the newest and
        // stands at the bottom.
        _messages.GlobalHistoryReceived([.. Enumerable.Range(0, 100).Select(i => Say(_marek, $"{i}", 200 - i))]);
        Frames(5);
        var board = window.Object.GetBelow<MessageBoard>()!;
        Assert.Equal("99", Shown(window).Last());
        // Half way up the list there are messages both above and below the visible ones, so new
        // ones at the end could push them in either direction.
        board.Place = 0.5f;
        Frames(5);
        // Both the topmost message and its height are kept, because the same message could still
        // be first after the list has slipped by a part of a row.
        var (first, at) = (Shown(window).First(), TopOf(window));
        for (var i = 0; i < 3; i++)
        {
            _messages.AddMessageGlobal(Say(_polly, $"new {i}", 0));
            Frames(3);
        }
        Assert.Equal(first, Shown(window).First());
        // Half a unit is allowed for rounding.
        Assert.InRange(TopOf(window) - at, -0.5f, 0.5f);
        // The button has counted the three messages, and a press jumps down to the last of them.
        // After that nothing is left to count.
        Press("+3 new");
        Assert.Equal("new 2", Shown(window).Last());
        Assert.Equal(0, board.Hidden);
    }

    /// <summary>Players' messages can't contain links or formatting, and are cut to a limit. Links are allowed in the player's own
    /// legion.</summary>
    [Theory]
    [InlineData("see https://evil.example/a?b=c now", "see *** now")]
    [InlineData("http://1.2.3.4:80/x", "***")]
    [InlineData("www.evil.example", "***")]
    [InlineData("ftp://evil.example/x", "ftp://***")]
    [InlineData("evil.example.", "***.")]
    [InlineData("well...done", "well...done")]
    [InlineData("<color=#FF0000>red</color><size=99>", "<color=#FF0000>red</color><size=99>")]
    [InlineData("a\nb\tc", "a b c")]
    public void WhatOthersWriteIsHarmless(string written, string shown)
    {
        var window = Open<ChatWindow>();
        _messages.AddMessageGlobal(Say(_marek, written, 1));
        // A million letters and a full stop are cut to the first 140 letters. Being half a minute
        // newer, this message stands below the other.
        _messages.AddMessageGlobal(Say(_marek, new string('a', 1_000_000) + ".", 0.5));
        Frames(5);
        Assert.Equal([shown, new string('a', 140)], Shown(window));
        var labels = window.Object.GetAllBelow<MessageItem>().First(item => item.Info!.Message == shown).Object.GetAllBelow<Label>();
        // The label may hold word joiners (U+2060), which are invisible, so they are taken out
        // before the comparison. What is then left must be the whole text, tags included.
        Assert.Contains(labels, label => label.ShownText.Replace("\u2060", "") == shown);
        // The same kind of address that was starred out in the world's room must arrive unchanged
        // here.
        _messages.AddMessageClan(Say(_marek, "http://our.page", 1));
        Press("Legion");
        Assert.Equal(["http://our.page"], Shown(window));
    }

    /// <summary>
    /// 140 letters without a space are as much as a message can hold, and can be broken only inside
    /// the word.
    /// </summary>
    [Fact]
    public void ALongWordHasRoomForAllOfItsLines()
    {
        var window = Open<ChatWindow>();
        _messages.AddMessageGlobal(Say(_marek, new string('W', 140), 1));
        Frames(5);
        var words = Assert.Single(window.Object.GetAllBelow<Label>(), static label => label.Text.StartsWith("WWW"));
        // The natural height is what the text needs at the label's width. More than 100 shows that
        // it was broken into several lines, and the label's own height as the upper bound shows
        // that none is cut off.
        Assert.InRange(words.Placement.GetNaturalHeight(words.Rect.Width), 100, words.Rect.Height);
    }

    /// <summary>
    /// An application asks for an answer until a newer answer about the same player is known. The
    /// ages decide: the application is 5 minutes old, so a denial of 6 minutes ago leaves it open
    /// and an approval of 4 minutes ago closes it.
    /// </summary>
    [Fact]
    public void AnAnsweredApplicationIsGone()
    {
        // The type is found by its properties: one may apply to such a legion, and isn't let in
        // without an answer.
        Profile.PlayerClan!.Clan!.clanType = App.Clan.Types.First(type => type is { allowApplication: true, autoJoin: false }).key;
        var window = Open<ChatWindow>();
        Press("Legion");
        var application = Say(_polly, "", 5, ChatMessageType.MembershipCreated, _polly);
        _messages.AddMessageClan(application);
        Frames(5);
        Assert.True(Assert.Single(window.Object.GetAllBelow<MessageItem>()).Info!.ShowDialog);
        // This answers an earlier application.
        _messages.AddMessageClan(Say(_marek, "", 6, ChatMessageType.MembershipDenied, _polly));
        Frames(5);
        Assert.Single(window.Object.GetAllBelow<MessageItem>());
        _messages.AddMessageClan(Say(_marek, "", 4, ChatMessageType.MembershipApproved, _polly));
        Frames(5);
        // Messages from before the player joined may arrive only now.
        _messages.ClanHistoryReceived([application]);
        Frames(5);
        // The late history brings the application back after its answer, and it must stay away all
        // the same.
        Assert.Empty(window.Object.GetAllBelow<MessageItem>());
        // The denial and the approval remain as events.
        Assert.Equal(2, window.Object.GetAllBelow<ClanEventItem>().Count);
    }

    /// <summary>A player applies on the server, the application appears in the legion's chat, and its button accepts the player.</summary>
    [Fact]
    public void SomebodyIsLetInFromTheRoomOfHisLegion()
    {
        // Unlike the other tests this one needs a real connection, so the keeper and the chat
        // server are put in place before the player signs in again.
        Host.Put<IConnectionKeeper>(new ScriptedKeeper());
        using var chat = new ChatServer(Server.ChatAccounts, Time, Directory.CreateDirectory(Path.Combine(Folder, "chat")).FullName);
        Server.Chat = chat;
        var legion = EnterLegion();
        var level = Data.PlayerLevels[^1].UniqueId;
        var guest = UniqueId.Generate();
        // The legion is changed to the type that asks first; otherwise there might be no
        // application to answer. The lowest entry of the ranks is required.
        Change(
            player => Server.Legions.Edit(player, legion, AsksFirst, new()
            {
                icon = new() { background = Data.ClanBadgeBackgrounds[0].UniqueId, pattern = Data.ClanBadgePatterns[0].UniqueId },
                minimumRank = Data.Ranks[0].UniqueId,
            }));
        SignIn(Profile.Id);
        App.UpdatePlayerClan();
        App.NotifyServerSyncDone();
        // The window is opened only when the chat is connected and the profile has the legion from
        // the server instead of the constructor's.
        FramesUntil(() => _messages.IsConnected() && Profile.PlayerClan?.Clan?.publicId == legion);
        var window = Open<ChatWindow>();
        Press("Legion");
        // The calls below block this thread until the server is done. A continuation that had to
        // run in the client's context would never get its turn meanwhile.
        LeaveContext();
        // The guest has no client; he acts directly on the server. The first call gives him the
        // highest level and fetches the public id by which he is looked up at the end.
        var guestId = Server.Use(guest, player =>
        {
            player.User.levelId = level;
            return player.User.publicId;
        }).AsTask().GetAwaiter().GetResult();
        Server.Use(guest, player =>
        {
            Server.Legions.Apply(player, legion);
            return true;
        }).AsTask().GetAwaiter().GetResult();
        FramesUntil(() => window.Object.GetAllBelow<MessageItem>().Exists(static item => item.Info!.ShowDialog));
        Press("Let in");
        FramesUntil(() => !window.Object.GetAllBelow<MessageItem>().Exists(static item => item.Info!.ShowDialog));
        // The server is asked, because the window could drop the button without the guest having
        // been let in.
        Assert.Equal(legion, Server.Legions.Of(guestId)!.Id);
    }

    /// <summary>
    /// Blocking hides messages that are already shown, without a new history. The second half
    /// checks that the list of the blocked survives being stored and read again.
    /// </summary>
    [Fact]
    public void WhoIsBlockedIsGoneAtOnceAndCanBeReadAgain()
    {
        var window = Open<ChatWindow>();
        _messages.GlobalHistoryReceived([Say(_marek, "rude", 3), Say(_polly, "hi", 2)]);
        Frames(5);
        Press(window.Object.GetAllBelow<MessageItem>().First(item => item.Info!.Message == "rude").Object.GetBelow<Button>()!);
        Press("Block");
        // Block asks for confirmation first, and the last active button of that popup confirms.
        Press(Manager.Object.GetAllBelow<PopUpCustomButton>().Last(button => button.ActiveInScene).Object.Get<Widget>()!);
        Assert.Equal(["hi"], Shown(window));
        // Names may contain the separators of the stored list.
        Host.Get<ShieldList>().Add(new(default, default, "a/b|c%2F", _polly.publicID));
        // An entry that can't be read is put in front of the stored ones. It must be skipped
        // without taking the others with it.
        Host.Get<Preferences>().Set(ShieldList.Key, "broken|" + Host.Get<Preferences>().GetText(ShieldList.Key));
        var kept = new ShieldList(Host);
        // Who was blocked last comes first. Polly's odd name comes back whole although it contains
        // a slash, a bar and a percent code.
        Assert.Equal(["a/b|c%2F", "Marek"], kept.Players.Select(player => player.Name));
        kept.Remove(kept.Players[0]);
        // Another list is read from the preferences, which shows that the removal was stored and
        // not just made in memory.
        Assert.Equal(["Marek"], new ShieldList(Host).Players.Select(player => player.Name));
    }

    /// <summary>The next player comes to lie under the pointer.</summary>
    [Fact]
    public void ADoubleClickUnblocksOnePlayer()
    {
        var blocked = Host.Get<ShieldList>();
        blocked.Add(new(default, default, "Marek", _marek.publicID));
        blocked.Add(new(default, default, "Polly", _polly.publicID));
        var button = Open<ShieldListWindow>().GetBelow<SmallButton>()!;
        // The second press follows too quickly to be meant for the next player, so one of the two
        // stays blocked.
        PressInHaste(button);
        PressInHaste(button);
        Assert.Single(blocked.Players);
        // An unhurried press counts again, so the button isn't locked for good.
        Press(button);
        Assert.Empty(blocked.Players);
    }

    /// <summary>The options window has the same switch.</summary>
    [Fact]
    public void WhetherOthersAreToldIsShownAsItIs()
    {
        var popup = Open<PublishPlayerEventEnabledPopup>();
        Assert.True(popup.Object.GetBelow<Toggle>()!.IsOn);
        Manager.Back();
        Frames(30, 0.02);
        // The setting changes while the popup is closed. Opening the same popup again must read it
        // anew instead of showing the switch as it was left.
        App.ChatPublishPlayerEventEnabled = false;
        Open(popup);
        Assert.False(popup.Object.GetBelow<Toggle>()!.IsOn);
        Press(popup.Object.GetBelow<Toggle>()!);
        Assert.True(App.ChatPublishPlayerEventEnabled);
    }

    /// <summary>Only messages that players wrote can be cleared.</summary>
    [Theory]
    [InlineData("World", true)]
    [InlineData("Notices", false)]
    public void OnlyWhatPeopleSaidCanBeCleared(string room, bool canBeCleared)
    {
        var window = Open<ChatWindow>();
        Press(room);
        // The button has no text to search for, so it is found by its picture.
        Press(window.Object.GetAllBelow<Button>().First(static button => button.Object.GetBelow<Image>()?.Picture == Icons.Get("more")));
        // The entry is in the menu of both rooms; what differs is whether it can be pressed.
        Assert.Equal(
            canBeCleared, window.Object.GetAllBelow<Button>().First(static button => button.Text == "Clear this tab").Interactable);
    }

    /// <summary>Two legions at war share a chat room, in which a blocked player's messages are hidden, too.</summary>
    [Fact]
    public void WhoIsBlockedIsGoneFromTheWarsRoomAtOnce()
    {
        // The room stands on its own here, without the chat window around it.
        var room = new ClanWarChat();
        Manager.Object.AddChild(room.Object);
        Frames(5);
        foreach (var (from, text) in ((UserInfo, string)[])[(_marek, "rude"), (_polly, "hi"), (_marek, "very rude")])
            room.AddMessage(Say(from, text, 1));
        Frames(5);
        Assert.Equal(3, room.Object.GetAllBelow<MessageItem>().Count);
        // This goes through the list of bans and not the ShieldList, with an end that is never
        // reached. Both of Marek's messages must go, though they were shown before the ban.
        Host.Get<PlayerBanList>().Ban(_marek.publicID, DateTime.MaxValue);
        _messages.UpdateShieldContent();
        Frames(5);
        Assert.Equal("hi", Assert.Single(room.Object.GetAllBelow<MessageItem>()).Info!.Message);
    }

    /// <summary>The chat's rules must be accepted in the war's room, too.</summary>
    [Fact]
    public void TheRulesComeBeforeTheFirstWordToBothLegions()
    {
        Host.Get<Preferences>().Set(MessagesController.CheckTermsOfServiceSaveKey, 0);
        var room = new ClanWarChat();
        Manager.Object.AddChild(room.Object);
        Frames(5);
        // False means that the text wasn't taken. Instead of sending it, the attempt brings up the
        // rules.
        Assert.False(room.GetBelow<ChatInput>()!.Say!("hello", null));
        Frames(30, 0.02);
        Assert.True(Manager.IsOnTop(Manager.Take<TermsOfServiceWindow>()));
        Press("I will");
        Assert.True(_messages.HasAcceptedTerms);
        // This time the rules must stay closed. Whether the text is taken isn't checked, as there
        // is no chat server here.
        room.GetBelow<ChatInput>()!.Say!("hello", null);
        Assert.False(Manager.IsOnTop(Manager.Take<TermsOfServiceWindow>()));
    }

    /// <summary>The Enter key sends in each room after a change of rooms, and text that couldn't be sent stays in the field.</summary>
    [Fact]
    public void EnterSendsWhereverOneHasBeen()
    {
        var said = new List<string>();
        var window = Open<ChatWindow>();
        var input = window.GetBelow<ChatInput>()!;
        // The input is cut off from the real chat: nothing stands in its way, and Say is replaced
        // by a list that the test can read.
        input.Obstacle = null;
        // While this is false, Say refuses the text like a chat that can't send.
        var canHear = true;
        input.Say = (text, _) =>
        {
            if (canHear)
                said.Add(text);
            return canHear;
        };
        // Legion comes twice, since a return to a room could lose the Enter key or make it send
        // twice. Exactly six entries in the list rule out both.
        foreach (var room in (string[])["Legion", "World", "Legion"])
        {
            Press(room);
            input.Interactable = true;
            Write($"hello {room}");
            Write("and again");
        }
        Assert.Equal(["hello Legion", "and again", "hello World", "and again", "hello Legion", "and again"], said);
        canHear = false;
        Write("lost");
        // The refused text stays in the field, so that it can be sent again below; success then
        // empties the field.
        Assert.Equal("lost", input.Field.Text);
        canHear = true;
        Write(input.Field.Text);
        Assert.Equal(("lost", ""), (said[^1], input.Field.Text));

        // Frames pass between the steps, so that the field is being edited and knows its new text
        // before Enter arrives.
        void Write(string text)
        {
            input.Field.Edit();
            Frames(2);
            input.Field.Text = text;
            Frames(2);
            Press(Key.Enter);
            Frames(2);
        }
    }

    /// <summary>The message calls who was chosen from the suggested names, unless his name was deleted again.</summary>
    [Theory]
    [InlineData("well done @Polly ", true)]
    [InlineData("well done", false)]
    public void WhoIsChosenByNameIsCalled(string text, bool isCalled)
    {
        // The suggestions come from the members of the legion, so Polly is made one.
        Profile.PlayerClan!.Clan!.members = [new() { publicId = _polly.publicID, name = "Polly" }];
        var input = Open<ChatWindow>().GetBelow<ChatInput>()!;
        var said = new List<(string, UniqueId?)>();
        input.Say = (text, called) =>
        {
            // The list of those called is null when nobody is; otherwise Single insists on exactly
            // one.
            said.Add((text, called?.Single()));
            return true;
        };
        Press("Legion");
        input.Interactable = true;
        input.Field.Edit();
        Frames(2);
        input.Field.Text = "well done @po";
        Frames(2);
        Press("@Polly");
        Assert.Equal("well done @Polly ", input.Field.Text);
        // Without a chat server, the window closes the field again and again.
        (input.Field.Text, input.Interactable) = (text, true);
        Press(Key.Enter);
        // In the second case the name was chosen but is missing from the final text, so the choice
        // must be forgotten.
        Assert.Equal([(text, isCalled ? _polly.publicID : null)], said);
    }

    /// <summary>Moderators are marked in the chat and can't be blocked.</summary>
    [Fact]
    public void WhoKeepsOrderIsKnownByIt()
    {
        // Moderators are listed by their public ids as text, and Marek becomes one before his
        // message arrives.
        App.Env.gameMasters = [_marek.publicID.ToString()];
        var window = Open<ChatWindow>();
        _messages.GlobalHistoryReceived([Say(_marek, "calm down", 3), Say(_polly, "hi", 2)]);
        Frames(5);
        var items = window.Object.GetAllBelow<MessageItem>().OrderBy(static item => item.Info!.Timestamp).ToList();
        Assert.Equal([true, false], items.Select(static item => item.Info!.IsGM));
        foreach (var item in items)
            item.ShowButtons();
        Frames(2);
        // The buttons of both messages are open, so the single Block must be Polly's.
        Assert.Single(window.Object.GetAllBelow<Button>(), static button => button is { Text: "Block", ActiveInScene: true });
    }

    /// <summary>
    /// A report goes to the server, and its switch hides the offender for a day at the same time.
    /// </summary>
    [Fact]
    public void WhoIsReportedCanBeSilentForADay()
    {
        var window = Open<ChatWindow>();
        _messages.AddMessageGlobal(Say(_marek, "rude", 3));
        Frames(5);
        Press(window.Object.GetBelow<MessageItem>()!.Object.GetBelow<Button>()!);
        Press("Report");
        var report = Manager.Take<ReportAbuseWindow>();
        var submit = report.Object.GetAllBelow<Button>().Last(button => button.Text == "Report");
        // A report needs a reason before it can be sent.
        Assert.False(submit.Interactable);
        Press("Insults");
        Assert.True(submit.Interactable);
        Press(report.Object.GetBelow<Toggle>()!);
        Press(submit);
        Assert.False(report.Active);
        Assert.Empty(Shown(window));
        var reported = new List<AbuseReport>();
        // The report is read from the player's account on the server, not from the client.
        Change(player => reported.AddRange(player.Account.Reports));
        // The reason that reads "Insults" on the button is stored under another name, along with
        // the offender and his words.
        Assert.Equal(
            [(_marek.publicID, "offensiveLanguageOrContent", "rude")],
            reported.Select(report => (report.Offender, report.Reason, report.Message)));

        // 25 hours are past the day of silence, so Marek is heard again without being unblocked.
        Time.Offset += TimeSpan.FromHours(25);
        _messages.AddMessageGlobal(Say(_marek, "sorry", 0));
        Frames(5);
        Assert.Contains("sorry", Shown(window));
    }

    /// <summary>
    /// Y grows upwards, so the greatest centre belongs to the topmost message.
    /// </summary>
    private float TopOf(ChatWindow window) =>
        window.Object.GetAllBelow<MessageItem>().Max(static item => item.Placement.GetBounds().Centre.Y);

    /// <summary>
    /// The order comes from where the messages stand on the screen, so the tests check the layout
    /// and not just the list behind it.
    /// </summary>
    private static IEnumerable<string> Shown(ChatWindow window) =>
        window.Object.GetAllBelow<MessageItem>().OrderBy(static item => -item.Placement.GetBounds().Centre.Y)
            .Select(static item => item.Info!.Message);

    /// <summary>
    /// A negative age puts the message into the future. Each call makes a new id, so a test that
    /// wants the same message twice has to pass on the same object.
    /// </summary>
    private ChatMessage Say(
        UserInfo from, string text, double minutesAgo, ChatMessageType type = ChatMessageType.Normal, UserInfo? about = null) =>
        new("", new()
        {
            id = UniqueId.Generate(), timestamp = App.ServerTime.AddMinutes(-minutesAgo), type = type, message = text,
            requestor = from, player = about,
        });
}
