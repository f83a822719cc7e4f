using Duskroll.Core.Languages;
using Duskroll.Players;
using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.Social.Chat;

// The rooms that the player is in: one for all or for those who speak his language, the game's own, and his clan's. The line
// goes into them again by itself whenever it was lost.
public sealed partial class MessagesController
{
    /// <summary>The game's news as they came: they are told in the other rooms, too.</summary>
    private readonly List<ChatMessage> _notificationMessages = [];

    private LocalProfile? _profile;
    private string? _myClanTopic;
    private string? _currentGlobalTopic;
    private string? _currentNotificationTopic;
    private bool _isRegistClan;
    private DateTime _cleanUpTimeGlobal;
    private DateTime _cleanUpTimeLocal;
    private DateTime _cleanUpTimeClan;

    private static string LanguageTopic => ChatRooms.OfLanguage(LocalizationManager.CurrentLanguage);

    private string GlobalTopic => State == ChatState.Type.LOCAL ? LanguageTopic : ChatRooms.World;

    private static string? ClanTopic => App.UserProfile is { PlayerClan.Clan: { } clan } ? ChatRooms.OfClan(clan.publicId) : null;

    /// <summary>Clears the open tab: only what comes from now on stands there.</summary>
    public void CleanUp()
    {
        switch (State)
        {
            case ChatState.Type.LOCAL:
                _cleanUpTimeLocal = App.ServerTime;
                break;
            case ChatState.Type.GLOBAL:
                _cleanUpTimeGlobal = App.ServerTime;
                break;
            case ChatState.Type.CLAN:
                _cleanUpTimeClan = App.ServerTime;
                break;
        }
        if (_currentGlobalTopic != null)
        {
            Leave(_currentGlobalTopic);
            Clear(_globalItems, ref _newGlobalCount);
            Clear(_clanItems, ref _newClanCount);
            // Who wants to see nothing of it isn't told in passing, either, until he goes into another room.
            Enter(_currentGlobalTopic, AddMessageGlobal, GlobalHistoryReceived, triggerNotification: false);
        }
        ConnectToClan();
        Touch();
    }

    private void OnServerSyncDone()
    {
        _profile?.ClanChanged -= OnClanChanged;
        // The line speaks for whom it was opened.
        if (_profile != null && _profile.PublicId != App.UserProfile?.PublicId)
            _chatController.Reconnect();
        _profile = App.UserProfile;
        _profile?.ClanChanged += OnClanChanged;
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
            // They come back with the rooms' histories.
            Clear(_globalItems, ref _newGlobalCount);
            Clear(_clanItems, ref _newClanCount);
        }
        Touch();
    }

    private void ConnectToGlobal(bool forceConnection)
    {
        var topic = GlobalTopic;
        if (!forceConnection && _currentGlobalTopic == topic)
            return;
        if (_currentGlobalTopic != null)
        {
            Leave(_currentGlobalTopic);
            Clear(_globalItems, ref _newGlobalCount);
        }
        Enter(_currentGlobalTopic = topic, AddMessageGlobal, GlobalHistoryReceived);
    }

    private void ConnectToNotification(bool forceConnection)
    {
        if (!forceConnection && _currentNotificationTopic != null)
            return;
        if (_currentNotificationTopic != null)
        {
            Leave(_currentNotificationTopic);
            Clear(_notificationItems, ref _newNotificationCount);
        }
        Enter(_currentNotificationTopic = ChatRooms.Notices, AddMessageNotification, NotificationHistoryReceived);
    }

    private void ConnectToClan()
    {
        if (ClanTopic is not { } topic)
            return;
        _myClanTopic = topic;
        _chatController.SetOnChatUnsubscribed(topic, UnsubscribedClanChat);
        Enter(topic, AddMessageClan, ClanHistoryReceived, () =>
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
            Leave(_myClanTopic);
            _myClanTopic = null;
        }
        _isRegistClan = false;
        ConnectToClan();
        Touch();
    }

    /// <summary>What he has read in one clan tells nothing about another.</summary>
    private void UnsubscribedClanChat()
    {
        Clear(_clanItems, ref _newClanCount);
        _isRegistClan = false;
        Preferences.Set(LastClanMessageSeen, "0");
        Preferences.Save();
    }

    private void Enter(string topic, Action<ChatMessage> heard, Action<IReadOnlyList<ChatMessage>> history, Action? onSubscribe =
        null, bool triggerNotification = true)
    {
        _chatController.SetOnMessageReceived(topic, heard, triggerNotification);
        _chatController.SetOnHistoryReceived(topic, history);
        _chatController.RegisterSubscription(topic, onSubscribe);
    }

    private void Leave(string topic)
    {
        _chatController.UnsubscribeFromTopic(topic);
        _chatController.CleanListenersForTopic(topic);
    }

    private void Clear(MessageList list, ref int count)
    {
        list.Clear();
        count = 0;
        Touch();
    }
}
