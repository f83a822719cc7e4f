/*
 * Moves a scroll view so that a target item lies at the centre of the mask, either at once or over
 * several frames. Both ways compute a scroll position from 0 to 1 for each axis, and the animation
 * interpolates towards it from the current one. ScrollRect and Mask must be set before either is
 * used.
 */
using System.Collections;
using Duskroll.Engine.Animation;
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

/// <summary>Scrolls an item to the centre of a view; a drag cancels the animation.</summary>
public sealed class ScrollAnimator : Component, IDragBegin, IDragEnd
{
    /// <summary>The visible area of the scroll view.</summary>
    public Widget? Mask { get; set; }

    public ScrollView? ScrollRect { get; set; }

    public Curve Curve { get; set; } = TimedMotion.Straight;

    public void SnapTo(Widget target) => ScrollRect!.ScrollPosition = FindPosition(target);

    /// <summary>Scrolls to an item. <paramref name="maxTime"/> is the duration in seconds for the whole range; shorter ways take
    /// less.</summary>
    public void AnimateTo(Widget target, float maxTime)
    {
        // Otherwise two routines would write the scroll position in the same frame.
        StopRoutines();
        StartRoutine(Animate(target, maxTime));
    }

    public void OnDragBegin(PointerEvent pointer) => StopRoutines();

    public void OnDragEnd(PointerEvent pointer)
    {
    }

    private IEnumerator Animate(Widget target, float maxTime)
    {
        if (ScrollRect == null || Mask == null)
            throw new InvalidOperationException("Scroll Rect / Mask can not be null");
        var (from, to) = (ScrollRect.ScrollPosition, FindPosition(target));
        var way = Vector2.Abs(to - from);
        // The way is a share of the whole range and scales the duration: from 0.2 to 0.7 with a
        // maxTime of 2 takes 1 second. With both axes, the longer way counts.
        var distance = (ScrollRect.Horizontal, ScrollRect.Vertical) switch
        {
            (true, true) => MathF.Max(way.X, way.Y),
            (true, false) => way.X,
            (false, true) => way.Y,
            _ => 1,
        };
        for (var timer = 0f; timer < 1;)
        {
            yield return Wait.EndOfFrame;
            // A way or time of zero finishes in one step instead of dividing by zero.
            timer = distance * maxTime > 0 ? MathF.Min(1, timer + (Clock.Delta / (distance * maxTime))) : 1;
            ScrollRect.ScrollPosition = Maths.Lerp(from, to, Curve.At(timer));
        }
    }

    private Vector2 FindPosition(Widget target)
    {
        var scroll = ScrollRect!;
        var way = CentreOf(target) - CentreOf(Mask!);
        // Only the part of the content that exceeds the view can be scrolled. Content 1000 wide in
        // a view 400 wide leaves 600, so an item 150 right of the centre adds 0.25. An axis
        // without room keeps its position.
        var room = scroll.Content.Rect.Size - scroll.Rect.Size;
        var now = scroll.ScrollPosition;
        return new(
            scroll.Horizontal && room.X > 0 ? Maths.Clamp01(now.X + (way.X / room.X)) : now.X,
            scroll.Vertical && room.Y > 0 ? Maths.Clamp01(now.Y + (way.Y / room.Y)) : now.Y);

        // Both centres are converted to the scroll view's local space, so that their difference
        // can be divided by the room.
        Vector2 CentreOf(Widget widget) => scroll.Placement.ToLocal(widget.Placement.GetBounds().Centre);
    }
}
