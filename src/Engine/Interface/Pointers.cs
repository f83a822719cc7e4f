/*
 * Turns raw input events into hover, press, click, drag and wheel calls on the scene objects under
 * each pointer. Receive finds or creates the Track of the pointer and passes it to Move, Press,
 * Release or Scroll; each of these first updates the position and calls Hover, because the handler
 * searches start from the Over that Hover stores. A Track remembers which objects took the press,
 * so that later events reach them even when the pointer has left them. The last press is shared by
 * all tracks and serves to count double clicks and to warn buttons that appear at the same place.
 * Refresh covers the other case, an interface that changes under a pointer at rest.
 */
using Duskroll.Engine.Input;

namespace Duskroll.Engine.Interface;

/// <summary>Dispatches mouse and touch events to the widgets under the pointer.</summary>
internal sealed class Pointers
{
    /// <summary>Seconds within which a second press makes a double click.</summary>
    public const double DoubleClickTime = 0.4;

    /// <summary>Distance in canvas units after which a press becomes a drag.</summary>
    private const float DragDistance = 10;

    private readonly Host _host;
    private readonly Display _display;
    private readonly List<Track> _tracks = [];

    /// <summary>Last position of a finger, and the widget there: the next tap is often at the same place.</summary>
    private Vector2? _spot;
    private SceneObject? _atSpot;

    /// <summary>
    /// The last click that landed on a button. Its promise is stored before the click is handled,
    /// so it still tells what the player saw if the click changes the button.
    /// </summary>
    private ButtonPress? _last;
    /// <summary>
    /// Time and place of the last press by any pointer. They live here and not in the track,
    /// because a finger's track is removed on release. Negative infinity keeps the very first press
    /// from counting as a repeated one.
    /// </summary>
    private double _pressedAt = double.NegativeInfinity;
    private Vector2 _pressedPlace;
    private double _ignoresUntil = double.NegativeInfinity;

    public Pointers(Host host)
    {
        _host = host;
        _display = host.Get<Display>();
        host.Get<Devices>().Received += Receive;
        _display.Resized += IgnoreDoubleClick;
    }

    /// <summary>Updates what is under the resting pointer, after the interface has changed.</summary>
    public void Refresh()
    {
        if (!_display.TakesInput)
            return;
        // Lets go of the destroyed button but keeps promise, place and time, which the next button
        // at that place is still compared with.
        if (_last is { Button.Destroyed: true })
            _last = _last.Value with { Button = null };
        foreach (var track in _tracks)
        {
            // A pressed pointer keeps its Over until it moves or is released, and fingers are
            // covered by the spot below.
            if (IsMouseCaught || track.Event.IsTouch || track.Event.IsPressed)
                continue;
            var over = _display.GetTop(track.Event.Position);
            // Must come before Hover, which overwrites the old Over that is compared here.
            SlideUnder(track.Event.Over, over, track.Event.Position);
            Hover(track, over);
        }
        // Arguments are evaluated from left to right, so the first one is still the old object
        // when the second stores the new one.
        if (_spot is { } spot)
            SlideUnder(_atSpot, _atSpot = _display.GetTop(spot), spot);
    }

    /// <summary>Releases all pressed controls without a click.</summary>
    [ForTests]
    public void ReleaseAll()
    {
        // Iterates over a copy, since Release removes the tracks of fingers from the list.
        foreach (var track in _tracks.ToArray())
        {
            Release(track, track.Event.Position, clicks: false);
            Hover(track, null);
        }
    }

    /// <summary>Tells a button that has come to lie under a resting pointer, unless the player has scrolled it there.</summary>
    private void SlideUnder(SceneObject? before, SceneObject? now, Vector2 at)
    {
        // Within a scroll view, the button is told only if the object that was here before lay
        // outside that view. The press is passed on only if it was near this point.
        if (now != before && now?.GetAbove<Button>() is { } button && before?.GetAbove<Button>() != button
            && (now.GetAbove<ScrollView>() is not { } list || before?.IsWithin(list.Object) != true))
            button.OnSlidUnder(_last is { } last && IsSamePlace(last.At, at) ? last : null);
    }

    /// <summary>
    /// The limit scales with the canvas: at 2 pixels per unit, places less than 20 pixels apart are
    /// the same.
    /// </summary>
    private bool IsSamePlace(Vector2 one, Vector2 other) => Vector2.Distance(one, other) < DragDistance * _display.PixelsPerUnit;

    private bool IsMouseCaught => _host.Get<Devices>().IsMouseCaught;

    private void Receive(InputEvent input)
    {
        if (!_display.TakesInput)
            return;
        // While the mouse is caught it hovers over nothing, and any of its buttons fires. Up and
        // Cancelled are left out, so that a control pressed earlier still gets its release.
        if (input.Touch < 0 && IsMouseCaught
            && input.Kind is InputEventKind.Push or InputEventKind.Move or InputEventKind.Down or InputEventKind.Wheel)
        {
            Hover(GetTrack(input), null);
            if (input.Kind == InputEventKind.Down)
                _host.Get<Devices>().Fire();
            return;
        }
        switch (input.Kind)
        {
            case InputEventKind.Move: Move(GetTrack(input), input.Position); break;
            case InputEventKind.Down when input.Button == MouseButton.Left: Press(GetTrack(input), input); break;
            case InputEventKind.Up when input.Button == MouseButton.Left: Release(GetTrack(input), input.Position, clicks: true); break;
            case InputEventKind.Cancelled: Release(GetTrack(input), GetTrack(input).Event.Position, clicks: false); break;
            case InputEventKind.Wheel: Scroll(GetTrack(input), input); break;
        }
    }

    private Track GetTrack(InputEvent input)
    {
        foreach (var track in _tracks)
        {
            if (track.Event.Id == input.Touch)
                return track;
        }
        // Starts at the position of the event, so that the first move has a delta of zero.
        var added = new Track(new PointerEvent(input.Touch) { Position = input.Position });
        _tracks.Add(added);
        return added;
    }

    private void Move(Track track, Vector2 position)
    {
        var pointer = track.Event;
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        Hover(track, _display.GetTop(position));
        if (!pointer.IsPressed)
            return;
        var way = position - pointer.PressPosition;
        // If no widget accepts the drag, IsDragging stays false and the next move tries again. The
        // move that begins a drag also sends the first OnDrag, right after OnDragBegin.
        if (!pointer.IsDragging && way.Length() > DragDistance * _display.PixelsPerUnit)
            BeginDrag(track, way);
        if (pointer.IsDragging)
            Dispatch<IDrag>(track.Dragged, pointer, static (c, p) => c.OnDrag(p));
    }

    /// <summary>The second click of a double click on "full screen" would press what the larger window has there.</summary>
    private void IgnoreDoubleClick()
    {
        // With a press at 10.0 s and a resize at 10.2 s, presses are ignored until 10.6 s. If the
        // last press was 0.4 s ago or more, nothing is ignored.
        var now = _host.Clock.UnscaledTime;
        if (now - _pressedAt < DoubleClickTime)
            _ignoresUntil = now + DoubleClickTime;
    }

    private void Press(Track track, InputEvent input)
    {
        var pointer = track.Event;
        // A second press without a release in between ends the first one without a click, so that
        // its widget isn't left pressed.
        if (pointer.IsPressed)
            Release(track, input.Position, clicks: false);
        var now = _host.Clock.UnscaledTime;
        if (now < _ignoresUntil)
            return;
        // Compares with the previous press, so it has to be computed before time and place are
        // overwritten. As each press renews them, mouse presses at 0, 0.3 and 0.6 s in one place
        // count 1, 2 and 3.
        var again = now - _pressedAt < DoubleClickTime && IsSamePlace(input.Position, _pressedPlace);
        (_pressedAt, _pressedPlace) = (now, input.Position);
        (pointer.Position, pointer.PressPosition, pointer.PressTime, pointer.Delta) = (input.Position, input.Position, now, default);
        pointer.InputTime = _host.Clock.InputTime;
        pointer.Clicks = again ? pointer.Clicks + 1 : 1;
        pointer.IsPressed = true;
        pointer.Modifiers = input.Modifiers;
        Hover(track, _display.GetTop(input.Position));
        // Press and click are looked up separately and may belong to different objects, for
        // example when a child reacts to the press and its parent to the click.
        track.Pressed = FindHandler(pointer.Over, static c => c is IPointerDown or IPointerUp);
        track.Clicked = FindHandler(pointer.Over, static c => c is IPointerClick);
        // A press on nothing is a shot, but not in a list, which may be about to scroll.
        if (track.Clicked == null && pointer.Over?.GetAbove<ScrollView>() == null)
            _host.Get<Devices>().Fire();
        // The first press of a double click may have led into a text field.
        if (!again)
            _host.Get<Focus>().Press(pointer.Over);
        Dispatch<IPointerDown>(track.Pressed, pointer, static (c, p) => c.OnPointerDown(p));
    }

    private void Release(Track track, Vector2 position, bool clicks)
    {
        var pointer = track.Event;
        if (!pointer.IsPressed)
            return;
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        Hover(track, _display.GetTop(position));
        // A click needs the same click handler under the pointer at release as at the press;
        // sliding off the widget before letting go cancels it.
        var clicked = clicks && track.Clicked != null && FindHandler(pointer.Over, static c => c is IPointerClick) == track.Clicked
            ? track.Clicked
            : null;
        if (clicked?.Get<Button>() is { } button)
        {
            // The button hears of an earlier press on another one before its own click is
            // dispatched, so that it can take it into account.
            if (_last is { } last && last.Button != button && IsSamePlace(last.At, position))
                button.OnPressedAfter(last);
            _last = new ButtonPress(button, button.Promise, position, pointer.InputTime);
        }
        Dispatch<IPointerUp>(track.Pressed, pointer, static (c, p) => c.OnPointerUp(p));
        // The handler of OnPointerUp may have hidden the object, which then gets no click.
        if (clicked is { ActiveInScene: true })
            Dispatch<IPointerClick>(clicked, pointer, static (c, p) => c.OnPointerClick(p));
        if (pointer.IsDragging)
            Dispatch<IDragEnd>(track.Dragged, pointer, static (c, p) => c.OnDragEnd(p));
        // Cleared only after the calls above, so that their handlers still see the pointer as
        // pressed or dragging.
        pointer.IsPressed = pointer.IsDragging = false;
        track.Pressed = track.Clicked = track.Dragged = null;
        // A lifted finger hovers over nothing. Its place and object are saved first, because
        // Hover(track, null) clears Over.
        if (pointer.IsTouch)
        {
            (_spot, _atSpot) = (position, pointer.Over);
            Hover(track, null);
            _tracks.Remove(track);
        }
    }

    private void Scroll(Track track, InputEvent input)
    {
        var pointer = track.Event;
        pointer.Position = input.Position;
        pointer.Wheel = input.Wheel;
        Hover(track, _display.GetTop(input.Position));
        // Goes from the innermost object outwards until a component returns true, so an inner list
        // that doesn't use the wheel leaves it to an outer one.
        for (var item = pointer.Over; item != null; item = item.Parent)
        {
            foreach (var component in item.ComponentList)
            {
                if (component is IWheel wheel && component.Enabled && wheel.OnWheel(pointer))
                    return;
            }
        }
    }

    /// <summary>Starts a drag on the nearest widget that accepts it. Another widget that was pressed is released without a click.</summary>
    private void BeginDrag(Track track, Vector2 way)
    {
        // Searches from where the press began, not from where the pointer is now, which may
        // already be another widget.
        var dragged = _display.GetTop(track.Event.PressPosition);
        while (dragged != null && !WantsDrag(dragged, way))
            dragged = dragged.Parent;
        if (dragged == null)
            return;
        track.Event.IsDragging = true;
        track.Dragged = dragged;
        // Clearing Pressed keeps Release from sending OnPointerUp twice. A widget that is both
        // pressed and dragged gets it at the real release, and can still be clicked.
        if (track.Pressed != dragged)
        {
            Dispatch<IPointerUp>(track.Pressed, track.Event, static (c, p) => c.OnPointerUp(p));
            track.Pressed = null;
        }
        if (track.Clicked != dragged)
            track.Clicked = null;
        Dispatch<IDragBegin>(dragged, track.Event, static (c, p) => c.OnDragBegin(p));
    }

    private static bool WantsDrag(SceneObject item, Vector2 way)
    {
        foreach (var component in item.ComponentList)
        {
            // A component without IDragChoice accepts every direction; one that has it can refuse,
            // and the search goes on at the parent.
            if (component.Enabled && component is IDragBegin or IDrag or IDragEnd && (component as IDragChoice)?.WantsDrag(way) != false)
                return true;
        }
        return false;
    }

    private static SceneObject? FindHandler(SceneObject? item, Func<Component, bool> handles)
    {
        for (; item != null; item = item.Parent)
        {
            foreach (var component in item.ComponentList)
            {
                if (component.Enabled && handles(component))
                    return item;
            }
        }
        return null;
    }

    /// <summary>
    /// Sends exits from the old object outwards, then enters from the new one outwards. Ancestors
    /// of both get neither: from a label in row A to one in row B of a list, the labels and rows
    /// are told, but not the list.
    /// </summary>
    private static void Hover(Track track, SceneObject? over)
    {
        var before = track.Event.Over;
        if (before == over)
            return;
        track.Event.Over = over;
        for (var item = before; item != null; item = item.Parent)
        {
            if (over?.IsWithin(item) != true)
                Dispatch<IPointerExit>(item, track.Event, static (c, p) => c.OnPointerExit(p));
        }
        for (var item = over; item != null; item = item.Parent)
        {
            if (before?.IsWithin(item) != true)
                Dispatch<IPointerEnter>(item, track.Event, static (c, p) => c.OnPointerEnter(p));
        }
    }

    /// <summary>Calls all components of the object that handle the event. An exception is logged and doesn't stop the others.</summary>
    private static void Dispatch<T>(SceneObject? item, PointerEvent pointer, Action<T, PointerEvent> handle) where T : class
    {
        // Also covers null, so callers needn't check whether a press or drag found a handler.
        if (item is not { Destroyed: false })
            return;
        // Reads the count anew in each turn, because a handler may change the components during
        // the loop.
        for (var i = 0; i < item.Components.Count; i++)
        {
            var component = item.Components[i];
            if (component is not T handler || !component.Enabled)
                continue;
            try
            {
                handle(handler, pointer);
            }
            catch (Exception e)
            {
                Log.Error($"Error in {typeof(T).Name[1..]} of {component}", e);
            }
        }
    }

    /// <summary>
    /// State of one pointer. The three objects are set from a press or drag on and reset together
    /// in Release.
    /// </summary>
    private sealed class Track(PointerEvent pointer)
    {
        public PointerEvent Event { get; } = pointer;

        public SceneObject? Pressed { get; set; }

        public SceneObject? Clicked { get; set; }

        public SceneObject? Dragged { get; set; }
    }
}
