/*
 * Counts seconds down by frame time and writes the rest to up to four labels. A Restart overload
 * with arguments sets the time, OnFrame lowers it, and Stop ends the count and raises
 * FinishedEvent. With SelfEnable, enabling recomputes the rest from the end time and server clock,
 * replacing the frame count.
 */
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Countdown in days, hours, minutes and seconds.</summary>
public sealed class AlertTimer : Component
{
    private DateTime _endTime;
    private float _currentTime;
    /// <summary>
    /// Starts at -1, which Show can't compute, so that the first call writes the labels even at
    /// zero.
    /// </summary>
    private int _shown = -1;
    private bool _finished;

    public Action? EnableEvent { get; set; }

    public Action? FinishedEvent { get; set; }

    public Label? DayText { get; init; }

    public Label? HourText { get; init; }

    public Label? MinText { get; init; }

    public Label? SecText { get; init; }

    /// <summary>Whether it synchronises with the server's clock when it is enabled.</summary>
    public bool SelfEnable { get; init; }

    public void Restart(float second) => Restart(App.ServerTime.AddSeconds(second), second);

    public void Restart(DateTime time, float second)
    {
        (_finished, _currentTime, _endTime) = (false, second, time);
    }

    /// <summary>
    /// Keeps the remaining time; if that is zero, the next frame finishes again.
    /// </summary>
    public void Restart() => _finished = false;

    public void Stop()
    {
        (_currentTime, _finished) = (0, true);
        Show();
        FinishedEvent?.Invoke();
    }

    protected override void OnEnabled()
    {
        if (!SelfEnable)
            return;
        // Raised before the end time is read, so a handler can still set it.
        EnableEvent?.Invoke();
        _currentTime = (float)(_endTime - App.ServerTime).TotalSeconds;
        if (_currentTime > 0)
            Restart(_currentTime);
        else
            Stop();
    }

    protected override void OnFrame()
    {
        if (_finished)
            return;
        if (_currentTime > 0)
        {
            _currentTime -= Clock.Delta;
            Show();
        }
        else
            Stop();
    }

    private void Show()
    {
        var left = Math.Max(0, (int)_currentTime);
        if (left == _shown)
            return;
        _shown = left;
        // For example, 93784 seconds give 01, 02, 03 and 04.
        Write(DayText, left / 86400);
        Write(HourText, left / 3600 % 24);
        Write(MinText, left / 60 % 60);
        Write(SecText, left % 60);

        static void Write(Label? label, int number) => label?.Text = $"{number:D2}";
    }
}
