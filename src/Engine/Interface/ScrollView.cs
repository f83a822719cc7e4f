using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A scrollable view, which can be dragged, flung and scrolled with the wheel.</summary>
public class ScrollView : Widget, IPointerDown, IDragChoice, IDragBegin, IDrag, IDragEnd, IWheel, IMoving
{
    private const float WheelStep = 120;
    private const float Friction = 0.05f;
    private const float SpringTime = 0.1f;
    private const float SlowSpeed = 10;

    /// <summary>Speed above which a press stops the content instead of pressing something in it.</summary>
    private const float FastSpeed = 50;

    /// <summary>Seconds over which the speed of a fling is measured. After a longer rest there is none.</summary>
    private const double FlingTime = 0.1;

    private const float BarWidth = 6;

    /// <summary>Width that the content leaves free for the scroll bar.</summary>
    private const float BarRoom = 18;

    private static readonly PanelStyle _bar = new(Look.Muted.Fade(0.5f)) { Radius = 3 };

    private Widget? _content;
    private bool _vertical = true;
    private bool _horizontal;
    private bool _isDragged;
    private Vector2 _velocity;
    private Vector2 _spring;
    private Vector2? _goal;

    /// <summary>Positions of the content in the last frames of a drag.</summary>
    private readonly List<(double Time, Vector2 At)> _trail = [];

    /// <summary>Distance scrolled since <see cref="Display.RowPassed"/> was last raised.</summary>
    private float _passed;

    public ScrollView() => Masks = true;

    /// <summary>The scrolled widget. It is as wide and high as the view, except along the scrolling axes.</summary>
    public Widget Content
    {
        get => _content ??= SetContent(new Widget());
        set => SetContent(value);
    }

    public bool Vertical
    {
        get => _vertical;
        set
        {
            _vertical = value;
            AnchorContent();
        }
    }

    public bool Horizontal
    {
        get => _horizontal;
        set
        {
            _horizontal = value;
            AnchorContent();
        }
    }

    /// <summary>Whether scrolling continues after a fling.</summary>
    public bool Inertia
    {
        get;
        set
        {
            field = value;
            if (!value)
                _velocity = default;
        }
    } = true;

    /// <summary>Whether a thin scroll bar is shown.</summary>
    public bool HasBar { get; set => SetPainted(ref field, value); } = true;

    /// <summary>Whether scrolling stops at the edges of the content. If not, the caller limits the position.</summary>
    public bool KeepsInside { get; set; } = true;

    /// <summary>Scrolling speed in canvas units per second.</summary>
    public Vector2 Velocity
    {
        get => _velocity;
        set
        {
            _velocity = value;
            Roll();
        }
    }

    /// <summary>Scroll position: (0, 0) is the lower left end of the content, (1, 1) the upper right one.</summary>
    public Vector2 ScrollPosition
    {
        get
        {
            var (low, high) = GetLimits();
            var at = Content.Position;
            return new(high.X > low.X ? (high.X - at.X) / (high.X - low.X) : 0, high.Y > low.Y ? (high.Y - at.Y) / (high.Y - low.Y) : 1);
        }
        set
        {
            var (low, high) = GetLimits();
            StopRolling();
            MoveTo(Vector2.Lerp(high, low, Maths.Clamp01(value.X)) with { Y = Maths.Lerp(high.Y, low.Y, value.Y) });
        }
    }

    /// <summary>Called when the content has moved.</summary>
    public Action? Scrolled { get; set; }

    /// <summary>True while the player drags the content.</summary>
    public bool IsDragged => _isDragged;

    /// <summary>Scrolls just enough to show a widget of the content completely, with a margin.</summary>
    public void BringIntoView(Widget widget, bool atOnce = false)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        widget.Placement.GetCorners(corners);
        var (min, max) = (Placement.ToLocal(corners[0]), Placement.ToLocal(corners[2]));
        ShowArea(Rect.Between(min, max).Inset(-16), atOnce);
    }

    protected override bool IsSolid => true;

    public virtual void OnPointerDown(PointerEvent pointer) => StopRolling();

    /// <summary>Leaves drags along the other axis to an outer view that scrolls that way, if there is one.</summary>
    public bool WantsDrag(Vector2 way)
    {
        var vertical = MathF.Abs(way.Y) > MathF.Abs(way.X);
        if (vertical ? _vertical : _horizontal)
            return true;
        for (var above = Object.Parent?.GetAbove<ScrollView>(); above != null; above = above.Object.Parent?.GetAbove<ScrollView>())
        {
            if (vertical ? above._vertical : above._horizontal)
                return false;
        }
        return true;
    }

    public virtual void OnDragBegin(PointerEvent pointer)
    {
        if (!Enabled)
            return;
        StopRolling();
        _isDragged = true;
        _trail.Clear();
        _trail.Add((Host.Clock.UnscaledTime - Host.Clock.UnscaledDelta, Content.Position));
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!Enabled)
            return;
        // The view may have been disabled when the drag began.
        _isDragged = true;
        var way = Mask(Placement.ToLocal(pointer.Position) - Placement.ToLocal(pointer.Position - pointer.Delta));
        var (low, high) = GetLimits();
        var at = Content.Position;
        // Rubber band: beyond the ends, the content follows at half the distance.
        if (KeepsInside)
            way = new(at.X < low.X || at.X > high.X ? way.X / 2 : way.X, at.Y < low.Y || at.Y > high.Y ? way.Y / 2 : way.Y);
        Roll(at + way);
        var now = Host.Clock.UnscaledTime;
        if (_trail is [.., var last] && last.Time >= now)
            _trail.RemoveAt(_trail.Count - 1);
        _trail.Add((now, Content.Position));
        while (_trail.Count > 2 && _trail[1].Time <= now - FlingTime - (Host.Clock.UnscaledDelta / 2))
            _trail.RemoveAt(0);
    }

    public virtual void OnDragEnd(PointerEvent pointer)
    {
        if (!_isDragged)
            return;
        _isDragged = false;
        _velocity = Inertia ? MeasureFling() : default;
        Content.Placement.LetsThrough = _velocity.Length() > FastSpeed;
        Roll();
    }

    public virtual bool OnWheel(PointerEvent pointer)
    {
        if (!KeepsInside)
            return false;
        var way = new Vector2(Placement.IsMirrored ? pointer.Wheel.X : -pointer.Wheel.X, -pointer.Wheel.Y) * WheelStep;
        // A vertical wheel also scrolls lists that are only horizontal.
        if (!_vertical && _horizontal && way.X == 0)
            way = new(-way.Y, 0);
        way = Mask(way);
        var (low, high) = GetLimits();
        var from = _goal ?? Content.Position;
        var to = Vector2.Clamp(from + way, low, high);
        if (to == from)
            return false;
        GlideTo(to, atOnce: false);
        return true;
    }

    bool IMoving.Advance(float delta)
    {
        if (_isDragged || _content == null || !Enabled)
            return false;
        var at = _content.Position;
        var (low, high) = GetLimits();
        if (_goal is { } goal)
        {
            at = Spring(at, goal, delta);
            if (Vector2.Distance(at, goal) < 0.5f)
                (at, _goal) = (goal, null);
            Roll(at);
            return _goal != null;
        }
        var slowing = MathF.Pow(Friction, delta);
        at += _velocity * (slowing - 1) / MathF.Log(Friction);
        _velocity *= slowing;
        var inside = KeepsInside ? Vector2.Clamp(at, low, high) : at;
        if (inside != at)
        {
            at = Spring(at, inside, delta);
            _velocity = new(inside.X == at.X ? _velocity.X : 0, inside.Y == at.Y ? _velocity.Y : 0);
            if (Vector2.Distance(at, inside) < 0.5f)
                at = inside;
        }
        Roll(at);
        if (_velocity.Length() < FastSpeed)
            Content.Placement.LetsThrough = false;
        if (_velocity.Length() < SlowSpeed)
            _velocity = default;
        return _velocity != default || at != inside;
    }

    /// <summary>Scrolls to a position with an animation; the caller limits it.</summary>
    protected void GlideTo(Vector2 position, bool atOnce)
    {
        (_velocity, Content.Placement.LetsThrough) = (default, false);
        if (!_horizontal)
            position.X = GetLimits().High.X;
        if (atOnce || !ActiveInScene)
        {
            _goal = null;
            MoveTo(position);
            return;
        }
        _goal = position;
        Roll();
    }

    /// <summary>Scrolls just enough to show an area, in the view's coordinates.</summary>
    protected void ShowArea(Rect area, bool atOnce)
    {
        var view = Rect;
        var way = new Vector2(Nearest(area.X, area.Right, view.X, view.Right), Nearest(area.Y, area.Top, view.Y, view.Top));
        var (low, high) = GetLimits();
        GlideTo(Vector2.Clamp(Content.Position + Mask(way), low, high), atOnce);

        static float Nearest(float from, float to, float low, float high) =>
            to - from > high - low ? high - to : from < low ? low - from : to > high ? high - to : 0;
    }

    /// <summary>Moves the content back within its limits, without an animation.</summary>
    protected void KeepInside()
    {
        var (low, high) = GetLimits();
        if (KeepsInside && !_isDragged)
            MoveTo(Vector2.Clamp(Content.Position, low, high));
    }

    protected virtual void OnScrolled() => Scrolled.Raise();

    /// <summary>Any row of the content, for its size; null if the content isn't a list.</summary>
    protected virtual Widget? GetAnyRow() => (_content as IRows)?.First;

    protected internal override float MeasureWidth() => 400;

    protected internal override float MeasureHeight(float width) => 300;

    /// <summary>Scrolls back if the content has become smaller and the view is beyond its end.</summary>
    protected internal override void Paint(Painter painter)
    {
        if (_content == null || _isDragged || !KeepsInside)
            return;
        if (_vertical && !_horizontal)
            MakeRoomForBar(_content);
        var (low, high) = GetLimits();
        if (Vector2.Clamp(_content.Position, low, high) != _content.Position)
            Roll();
    }

    protected internal override void PaintOver(Painter painter)
    {
        if (_content == null || !KeepsInside || !HasBar)
            return;
        var (view, content, at) = (Rect, _content.Rect.Size, ScrollPosition);
        if (_vertical && content.Y > view.Height + 1)
        {
            var length = MathF.Max(40, view.Height * view.Height / content.Y);
            var bottom = view.Y + ((view.Height - length) * Maths.Clamp01(at.Y));
            painter.Panel(new(view.Right - BarWidth, bottom, BarWidth, length), _bar);
        }
        if (_horizontal && content.X > view.Width + 1)
        {
            var length = MathF.Max(40, view.Width * view.Width / content.X);
            painter.Panel(new(view.X + ((view.Width - length) * Maths.Clamp01(at.X)), view.Y, length, BarWidth), _bar);
        }
    }

    protected override void OnDisabled()
    {
        _isDragged = false;
        StopRolling();
    }

    private Widget SetContent(Widget content)
    {
        _content = content;
        Object.AddChild(content.Object);
        AnchorContent();
        return content;
    }

    /// <summary>Ends after one step: narrower content is never lower, so the bar stays necessary.</summary>
    private void MakeRoomForBar(Widget content)
    {
        var width = Rect.Width - (HasBar && content.Rect.Height > Rect.Height + 1 ? BarRoom : 0);
        if (MathF.Abs(content.Width - width) <= 0.5f)
            return;
        content.Width = width;
        content.Position = content.Position with { X = (width - Rect.Width) / 2 };
    }

    private void AnchorContent()
    {
        if (_content == null)
            return;
        var anchor = (_horizontal, _vertical) switch
        {
            (false, _) => Anchor.TopEdge,
            (true, false) => Anchor.LeftEdge,
            _ => Anchor.TopLeft,
        };
        _content.Anchor = anchor;
        _content.Pivot = new(_horizontal ? 0 : 0.5f, _vertical || !_horizontal ? 1 : 0.5f);
    }

    /// <summary>Minimum and maximum position of the content.</summary>
    private (Vector2 Low, Vector2 High) GetLimits()
    {
        var (view, content) = (Rect.Size, Content.Rect.Size);
        var height = _vertical ? MathF.Max(0, content.Y - view.Y) : 0;
        if (_horizontal)
            return (new(MathF.Min(0, view.X - content.X), 0), new(0, height));
        // Content that leaves room for the bar is aligned to the left.
        var left = MathF.Min(0, content.X - view.X) / 2;
        return (new(left, 0), new(left, height));
    }

    private Vector2 Mask(Vector2 way) => new(_horizontal ? way.X : 0, _vertical ? way.Y : 0);

    private Vector2 Spring(Vector2 at, Vector2 goal, float delta) => new(
        Maths.SmoothDamp(at.X, goal.X, ref _spring.X, SpringTime, delta),
        Maths.SmoothDamp(at.Y, goal.Y, ref _spring.Y, SpringTime, delta));

    /// <summary>Moves the content by scrolling, which counts the passed rows.</summary>
    private void Roll(Vector2 position)
    {
        _passed += Vector2.Distance(position, Content.Position);
        MoveTo(position);
        if (GetAnyRow() is not { } row || _passed < (_vertical ? row.Height : row.Width))
            return;
        _passed = 0;
        Host.Get<Display>().RaiseRowPassed();
    }

    private void MoveTo(Vector2 position)
    {
        if (Content.Position == position)
            return;
        Content.Position = position;
        OnScrolled();
    }

    private void StopRolling()
    {
        _velocity = _spring = default;
        _goal = null;
        Content.Placement.LetsThrough = false;
    }

    /// <summary>Returns the speed at which the content was released: on average halfway through the last frame.</summary>
    private Vector2 MeasureFling()
    {
        if (_trail.Count == 0 || Host.Clock.UnscaledTime - _trail[^1].Time > FlingTime)
            return default;
        var time = _trail[^1].Time - _trail[0].Time - (Host.Clock.UnscaledDelta / 2);
        return time > 0 ? (_trail[^1].At - _trail[0].At) / (float)time : default;
    }

    private void Roll()
    {
        if (ActiveInScene)
            Host.Get<Display>().Move(this);
    }
}
