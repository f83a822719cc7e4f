using Duskroll.Engine.Input;

namespace Duskroll.Engine.Interface;

/// <summary>Keyboard focus. Tab and the arrows move it between the visible controls; Enter and Space press the focused one. It is shown
/// from the first such key until the pointer is used.</summary>
public sealed class Focus
{
    private readonly Display _display;
    private readonly Devices _devices;
    private readonly List<Control> _reachable = [];
    private Control? _control;
    private bool _isVisible;

    public Focus(Host host)
    {
        _display = host.Get<Display>();
        _devices = host.Get<Devices>();
        _devices.Received += Receive;
    }

    [ForTests]
    public static Focus Current => Host.Current.Get<Focus>();

    /// <summary>The focused control; null while it is inactive or there is none.</summary>
    public Control? Control
    {
        get => _control is { Destroyed: false, ActiveInScene: true } ? _control : null;
        set
        {
            if (_control == value)
                return;
            var before = _control;
            _control = value;
            before?.LoseFocus();
            if (_control == value && value != null)
                value.GainFocus();
        }
    }

    /// <summary>True when the keyboard has focused a control in this part of the interface.</summary>
    public bool IsAt(Widget ground) => IsVisible && Control?.Object.IsWithin(ground.Object) == true;

    internal bool IsVisible
    {
        get => _isVisible;
        private set
        {
            if (_isVisible == value)
                return;
            _isVisible = value;
            _control?.Placement.Repaint();
        }
    }

    /// <summary>Moves the focus to the control that the pointer pressed, or clears it.</summary>
    internal void Press(SceneObject? item)
    {
        IsVisible = false;
        var control = item?.GetAbove<Control>(inactive: true);
        Control = control is { CanFocus: true, IsLive: true } ? control : null;
    }

    private void Receive(InputEvent input)
    {
        if (!_display.TakesInput)
            return;
        // A text field loses its keys when something covers it.
        var control = Control is { } focused && IsReachable(focused) ? focused : null;
        switch (input.Kind)
        {
            case InputEventKind.Text: control?.Type(input.Text); break;
            case InputEventKind.Composition: control?.Compose(input.Text, input.Caret); break;
            case InputEventKind.KeyDown when control?.PressKey(input.Key, input.Modifiers) != true: Navigate(input, control); break;
        }
    }

    private void Navigate(InputEvent input, Control? control)
    {
        // Ignores held keys: a player who is still driving with the arrows when a window opens doesn't mean the window.
        if (input.Repeated && !IsVisible)
            return;
        switch (input.Key)
        {
            case Key.Tab when input.Modifiers == KeyModifiers.None: MoveAlong(1); break;
            case Key.Tab when input.Modifiers == KeyModifiers.Shift: MoveAlong(-1); break;
            case Key.Left: MoveTowards(-Vector2.UnitX); break;
            case Key.Right: MoveTowards(Vector2.UnitX); break;
            case Key.Up: MoveTowards(Vector2.UnitY); break;
            case Key.Down: MoveTowards(-Vector2.UnitY); break;
            case Key.Enter or Key.KeypadEnter or Key.Space when !input.Repeated && IsVisible && control != null: control.Submit(); break;
            case Key.Enter or Key.KeypadEnter when !input.Repeated: SubmitMain(); break;
            case Key.Space when !input.Repeated: _devices.Fire(); break;
        }
    }

    /// <summary>Presses the main action of the frontmost screen or window.</summary>
    private void SubmitMain()
    {
        Collect();
        _reachable.FindLast(static c => c.TakesEnter)?.Submit();
    }

    private void MoveAlong(int step)
    {
        CollectSeen();
        if (_reachable.Count == 0)
            return;
        var at = Control is { } control ? _reachable.IndexOf(control) : -1;
        Show(_reachable[at < 0 ? (step > 0 ? 0 : _reachable.Count - 1) : (at + step + _reachable.Count) % _reachable.Count]);
    }

    /// <summary>Focuses the nearest control in a direction; sideways distance counts more.</summary>
    private void MoveTowards(Vector2 way)
    {
        CollectSeen();
        if (Control is not { } from || !_reachable.Contains(from))
        {
            if (_reachable.Count > 0)
                Show(_reachable[0]);
            return;
        }
        var start = from.Placement.GetBounds();
        var (best, least) = ((Control?)null, float.PositiveInfinity);
        foreach (var control in _reachable)
        {
            var bounds = control.Placement.GetBounds();
            var ahead = Vector2.Dot(bounds.Centre - start.Centre, way);
            if (control == from || ahead <= 1)
                continue;
            var gap = way.X != 0
                ? MathF.Max(0, MathF.Max(bounds.Y - start.Top, start.Y - bounds.Top))
                : MathF.Max(0, MathF.Max(bounds.X - start.Right, start.X - bounds.Right));
            var distance = ahead + (gap * 3) + (Vector2.Distance(bounds.Centre, start.Centre) * 0.1f);
            if (distance < least)
                (best, least) = (control, distance);
        }
        Show(best ?? from);
    }

    private void Show(Control control)
    {
        Control = control;
        IsVisible = true;
        control.GetAbove<ScrollView>()?.BringIntoView(control);
    }

    /// <summary>Collects the controls for navigation, without those as large as the window: they are backgrounds, and their focus wouldn't
    /// be visible.</summary>
    private void CollectSeen()
    {
        Collect();
        _reachable.RemoveAll(control => control.Placement.GetBounds() is var bounds && bounds is { X: <= 0, Y: <= 0 }
            && bounds.Right >= _display.Width && bounds.Top >= _display.Height);
    }

    private void Collect()
    {
        _reachable.Clear();
        foreach (var canvas in _display.Canvases)
        {
            if (canvas is { PaintsItself: true, IsShown: true, TakesKeys: true })
                Collect(canvas.Object, canvas);
        }
    }

    private void Collect(SceneObject item, Canvas canvas)
    {
        if (!item.Active || (item.Placement?.Canvas is { } other && other != canvas && (other.PaintsItself || !other.Enabled)))
            return;
        if (item.Get<Control>() is { Enabled: true, CanFocus: true, IsLive: true } control && IsReachable(control))
            _reachable.Add(control);
        foreach (var child in item.ChildList)
            Collect(child, canvas);
    }

    /// <summary>True when the pointer could press the control: it is on the screen and nothing covers its centre. A control that is
    /// scrolled out of a list counts as reachable when the list is.</summary>
    private bool IsReachable(Control control)
    {
        if (!control.Placement.IsInteractable)
            return false;
        var point = control.Placement.GetBounds().Centre;
        for (var scroll =
            control.Object.Parent?.GetAbove<ScrollView>(); scroll != null; scroll = scroll.Object.Parent?.GetAbove<ScrollView>())
        {
            var view = scroll.Placement.GetBounds();
            point = Vector2.Clamp(point, view.Min + Vector2.One, view.Max - Vector2.One);
            if (!control.Placement.Contains(point))
                return _display.GetTop(point) is { } top && top.IsWithin(scroll.Object);
        }
        return _display.GetTop(point) is { } hit && hit.IsWithin(control.Object);
    }
}
