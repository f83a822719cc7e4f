using static Duskroll.Social.Chat.ChatController;

namespace Duskroll.Social.Chat;

/// <summary>The last messages of a room, the newest first.</summary>
internal sealed class MessageList
{
    public const int MaxMessages = 100;

    /// <summary>The player learns the server's time with a delay: what was just said comes from his future.</summary>
    private static readonly TimeSpan _tolerance = TimeSpan.FromSeconds(10);

    private readonly List<MessageInfo> _items = [];

    public IReadOnlyList<MessageInfo> Items => _items;

    public static bool IsFromFuture(DateTime time) => time > App.ServerTime + _tolerance;

    /// <summary>Takes a message in where its time puts it: what is said now mostly before all others, what a history brings mostly after
    /// them, but it may also have been missed in between. Known ones, those from the future and of people whom the player has
    /// muted are refused, and so are those that describe nothing.</summary>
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
