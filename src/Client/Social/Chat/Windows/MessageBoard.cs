using Duskroll.Engine.Interface;
using Duskroll.Players;
using Duskroll.Social.Legions;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// <summary>The messages of a chat room, newest at the bottom. New messages scroll it only when it is at the end.</summary>
public sealed class MessageBoard : RecyclingList, IRowSource
{
    private const float Gap = 12;

    /// <summary>Maximum distance from the end that still counts as the end.</summary>
    private const float Slack = 10;

    /// <summary>Measures text with the same settings as the message labels.</summary>
    private readonly Label _ruler = new() { Shrinks = false };
    private readonly Dictionary<MessageInfo, float> _heights = [];
    private IReadOnlyList<MessageInfo> _messages = [];
    private object? _clan;

    public MessageBoard()
    {
        Spacing = Gap;
        Source = this;
    }

    /// <summary>Number of new messages below the visible ones.</summary>
    public int Hidden { get; private set; }

    /// <summary>Called when <see cref="Hidden"/> changes.</summary>
    public Action? HiddenChanged { get; set; }

    /// <summary>Called for each message that becomes visible.</summary>
    public Action<MessageInfo>? Seen { get; set; }

    public int RowCount => _messages.Count;

    private bool IsAtEnd => Content.Height - Height - Content.Position.Y < Slack;

    /// <summary>Shows messages, newest first; the first <paramref name="newCount"/> of them are new.</summary>
    public void Show(IReadOnlyList<MessageInfo> messages, int newCount, bool toEnd = false)
    {
        var clan = App.UserProfile is { PlayerClan.Clan: { } own } ? own : null;
        if (!toEnd && clan == _clan && messages.SequenceEqual(_messages))
            return;
        var stays = !toEnd && !IsAtEnd && _messages.Count > 0;
        // Keeps the visible messages in place, even when old ones are removed.
        var anchor = stays ? FindFirstSeen() : null;
        var above = anchor == null ? 0 : StartOf(anchor) - Content.Position.Y;
        // Applications to the legion are taller for members who may answer them.
        if (clan != _clan)
            _heights.Clear();
        (_messages, _clan) = ([.. messages], clan);
        foreach (var gone in _heights.Keys.Except(messages).ToList())
            _heights.Remove(gone);
        Fill();
        if (anchor != null && messages.Contains(anchor))
        {
            Place = (StartOf(anchor) - above) / MathF.Max(1, Content.Height - Height);
            SetHidden(Hidden + newCount);
        }
        else
        {
            GoToEnd();
        }
    }

    public void GoToEnd()
    {
        Place = 1;
        SetHidden(0);
    }

    public float GetRowHeight(int index) => HeightOf(At(index));

    public Widget GetRow(RecyclingList list, int index)
    {
        var info = At(index);
        Widget row = info.NotificationType != NotificationType.None ? list.Take<NotificationMessageItem>()
            : info.Type != ChatMessageType.Normal && !IsQuestion(info) ? list.Take<ClanEventItem>()
            : list.Take<MessageItem>();
        ((IMessageItem)row).SetUp(info);
        Seen?.Invoke(info);
        return row;
    }

    protected override void OnResized()
    {
        _heights.Clear();
        var wasAtEnd = Hidden == 0;
        Fill();
        if (wasAtEnd)
            Place = 1;
    }

    protected override void OnScrolled()
    {
        base.OnScrolled();
        if (IsAtEnd)
            SetHidden(0);
    }

    private static bool IsQuestion(MessageInfo info) => info.Type == ChatMessageType.MembershipCreated;

    private MessageInfo At(int index) => _messages[_messages.Count - 1 - index];

    /// <summary>Aligns the messages at the bottom when they don't fill the height.</summary>
    private void Fill()
    {
        var height = _messages.Sum(HeightOf) + (Gap * Math.Max(0, _messages.Count - 1));
        Padding = new(0, MathF.Max(0, Height - height), 0, 0);
        Reload();
    }

    private float HeightOf(MessageInfo info)
    {
        if (_heights.TryGetValue(info, out var known))
            return known;
        return _heights[info] = info.NotificationType != NotificationType.None ? NotificationMessageItem.MeasureHeight(_ruler, info, Width)
            : info.Type != ChatMessageType.Normal && !IsQuestion(info) ? ClanEventItem.MeasureHeight(_ruler, info, Width)
            : MessageItem.MeasureHeight(_ruler, info, Width);
    }

    private MessageInfo? FindFirstSeen() => Rows.Count == 0 ? null : At(Rows.Min(static row => row.Index));

    private float StartOf(MessageInfo info)
    {
        var start = Padding.Top;
        for (var i = 0; i < _messages.Count && At(i) != info; i++)
            start += HeightOf(At(i)) + Gap;
        return start;
    }

    private void SetHidden(int count)
    {
        if (Hidden == count)
            return;
        Hidden = count;
        HiddenChanged?.Invoke();
    }
}
