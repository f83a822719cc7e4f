using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Core.Unused;

/// <summary>Disables the button on the same object for a moment after each click.</summary>
public sealed class UniqueSimultaneousTouch : Component, IPointerClick
{
    private TimeSpan? _lastClick;

    public double SecondsBetweenTouches { get; init; } = 0.5;

    public void OnPointerClick(PointerEvent pointer)
    {
        if (_lastClick != null)
            return;
        _lastClick = Clock.SinceStart;
        Pause(true);
    }

    protected override void OnFrame()
    {
        if (_lastClick is not { } click || (Clock.SinceStart - click).TotalSeconds <= SecondsBetweenTouches)
            return;
        _lastClick = null;
        Pause(false);
    }

    /// <summary>Only pauses the button, so that one disabled for another reason, such as a pending purchase, stays disabled.</summary>
    private void Pause(bool paused) => Get<Button>()?.Placement.IsPaused = paused;
}
