using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Core.Unused;

/// <summary>Keeps the button on the same object from being pressed twice in quick succession.</summary>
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

    /// <summary>A button that somebody else made unusable, such as a purchase that is on its way, stays so.</summary>
    private void Pause(bool paused) => Get<Button>()?.Placement.IsPaused = paused;
}
