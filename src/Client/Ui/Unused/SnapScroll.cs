/*
 * Moves the scroll view to the nearest page along one axis after a drag. Scroll positions run from
 * 0 to 1, so the pages lie at equal steps between them. A new drag stops a running snap, which
 * would otherwise pull against the pointer. ScrollRect must be set and ItemCount must not be zero
 * when a drag ends.
 */
using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Snaps a scroll view to whole pages.</summary>
public sealed class SnapScroll : Component, IDragBegin, IDragEnd
{
    public enum SnapDirection { Horizontal = 0, Vertical = 1 }

    public ScrollView? ScrollRect { get; set; }

    public SnapDirection Direction { get; set; }

    /// <summary>Number of pages.</summary>
    public int ItemCount { get; set; }

    public Curve Curve { get; set; } = TimedMotion.Straight;

    /// <summary>Speed as a share of the whole content per second.</summary>
    public float Speed { get; set; } = 1;

    private float Place
    {
        get => Direction == SnapDirection.Horizontal ? ScrollRect!.ScrollPosition.X : ScrollRect!.ScrollPosition.Y;
        // The other axis keeps its position.
        set => ScrollRect!.ScrollPosition = Direction == SnapDirection.Horizontal
            ? ScrollRect.ScrollPosition with { X = value }
            : ScrollRect.ScrollPosition with { Y = value };
    }

    public void OnDragBegin(PointerEvent pointer) => StopRoutines();

    public void OnDragEnd(PointerEvent pointer) => StartRoutine(Snap());

    private IEnumerator Snap()
    {
        if (ScrollRect == null)
            throw new InvalidOperationException("Scroll Rect can not be null");
        if (ItemCount == 0)
            throw new InvalidOperationException("Item count can not be zero");
        // Leftover speed from the drag would move the view against the animation.
        ScrollRect.Velocity = default;
        var start = Place;
        // A single page starts at 0.
        var page = ItemCount > 1 ? 1f / (ItemCount - 1) : 1;
        // With 5 pages the step is 0.25: a release at 0.6 is 2.4 steps, rounds to 2 and ends at
        // 0.5.
        var end = ItemCount > 1 ? page * MathF.Round(start / page) : 0;
        // The distance is a share of the content, so a way of 0.1 at speed 0.5 takes 0.2 seconds.
        var duration = MathF.Abs((end - start) / Speed);
        for (var timer = 0f; timer < 1;)
        {
            yield return Wait.EndOfFrame;
            // A view that already rests on a page has a duration of zero and finishes in one step.
            timer = duration > 0 ? MathF.Min(1, timer + (Clock.Delta / duration)) : 1;
            Place = Maths.Lerp(start, end, Curve.At(timer));
        }
    }
}
