/*
 * Speaks to the chat server directly over MQTT, sending what the game's own client would not. The
 * tests make a pass with Pass or PassOfOther, open a bare connection with Connect, and push
 * hand-written JSON or topic filters through Publish and Subscribe. What gets through is read on a
 * second, regular line from Enter, or from the history over HTTP. Silence can't be awaited, so a
 * test sends a later message that has to be heard and then looks at what came before it. The
 * second player is Rookie with OtherId, and the host's profile is Mara.
 */
using System.Net.Http;
using System.Text;
using Duskroll.Server;
using Duskroll.Social.Chat;
using MQTTnet;
using MQTTnet.Formatter;
using MQTTnet.Protocol;

namespace Duskroll.Tests.Social;

/// <summary>A manipulated client that sends the chat what no real one would.</summary>
public sealed class IntruderTests : ChatServerTest
{
    /// <summary>
    /// The start of a message's JSON without its braces. Each use adds the value and closes the
    /// object: with "hi" it becomes {"type":1,"message":"hi"}.
    /// </summary>
    private const string Normal = "\"type\":1,\"message\":";

    /// <summary>
    /// Registered nowhere in this class, and used both as an unknown player and as a legion to
    /// which the intruder doesn't belong.
    /// </summary>
    private readonly UniqueId _stranger = UniqueId.Generate();

    private string World => ChatRooms.World;

    private string English => ChatRooms.OfLanguage("en");

    [Fact]
    public void OnlyWhoIsSignedInComesInAndAsHimself()
    {
        // The valid combination is own, pass, pass. The cases depart from it with another player's
        // id, a password unlike the user, an id in place of the ticket, a ticket made from another
        // token or for another door, or with missing or overlong texts.
        var pass = PassOfOther();
        var (own, stranger) = (OtherId.ToString(), _stranger.ToString());
        // A ticket for a battle can be intercepted on the way there, so it must not open the chat.
        var ticket = PassOfOther(RoomTicket.Door.Battle);
        (string Id, string User, string? Password)[] cases =
        [
            (Profile.PublicId.ToString(), pass, pass),
            (own, pass, "quennard:"),
            (own, "quennard:", "quennard:"),
            (own, $"quennard:{own}", $"quennard:{own}"),
            (own, Pass(OtherId, "another token"), null),
            (own, ticket, ticket),
            (stranger, Pass(_stranger, ""), null),
            (own, "", ""),
            ("", pass, pass),
            (own, new string('A', 3000), new string('A', 3000)),
        ];
        foreach (var (id, user, password) in cases)
            Assert.Null(Connect(id, user, password));
        // Comes last to show that the refusals above were due to the altered data and not to a
        // chat that lets nobody in.
        Assert.NotNull(Connect(own, pass, pass));
    }

    [Fact]
    public void WhatHeSaysIsCutToWhatHeMay()
    {
        var (rooms, entered) = ((string[])[World, English, ClanRoom, ChatRooms.Notices], 0);
        var heard = Enter(Host, rooms);
        foreach (var room in rooms)
            heard.Line.RegisterSubscription(room, () => entered++);
        // A message sent before the four subscriptions stand would be missed, and the cases that
        // expect silence would then pass without proving anything.
        Until(() => entered >= rooms.Length);
        var messages = new List<ChatController.ChatMessageObject>();
        foreach (var room in rooms)
            heard.Line.SetOnMessageReceived(room, message => Take(message.Message), false);
        var intruder = Connect(OtherId.ToString(), PassOfOther())!;
        // A forged sender inside the payload. The server has to replace it with the player of the
        // connection, which the check of requestor below confirms.
        var me = $"\"requestor\":{{\"publicID\":\"{Profile.PublicId}\",\"name\":\"Mara\"}}";
        (string Room, string Said, string? Heard)[] cases =
        [
            (World, $"{{{Normal}\"as Mara\",{me},\"timestamp\":\"2039-01-01T00:00:00Z\"}}", "as Mara"),
            (World, $"{{{Normal}\"{new string('x', 5000)}\"}}", new string('x', 140)),
            (World, $"{{{Normal}\"a\\nb\\u202Ec\\u0000\"}}", "a bc "),
            (World, $"{{{Normal}\"   \"}}", null),
            (World, $"{{{Normal}\" \u3164\u200D\uFE0F\U000E0080 \"}}", null),
            (World, $"{{{Normal}null}}", null),
            (World, "{\"type\":99,\"message\":\"what\"}", null),
            (World, "[1,2", null),
            (World, "[]", null),
            (World, "\"text\"", null),
            (World, $"{{{Normal}{{\"a\":1}}}}", null),
            (ClanRoom, $"{{\"type\":8,{me},\"player\":{{\"publicID\":\"{OtherId}\"}}}}", null),
            (ClanRoom, "{\"type\":7}", null),
            (ClanRoom, "{\"type\":13}", null),
            (World, $"{{{Normal}\"The game gives gold\",\"notification\":{{\"notificationType\":1}}}}", null),
            (ChatRooms.Notices, $"{{{Normal}\"The game gives gold\",\"notification\":{{\"notificationType\":1}}}}", null),
            (ChatRooms.Notices, $"{{{Normal}\"hello\"}}", null),
            (English, $"{{{Normal}\"Mara has lost everything\",\"notification\":{{\"notificationType\":2}}}}", null),
            (World, $"{{{Normal}\"Rookie is General now\",\"notification\":{{\"notificationType\":2}}}}", null),
            (English, $"{{{Normal}\"Rookie is General now\",\"notification\":{{\"notificationType\":2}}}}", null),
        ];
        var turn = 0;

        // Simulated players keep talking meanwhile.
        void Take(ChatController.ChatMessageObject message)
        {
            // A message without a sender is kept, so that a forged notice would be noticed too.
            if (message.requestor is not { } sender || Server.People.Find(sender.publicID) == null)
                messages.Add(message);
        }

        // An expected null means that nothing may be heard. Otherwise the text must match exactly:
        // 5000 letters arrive as 140, and in the third case the line break and the null character
        // become spaces while U+202E vanishes.
        foreach (var (room, said, expected) in cases)
        {
            // A valid message marks the end of each case.
            var end = $"end {turn++}";
            // The twenty cases send forty messages from one client, and the chat drops part of a
            // quick flood, so they are spread out in time.
            Time.Advance(5);
            messages.Clear();
            Publish(intruder, room, said);
            // Goes to the world room even if the case used another one, because the handlers of
            // the four rooms fill the same list.
            Publish(intruder, World, $"{{{Normal}\"{end}\"}}");
            Until(() => messages.Exists(message => message.message == end));
            var others = messages.Where(message => message.message != end).ToList();
            Assert.True(
                expected == null ? others.Count == 0 : others.Count == 1 && others[0].message == expected,
                $"{said[..Math.Min(90, said.Length)]} was heard as {others.FirstOrDefault()?.message}");
            Assert.All(messages, message => Assert.Equal((OtherId, "Rookie"), (message.requestor!.publicID, message.requestor.name)));
            // Rejects the forged timestamp of 2039: the time has to be the server's own, at most a
            // minute old.
            Assert.All(messages, message => Assert.InRange(message.timestamp, Server.Now.AddMinutes(-1), Server.Now));
        }
    }

    [Fact]
    public void WhoHasLeftALegionIsNotHeardThereAnyMore()
    {
        var ((line, heard, _), entered) = (Enter(Host, World, ClanRoom), 0);
        foreach (var room in (string[])[World, ClanRoom])
            line.RegisterSubscription(room, () => entered++);
        Until(() => entered >= 2);
        var former = Connect(OtherId.ToString(), PassOfOther())!;
        // Shows that he was heard as a member, so the later silence is due to his leaving.
        Publish(former, ClanRoom, $"{{{Normal}\"goodbye\"}}");
        Until(() => heard.Contains("Rookie: goodbye"));
        using (Other.Enter())
            Answer(Client.LeaveClan(Clan));
        // The connection is still the one from before he left, so the right to speak has to be
        // checked with the message and not just on connecting.
        Publish(former, ClanRoom, $"{{{Normal}\"let me in\"}}");
        Publish(former, World, $"{{{Normal}\"the end\"}}");
        Until(() => heard.Contains("Rookie: the end"));
        Assert.DoesNotContain("Rookie: let me in", heard);
    }

    [Fact]
    public void HeCanNeitherFloodTheRoomsNorListenAtOthers()
    {
        var (one, heard, _) = Enter(Host, World, ClanRoom);
        Until(() => one.IsConnected);
        var intruder = Connect(OtherId.ToString(), PassOfOther())!;
        var overheard = 0;
        // Counts whatever is delivered to the intruder, in case a refused filter takes effect
        // nevertheless.
        intruder.ApplicationMessageReceivedAsync += _ =>
        {
            overheard++;
            return System.Threading.Tasks.Task.CompletedTask;
        };
        // Wildcards, rooms of others, and a language code that differs from a valid one only in
        // its capitals.
        string[] filters =
        [
            "#", "chat/#", "chat/quennard/room/+", "chat/quennard/room/#", "+/+/+/+", "$SYS/#",
            ChatRooms.OfClan(_stranger), ChatRooms.OfWar("w"), ChatRooms.OfLanguage("tlh"), ChatRooms.OfLanguage("EN"),
        ];
        foreach (var filter in filters)
            Assert.NotEqual(MqttClientSubscribeResultCode.GrantedQoS0, Subscribe(intruder, filter));

        for (var i = 0; i < 1000; i++)
            Publish(intruder, World, $"{{{Normal}\"{i}\"}}");
        // The limit may still hold after the flood, so the last message is repeated until one gets
        // through.
        Until(() =>
        {
            Publish(intruder, World, $"{{{Normal}\"last\"}}");
            return heard.Contains("Rookie: last");
        });
        Assert.InRange(heard.Count, 1, 40);
        Assert.Equal(0, overheard);

        // A payload above the size limit closes the connection before it is parsed.
        Publish(intruder, World, new string('x', 1 << 20));
        Until(() => !intruder.IsConnected);
    }

    [Fact]
    public void TheHistoryIsForWhoMayBeInTheRoom()
    {
        var (one, heard, _) = Enter(Host, ClanRoom);
        Until(() => one.IsConnected);
        // Repeated until it comes back, because a connected line may not have its subscription
        // yet.
        Until(() =>
        {
            one.PublishSomething(ClanRoom, Say("secret"));
            return heard.Count > 0;
        });
        Assert.Contains("secret", Ask(ClanRoom, PassOfOther()));
        Assert.Equal("403", Ask(ClanRoom, Pass(OtherId, "")));
        Assert.Equal("403", Ask(ClanRoom, $"quennard:{OtherId}"));
        Assert.Equal("403", Ask(ClanRoom, ""));
        Assert.Equal("403", Ask(ChatRooms.OfClan(_stranger), PassOfOther()));

        // Returns the history's text, or the status code as text when the request is refused.
        string Ask(string room, string pass)
        {
            using var client = new HttpClient();
            using var answer = client.GetAsync($"http://127.0.0.1:{Chat.HistoryPort}/history/{room}?userid={pass}&limit=40").Result;
            return answer.IsSuccessStatusCode ? answer.Content.ReadAsStringAsync().Result : $"{(int)answer.StatusCode}";
        }
    }

    [Fact]
    public void WhoIsBannedIsHeardByNobody()
    {
        // The roles are swapped here: the other player listens, and the host's player is banned.
        var (one, heard, _) = Enter(Other, World);
        Until(() => one.IsConnected);
        var intruder = Connect(Profile.PublicId.ToString(), Pass(Profile.PublicId, Client.AccessToken))!;
        Change(player => player.User.bannedFromChatUntil = Server.Now.AddMinutes(10));
        // The ban lasts 600 seconds. The first message falls at 60, inside it, and the next ones
        // after 660, when it is over.
        Time.Advance(60);
        Publish(intruder, World, $"{{{Normal}\"rude\"}}");
        Time.Advance(600);
        Until(() =>
        {
            Publish(intruder, World, $"{{{Normal}\"sorry\"}}");
            return heard.Contains("Mara: sorry");
        });
        Assert.DoesNotContain("Mara: rude", heard);
    }

    /// <summary>
    /// The ticket is made from door, id and token together, so a pass with one of them changed
    /// doesn't match.
    /// </summary>
    private static string Pass(UniqueId id, string token, RoomTicket.Door door = RoomTicket.Door.Chat) =>
        $"quennard:{Convert.ToHexString(RoomTicket.Of(door, id, token).ToBytes())}";

    private string PassOfOther(RoomTicket.Door door = RoomTicket.Door.Chat)
    {
        // Client answers for the other player until the method returns, so the token read below is
        // his.
        using var _ = Other.Enter();
        return Pass(OtherId, Client.AccessToken, door);
    }

    /// <summary>Returns null when the chat refuses the connection. The game sends its pass as user and password.</summary>
    private IMqttClient? Connect(string id, string user, string? password = null)
    {
        LeaveContext();
        var factory = new MqttClientFactory();
        var client = factory.CreateMqttClient();
        try
        {
            var answer = client.ConnectAsync(factory.CreateClientOptionsBuilder().WithProtocolVersion(MqttProtocolVersion.V311)
                .WithClientId(id).WithCredentials(user, password ?? user).WithTcpServer("127.0.0.1", Chat.Port).Build()).Result;
            // A refusal can arrive as a result code or as an exception, which Result wraps in an
            // AggregateException. Both become null.
            return answer.ResultCode == MqttClientConnectResultCode.Success ? client : null;
        }
        catch (AggregateException)
        {
            return null;
        }
    }

    /// <summary>Returns when the broker has handled the message or closed the connection.</summary>
    private static void Publish(IMqttClient client, string room, string payload)
    {
        try
        {
            // With delivery at least once, the wait ends with the broker's acknowledgement, so
            // that messages published one after the other keep their order.
            client.PublishAsync(new MqttApplicationMessage
            {
                Topic = room, PayloadSegment = Encoding.UTF8.GetBytes(payload), Retain = true,
                QualityOfServiceLevel = MqttQualityOfServiceLevel.AtLeastOnce,
            }).Wait();
        }
        catch (AggregateException)
        {
            // Losing the connection is accepted just for oversized payloads. The case with 5000
            // letters still has to be acknowledged.
            Assert.True(payload.Length > 8000);
        }
    }

    private static MqttClientSubscribeResultCode Subscribe(IMqttClient client, string filter) =>
        client.SubscribeAsync(filter).Result.Items.First().ResultCode;
}
