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

/// <summary>Has the players of an account server chat: a broker that knows who everybody is, and the last messages of each room.</summary>
public sealed class ChatServer : IChat
{
    private const string FileName = "chat.db";

    /// <summary>Whoever comes and doesn't say who he is, is sent away.</summary>
    private static readonly TimeSpan _longestSilence = TimeSpan.FromSeconds(10);

    private readonly IChatAccounts _accounts;
    private readonly TimeProvider _time;
    private readonly ChatPeople _people;
    private readonly ChatHistory _history;
    private readonly ChatDoor _door;
    private readonly MqttServer _broker;
    private readonly HttpHost _http;

    /// <summary>Port 0 takes free ones. What was said is kept in the folder. Other machines are served only with a certificate.</summary>
    public ChatServer(
        IChatAccounts accounts, TimeProvider time, string folder, int port = 0, int historyPort = 0, X509Certificate2? certificate = null)
    {
        (_accounts, _time, UsesTls) = (accounts, time, certificate != null);
        _people = new ChatPeople(accounts, time);
        _history = new ChatHistory(Path.Combine(folder, FileName), time);
        _door = new ChatDoor(port, certificate);
        var factory = new MqttServerFactory();
        _broker = factory.CreateMqttServer(
            factory.CreateServerOptionsBuilder().WithDefaultCommunicationTimeout(_longestSilence).Build(), [_door]);
        _broker.ValidatingConnectionAsync += Admit;
        _broker.InterceptingSubscriptionAsync += Enter;
        _broker.InterceptingPublishAsync += Hear;
        _broker.InterceptingClientEnqueueAsync += Pass;
        _broker.ClientDisconnectedAsync += gone =>
        {
            if (UniqueId.TryParse(gone.ClientId, out var id) && gone.DisconnectType != MqttClientDisconnectType.Takeover)
                _people.Leave(id);
            return Task.CompletedTask;
        };
        _broker.StartAsync().GetAwaiter().GetResult();
        _http = new HttpHost(time, historyPort, certificate != null, certificate);
        _http.Map("history", SendHistory);
    }

    public int Port => _door.Port;

    public int HistoryPort => new Uri(_http.Address).Port;

    public bool UsesTls { get; }

    public void Tell(string room, ChatMessageObject message)
    {
        foreach (var person in (ChatMessageObject.UserInfo?[])[message.player, message.requestor, message.newOwner])
        {
            if (person != null)
                _people.Forget(person.publicID);
        }
        try
        {
            _broker.InjectApplicationMessage(new InjectedMqttApplicationMessage(
                new MqttApplicationMessage { Topic = room, PayloadSegment = Write(room, message) })).GetAwaiter().GetResult();
        }
        catch (InvalidOperationException)
        {
            // It has closed, and nobody listens. What it tells of has happened all the same.
        }
    }

    public void Dispose()
    {
        _http.Dispose();
        _broker.StopAsync(new MqttServerStopOptions()).GetAwaiter().GetResult();
        _broker.Dispose();
        _history.Dispose();
    }

    /// <summary>The ticket that somebody shows, as the game writes it.</summary>
    private static bool TryRead(string? pass, out RoomTicket ticket)
    {
        ticket = default;
        if (pass?.Split(':') is not [ChatRooms.Game, var hex] || hex.Length > 200 || hex.Length % 2 != 0 || !hex.All(char.IsAsciiHexDigit))
            return false;
        return RoomTicket.TryRead(Convert.FromHexString(hex), out ticket);
    }

    private async Task<ChatPerson?> Identify(string? pass)
    {
        try
        {
            return TryRead(pass, out var ticket) ? await _accounts.Admit(ticket) : null;
        }
        catch (IOException e)
        {
            Log.Warning($"Nobody can say who comes to the chat: {e.Message}");
            return null;
        }
    }

    private async Task Admit(ValidatingConnectionEventArgs guest)
    {
        if (guest.Password == guest.UserName && await Identify(guest.Password) is { } person && guest.ClientId == person.Id.ToString())
            _people.Enter(person);
        else
            guest.ReasonCode = MqttConnectReasonCode.NotAuthorized;
    }

    private async Task Enter(InterceptingSubscriptionEventArgs wish)
    {
        wish.TopicFilter.QualityOfServiceLevel = MqttQualityOfServiceLevel.AtMostOnce;
        var room = wish.TopicFilter.Topic;
        // He asks once, and a war may have begun since he was looked at.
        if (await Find(wish.ClientId) is { } known && !known.MayEnter(room))
            _people.Forget(known.Id);
        if (await Find(wish.ClientId) is { } person && person.MayEnter(room))
        {
            if (ChatPerson.LanguageOf(room) is { } language)
                await TellLanguage(new(person.Id, language));
            return;
        }
        wish.ProcessSubscription = false;
        wish.Response.ReasonCode = MqttSubscribeReasonCode.NotAuthorized;
    }

    private async Task TellLanguage(IChatAccounts.Listener listener)
    {
        try
        {
            await _accounts.Hear(listener);
        }
        catch (IOException)
        {
            // The accounts are away, and guess.
        }
    }

    /// <summary>Only what comes from a player is doubted: the game's own words have no sender.</summary>
    private async Task Hear(InterceptingPublishEventArgs said)
    {
        if (string.IsNullOrEmpty(said.ClientId))
            return;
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
            _ = TellFeats(person, message.Topic);
            return;
        }
        (message.PayloadSegment, message.Retain, message.QualityOfServiceLevel) =
            (Write(message.Topic, heard), false, MqttQualityOfServiceLevel.AtMostOnce);
        said.ProcessPublish = true;
    }

    private async Task TellFeats(ChatPerson person, string room)
    {
        try
        {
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
            Log.Warning($"Nobody hears what a player has achieved: {e.Message}");
        }
    }

    /// <summary>Who has left a clan or a war meanwhile doesn't hear it any more.</summary>
    private async Task Pass(InterceptingClientApplicationMessageEnqueueEventArgs message) =>
        message.AcceptEnqueue = await Find(message.ReceiverClientId) is { } person && person.MayEnter(message.ApplicationMessage.Topic);

    private async ValueTask<ChatPerson?> Find(string clientId) => UniqueId.TryParse(clientId, out var id) ? await _people.Find(id) : null;

    private byte[] Write(string room, ChatMessageObject message)
    {
        var text = CreateMessageJson(
            message, UniqueId.Generate(), message.timestamp == default ? _time.GetUtcNow().UtcDateTime : message.timestamp);
        _history.Add(room, text);
        return Encoding.UTF8.GetBytes(text);
    }

    private async Task SendHistory(HttpContext context, string room)
    {
        var most = int.TryParse(context.Request.Query["limit"], out var limit) ? limit : 0;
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
