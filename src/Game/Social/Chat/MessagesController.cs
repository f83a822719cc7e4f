using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat;

/// <summary>The chat in the menus: rooms, messages and unread counts.</summary>
public sealed partial class MessagesController : Component
{
    public const string LastClanMessageSeen = "LastClanMessageSeen";
    public const string LastNotificationMessageSeen = "LastNotificationMessageSeen";
    public const string CheckTermsOfServiceSaveKey = "CheckTermsOfServiceSaveKey";

    /// <summary>Kills before a player can use the chat.</summary>
    public const int KillsNeeded = 5;

    private readonly ChatState _chatState = new(Host.Current.Get<ChatMemory>().LastTab);
    private readonly ChatBlackList _blackList = new();
    private readonly MessageList _notificationItems = new();
    private readonly MessageList _globalItems = new();
    private readonly MessageList _clanItems = new();

    private ChatController _chatController = null!;
    private int _newNotificationCount;
    private int _newGlobalCount;
    private int _newClanCount;
    private bool _banned;

    /// <summary>Raised for announcements that are shown outside the chat.</summary>
    public event Action<NotificationType, string>? Announced;

    /// <summary>Increases with every visible change.</summary>
    public int Revision { get; private set; }

    public ChatState.Type State => _chatState.Get();

    /// <summary>The tab that was open before.</summary>
    public ChatState.Type PreviousState => _chatState.GetPrevious();

    /// <summary>The public room that was open last.</summary>
    public ChatState.Type PreviousGlobal => State is ChatState.Type.LOCAL or ChatState.Type.GLOBAL ? State : _chatState.GetPreviousGlobal();

    public bool IsLocked => (App.UserProfile?.Stats.Kills ?? 0) < KillsNeeded;

    public bool IsUserBanned => App.UserProfile is { IsBannedFromChat: true };

    public bool HasClan => App.UserProfile is { PlayerClan.Clan: not null };

    /// <summary>Messages of the open tab, newest first. Those of blocked players are hidden, but announcements are always shown.</summary>
    public IReadOnlyList<MessageInfo> Messages => State switch
    {
        ChatState.Type.LOCAL or ChatState.Type.GLOBAL => WithoutBlocked(_globalItems),
        ChatState.Type.CLAN => WithoutBlocked(_clanItems),
        ChatState.Type.NOTIFICATION => _notificationItems.Items,
        _ => [],
    };

    public int GlobalUnread => State is ChatState.Type.LOCAL or ChatState.Type.GLOBAL ? 0 : _newGlobalCount;

    public int ClanUnread => State == ChatState.Type.CLAN ? 0 : UnreadInClan;

    public int NotificationUnread =>
        State == ChatState.Type.NOTIFICATION ? 0 : Count(_notificationItems.Items, LastNotificationMessageSeen);

    /// <summary>Unread legion messages of others, for the badge in the menus.</summary>
    public int UnreadInClan => Count(WithoutBlocked(_clanItems), LastClanMessageSeen, static message =>
        message.NotificationType == NotificationType.None && message.RequestorPublicID != App.UserProfile?.PublicId);

    public bool NeedsTermsOfService => State is not (ChatState.Type.NONE or ChatState.Type.FRIENDLY_BATTLE) && !HasAcceptedTerms;

    /// <summary>True when the player has accepted the chat's rules.</summary>
    public bool HasAcceptedTerms => Preferences.GetInt(CheckTermsOfServiceSaveKey) == 1;

    private Preferences Preferences => Host.Get<Preferences>();

    public bool IsConnected() => _chatController.IsConnected;

    /// <summary>Opens a tab, or none.</summary>
    public void SetChatState(ChatState.Type type)
    {
        _chatState.Set(type);
        if (type != ChatState.Type.NONE)
            Host.Get<ChatMemory>().LastTab = type;
        if (type is ChatState.Type.LOCAL or ChatState.Type.GLOBAL)
            ConnectToGlobal(forceConnection: false);
        Touch();
    }

    /// <summary>Number of new messages in the open tab since the last call. Marks its room as seen.</summary>
    public int TakeNewCount()
    {
        if (OpenRoom is { } room)
            Host.Get<ChatMemory>().SeenAt[room] = App.ServerTime;
        ref var count = ref State is ChatState.Type.CLAN
            ? ref _newClanCount
            : ref State == ChatState.Type.NOTIFICATION ? ref _newNotificationCount : ref _newGlobalCount;
        var taken = State is ChatState.Type.NONE or ChatState.Type.FRIENDLY_BATTLE ? 0 : count;
        count -= taken;
        return taken;
    }

    /// <summary>Marks a message of the open tab as read.</summary>
    public void MarkSeen(MessageInfo message)
    {
        var key = State switch
        {
            ChatState.Type.CLAN => LastClanMessageSeen,
            ChatState.Type.NOTIFICATION => LastNotificationMessageSeen,
            _ => null,
        };
        if (key == null || message.Timestamp.Ticks <= SeenUntil(key))
            return;
        Preferences.Set(key, $"{message.Timestamp.Ticks}");
        Touch();
    }

    public void AcceptTermsOfService()
    {
        Preferences.Set(CheckTermsOfServiceSaveKey, 1);
        Touch();
    }

    /// <summary>Called when the list of blocked players has changed.</summary>
    public void UpdateShieldContent() => Touch();

    /// <summary>Sends a message to the open tab's room; returns false when that isn't possible now.</summary>
    public bool SendMessage(string text, IReadOnlyCollection<UniqueId>? mentions = null)
    {
        if (ChatText.IsBlank(text) || IsUserBanned || IsLocked || !IsConnected() || App.UserProfile is not { } profile)
            return false;
        var topic = State switch
        {
            ChatState.Type.LOCAL or ChatState.Type.GLOBAL => GlobalTopic,
            ChatState.Type.CLAN => _myClanTopic,
            _ => null,
        };
        if (topic == null)
            return false;
        _chatController.PublishSomething(
            topic, OwnMessage.BuildMessage(profile, _blackList.Filter(text), MentionController.GetMentionsList(mentions)));
        return true;
    }

    /// <summary>Announces an achievement to players of the same language, unless the player has disabled that.</summary>
    public void SendPlayerEventMessage(string message)
    {
        if (IsUserBanned || !App.ChatPublishPlayerEventEnabled || string.IsNullOrEmpty(message) || App.UserProfile is not { } profile)
            return;
        var told = OwnMessage.BuildMessage(profile, message);
        told.notification = new() { notificationType = NotificationType.PlayerEvent };
        _chatController.PublishSomething(LanguageTopic, told);
    }

    /// <summary>Announces to the legion whether the player takes part in the next war.</summary>
    public void SendClanWarStateUpdateMessage(bool optIn)
    {
        if (App.UserProfile is { } profile)
            _chatController.PublishSomething(
                _myClanTopic,
                OwnMessage.BuildMessage(profile, "", type: optIn ? ChatMessageType.ClanWarOptIn : ChatMessageType.ClanWarOptOut));
    }

    protected override void OnCreated()
    {
        _chatController = Host.Scenes.Find<ChatController>() ?? Object.Add(new ChatController());
        _chatController.MqttConnectionStateChanged += OnMqttConnectionStateChanged;
        _chatController.OnPossibleNotification += ShowNotificationIfNecessary;
        _banned = IsUserBanned;
        Events?.OnPlayerEventPublish += SendPlayerEventMessage;
        App.ServerSyncDone += OnServerSyncDone;
        if (App.UserProfile != null)
            OnServerSyncDone();
    }

    protected override void OnDestroyed()
    {
        App.ServerSyncDone -= OnServerSyncDone;
        Events?.OnPlayerEventPublish -= SendPlayerEventMessage;
        _profile?.ClanChanged -= OnClanChanged;
        _blackList.Dispose();
    }

    private static PlayerEventsController? Events => App.IsValid ? App.Instance.Object.Get<PlayerEventsController>() : null;

    private void Touch() => Revision++;

    internal static IReadOnlyList<MessageInfo> WithoutBlocked(MessageList list) =>
        Host.Current.Get<ShieldList>().Players.Count + Host.Current.Get<PlayerBanList>().BannedIds.Count == 0 ? list.Items
            : [.. list.Items.Where(static message => !IsBlocked(message.RequestorPublicID))];

    /// <summary>True when a sender's messages aren't shown, because he is blocked or muted.</summary>
    private static bool IsBlocked(UniqueId? sender) => sender is { } id
        && (Host.Current.Get<ShieldList>().Has(id) || Host.Current.Get<PlayerBanList>().IsBanned(id));

    private int Count(IReadOnlyList<MessageInfo> messages, string key, Func<MessageInfo, bool>? counts = null)
    {
        var (seen, count) = (SeenUntil(key), 0);
        foreach (var message in messages)
        {
            if (message.Timestamp.Ticks > seen && counts?.Invoke(message) != false)
                count++;
        }
        return count;
    }

    private long SeenUntil(string key) => long.TryParse(Preferences.GetText(key, "0"), out var ticks) ? ticks : 0;

    /// <summary>Shows announcements and mentions while another screen is open.</summary>
    private void ShowNotificationIfNecessary(ChatMessageObject msg)
    {
        if (IsBlocked(msg.requestor?.publicID))
            return;
        if (msg.notification is { } notice)
        {
            var text = ChatText.Clean(TextOf(msg), ChatText.MaxNoticeLength);
            // The text contains player names, which may contain links.
            if (notice.notificationType != NotificationType.None)
                Announced.Raise(notice.notificationType, msg.requestor == null ? text : ChatText.MaskLinks(text));
        }
        else if (State != ChatState.Type.CLAN && App.UserProfile is { } profile && msg.mentions?.Contains(profile.PublicId) == true
            && App.NotificationManager?.MentionOptOut != true && msg.requestor is { } caller)
        {
            App.GameEvents?.ChatMention(
                ChatText.Clean(caller.name ?? "", ChatText.MaxNameLength), ChatText.Clean(msg.message ?? "", ChatText.MaxMessageLength));
        }
    }
}
