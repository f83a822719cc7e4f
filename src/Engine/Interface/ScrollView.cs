using Duskroll.Engine.Input;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Engine.Interface;

/// <summary>A window onto content that is larger: dragged, flung, turned with the wheel.</summary>
public class ScrollView : Widget, IPointerDown, IDragChoice, IDragBegin, IDrag, IDragEnd, IWheel, IMoving
{
    private const float WheelStep = 120;
    private const float Friction = 0.05f;
    private const float SpringTime = 0.1f;
    private const float SlowSpeed = 10;
    private const float BarWidth = 6;

    /// <summary>What the content leaves free beside the bar.</summary>
    private const float BarRoom = 18;

    private static readonly PanelStyle _bar = new(Look.Muted.Fade(0.5f)) { Radius = 3 };

    private Widget? _content;
    private bool _vertical = true;
    private bool _horizontal;
    private bool _isDragged;
    private Vector2 _velocity;
    private Vector2 _spring;
    private Vector2? _goal;
    private double _lastDrag;

    /// <summary>The way since the last row went by.</summary>
    private float _passed;

    public ScrollView() => Masks = true;

    /// <summary>What is scrolled. It gets as wide as the view, or as high, unless it scrolls that way.</summary>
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

    /// <summary>Whether it rolls on after a fling.</summary>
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

    /// <summary>A thin line shows where the view stands in the content.</summary>
    public bool HasBar { get; set => SetPainted(ref field, value); } = true;

    /// <summary>Whether the content is kept in the view; when not, whoever moves it sets the limits.</summary>
    public bool KeepsInside { get; set; } = true;

    /// <summary>Canvas units a second.</summary>
    public Vector2 Velocity
    {
        get => _velocity;
        set
        {
            _velocity = value;
            Roll();
        }
    }

    /// <summary>What part is shown: (0, 0) the lower left end of the content, (1, 1) the upper right one.</summary>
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

    /// <summary>Told when the content moved.</summary>
    public Action? Scrolled { get; set; }

    /// <summary>A finger or the mouse moves the content now.</summary>
    public bool IsDragged => _isDragged;

    /// <summary>Scrolls as little as needed to show all of something in the content, with some room around it.</summary>
    public void BringIntoView(Widget widget, bool atOnce = false)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        widget.Placement.GetCorners(corners);
        var (min, max) = (Placement.ToLocal(corners[0]), Placement.ToLocal(corners[2]));
        ShowArea(Rect.Between(min, max).Inset(-16), atOnce);
    }

    protected override bool IsSolid => true;

    public virtual void OnPointerDown(PointerEvent pointer) => StopRolling();

    /// <summary>Leaves a drag along the axis it does not scroll to a view that contains it, if that one does.</summary>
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
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!Enabled)
            return;
        // It may have been off when the drag began.
        _isDragged = true;
        var way = Mask(Placement.ToLocal(pointer.Position) - Placement.ToLocal(pointer.Position - pointer.Delta));
        var (low, high) = GetLimits();
        var at = Content.Position;
        // Beyond its ends the content follows only half.
        if (KeepsInside)
            way = new(at.X < low.X || at.X > high.X ? way.X / 2 : way.X, at.Y < low.Y || at.Y > high.Y ? way.Y / 2 : way.Y);
        Roll(at + way);
        var now = Host.Clock.UnscaledTime;
        var time = (float)Math.Max(now - _lastDrag, 1.0 / 240);
        _velocity = now - _lastDrag > 0.1 ? way / time : Vector2.Lerp(_velocity, way / time, 0.5f);
        _lastDrag = now;
    }

    public virtual void OnDragEnd(PointerEvent pointer)
    {
        if (!_isDragged)
            return;
        _isDragged = false;
        // A finger that rested before it left does not fling.
        if (!Inertia || Host.Clock.UnscaledTime - _lastDrag > 0.1)
            _velocity = default;
        Roll();
    }

    public virtual bool OnWheel(PointerEvent pointer)
    {
        if (!KeepsInside)
            return false;
        var way = new Vector2(Placement.IsMirrored ? pointer.Wheel.X : -pointer.Wheel.X, -pointer.Wheel.Y) * WheelStep;
        // One wheel must do for a list that only goes sideways.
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
        at += _velocity * delta;
        _velocity *= MathF.Pow(Friction, delta);
        var inside = KeepsInside ? Vector2.Clamp(at, low, high) : at;
        if (inside != at)
        {
            at = Spring(at, inside, delta);
            _velocity = new(inside.X == at.X ? _velocity.X : 0, inside.Y == at.Y ? _velocity.Y : 0);
            if (Vector2.Distance(at, inside) < 0.5f)
                at = inside;
        }
        Roll(at);
        if (_velocity.Length() < SlowSpeed)
            _velocity = default;
        return _velocity != default || at != inside;
    }

    /// <summary>Moves the content to a place; limits are the caller's.</summary>
    protected void GlideTo(Vector2 position, bool atOnce)
    {
        _velocity = default;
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

    /// <summary>Scrolls an area, told in the view's own space, into sight.</summary>
    protected void ShowArea(Rect area, bool atOnce)
    {
        var view = Rect;
        var way = new Vector2(Nearest(area.X, area.Right, view.X, view.Right), Nearest(area.Y, area.Top, view.Y, view.Top));
        var (low, high) = GetLimits();
        GlideTo(Vector2.Clamp(Content.Position + Mask(way), low, high), atOnce);

        static float Nearest(float from, float to, float low, float high) =>
            to - from > high - low ? high - to : from < low ? low - from : to > high ? high - to : 0;
    }

    /// <summary>Brings the content back to its limits at once.</summary>
    protected void KeepInside()
    {
        var (low, high) = GetLimits();
        if (KeepsInside && !_isDragged)
            MoveTo(Vector2.Clamp(Content.Position, low, high));
    }

    protected virtual void OnScrolled() => Scrolled.Raise();

    /// <summary>One row of the content; none where it isn't a list.</summary>
    protected virtual Widget? GetAnyRow() => (_content as IRows)?.First;

    protected internal override float MeasureWidth() => 400;

    protected internal override float MeasureHeight(float width) => 300;

    /// <summary>Content that shrank leaves the view beyond its end: it rolls back.</summary>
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
        _goal = null;
        _velocity = default;
    }

    private Widget SetContent(Widget content)
    {
        _content = content;
        Object.AddChild(content.Object);
        AnchorContent();
        return content;
    }

    /// <summary>Narrower content is never lower, so this comes to rest.</summary>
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

    /// <summary>The positions of the content at which it ends with the view.</summary>
    private (Vector2 Low, Vector2 High) GetLimits()
    {
        var (view, content) = (Rect.Size, Content.Rect.Size);
        var height = _vertical ? MathF.Max(0, content.Y - view.Y) : 0;
        if (_horizontal)
            return (new(MathF.Min(0, view.X - content.X), 0), new(0, height));
        // Content that leaves room for the bar lies at the left.
        var left = MathF.Min(0, content.X - view.X) / 2;
        return (new(left, 0), new(left, height));
    }

    private Vector2 Mask(Vector2 way) => new(_horizontal ? way.X : 0, _vertical ? way.Y : 0);

    private Vector2 Spring(Vector2 at, Vector2 goal, float delta) => new(
        Maths.SmoothDamp(at.X, goal.X, ref _spring.X, SpringTime, delta),
        Maths.SmoothDamp(at.Y, goal.Y, ref _spring.Y, SpringTime, delta));

    /// <summary>Before the player's eyes.</summary>
    private void Roll(Vector2 position)
    {
        _passed += Vector2.Distance(position, Content.Position);
        MoveTo(position);
        if (GetAnyRow() is not { } row || _passed < (_vertical ? row.Height : row.Width))
            return;
        _passed = 0;
        Host.Get<Display>().TellRowPassed();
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
    }

    private void Roll()
    {
        if (ActiveInScene)
            Host.Get<Display>().Move(this);
    }
}
