using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Repeats a button's click at an increasing rate while it is held.</summary>
public sealed class RepeatedTouchPress : Component, IPointerDown, IPointerUp
{
    private Button _button = null!;
    private DateTime _lastClick = DateTime.MinValue;
    private int _repetitions;

    public double SecondsBetweenActions { get; set; } = 1;

    /// <summary>Factor by which the rate increases with each click.</summary>
    public double SpeedUpFactor { get; set; } = 1;

    private bool IsHeld => _lastClick != DateTime.MinValue;

    public void OnPointerDown(PointerEvent pointer)
    {
        // Buttons that were disabled before must stay so after the release.
        if (IsHeld || !_button.Interactable)
            return;
        _button.Interactable = false;
        _lastClick = Clock.LocalNow;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!IsHeld)
            return;
        _button.Interactable = true;
        _repetitions = 0;
        _lastClick = DateTime.MinValue;
    }

    protected override void OnCreated() => _button = Get<Button>()!;

    protected override void OnFrame()
    {
        if (!IsHeld || (Clock.LocalNow - _lastClick).TotalSeconds <= SecondsBetweenActions / Math.Pow(SpeedUpFactor, _repetitions))
            return;
        _lastClick = Clock.LocalNow;
        _repetitions++;
        _button.Click();
    }
}
