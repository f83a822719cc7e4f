using System.Collections;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Ui.Widgets;

/// A button that begins something which takes a while. It shows a turning ring until that has ended; until then neither it
/// nor the others of its window begin anything. What was refused is told in words.
public class WaitButton(string text = "", ButtonStyle? style = null) : Button(text, style)
{
    private const float TurnsASecond = 0.8f;

    private PanelStyle? _cover;
    private float _turn;

    /// Begins it, and answers what a routine can wait for: a task, an operation, another routine. None when there is nothing
    /// to wait for.
    public Func<object?>? Run { get; set; }

    /// Told what went wrong, in place of the usual message.
    public Action<Exception>? Refused { get; set; }

    public bool IsWaiting { get; private set; }

    public override void Click()
    {
        if (IsAnyWaiting())
            return;
        base.Click();
        if (Run?.Invoke() is not { } operation)
            return;
        IsWaiting = true;
        _cover = Style.Panel with { Shadow = 0 };
        StartRoutine(WaitFor(operation), End);
    }

    protected override void OnFrame()
    {
        if (!IsWaiting)
            return;
        _turn = (_turn + (Clock.UnscaledDelta * TurnsASecond)) % 1;
        Repaint();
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

    private static IEnumerator WaitFor(object operation)
    {
        yield return operation;
        var error = operation switch { ITask { IsCancelled: false } task => task.Exception, Routine routine => routine.Error, _ => null };
        if (error != null)
            throw error;
    }

    private void End(Routine routine)
    {
        IsWaiting = false;
        Repaint();
        if (routine.Error is not { } error)
            return;
        if (Refused != null)
            Refused(error);
        else
            App.ShowWarningMessage(Refusals.Describe(error));
    }

    private bool IsAnyWaiting() =>
        IsWaiting || Object.GetAbove<Window>()?.Object.GetAllBelow<WaitButton>().Exists(b => b.IsWaiting) == true;
}
