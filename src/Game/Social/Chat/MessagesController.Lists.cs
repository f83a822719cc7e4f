/*
 * Sorts live messages and histories into the lists for the public room, the legion and the
 * announcements, and counts the new ones. The AddMessage methods take single messages and the
 * HistoryReceived methods whole batches; both paths end in AddToList, which drops messages from
 * before the last clearing and has MessageList place the rest with the text from
 * CreateMessageInfo. Announcements are also kept in _notificationMessages, from which AddHistory
 * mixes them into the other rooms. An answer to a legion application removes that application from
 * the list.
 */
using Duskroll.Core.Languages;
using Duskroll.Players;
using Duskroll.Server;
using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat;

// Assigns received messages to the lists and creates their texts.
public sealed partial class MessagesController
{
    public void AddMessageGlobal(ChatMessage message) => AddReceived(_globalItems, ref _newGlobalCount, message);

    public void AddMessageClan(ChatMessage message) => AddReceived(_clanItems, ref _newClanCount, message);

    public void AddMessageNotification(ChatMessage message)
    {
        // False for a known id, so a repeated announcement ends here and reaches no list.
        if (!AddMessage(message, toEnd: false))
            return;
        if (AddToList(_notificationItems, message, toEnd: false))
            Raise(ref _newNotificationCount);
        if (State is ChatState.Type.LOCAL or ChatState.Type.GLOBAL)
            AddMessageGlobal(message);
        if (_isRegistClan)
            AddMessageClan(message);
        Touch();
    }

    private void AddReceived(MessageList list, ref int count, ChatMessage message)
    {
        if (AddToList(list, message, toEnd: false) && IsNews(message.Message))
            Raise(ref count);
        // Runs even if the answer itself wasn't added, for example because its sender is muted,
        // since the application is settled anyway.
        if (FindTriggerMessage(list, message.Message) is { } trigger)
            list.RemoveAll(other => other == trigger);
        Touch();
    }

    public void GlobalHistoryReceived(IReadOnlyList<ChatMessage> messages) => AddHistory(_globalItems, ref _newGlobalCount, messages);

    public void ClanHistoryReceived(IReadOnlyList<ChatMessage> messages)
    {
        AddHistory(_clanItems, ref _newClanCount, messages);
        // Removes applications that were answered while the history was loading.
        var answered = messages.Select(message => FindTriggerMessage(_clanItems, message.Message))
            .Concat(_clanItems.Items.Select(
                item => FindTriggerMessage(_clanItems, item.Type, item.PlayerPublicID, item.RequestorPublicID, item.Timestamp)))
            .ToHashSet();
        // The set is complete before anything is removed, since its queries read the same list. It
        // may contain null, which matches no item. Removed applications may not be part of the
        // count, so it stops at 0: 1 new and 3 removed gives 0, not -2.
        _newClanCount = Math.Max(0, _newClanCount - _clanItems.RemoveAll(answered.Contains));
    }

    public void NotificationHistoryReceived(IReadOnlyList<ChatMessage> messages)
    {
        foreach (var message in messages.OrderByDescending(static message => message.Message.timestamp))
        {
            if (!AddMessage(message, toEnd: true))
                continue;
            if (AddToList(_notificationItems, message, toEnd: true))
                Raise(ref _newNotificationCount);
            // The histories of the other rooms may have arrived first.
            AddToList(_globalItems, message, toEnd: true);
            if (_myClanTopic != null)
                AddToList(_clanItems, message, toEnd: true);
        }
        Touch();
    }

    private void AddHistory(MessageList list, ref int count, IReadOnlyList<ChatMessage> messages)
    {
        var seen = Host.Get<ChatMemory>().SeenAt.GetValueOrDefault(RoomOf(list));
        foreach (var message in messages.Concat(_notificationMessages).OrderByDescending(static message => message.Message.timestamp))
        {
            // Older messages are listed without being counted: if the room was last seen at 12:00,
            // one of 11:59 appears but doesn't raise the count.
            if (AddToList(list, message, toEnd: true) && IsNews(message.Message) && message.Message.timestamp > seen)
                Raise(ref count);
        }
        Touch();
    }

    /// <summary>True for messages that count as new: those of players whom the room shows.</summary>
    private static bool IsNews(ChatMessageObject message) => message.notification == null && !IsBlocked(message.requestor?.publicID);

    /// <summary>
    /// Stops at the capacity of a list, since more messages than that can't be shown: 99 becomes
    /// 100, and 100 stays.
    /// </summary>
    private static void Raise(ref int count) => count = Math.Min(count + 1, MessageList.MaxMessages);

    /// <summary>Stores an announcement of the game in its original form.</summary>
    private bool AddMessage(ChatMessage message, bool toEnd)
    {
        var item = message.Message;
        if (string.IsNullOrEmpty(item.message) || MessageList.IsFromFuture(item.timestamp)
            || _notificationMessages.Exists(known => known.Message.id == item.id))
            return false;
        // Live announcements go to the front and those of a history to the back, so beyond 100 the
        // last in this order is dropped.
        _notificationMessages.Insert(toEnd ? _notificationMessages.Count : 0, message);
        if (_notificationMessages.Count > MessageList.MaxMessages)
            _notificationMessages.RemoveAt(_notificationMessages.Count - 1);
        return true;
    }

    /// <summary>Topic of the room whose messages a list contains; empty for announcements, which can't be cleared.</summary>
    private string RoomOf(MessageList list) =>
        (list == _globalItems ? _currentGlobalTopic : list == _clanItems ? _myClanTopic : null) ?? "";

    private bool AddToList(MessageList messagesList, ChatMessage message, bool toEnd)
    {
        // Messages sent before the room was cleared stay out, even when its history brings them
        // again; without an entry nothing is dropped. Add returns the same object that it has
        // stored, so changing its text below also changes what the list shows.
        if (message.Message.timestamp < Host.Get<ChatMemory>().ClearedAt.GetValueOrDefault(RoomOf(messagesList))
            || messagesList.Add(message, toEnd, CreateMessageInfo) is not { } info)
            return false;
        // Links are masked in public rooms.
        if (messagesList == _globalItems)
            info.Message = ChatText.MaskLinks(info.Message);
        return true;
    }

    /// <summary>The application that this message answers, or null.</summary>
    private static MessageInfo? FindTriggerMessage(MessageList list, ChatMessageObject message) =>
        FindTriggerMessage(
            list, message.type, message.player?.publicID ?? default, message.requestor?.publicID ?? default, message.timestamp);

    private static MessageInfo? FindTriggerMessage(
        MessageList list, ChatMessageType type, UniqueId applicant, UniqueId answeredBy, DateTime time)
    {
        // Equal ids mean that nobody else answered, as when a player joins by himself, so there is
        // no application to look for.
        if (type is not (ChatMessageType.MembershipApproved or ChatMessageType.MembershipDenied) || applicant == answeredBy)
            return null;
        // The list is newest first, so this finds the latest application before the answer. After
        // applications at 10:00 and 10:10, a denial of 10:05 finds the one of 10:00, and the later
        // one stays.
        return list.Items.FirstOrDefault(
            item => item.Type == ChatMessageType.MembershipCreated && item.RequestorPublicID == applicant && item.Timestamp < time);
    }

    /// <summary>Null for system messages that the chat doesn't show.</summary>
    private static MessageInfo? CreateMessageInfo(ChatMessageObject message)
    {
        var (isOwn, player) = (message.player?.publicID == message.requestor?.publicID, message.player);
        var text = message.type switch
        {
            ChatMessageType.Normal => TextOf(message),
            ChatMessageType.ClanOwnerLeft => Texts.OwnerLeft.GetLocalized(),
            ChatMessageType.ClanOwnershipTransferred => Format(Texts.NewOwner, message.newOwner),
            ChatMessageType.MembershipCreated when isOwn => (message.clan is { autoJoin: true } ? Texts.Joined : Texts.WouldJoin)
                .GetLocalized(),
            ChatMessageType.MembershipApproved => isOwn ? Texts.Joined.GetLocalized() : Format(Texts.LetIn, player),
            ChatMessageType.MembershipDenied when !isOwn => Format(Texts.Declined, player),
            ChatMessageType.MemberPromoted => Format(Texts.Promoted, player),
            ChatMessageType.MemberDemoted => Format(Texts.Demoted, player),
            ChatMessageType.MemberLeft => isOwn ? Texts.LeftClan.GetLocalized() : Format(Texts.SentAway, player),
            ChatMessageType.ClanWarOptIn => Texts.TakesPart.GetLocalized(),
            ChatMessageType.ClanWarOptOut => Texts.StaysAway.GetLocalized(),
            _ => null,
        };
        // Types without a case and cases whose guard fails, such as a player's denial of his own
        // application, have no text; null makes MessageList.Add reject them.
        if (text == null)
            return null;
        // Must match the choice of WouldJoin above: only an application that needs an answer gets
        // the dialog, and missing legion data counts as needing one.
        var asks = message.type == ChatMessageType.MembershipCreated && message.clan is not { autoJoin: true };
        return MessageInfo.Of(
            message, text, asks,
            (message.requestor ?? message.newOwner) is { } sender && App.KnowsServers && App.Env.isGM(sender.publicID));
    }

    /// <summary>
    /// The name is a player's text, so it is cleaned and cut to 30 characters before it enters the
    /// phrase; a missing one becomes empty.
    /// </summary>
    private static string Format(LocalizationKey text, UserInfo? about) =>
        text.GetLocalized(ChatText.Clean(about?.name ?? "", ChatText.MaxNameLength));

    /// <summary>Announcements contain translations.</summary>
    private static string TextOf(ChatMessageObject message) =>
        message.notification is { messagesDict: { } texts }
            && texts.TryGetValue(LocalizationManager.CurrentLanguage, out var translated)
            ? translated
            : message.message ?? "";
}
