using System.Collections;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Counts a label up or down to a number.</summary>
public sealed class NumberCounter : Component
{
    private readonly Label? _given;
    private int _end;

    public NumberCounter()
    {
    }

    public NumberCounter(Label text) => _given = text;

    /// <summary>The given label, otherwise the one on its object.</summary>
    public Label Text => _given ?? Get<Label>()!;

    /// <summary>Delay and duration in seconds.</summary>
    public float Delay { get; set; }

    public float Time { get; set; } = 0.2f;

    /// <summary>Suffix of the number after <see cref="FinishCounting"/>.</summary>
    public string Extra { get; set; } = "";

    public void StartCounting(int start, int end)
    {
        Show(start);
        StartRoutine(Count(start, end));
    }

    public void FinishCounting()
    {
        StopRoutines();
        Text.Text = $"{_end:N0}{Extra}";
    }

    private IEnumerator Count(int start, int end)
    {
        _end = end;
        for (var timer = 0f; timer < Time + Delay;)
        {
            timer += Clock.Delta;
            if (timer >= Delay)
                Show((int)(start + (((double)end - start) * Maths.Clamp01((timer - Delay) / Time))));
            yield return Wait.PhysicsStep;
        }
        Show(end);
    }

    private void Show(int number) => Text.Text = $"{number:N0}";
}
