/*
 * Animates one line of text through the states Start, Scroll, End and Finish. Setup binds it to a
 * controller and parks it below the visible line, and Play starts it; from then on the
 * controller's EvtUpdate drives OnUpdate, which adds up the time and moves the label. During End
 * it tells the controller once that the line is leaving, and on Finish it hides itself and hands
 * itself back through AppendScroller, ready for another Setup.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Social.Chat.Windows;

/// <summary>A line of the ticker: slides in from below, scrolls horizontally if it is too long, waits and leaves at the top.</summary>
public sealed class NotificationMessageScroller : Widget
{
    internal const float LineHeight = 40;

    private const float StartDuration = 1;
    /// <summary>
    /// Seconds for the horizontal scroll; a line that fits stands still for this time.
    /// </summary>
    private const float ScrollDuration = 3;
    private const float EndDuration = 1;
    /// <summary>
    /// Slides take 1 / Speed seconds. A value below 1 would make the slide in outlast
    /// StartDuration, and the line would jump into place.
    /// </summary>
    private const float Speed = 1;
    private const float Edge = 20;

    private readonly Label _messageText;
    private BaseNotificationMessageController? _controller;
    private State _currentState;
    private float _currentDeltaTime;
    /// <summary>
    /// True until the controller has been told that this line is leaving; keeps that call to one
    /// per run.
    /// </summary>
    private bool _isClear = true;

    public NotificationMessageScroller()
    {
        Anchor = Anchor.Fill;
        Children = [_messageText = new Label(Look.Strong with { Size = 22 })
        {
            Anchor = Anchor.Left, Height = LineHeight, Wraps = false, Shrinks = false,
        }];
    }

    public enum State
    {
        Idel = 0,
        Start = 1,
        Scroll = 2,
        End = 3,
        Finish = 4,
    }

    /// <summary>True once the next line may start.</summary>
    public bool IsLeaving => _currentState == State.End && !_isClear;

    public void Setup(string message, BaseNotificationMessageController controller)
    {
        // A reused scroller may still listen to its former controller, and a second subscription
        // would advance the time twice per update.
        _controller?.EvtUpdate -= OnUpdate;
        _controller = controller;
        _controller.EvtUpdate += OnUpdate;
        Active = true;
        _messageText.Text = message;
        (_currentState, _isClear) = (State.Idel, true);
        Place(0, -LineHeight);
    }

    public void Play()
    {
        Place(0, -LineHeight);
        SetState(State.Start);
    }

    public void OnClearMessageText() => _messageText.Text = "";

    protected override void OnDestroyed() => _controller?.EvtUpdate -= OnUpdate;

    private void SetState(State state)
    {
        // Entering the current state again must not restart its time.
        if (_currentState == state)
            return;
        (_currentState, _currentDeltaTime) = (state, 0);
        if (state != State.Finish)
            return;
        OnClearMessageText();
        _isClear = true;
        Active = false;
        // Comes last, when the scroller is already cleared and inactive, because the controller
        // may take it over from here.
        _controller?.AppendScroller(this);
    }

    private void OnUpdate()
    {
        if (_currentState is State.Idel or State.Finish)
            return;
        _currentDeltaTime += Clock.Delta;
        switch (_currentState)
        {
            case State.Start:
                // Halfway, at 0.5 seconds, Ease gives 1 - 0.125 = 0.875, so the line is at -40 *
                // 0.125 = -5.
                Place(0, -LineHeight * (1 - Ease(_currentDeltaTime * Speed)));
                if (_currentDeltaTime >= StartDuration)
                    SetState(State.Scroll);
                break;
            case State.Scroll:
                Place(MathF.Min(1, _currentDeltaTime / ScrollDuration), 0);
                if (_currentDeltaTime >= ScrollDuration)
                    SetState(State.End);
                break;
            // Until EndDuration has passed no case applies, so the line rests in place while the
            // time runs on.
            case State.End when _currentDeltaTime >= EndDuration:
                if (_isClear)
                {
                    // Set before the call, so that IsLeaving is already true when the controller
                    // reacts.
                    _isClear = false;
                    _controller?.OnScrollFinish();
                }
                Place(1, LineHeight * Ease((_currentDeltaTime - EndDuration) * Speed));
                if (_currentDeltaTime >= EndDuration + (1 / Speed))
                    SetState(State.Finish);
                break;
        }
    }

    private static float Ease(float part) => 1 - MathF.Pow(1 - Maths.Clamp01(part), 3);

    /// <summary>Sets the scroll position (0 to 1) and the height. Lines that fit are centred.</summary>
    private void Place(float part, float height)
    {
        // With width 600, a text of 400 leaves 160 and is placed at 20 + 80 = 100. A text of 700
        // gives -140 and moves from 20 to -120, where its end meets the right edge's margin.
        var spare = Width - (2 * Edge) - _messageText.Placement.GetNaturalWidth();
        _messageText.Position = new(Edge + (spare > 0 ? spare / 2 : spare * part), height);
    }
}
