using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Interface;

namespace Duskroll.Battle.View.Hud;

/// <summary>A panel that slides in from the bottom. While it is closed it stays far off the screen.</summary>
public abstract class SlidingPanel : Widget
{
    private const float SlideWay = 1100;

    private static readonly Vector2 _disabledPosition = new(5000, 5000);

    private AnimationClip _enterAnimation = null!;
    private AnimationClip _leaveAnimation = null!;
    private AnimationPlayer _animator = null!;
    private bool _shouldClose;

    /// <summary>True from the start of opening to the end of closing.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>True when closing was requested or is in progress.</summary>
    public bool IsClosing => IsOpen && _shouldClose;

    /// <summary>Delay of the opening animation in seconds.</summary>
    public float SlideDelay { get; set; }

    /// <summary>The moving part of the panel.</summary>
    protected Widget Sheet { get; private set; } = null!;

    /// <summary>Slides in, also when it is just closing.</summary>
    public virtual void Open()
    {
        StopRoutines();
        Position = Vector2.Zero;
        if (!IsOpen || _animator.IsPlaying)
            StartRoutine(Enter());
        _shouldClose = false;
        IsOpen = true;
        StartRoutine(LeaveInTime());
    }

    public void Close() => _shouldClose = true;

    public virtual void FinishedOpening() { }

    public virtual void FinishedClosing()
    {
        IsOpen = false;
        Position = _disabledPosition;
    }

    protected override void Build()
    {
        Anchor = Anchor.Fill;
        Position = _disabledPosition;
        Sheet = MakeSheet();
        Children = [Sheet];
        _enterAnimation = new("Enter") { { Curve.Smooth((0, -SlideWay), (0.18f, -60), (0.3f, 0)), Slide }, { 0.3f, FinishedOpening } };
        _leaveAnimation = new("Leave") { { Curve.Smooth((0, 0), (0.08f, -60), (0.2f, -SlideWay)), Slide }, { 0.2f, FinishedClosing } };
        Components.Add(_animator = new AnimationPlayer());
    }

    protected abstract Widget MakeSheet();

    /// <summary>Whether to close now, <paramref name="openTime"/> seconds after opening. <paramref name="asked"/> is true after
    /// <see cref="Close"/>.</summary>
    protected abstract bool Leaves(float openTime, bool asked);

    private IEnumerator Enter()
    {
        if (SlideDelay > 0 && !IsOpen)
        {
            Slide(-SlideWay);
            yield return Wait.Seconds(SlideDelay);
        }
        _animator.Play(_enterAnimation);
    }

    private void Slide(float way) => Sheet.Placement.Position = Sheet.Position with { Y = way };

    private IEnumerator LeaveInTime()
    {
        for (var timer = 0f; !Leaves(timer, _shouldClose); timer += Clock.Delta)
            yield return null;
        _shouldClose = true;
        _animator.Play(_leaveAnimation);
    }
}
