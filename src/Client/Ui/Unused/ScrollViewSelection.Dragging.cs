/*
 * Turns drags and wheel steps into a new selected index for the carousel. While dragging, it
 * records the content's latest movement; on release it picks the item nearest to the selector, or
 * its neighbour after a quick flick with Momentum, and SelectedOnDrag starts the scroll to it.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;

namespace Duskroll.Ui.Unused;

// Selection by dragging.
public sealed partial class ScrollViewSelection
{
    void IDragBegin.OnDragBegin(PointerEvent pointer) => DragStarted();

    void IDrag.OnDrag(PointerEvent pointer) => Dragging();

    /// <summary>
    /// The index of the first active item is also the number of hidden ones before it. With no
    /// active item it is -1, but Release then stops at the empty list.
    /// </summary>
    void IDragEnd.OnDragEnd(PointerEvent pointer) => DragReleased(_listItemsRects.FindIndex(i => i.ActiveInScene));

    /// <summary>The mouse wheel selects the next or previous item.</summary>
    public bool OnWheel(PointerEvent pointer)
    {
        // A positive wheel sum goes to the previous item, a negative one to the next.
        var next = _currentItem - Math.Sign(pointer.Wheel.X + pointer.Wheel.Y);
        if (next < 0 || next >= _listItemsRects.Count || !_listItemsRects[next].ActiveInScene)
            return false;
        SelectedOnClick(next);
        return true;
    }

    public void DragStarted()
    {
        _scrollRect.Inertia = true;
        _dragging = true;
    }

    public void Dragging()
    {
        var way = _content.Object.Position - _prevDragPos;
        // The direction comes from X alone, the amount from the whole movement since the previous
        // drag event.
        _dragSpeed = MathF.Sign(way.X) * way.Length();
        _prevDragPos = _content.Object.Position;
        // OnFrame counts this up during the drag, so holding still for longer than FlickTime
        // before the release cancels the momentum.
        _timeDrag = 0;
    }

    public void DragReleased() => Release(_listItemsRects, 0);

    /// <summary>Selects among the visible items; <paramref name="indexExtra"/> is the number of hidden ones before them.</summary>
    public void DragReleased(int indexExtra) => Release(_listItemsRects.FindAll(i => i.ActiveInScene), indexExtra);

    private void Release(List<Widget> items, int indexExtra)
    {
        _dragging = false;
        if (items.Count == 0)
            return;
        // The choice is an index among the visible items; adding the hidden ones before them gives
        // the index in the full list, provided that the visible items are contiguous.
        _currentItem = Choose(items) + indexExtra;
        SelectedOnDrag();
    }

    private int Choose(List<Widget> items)
    {
        var selector = Selector?.Object.Position.X ?? _scrollRect.Object.Position.X;
        var nearest = 0;
        for (var i = 1; i < items.Count; i++)
        {
            // On a tie the earlier item stays.
            if (MathF.Abs(Offset(i)) < MathF.Abs(Offset(nearest)))
                nearest = i;
        }
        if (!Momentum || _timeDrag > FlickTime)
            return nearest;
        var toLater = _dragSpeed < 0;
        // Content moving left brings later items. A nearest item at -30 has already passed the
        // selector, so the next one is taken; at 30 it is still approaching and is kept.
        if (toLater && Offset(nearest) < 0 && nearest < items.Count - 1)
            return nearest + 1;
        return !toLater && Offset(nearest) > 0 && nearest > 0 ? nearest - 1 : nearest;

        float Offset(int index) => items[index].Object.Position.X - selector;
    }
}
