using System.Collections;
using System.Collections.Concurrent;
using Duskroll.Engine.Web;
using Duskroll.Players;
using Duskroll.Social.Legions;

namespace Duskroll.Social.Chat;

/// <summary>The game's connection to the chat. Reconnects automatically and subscribes again to all topics; callbacks run on the main
/// thread.</summary>
public sealed partial class ChatController : Component
{
    private const int HistoryLength = 40;

    private readonly Dictionary<string, (Action<ChatMessage> Handler, bool TriggerNotification)> _onMessageReceived = [];
    private readonly Dictionary<string, Action<IReadOnlyList<ChatMessage>>> _onHistoryReceived = [];
    private readonly Dictionary<string, Action> _onChatUnsubscribed = [];

    /// <summary>Topics to subscribe to, with a callback for when the history has arrived.</summary>
    private readonly OrderedDictionary<string, Action?> _onSubscribedToTopic = [];
    private readonly HashSet<string> _isSubscribedToTopic = [];

    // Written by network threads, too.
    private readonly ConcurrentQueue<ChatMessage> _messages = [];
    private readonly ConcurrentQueue<Action> _mainThreadActions = [];
    private bool _changedConnectionState;

    /// <summary>Raised for messages of topics that were registered with notifications.</summary>
    public event Action<ChatMessageObject>? OnPossibleNotification;

    public event Action<MqttConnectionState>? MqttConnectionStateChanged;

    /// <summary>True while messages can be sent.</summary>
    public bool IsConnected { get; private set; }

    public MqttConnectionState ConnectionState
    {
        get;
        private set
        {
            if (field == value)
                return;
            (PrevConnectionState, field, _changedConnectionState) = (field, value, true);
        }
    }

    public MqttConnectionState PrevConnectionState { get; private set; }

    /// <summary>Subscribes to a topic, now or once connected, and again after each reconnection. Each time the history is loaded first,
    /// then <paramref name="onSubscribe"/> is called.</summary>
    public void RegisterSubscription(string topic, Action? onSubscribe = null)
    {
        _onSubscribedToTopic[topic] = onSubscribe;
        if (IsConnected)
            Subscribe(topic);
    }

    public void SetOnMessageReceived(string topic, Action<ChatMessage> handler, bool triggerNotification) =>
        _onMessageReceived[topic] = (handler, triggerNotification);

    public void SetOnHistoryReceived(string topic, Action<IReadOnlyList<ChatMessage>> handler) => _onHistoryReceived[topic] = handler;

    public void SetOnChatUnsubscribed(string topic, Action action) => _onChatUnsubscribed[topic] = action;

    public void CleanListenersForTopic(string topic)
    {
        _onMessageReceived.Remove(topic);
        _onHistoryReceived.Remove(topic);
        _onChatUnsubscribed.Remove(topic);
    }

    public void UnsubscribeFromTopic(string? topic)
    {
        if (topic == null)
            return;
        _onSubscribedToTopic.Remove(topic);
        if (!IsConnected || !_isSubscribedToTopic.Remove(topic))
            return;
        Unsubscribe(topic);
        Log.Info($"Unsubscribed from topic {topic}");
        if (_onChatUnsubscribed.TryGetValue(topic, out var action))
            _mainThreadActions.Enqueue(action);
    }

    /// <summary>Sends a message; ignored without a connection.</summary>
    public void PublishSomething(string? topic, ChatMessageObject message)
    {
        if (IsConnected && !string.IsNullOrEmpty(topic))
            Publish(topic, CreateMessageJson(message));
    }

    /// <summary>Closes the connection, if there is one, and connects again.</summary>
    public void Reconnect()
    {
        if (!IsConnected)
            return;
        Disconnect();
        OnConnectionLost();
    }

    protected override void OnStart()
    {
        MqttConnectionStateChanged.Raise(ConnectionState);
        StartRoutine(Connect());
    }

    protected override void OnDestroyed() => Disconnect();

    protected override void OnFrame()
    {
        // Bounded, so that messages added by a handler wait for the next frame. Each is removed before its handler runs, so that a failing
        // one isn't repeated.
        for (var left = _messages.Count; left > 0 && _messages.TryDequeue(out var message); left--)
            Deliver(message);
        if (_changedConnectionState)
        {
            _changedConnectionState = false;
            if (PrevConnectionState == MqttConnectionState.Connected && ConnectionState == MqttConnectionState.Disconnected)
            {
                Log.Info("Chat connection lost, reconnecting");
                StartRoutine(Connect());
            }
            MqttConnectionStateChanged.Raise(ConnectionState);
        }
        for (var left = _mainThreadActions.Count; left > 0 && _mainThreadActions.TryDequeue(out var action); left--)
            EventExtensions.Raise(action);
    }

    private void Deliver(ChatMessage message)
    {
        if (!_onMessageReceived.TryGetValue(message.Topic, out var listener))
            return;
        listener.Handler.Raise(message);
        if (listener.TriggerNotification)
            OnPossibleNotification.Raise(message.Message);
    }

    private void Receive(string topic, string payload)
    {
        if (Read(topic, payload) is not { } message)
            return;
        _messages.Enqueue(message);
        // Every event of the legion changes its record, so that is loaded again.
        if (message.Message.type != ChatMessageObject.ChatMessageType.Normal)
            _mainThreadActions.Enqueue(App.UpdatePlayerClan);
    }

    private static ChatMessage? Read(string topic, string? payload)
    {
        try
        {
            return ParseMessageJson(payload ?? "") is { } message ? new(topic, message) : null;
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or InvalidCastException)
        {
            Log.Warning($"Parsing a chat message failed: {e.Message}");
            return null;
        }
    }

    /// <summary>Called when the broker has confirmed the subscription. Loads the topic's history first.</summary>
    private void Subscribed(string topic)
    {
        if (!_onSubscribedToTopic.TryGetValue(topic, out var onFinish))
        {
            // The subscription was cancelled meanwhile.
            Unsubscribe(topic);
            return;
        }
        _isSubscribedToTopic.Add(topic);
        StartRoutine(GetChatHistory(topic, onFinish));
    }

    private IEnumerator GetChatHistory(string topic, Action? onFinish)
    {
        if (App.UserProfile is not { } profile)
            yield break;
        using var download =
            new WebRequest($"{App.ChatHostInfo().HistoryServer}/history/{topic}?userid={PassOf(profile.PublicId)}&limit={HistoryLength}");
        yield return download.Send();
        if (!download.IsSuccess)
        {
            Log.Warning($"Error getting chat history {(download.IsNetworkError ? download.Error : download.StatusCode)}");
            // Refused while the player signs in again, for example after a change of the language.
            yield return Wait.Seconds(SecondsBetweenAttempts);
            if (_isSubscribedToTopic.Contains(topic))
                Subscribe(topic);
            yield break;
        }
        var messages = new List<ChatMessage>();
        try
        {
            foreach (var element in Json.Read<List<ChatHistoryMessage>>(download.Text) ?? [])
            {
                if (Read(element.topic ?? topic, element.payload) is { } message)
                    messages.Add(message);
            }
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or InvalidCastException)
        {
            Log.Warning($"Error getting chat history {e.Message}");
            yield break;
        }
        if (_onHistoryReceived.TryGetValue(topic, out var handler))
            handler.Raise(messages);
        if (onFinish != null)
            _mainThreadActions.Enqueue(onFinish);
    }
}
