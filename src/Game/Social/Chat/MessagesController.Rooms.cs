/*
 * Keeps the subscriptions in step with the profile, the open tab and the ban state.
 * OnServerSyncDone joins what is missing after a synchronisation, SetChatState moves between the
 * public rooms through ConnectToGlobal, and OnClanChanged swaps the legion's room. The topic
 * fields hold the rooms joined at present and decide whether a move is needed, so they must change
 * together with the calls of JoinRoom and LeaveRoom. Received messages and histories then go to
 * the handlers that JoinRoom registers.
 */
using Duskroll.Core.Languages;
using Duskroll.Players;
using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.Social.Chat;

// The player's rooms: a public one for all or for his language, the game's announcements, and his legion. The connection restores its
// subscriptions by itself.
public sealed partial class MessagesController
{
    /// <summary>Announcements in their original form, since they also appear in other rooms.</summary>
    private readonly List<ChatMessage> _notificationMessages = [];

    /// <summary>
    /// The profile whose ClanChanged is being listened to, kept so that the handler can still be
    /// removed after App.UserProfile was replaced.
    /// </summary>
    private LocalProfile? _profile;
    private string? _myClanTopic;
    private string? _currentGlobalTopic;
    private string? _currentNotificationTopic;
    private bool _isRegistClan;

    private static string LanguageTopic => ChatRooms.OfLanguage(LocalizationManager.CurrentLanguage);

    /// <summary>
    /// Tabs other than LOCAL give the room for all languages, so with the legion's tab open the
    /// first connection goes there.
    /// </summary>
    private string GlobalTopic => State == ChatState.Type.LOCAL ? LanguageTopic : ChatRooms.World;

    private static string? ClanTopic => App.UserProfile is { PlayerClan.Clan: { } clan } ? ChatRooms.OfClan(clan.publicId) : null;

    /// <summary>Topic of the open tab; null for tabs that are no room.</summary>
    private string? OpenRoom => State switch
    {
        ChatState.Type.LOCAL or ChatState.Type.GLOBAL => _currentGlobalTopic,
        ChatState.Type.CLAN => _myClanTopic,
        _ => null,
    };

    /// <summary>Clears the open tab; later messages appear again.</summary>
    public void CleanUp()
    {
        if (OpenRoom is not { } room)
            return;
        // Set before the room is joined again, since AddToList uses this time to reject the old
        // messages in the returning history.
        Host.Get<ChatMemory>().ClearedAt[room] = App.ServerTime;
        if (State == ChatState.Type.CLAN)
        {
            Clear(_clanItems, ref _newClanCount);
            return;
        }
        LeaveRoom(room);
        Clear(_globalItems, ref _newGlobalCount);
        // Clearing also suppresses notifications from this room until the player joins another one.
        JoinRoom(room, AddMessageGlobal, GlobalHistoryReceived, triggerNotification: false);
    }

    private void OnServerSyncDone()
    {
        // Removed before it is added again below; otherwise each synchronisation with the same
        // profile would add another call per change of legion.
        _profile?.ClanChanged -= OnClanChanged;
        // The connection is authenticated for one player.
        if (_profile != null && _profile.PublicId != App.UserProfile?.PublicId)
            _chatController.Reconnect();
        _profile = App.UserProfile;
        _profile?.ClanChanged += OnClanChanged;
        // Catches a legion that differs in the new profile without an event; equal topics, even
        // both null, leave the room alone.
        if (_myClanTopic != ClanTopic)
            OnClanChanged();
        var isBanned = IsUserBanned;
        if (!isBanned && _banned)
            _chatController.Reconnect();
        _banned = isBanned;
        ConnectToNotification(forceConnection: false);
        if (_currentGlobalTopic == null)
            ConnectToGlobal(forceConnection: false);
        Touch();
    }

    private void OnMqttConnectionStateChanged(MqttConnectionState state)
    {
        if (state == MqttConnectionState.Connected)
        {
            Events?.PublishSomethingIfNeed();
        }
        else
        {
            // The lists are filled again by the rooms' histories.
            Clear(_globalItems, ref _newGlobalCount);
            Clear(_clanItems, ref _newClanCount);
        }
        Touch();
    }

    private void ConnectToGlobal(bool forceConnection)
    {
        var topic = GlobalTopic;
        // Returning from the legion's tab to the same public room keeps its messages and
        // subscription.
        if (!forceConnection && _currentGlobalTopic == topic)
            return;
        if (_currentGlobalTopic != null)
        {
            LeaveRoom(_currentGlobalTopic);
            Clear(_globalItems, ref _newGlobalCount);
        }
        JoinRoom(_currentGlobalTopic = topic, AddMessageGlobal, GlobalHistoryReceived);
    }

    private void ConnectToNotification(bool forceConnection)
    {
        if (!forceConnection && _currentNotificationTopic != null)
            return;
        if (_currentNotificationTopic != null)
        {
            LeaveRoom(_currentNotificationTopic);
            Clear(_notificationItems, ref _newNotificationCount);
        }
        JoinRoom(_currentNotificationTopic = ChatRooms.Notices, AddMessageNotification, NotificationHistoryReceived);
    }

    private void ConnectToClan()
    {
        if (ClanTopic is not { } topic)
            return;
        // Set before joining, because RoomOf needs it to find when this room was cleared, as soon
        // as the history arrives.
        _myClanTopic = topic;
        _chatController.SetOnChatUnsubscribed(topic, UnsubscribedClanChat);
        JoinRoom(topic, AddMessageClan, ClanHistoryReceived, () =>
        {
            App.UpdatePlayerClan();
            _isRegistClan = true;
        });
    }

    private void OnClanChanged()
    {
        Log.Info("The player's clan has changed, and its room with it");
        if (_myClanTopic != null)
        {
            LeaveRoom(_myClanTopic);
            _myClanTopic = null;
        }
        // Must come before ConnectToClan, whose callback sets it to true again once the room is
        // subscribed.
        _isRegistClan = false;
        ConnectToClan();
        Touch();
    }

    /// <summary>Read state doesn't carry over to another legion.</summary>
    private void UnsubscribedClanChat()
    {
        Clear(_clanItems, ref _newClanCount);
        _isRegistClan = false;
        // SeenUntil reads this as 0 ticks, so messages with a later time count as unread.
        Preferences.Set(LastClanMessageSeen, "0");
    }

    private void JoinRoom(
        string topic, Action<ChatMessage> heard, Action<IReadOnlyList<ChatMessage>> history, Action? onSubscribe = null,
        bool triggerNotification = true)
    {
        // Handlers are registered before subscribing, so that no message or history arrives
        // without a receiver.
        _chatController.SetOnMessageReceived(topic, heard, triggerNotification);
        _chatController.SetOnHistoryReceived(topic, history);
        _chatController.RegisterSubscription(topic, onSubscribe);
    }

    private void LeaveRoom(string topic)
    {
        _chatController.UnsubscribeFromTopic(topic);
        _chatController.CleanListenersForTopic(topic);
    }

    /// <summary>
    /// The counter is reset with its list, or TakeNewCount would report messages that are gone.
    /// </summary>
    private void Clear(MessageList list, ref int count)
    {
        list.Clear();
        count = 0;
        Touch();
    }
}
