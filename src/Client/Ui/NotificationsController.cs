using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>Queue of short notifications in a sliding panel. Repeated ones are counted instead of queued again.</summary>
public sealed partial class NotificationsController : Widget
{
    private const string OpenParameter = "Open";
    private const string HidingState = "Hiding";
    private const string EntryState = "Default";
    private const float FadesInSecond = 6;

    private readonly List<Notification> _notifications = [];
    private float _timer;
    private bool _dismissing;

    public NotificationsController() => Anchor = Anchor.Fill;

    /// <summary>Layout of a notification.</summary>
    public enum MessageType { IconText = 0, TextIcon = 1, Text = 2 }

    /// <summary>While true, notifications are hidden and the queue is paused.</summary>
    public bool Locked { get; set; }

    /// <summary>How far the panel has slid in, from 0 to 1.</summary>
    public float Shown { get; private set; }

    public void AddNotification(string message, float showTime) => AddNotification(message, null, MessageType.Text, showTime);

    public void AddNotification(string message, Picture? icon, MessageType type, float showTime)
    {
        // Messages with different amounts aren't merged.
        if (_notifications.Find(n => n.Icon == icon && n.Message == message) is { } waiting)
            waiting.StackValue++;
        else
            _notifications.Add(new(message, icon, type, showTime));
    }

    /// <summary>Closes the current notification.</summary>
    public void DissmissNotification()
    {
        if (_dismissing || _notifications.Count == 0)
            return;
        _dismissing = true;
        _animator.SetBool(OpenParameter, false);
        _timer = 0;
        _notifications.RemoveAt(0);
    }

    protected override void OnFrame()
    {
        Alpha = Maths.MoveTowards(Alpha, Locked ? 0 : 1, Clock.UnscaledDelta * FadesInSecond);
        var isHiding = _animator.IsIn(HidingState);
        if (isHiding)
            _dismissing = false;
        if (_notifications.Count == 0 || Locked)
            return;
        if (isHiding)
        {
            if (_animator.NormalizedTime > 1 && _timer <= 0)
                ShowFirst();
        }
        else if (_animator.IsIn(EntryState))
            ShowFirst();
        else if (!_dismissing)
        {
            _timer += Clock.Delta;
            Write(_notifications[0]);
            if (_timer >= _notifications[0].ShowTime)
                DissmissNotification();
        }
    }

    private void ShowFirst()
    {
        // Resets a dismissal from before the panel was visible.
        _dismissing = false;
        _animator.SetBool(OpenParameter, true);
        var first = _notifications[0];
        Write(first);
        _panelFormat1.Active = first.Type == MessageType.IconText;
        _panelFormat2.Active = first.Type == MessageType.TextIcon;
        _panelFormat3.Active = first.Type == MessageType.Text;
    }

    private void Write(Notification notification)
    {
        var text = notification.StackValue > 0 ? $"{notification.Message} ({notification.StackValue})" : notification.Message;
        _messagePanel1.Text = _messagePanel2.Text = _messagePanel3.Text = text;
        if (notification.Icon != null)
            _iconPanel1.Picture = _iconPanel2.Picture = notification.Icon;
    }

    private sealed class Notification(string message, Picture? icon, MessageType type, float showTime)
    {
        public string Message { get; } = message;

        public Picture? Icon { get; } = icon;

        public MessageType Type { get; } = type;

        public float ShowTime { get; } = showTime;

        /// <summary>How many times the message was repeated while it was queued.</summary>
        public int StackValue { get; set; }
    }
}
