/*
 * Shows and sends the messages of a legion war's room. OnStart finds the controllers and listens
 * for changes; OnServerSyncDone then compares the player's war and legion with the current
 * subscription and connects, changes or leaves the room. Received messages go through AddToList
 * into _messages, and Show passes them to the board without those of blocked players. _chatId ties
 * this together: it is set exactly while the widget counts as subscribed, and Topic is derived
 * from it.
 */
using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Legions;
using Duskroll.Ui.Widgets;

namespace Duskroll.Social.Chat.Windows;

/// <summary>The chat that both legions of a war share. Connected as long as the player's legion takes part in the war.</summary>
public sealed class ClanWarChat : Widget
{
    /// <summary>
    /// The input is 64 high, which leaves a gap of 20 below the messages.
    /// </summary>
    private const float InputRoom = 84;

    private readonly ChatBlackList _blackList = new();
    private readonly MessageList _messages = new();
    private readonly MessageBoard _board;
    private readonly ChatInput _input;
    private readonly Label _empty;
    private readonly SmallButton _more;
    private ChatController? _chatController;
    /// <summary>
    /// Used for the question about the terms of service, and for its revision, which tells when the
    /// list has to be filtered again.
    /// </summary>
    private MessagesController? _others;
    private int _revision;
    private LocalProfile? _profile;
    private string? _chatId;
    /// <summary>
    /// Legion for which the room was joined. A different one forces a new subscription even if the
    /// war is the same.
    /// </summary>
    private UniqueId _clanId;

    public ClanWarChat()
    {
        Anchor = Anchor.Fill;
        Children =
        [
            _board = new MessageBoard
            {
                Anchor = Anchor.Fill, Margins = new(0, 0, 0, InputRoom), HasBar = false, HiddenChanged = ShowHidden,
            },
            _empty = new Label(Texts.NobodySpoke, Look.Note)
            {
                Anchor = Anchor.Fill, Margins = new(0, 0, 0, InputRoom), Align = Anchor.Centre,
            },
            _more = new SmallButton("…", Look.Main)
            {
                Anchor = Anchor.Bottom, Position = new(0, InputRoom + 8), Size = new(200, 56), Clicked = () => _board!.GoToEnd(),
                Active = false,
            },
            _input = new ChatInput
            {
                Anchor = Anchor.BottomEdge, Say = (text, _) => TermsOfServiceWindow.Ask(_others) && SendMessage(text),
            },
        ];
    }

    private string? Topic => _chatId == null ? null : ChatRooms.OfWar(_chatId);

    /// <summary>Subscribes to the room of a war, unless it is subscribed to one already.</summary>
    public void Connect(string chatId)
    {
        // A second call is ignored, so changing rooms takes a Disconnect first. Before OnStart
        // there is no controller and nothing happens.
        if (_chatId != null || _chatController == null)
            return;
        // Comes first because Topic is null without it.
        _chatId = chatId;
        // Both listeners are in place before the subscription starts, so that its first messages
        // find them.
        _chatController.SetOnMessageReceived(Topic!, AddMessage, triggerNotification: false);
        _chatController.SetOnHistoryReceived(Topic!, HistoryReceived);
        _chatController.RegisterSubscription(Topic!);
    }

    public void Disconnect()
    {
        // The topic is kept in a local, and _chatId is cleared last, since Topic would be null
        // afterwards.
        if (Topic is not { } topic)
            return;
        _chatController?.UnsubscribeFromTopic(topic);
        _chatController?.CleanListenersForTopic(topic);
        _chatId = null;
    }

    /// <summary>
    /// Goes to the front of the list and counts as new only if the list accepted it.
    /// </summary>
    public void AddMessage(ChatController.ChatMessage message) => Show(AddToList(message, toEnd: false) ? 1 : 0);

    /// <summary>
    /// Newest first, each added at the end: timestamps 3, 1, 2 become 3, 2, 1, and a later message
    /// 4 goes in front. The predicate of Count does the adding, and the result is the number
    /// accepted.
    /// </summary>
    public void HistoryReceived(IReadOnlyList<ChatController.ChatMessage> messages) =>
        Show(messages.OrderByDescending(static message => message.Message.timestamp).Count(message => AddToList(message, toEnd: true)));

    /// <summary>Returns false when the message can't be sent.</summary>
    public bool SendMessage(string text)
    {
        if (ChatText.IsBlank(text) || App.UserProfile is not { IsBannedFromChat: false } profile || Topic is not { } topic
            || _chatController is not { IsConnected: true })
            return false;
        // The message isn't added to the list here; it appears only when a listener receives it.
        _chatController.PublishSomething(topic, OwnMessage.BuildMessage(profile, _blackList.Filter(text)));
        return true;
    }

    protected override void OnStart()
    {
        // The controllers are looked up before OnServerSyncDone runs, because Connect needs one.
        _chatController = Host.Scenes.Find<ChatController>();
        _others = Host.Scenes.Find<MessagesController>();
        _chatController?.MqttConnectionStateChanged += ConnectionStateChanged;
        App.ServerSyncDone += OnServerSyncDone;
        App.ClanWarUpdated += OnServerSyncDone;
        // The profile may have been loaded before this widget started, so the first check doesn't
        // wait for the next sync.
        if (App.UserProfile != null)
            OnServerSyncDone();
        Show(0);
    }

    /// <summary>Blocking or muting a player anywhere hides the player's messages here.</summary>
    protected override void OnFrame()
    {
        if (!_others.Exists() || _revision == _others.Revision)
            return;
        _revision = _others.Revision;
        Show(0);
    }

    protected override void OnDestroyed()
    {
        _blackList.Dispose();
        _chatController?.MqttConnectionStateChanged -= ConnectionStateChanged;
        // When App is no longer valid, its events and the subscription are left alone.
        if (!App.IsValid)
            return;
        App.ServerSyncDone -= OnServerSyncDone;
        App.ClanWarUpdated -= OnServerSyncDone;
        _profile?.ClanChanged -= OnServerSyncDone;
        Disconnect();
    }

    private bool AddToList(ChatController.ChatMessage message, bool toEnd) =>
        _messages.Add(message, toEnd, static item => MessageInfo.Of(item, item.message ?? "")) != null;

    /// <summary>The connection subscribes again by itself, and receives the history once more.</summary>
    private void ConnectionStateChanged(MqttConnectionState state)
    {
        if (state != MqttConnectionState.Connected)
            _messages.Clear();
        // Runs for every state, since the input's placeholder depends on the connection too.
        Show(0);
    }

    private void OnServerSyncDone()
    {
        // Detached before the profile is replaced, so an old profile can't call back and the same
        // one isn't attached twice.
        _profile?.ClanChanged -= OnServerSyncDone;
        _profile = App.UserProfile;
        _profile?.ClanChanged += OnServerSyncDone;
        if (_profile == null || App.ClanWar?.chatId is not { } chatId)
        {
            Disconnect();
            _messages.Clear();
        }
        else if (chatId.ToString() != _chatId || _clanId != _profile.ClanId)
        {
            // Reached only if the war or the legion has changed; an ordinary sync keeps room and
            // messages. The old room is left and its messages cleared before Connect, which would
            // otherwise refuse.
            _clanId = _profile.ClanId;
            Disconnect();
            _messages.Clear();
            Connect(chatId.ToString());
        }
        Show(0);
    }

    private void Show(int newCount)
    {
        _board.Show(MessagesController.WithoutBlocked(_messages), newCount);
        _empty.Active = _messages.Items.Count == 0 && _chatController is { IsConnected: true } && _chatId != null;
        _input.Active = App.UserProfile != null;
        _input.Field.Placeholder = Texts.WriteToBoth;
        // A ban is named before a missing connection; null enables the input.
        _input.Obstacle = App.UserProfile is { IsBannedFromChat: true } ? Texts.Banned.GetLocalized()
            : _chatController is not { IsConnected: true } ? Texts.Connecting.GetLocalized()
            : null;
    }

    private void ShowHidden()
    {
        _more.Active = _board.Hidden > 0;
        _more.Text = Texts.MoreNew.GetLocalized($"{_board.Hidden}");
    }
}
