using Duskroll.Engine.Storage;
using Duskroll.Players;
using Duskroll.Services;
using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat;

/// <summary>What the player hears and says in the chat while he is in the menus: his rooms, their messages, and what he hasn't
/// read.</summary>
public sealed partial class MessagesController : Component
{
    public const string LastClanMessageSeen = "LastClanMessageSeen";
    public const string LastNotificationMessageSeen = "LastNotificationMessageSeen";
    public const string CheckTermsOfServiceSaveKey = "CheckTermsOfServiceSaveKey";

    /// <summary>Who has destroyed fewer tanks has other things to learn first.</summary>
    public const int KillsNeeded = 5;

    private readonly ChatState _chatState = new();
    private readonly ChatBlackList _blackList = new();
    private readonly MessageList _notificationItems = new();
    private readonly MessageList _globalItems = new();
    private readonly MessageList _clanItems = new();

    private ChatController _chatController = null!;
    private int _newNotificationCount;
    private int _newGlobalCount;
    private int _newClanCount;
    private bool _banned;

    /// <summary>Told what the game, or a player's success, has to say in passing.</summary>
    public event Action<NotificationType, string>? Announced;

    /// <summary>Another number after anything has changed that can be seen.</summary>
    public int Revision { get; private set; }

    public ChatState.Type State => _chatState.Get();

    /// <summary>The tab that was open last.</summary>
    public ChatState.Type PreviousState => _chatState.GetPrevious();

    /// <summary>Which of the rooms for strangers was open last.</summary>
    public ChatState.Type PreviousGlobal => State is ChatState.Type.LOCAL or ChatState.Type.GLOBAL ? State : _chatState.GetPreviousGlobal();

    public bool IsLocked => (App.UserProfile?.Stats.Kills ?? 0) < KillsNeeded;

    public bool IsUserBanned => App.UserProfile is { IsBannedFromChat: true };

    public bool HasClan => App.UserProfile is { PlayerClan.Clan: not null };

    /// <summary>What the open tab shows, the newest first. Whom the player has blocked says nothing there; the game's news are for
    /// all.</summary>
    public IReadOnlyList<MessageInfo> Messages => State switch
    {
        ChatState.Type.LOCAL or ChatState.Type.GLOBAL => WithoutBlocked(_globalItems),
        ChatState.Type.CLAN => WithoutBlocked(_clanItems),
        ChatState.Type.NOTIFICATION => _notificationItems.Items,
        _ => [],
    };

    public int GlobalUnread => State is ChatState.Type.LOCAL or ChatState.Type.GLOBAL ? 0 : _newGlobalCount;

    public int ClanUnread => State == ChatState.Type.CLAN ? 0 : UnreadInClan;

    public int NotificationUnread => State == ChatState.Type.NOTIFICATION ? 0 : Count(_notificationItems, LastNotificationMessageSeen);

    /// <summary>For the sign at home.</summary>
    public int UnreadInClan => Count(_clanItems, LastClanMessageSeen, static message => message.NotificationType == NotificationType.None);

    public bool NeedsTermsOfService => State is not (ChatState.Type.NONE or ChatState.Type.FRIENDLY_BATTLE) && !HasAcceptedTerms;

    /// <summary>The player knows how people talk here.</summary>
    public bool HasAcceptedTerms => Preferences.GetInt(CheckTermsOfServiceSaveKey) == 1;

    private Preferences Preferences => Host.Get<Preferences>();

    public bool IsConnected() => _chatController.IsConnected;

    /// <summary>Opens a tab, or none.</summary>
    public void SetChatState(ChatState.Type type)
    {
        _chatState.Set(type);
        if (type is ChatState.Type.LOCAL or ChatState.Type.GLOBAL)
            ConnectToGlobal(forceConnection: false);
        Touch();
    }

    /// <summary>How many messages have come to the open tab since it was last asked.</summary>
    public int TakeNewCount()
    {
        ref var count = ref State is ChatState.Type.CLAN
            ? ref _newClanCount
            : ref State == ChatState.Type.NOTIFICATION ? ref _newNotificationCount : ref _newGlobalCount;
        var taken = State is ChatState.Type.NONE or ChatState.Type.FRIENDLY_BATTLE ? 0 : count;
        count -= taken;
        return taken;
    }

    /// <summary>The player has this message before his eyes.</summary>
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
        Preferences.Save();
        Touch();
    }

    /// <summary>The list of the blocked has changed.</summary>
    public void UpdateShieldContent() => Touch();

    /// <summary>Says something in the open tab's room; false when it can't be said now.</summary>
    public bool SendMessage(string text, IReadOnlyCollection<UniqueId>? mentions = null)
    {
        if (string.IsNullOrWhiteSpace(text) || IsUserBanned || IsLocked || !IsConnected() || App.UserProfile is not { } profile)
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

    /// <summary>Tells those who speak the player's language what he achieved, if he wants that.</summary>
    public void SendPlayerEventMessage(string message)
    {
        if (IsUserBanned || !App.ChatPublishPlayerEventEnabled || string.IsNullOrEmpty(message) || App.UserProfile is not { } profile)
            return;
        var told = OwnMessage.BuildMessage(profile, message);
        told.notification = new() { notificationType = NotificationType.PlayerEvent };
        _chatController.PublishSomething(LanguageTopic, told);
    }

    /// <summary>Tells the clan that the player has changed whether it takes part in the next war.</summary>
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
        Preferences.Save();
    }

    private static PlayerEventsController? Events => App.IsValid ? App.Instance.Object.Get<PlayerEventsController>() : null;

    private void Touch() => Revision++;

    internal static IReadOnlyList<MessageInfo> WithoutBlocked(MessageList list)
    {
        var (blocked, muted) = (Host.Current.Get<ShieldList>(), Host.Current.Get<PlayerBanList>());
        return blocked.Players.Count + muted.BannedIds.Count == 0 ? list.Items
            : [.. list.Items.Where(message => !blocked.Has(message.RequestorPublicID) && !muted.IsBanned(message.RequestorPublicID))];
    }

    private int Count(MessageList list, string key, Func<MessageInfo, bool>? counts = null)
    {
        var (seen, count) = (SeenUntil(key), 0);
        foreach (var message in list.Items)
        {
            if (message.Timestamp.Ticks > seen && counts?.Invoke(message) != false)
                count++;
        }
        return count;
    }

    private long SeenUntil(string key) => long.TryParse(Preferences.GetText(key, "0"), out var ticks) ? ticks : 0;

    /// <summary>What is worth a word while the player looks elsewhere.</summary>
    private void ShowNotificationIfNecessary(ChatMessageObject msg)
    {
        if (msg.requestor is { } sender
            && (Host.Get<ShieldList>().Has(sender.publicID) || Host.Get<PlayerBanList>().IsBanned(sender.publicID)))
            return;
        if (msg.notification is { } notice)
        {
            var text = ChatText.Clean(TextOf(msg), ChatText.LongestNotice);
            // Names are words of strangers, too.
            if (notice.notificationType != NotificationType.None)
                Announced.Raise(notice.notificationType, msg.requestor == null ? text : ChatText.MaskLinks(text));
        }
        else if (State != ChatState.Type.CLAN && App.UserProfile is { } profile && msg.mentions?.Contains(profile.PublicId) == true
            && App.NotificationManager?.MentionOptOut != true && msg.requestor is { } caller)
        {
            App.GameEvents?.ChatMention(
                ChatText.Clean(caller.name ?? "", ChatText.LongestName), ChatText.Clean(msg.message ?? "", ChatText.LongestMessage));
        }
    }
}
