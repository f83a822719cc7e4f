using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;
using Duskroll.Shop;

namespace Duskroll.Ui.Widgets;

/// <summary>A button that begins something which takes a while. It shows a turning ring until that has ended; until then neither it
/// nor the others of its window begin anything. What failed or was refused is told in words, also when the window is gone.</summary>
public class WaitButton(string text = "", ButtonStyle? style = null) : Button(text, style)
{
    private const float TurnsASecond = 0.8f;

    private PanelStyle? _cover;
    private IEnumerator? _operation;
    private float _turn;

    /// <summary>Begins it, and answers what to wait for: a task, or steps that go on to their end whatever becomes of the window. None
    /// when there is nothing to wait for.</summary>
    public Func<IEnumerator?>? Run { get; set; }

    /// <summary>Told what went wrong, in place of the usual message.</summary>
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
        _operation = operation;
        _cover = Style.Panel with { Shadow = 0 };
        App.Instance.StartRoutine(WaitFor(operation), routine => End(operation, routine.Error));
    }

    protected override void OnFrame()
    {
        if (!IsWaiting)
            return;
        _turn = (_turn + (Clock.UnscaledDelta * TurnsASecond)) % 1;
        Repaint();
    }

    /// <summary>Whoever opens its window again can use it.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        _operation = null;
    }

    protected override void PaintOver(Painter painter)
    {
        if (IsWaiting)
        {
            var radius = MathF.Min(26, Rect.Height * 0.28f);
            painter.Panel(Rect, _cover!);
            painter.Arc(Rect.Centre, radius, 5, 0, 360, Style.Text.Fade(0.2f));
            painter.Arc(Rect.Centre, radius, 5, _turn * 360, (_turn * 360) + 100, Style.Text);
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
        }
        // Who called it off himself knows.
        if (error is null or OperationCanceledException or Store.OrderException { Error: Store.OrderError.Canceled })
            return;
        if (isSeen && Refused != null)
            Refused(error);
        else
            App.ShowWarningMessage(Refusals.Describe(error));
    }

    private bool IsAnyWaiting() =>
        IsWaiting || Object.GetAbove<Window>()?.Object.GetAllBelow<WaitButton>().Exists(b => b.IsWaiting) == true;
}
