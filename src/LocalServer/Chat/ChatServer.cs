/*
 * Runs an MQTT broker whose event handlers decide who may connect, subscribe, publish and receive,
 * and an HTTP host that serves the rooms' history under the same ticket and room rules. A player's
 * message goes through OnPublishing and ChatRules.Admit to Write, which gives it an id and a time,
 * stores it and returns the bytes that replace what the player sent. The server's own messages
 * enter through Tell, pass the same Write and are injected without a sender. The handlers share
 * the known players in _people, which OnConnecting fills and the disconnect handler empties.
 */
using System.Net;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using System.Text.Json.Nodes;
using System.Threading.Tasks;
using Duskroll.Core.Languages;
using Duskroll.LocalServer.Http;
using Duskroll.Server;
using Duskroll.Social.Chat;
using Microsoft.AspNetCore.Http;
using MQTTnet;
using MQTTnet.Protocol;
using MQTTnet.Server;
using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.LocalServer.Chat;

/// <summary>The chat of an account server: an MQTT broker that knows its players, and the history of each room.</summary>
public sealed class ChatServer : IChat
{
    private const string FileName = "chat.db";

    /// <summary>Timeout for clients that connect but don't sign in.</summary>
    private static readonly TimeSpan _timeout = TimeSpan.FromSeconds(10);

    private readonly IChatAccounts _accounts;
    private readonly TimeProvider _time;
    private readonly ChatPeople _people;
    private readonly ChatHistory _history;
    private readonly ChatListener _listener;
    private readonly MqttServer _broker;
    private readonly HttpHost _http;

    /// <summary>Port 0 picks a free one. The history is kept in <paramref name="folder"/>. Other machines can only connect with a
    /// certificate.</summary>
    public ChatServer(
        IChatAccounts accounts, TimeProvider time, string folder, int port = 0, int historyPort = 0, X509Certificate2? certificate = null)
    {
        (_accounts, _time, UsesTls) = (accounts, time, certificate != null);
        _people = new ChatPeople(accounts, time);
        _history = new ChatHistory(Path.Combine(folder, FileName), time);
        _listener = new ChatListener(port, certificate, time);
        var factory = new MqttServerFactory();
        // The listener is the broker's only adapter, so players' connections come in through it,
        // with its port and certificate.
        _broker = factory.CreateMqttServer(
            factory.CreateServerOptionsBuilder().WithDefaultCommunicationTimeout(_timeout).Build(), [_listener]);
        _broker.ValidatingConnectionAsync += OnConnecting;
        _broker.InterceptingSubscriptionAsync += OnSubscribing;
        _broker.InterceptingPublishAsync += OnPublishing;
        _broker.InterceptingClientEnqueueAsync += OnDelivering;
        _broker.ClientDisconnectedAsync += gone =>
        {
            // On a takeover the same player has connected again under the same id, and the end of
            // the old connection must not remove the entry that the new one uses.
            if (UniqueId.TryParse(gone.ClientId, out var id) && gone.DisconnectType != MqttClientDisconnectType.Takeover)
                _people.Leave(id);
            return Task.CompletedTask;
        };
        // Started only after the handlers are attached; otherwise a client could connect before
        // anything checks it.
        _broker.StartAsync().GetAwaiter().GetResult();
        _http = new HttpHost(time, historyPort, certificate != null, certificate);
        _http.Map("history", SendHistory);
    }

    public int Port => _listener.Port;

    /// <summary>
    /// Taken from the address of the running host, because the requested port may have been 0.
    /// </summary>
    public int HistoryPort => new Uri(_http.Address).Port;

    public bool UsesTls { get; }

    public void Tell(string room, ChatMessageObject message)
    {
        // Done before the message is injected, because OnDelivering looks up each recipient in the
        // same _people and should judge him by his new legion.
        foreach (var person in (ChatMessageObject.UserInfo?[])[message.player, message.requestor, message.newOwner])
        {
            if (person != null)
                _people.Invalidate(person.publicID);
        }
        try
        {
            // Write runs first and adds the message to the history, so it is kept there even if
            // the broker then turns out to have stopped.
            _broker.InjectApplicationMessage(new InjectedMqttApplicationMessage(
                new MqttApplicationMessage { Topic = room, PayloadSegment = Write(room, message) })).GetAwaiter().GetResult();
        }
        catch (InvalidOperationException)
        {
            // The broker has stopped, and nobody listens.
        }
    }

    /// <summary>
    /// The history is closed last, because both the HTTP host and the broker's handlers use it.
    /// </summary>
    public void Dispose()
    {
        _http.Dispose();
        _broker.StopAsync(new MqttServerStopOptions()).GetAwaiter().GetResult();
        _broker.Dispose();
        _history.Dispose();
    }

    /// <summary>Parses the sign-in ticket that the game sends as its password.</summary>
    private static bool TryRead(string? pass, out RoomTicket ticket)
    {
        ticket = default;
        // Accepts just two parts, the game's name and hex digits, separated by a colon.
        // Convert.FromHexString throws on an odd length or other characters, so these are ruled
        // out first: "0a1" fails with three digits, "0a1b" gives two bytes. The limit of 200
        // digits allows at most 100 bytes.
        if (pass?.Split(':') is not [ChatRooms.Game, var hex] || hex.Length > 200 || hex.Length % 2 != 0 || !hex.All(char.IsAsciiHexDigit))
            return false;
        return RoomTicket.TryRead(Convert.FromHexString(hex), out ticket);
    }

    /// <summary>
    /// Null stands for an invalid ticket as well as for an account server that doesn't respond, so
    /// callers refuse the player in both cases.
    /// </summary>
    private async Task<ChatPerson?> Identify(string? pass)
    {
        try
        {
            return TryRead(pass, out var ticket) ? await _accounts.Admit(ticket) : null;
        }
        catch (IOException e)
        {
            Log.Warning($"A player can't sign in to the chat: {e.Message}");
            return null;
        }
    }

    private async Task OnConnecting(ValidatingConnectionEventArgs guest)
    {
        // The other handlers know a client only by its id, so it has to be the id of the player to
        // whom the ticket belongs. Without this comparison, a valid ticket would let a client act
        // under another player's id.
        if (guest.Password == guest.UserName && await Identify(guest.Password) is { } person && guest.ClientId == person.Id.ToString())
            _people.Enter(person);
        else
            guest.ReasonCode = MqttConnectReasonCode.NotAuthorized;
    }

    private async Task OnSubscribing(InterceptingSubscriptionEventArgs wish)
    {
        wish.TopicFilter.QualityOfServiceLevel = MqttQualityOfServiceLevel.AtMostOnce;
        var room = wish.TopicFilter.Topic;
        // The client subscribes once, and a war may have begun since the cached data were fetched.
        if (await Find(wish.ClientId) is { } known && !known.MayEnter(room))
            _people.Invalidate(known.Id);
        // Looked up again, because the person found above may just have been invalidated. Only
        // this second answer decides.
        if (await Find(wish.ClientId) is { } person && person.MayEnter(room))
        {
            if (ChatPerson.LanguageOf(room) is { } language)
                await ReportLanguage(new(person.Id, language));
            return;
        }
        wish.ProcessSubscription = false;
        wish.Response.ReasonCode = MqttSubscribeReasonCode.NotAuthorized;
    }

    private async Task ReportLanguage(IChatAccounts.Listener listener)
    {
        try
        {
            await _accounts.Hear(listener);
        }
        catch (IOException)
        {
            // The account server is down, and keeps the language that it knows.
        }
    }

    /// <summary>Only messages of players are checked; those of the server have no sender.</summary>
    private async Task OnPublishing(InterceptingPublishEventArgs said)
    {
        if (string.IsNullOrEmpty(said.ClientId))
            return;
        // Refused until the end of the method, so each early return drops the message.
        said.ProcessPublish = false;
        var message = said.ApplicationMessage;
        if (!UniqueId.TryParse(said.ClientId, out var id) || !_people.TrySpeak(id) || await _people.Find(id) is not { } person)
            return;
        if (ChatRules.Admit(
            person, message.Topic, System.Buffers.BuffersExtensions.ToArray(message.Payload),
            _time.GetUtcNow().UtcDateTime) is not { } heard)
            return;
        if (heard.notification != null)
        {
            // Not awaited, so that publishing doesn't wait for the account server. This is
            // possible because AnnounceFeats catches its own exceptions. The player's message
            // itself is dropped.
            _ = AnnounceFeats(person, message.Topic);
            return;
        }
        (message.PayloadSegment, message.Retain, message.QualityOfServiceLevel) =
            (Write(message.Topic, heard), false, MqttQualityOfServiceLevel.AtMostOnce);
        // The payload is now the server's own text. Retain is off, so the broker keeps no copy for
        // later subscribers, who get older messages from the history.
        said.ProcessPublish = true;
    }

    private async Task AnnounceFeats(ChatPerson person, string room)
    {
        try
        {
            // The accounts hand out each achievement once, so a repeated request doesn't announce
            // it again.
            foreach (var feat in await _accounts.TakeFeats(person.Id))
            {
                Tell(room, new()
                {
                    type = ChatMessageObject.ChatMessageType.Normal,
                    message = feat[LocalizationData.DefaultBaseLanguage],
                    requestor = person.User,
                    clan = person.Clan,
                    notification = new() { notificationType = ChatMessageObject.NotificationType.PlayerEvent, messagesDict = feat },
                });
            }
        }
        catch (Exception e)
        {
            Log.Warning($"Announcing the achievements of {person.Id} failed: {e.Message}");
        }
    }

    /// <summary>Called for each recipient: one who has left the legion or war meanwhile doesn't get the message.</summary>
    private async Task OnDelivering(InterceptingClientApplicationMessageEnqueueEventArgs message) =>
        message.AcceptEnqueue = await Find(message.ReceiverClientId) is { } person && person.MayEnter(message.ApplicationMessage.Topic);

    private async ValueTask<ChatPerson?> Find(string clientId) => UniqueId.TryParse(clientId, out var id) ? await _people.Find(id) : null;

    /// <summary>
    /// Each call creates a new id and a new entry in the history, so it must be called once per
    /// message, and only for messages that have been admitted. A timestamp that is already set is
    /// kept.
    /// </summary>
    private byte[] Write(string room, ChatMessageObject message)
    {
        var text = CreateMessageJson(
            message, UniqueId.Generate(), message.timestamp == default ? _time.GetUtcNow().UtcDateTime : message.timestamp);
        _history.Add(room, text);
        return Encoding.UTF8.GetBytes(text);
    }

    private async Task SendHistory(HttpContext context, string room)
    {
        // A missing or unreadable limit becomes 0.
        var most = int.TryParse(context.Request.Query["limit"], out var limit) ? limit : 0;
        // The query's userid carries the whole sign-in ticket, not just an id.
        if (await Identify(context.Request.Query["userid"]) is not { } person || !person.MayEnter(room))
        {
            context.Response.StatusCode = (int)HttpStatusCode.Forbidden;
            return;
        }
        context.Response.ContentType = "application/json";
        await context.Response.WriteAsync(
            Json.Text(new JsonArray(
                [.. _history.Read(room, most).Select(payload => new JsonObject { ["payload"] = payload, ["topic"] = room })])));
    }
}
