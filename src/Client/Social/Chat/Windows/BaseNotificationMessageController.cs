/*
 * Runs a queue of texts through reusable scrollers. OnFrame starts ShowNext when no line is
 * playing and one is queued; ShowNext takes a scroller from the pool, sets it up and plays it.
 * OnScrollFinish then frees the way for the next line while the old one is still leaving, and
 * AppendScroller puts a scroller back into the pool. Subclasses choose the announcements by Type
 * and may change the text in GetNotificatinoMsg.
 */
using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Home;
using Duskroll.Ui;
using static Duskroll.Social.Chat.ChatController.ChatMessageObject;

namespace Duskroll.Social.Chat.Windows;

/// <summary>Ticker below the top bar of the home screen: shows queued notifications one after the other, and hides itself when there are
/// none.</summary>
public abstract class BaseNotificationMessageController : Widget
{
    private readonly Queue<string> _notifications = [];
    private readonly Queue<NotificationMessageScroller> _scrollPool = [];
    private readonly Panel _messagePanel;
    private MessagesController? _messages;
    private NotificationMessageScroller? _messageScroller;
    /// <summary>
    /// The line before the current one, kept so that the panel stays until it has left.
    /// </summary>
    private NotificationMessageScroller? _messageScrollerPre;
    /// <summary>
    /// True from ShowNext until OnScrollFinish, and holds back the next queued line meanwhile.
    /// </summary>
    private bool _playing;

    protected BaseNotificationMessageController(float top)
    {
        (Anchor, Position, Size) = (Anchor.Top, new(0, -top), new(760, NotificationMessageScroller.LineHeight));
        Children = [_messagePanel = new Panel(new(Look.Night.Fade(0.78f)) { Radius = 8 })
        {
            Anchor = Anchor.Fill, StopsPointer = false, Masks = true, Active = false,
        }];
    }

    /// <summary>Raised each frame, to update the scrolling lines.</summary>
    internal event Action? EvtUpdate;

    protected abstract NotificationType Type { get; }

    public void AddNotification(string message) => _notifications.Enqueue(message);

    /// <summary>Formats the first queued notification.</summary>
    public virtual string GetNotificatinoMsg() => _notifications.Peek();

    /// <summary>Lets the next line start while this one leaves.</summary>
    internal void OnScrollFinish() => (_messageScrollerPre, _messageScroller, _playing) = (_messageScroller, null, false);

    internal void AppendScroller(NotificationMessageScroller scroller) => _scrollPool.Enqueue(scroller);

    protected override void OnStart()
    {
        _messages = Host.Scenes.Find<MessagesController>();
        _messages?.Announced += OnAnnounced;
    }

    protected override void OnDestroyed() => _messages?.Announced -= OnAnnounced;

    protected override void OnFrame()
    {
        // Comes before the checks, so if a scroller calls OnScrollFinish during this event, the
        // next line can start in the same frame.
        EvtUpdate?.Invoke();
        if (_playing)
        {
            // Checked on each frame, so the ticker disappears while another window covers the home
            // screen, though the line stays in play.
            _messagePanel.Active = App.ScreenManager?.Top is GarageHome;
        }
        else if (_notifications.Count > 0)
        {
            StartRoutine(ShowNext());
        }
        else if (_messageScrollerPre is not { IsLeaving: true })
        {
            // Reached when the queue is empty and the previous line has left or never existed. It
            // repeats on each idle frame, so OnClearMessageText has to bear repeated calls.
            _messagePanel.Active = false;
            _messageScrollerPre?.OnClearMessageText();
        }
    }

    private void OnAnnounced(NotificationType type, string message)
    {
        // Escaped here because AddNotification queues its text as given.
        if (type == Type)
            AddNotification(Markup.Escape(message));
    }

    private IEnumerator ShowNext()
    {
        // Must come before Dequeue, since GetNotificatinoMsg only peeks and would otherwise read
        // the following text, or throw on an empty queue.
        var text = GetNotificatinoMsg();
        _notifications.Dequeue();
        _messagePanel.Active = App.ScreenManager?.Top is GarageHome;
        // Set before the wait below, so that OnFrame doesn't start another line in the meantime.
        _playing = true;
        // While one line leaves and another enters, two scrollers are in use, so the pool may be
        // empty. Only a newly made scroller is added to the panel here.
        if (!_scrollPool.TryDequeue(out var scroller))
            _messagePanel.Object.AddChild((scroller = new NotificationMessageScroller()).Object);
        _messageScroller = scroller;
        scroller.Setup(text, this);
        yield return Wait.EndOfFrame;
        scroller.Play();
    }
}
