using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.Social.Chat;

/// <summary>The latest messages of a room, newest first.</summary>
internal sealed class MessageList
{
    public const int MaxMessages = 100;

    /// <summary>Tolerance for messages from the future, since the game's estimate of the server's time lags behind.</summary>
    private static readonly TimeSpan _tolerance = TimeSpan.FromSeconds(10);

    private readonly List<MessageInfo> _items = [];

    public IReadOnlyList<MessageInfo> Items => _items;

    public static bool IsFromFuture(DateTime time) => time > App.ServerTime + _tolerance;

    /// <summary>Inserts a message by its time. Returns null for duplicates, messages from the future, muted senders, and when
    /// <paramref name="describe"/> returns null. <paramref name="toEnd"/> says on which side of messages with the same time it
    /// belongs.</summary>
    public MessageInfo? Add(ChatMessage message, bool toEnd, Func<ChatMessageObject, MessageInfo?> describe)
    {
        var item = message.Message;
        if (_items.Exists(known => known.MessageId == item.id) || IsFromFuture(item.timestamp)
            || (item.requestor != null && Host.Current.Get<PlayerBanList>().IsBanned(item.requestor.publicID))
                || describe(item) is not { } info)
            return null;
        var place = _items.FindIndex(other => toEnd ? other.Timestamp < info.Timestamp : other.Timestamp <= info.Timestamp);
        _items.Insert(place < 0 ? _items.Count : place, info);
        if (_items.Count > MaxMessages)
            _items.RemoveAt(_items.Count - 1);
        return info;
    }

    public int RemoveAll(Predicate<MessageInfo> match) => _items.RemoveAll(match);

    public void Clear() => _items.Clear();
}
