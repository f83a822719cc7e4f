using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// <summary>A button for asynchronous operations. Shows a spinner until the operation ends, and meanwhile blocks the other ones in its
/// window. Errors are shown as a message, also after the window was closed.</summary>
public class WaitButton(string text = "", ButtonStyle? style = null) : Button(text, style)
{
    private const float TurnsASecond = 0.8f;

    /// <summary>Seconds until the spinner starts to appear, and until it covers the button. Quick answers would make it flicker.</summary>
    private const float QuickTime = 0.05f;
    private const float CoverTime = 0.2f;

    private PanelStyle? _cover;
    private IEnumerator? _operation;
    private float _turn;
    private float _waited;

    /// <summary>Starts the operation and returns what to wait for, or null. Coroutines run to their end even if the window is
    /// closed.</summary>
    public Func<IEnumerator?>? Run { get; set; }

    /// <summary>Handles an error instead of the usual message.</summary>
    public Action<Exception>? Refused { get; set; }

    public bool IsWaiting => _operation != null;

    protected override string? Promise => IsWaiting ? null : Text;

    public override void Click()
    {
        if (IsAnyWaiting())
            return;
        base.Click();
        if (Run?.Invoke() is not { } operation)
            return;
        (_operation, _waited) = (operation, 0);
        _cover = Style.Panel with { Shadow = 0 };
        App.Instance.StartRoutine(WaitFor(operation), routine => End(operation, routine.Error));
    }

    protected override void OnFrame()
    {
        if (!IsWaiting)
            return;
        _waited += Clock.UnscaledDelta;
        _turn = (_turn + (Clock.UnscaledDelta * TurnsASecond)) % 1;
        Repaint();
    }

    /// <summary>Closing the window resets the button, so that it can be used when the window is opened again.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        _operation = null;
    }

    protected override void PaintOver(Painter painter)
    {
        if (IsWaiting && _waited > QuickTime)
        {
            var alpha = Maths.Clamp01((_waited - QuickTime) / (CoverTime - QuickTime));
            var radius = MathF.Min(26, Rect.Height * 0.28f);
            painter.Panel(Rect, _cover!, Color.White.Fade(alpha));
            painter.Arc(Rect.Centre, radius, 5, 0, 360, Style.Text.Fade(0.2f * alpha));
            painter.Arc(Rect.Centre, radius, 5, _turn * 360, (_turn * 360) + 100, Style.Text.Fade(alpha));
        }
        base.PaintOver(painter);
    }

    private static IEnumerator WaitFor(IEnumerator operation)
    {
        yield return operation;
        if (operation is Task { IsCancelled: false, Failure: { } error })
            throw error;
    }

    private void End(IEnumerator operation, Exception? error)
    {
        var isSeen = _operation == operation;
        if (isSeen)
        {
            _operation = null;
            Repaint();
            // If the window showed only in the next frame what has changed, another press could ask for the same again.
            GetAbove<ProfileWatch>()?.ShowChanges();
        }
        if (!Refusals.ShouldShow(error))
            return;
        if (isSeen && Refused != null)
            Refused(error);
        else
            App.ShowWarningMessage(Refusals.Describe(error));
    }

    private bool IsAnyWaiting() =>
        IsWaiting || Object.GetAbove<Window>()?.Object.GetAllBelow<WaitButton>().Exists(b => b.IsWaiting) == true;
}
