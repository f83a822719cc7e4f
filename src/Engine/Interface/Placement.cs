namespace Duskroll.Engine.Interface;

/// <summary>Where a scene object lies on a canvas; all widgets of the object share it. Units are the canvas', y up.
///
/// Sizes and places are worked out when somebody reads them, and kept until something they follow from changes: what is
/// read is always up to date.</summary>
public sealed class Placement
{
    private Vector2 _anchorMin = new(0.5f);
    private Vector2 _anchorMax = new(0.5f);
    private Vector2 _pivot = new(0.5f);
    private Vector2 _position;
    private Vector2 _size;
    private bool _fitWidth = true;
    private bool _fitHeight = true;
    private bool _ignoresLayout;
    private float _grow;

    private bool _fromRight;
    private bool _isMirrored;
    private bool _stale = true;
    private Vector2 _actualSize;
    private Vector2 _localPoint;
    private float _naturalWidth = float.NaN;
    private float _naturalHeight = float.NaN;
    private float _naturalHeightAt;

    internal Placement(SceneObject item) => Object = item;

    public SceneObject Object { get; }

    /// <summary>The part of the parent that this holds on to. Setting it puts the pivot to the same place.</summary>
    public Anchor Anchor
    {
        get => new(_anchorMin, _anchorMax);
        set
        {
            (_anchorMin, _anchorMax, _pivot) = (value.Min, value.Max, value.Centred);
            Invalidate();
        }
    }

    /// <summary>The point of the own rectangle that <see cref="Position"/> tells and about which it turns and scales.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            _pivot = value;
            Invalidate();
        }
    }

    /// <summary>Where one reads from the right, the interface is laid out as for the left and then mirrored: its rectangles, not the texts
    /// and pictures in them. True leaves this and all below as it is written, as what shows the world; false mirrors it after
    /// all.</summary>
    public bool? KeepsSides
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Object.PoseChanged();
        }
    }

    /// <summary>The left is at the right here.</summary>
    public bool IsMirrored
    {
        get
        {
            _ = Object.World;
            return _isMirrored;
        }
    }

    /// <summary>The pivot's distance from the anchor. In a layout group the group sets it; a written one lasts until the group is
    /// laid out again.</summary>
    public Vector2 Position
    {
        get
        {
            if (!IsArranged)
                return _position;
            Resolve();
            return _localPoint - AnchorPoint;
        }
        set
        {
            if (IsArranged)
                LocalPoint = value + AnchorPoint;
            else if (_position != value)
            {
                _position = value;
                Moved();
            }
        }
    }

    /// <summary>The size; along a stretched axis what it is larger than the anchor's span. An axis whose size was never set takes
    /// its size from the content.</summary>
    public Vector2 Size
    {
        get
        {
            if (!IsArranged && !_fitWidth && !_fitHeight)
                return _size;
            Resolve();
            return _actualSize - (IsArranged ? default : Span);
        }
        set
        {
            if (!_fitWidth && !_fitHeight && _size == value)
                return;
            _size = value;
            _fitWidth = _fitHeight = false;
            SizeChanged();
        }
    }

    /// <summary>The width in effect. Setting it leaves the height as it is.</summary>
    public float Width
    {
        get
        {
            Resolve();
            return _actualSize.X;
        }
        set
        {
            _size.X = value - Span.X;
            _fitWidth = false;
            SizeChanged();
        }
    }

    public float Height
    {
        get
        {
            Resolve();
            return _actualSize.Y;
        }
        set
        {
            _size.Y = value - Span.Y;
            _fitHeight = false;
            SizeChanged();
        }
    }

    /// <summary>Whether the width follows the content; so until a size is set, unless the anchor stretches it.</summary>
    public bool FitWidth
    {
        get => _fitWidth && _anchorMin.X == _anchorMax.X;
        set
        {
            _fitWidth = value;
            SizeChanged();
        }
    }

    public bool FitHeight
    {
        get => _fitHeight && _anchorMin.Y == _anchorMax.Y;
        set
        {
            _fitHeight = value;
            SizeChanged();
        }
    }

    /// <summary>The distances from the anchor's edges inwards. Along an axis that does not stretch, setting them moves the
    /// rectangle away from the edge it holds on to and leaves its size.</summary>
    public Edges Margins
    {
        get
        {
            var (min, max) = (OffsetMin, OffsetMax);
            return new(min.X, -max.Y, -max.X, min.Y);
        }
        set
        {
            (_size.X, _position.X) = Set(_anchorMin.X, _anchorMax.X, _pivot.X, _size.X, value.Left, value.Right);
            (_size.Y, _position.Y) = Set(_anchorMin.Y, _anchorMax.Y, _pivot.Y, _size.Y, value.Bottom, value.Top);
            SizeChanged();

            static (float Size, float Position) Set(float from, float to, float pivot, float size, float low, float high) => from == to
                ? (size, (low * (1 - pivot)) - (high * pivot))
                : (-low - high, low - ((low + high) * pivot));
        }
    }

    /// <summary>The lower left corner, from the anchor's lower left.</summary>
    public Vector2 OffsetMin
    {
        get => Position - (Size * _pivot);
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>The upper right corner, from the anchor's upper right.</summary>
    public Vector2 OffsetMax
    {
        get => Position + (Size * (Vector2.One - _pivot));
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The rectangle in effect, from the pivot.</summary>
    public Rect Rect
    {
        get
        {
            Resolve();
            return new(-_pivot.X * _actualSize.X, -_pivot.Y * _actualSize.Y, _actualSize.X, _actualSize.Y);
        }
    }

    /// <summary>Its share of the room that is left over in a layout group; 0 keeps its own size.</summary>
    public float Grow
    {
        get => _grow;
        set
        {
            _grow = value;
            SizeChanged();
        }
    }

    /// <summary>Lies in a layout group without being laid out by it.</summary>
    public bool IgnoresLayout
    {
        get => _ignoresLayout;
        set
        {
            _ignoresLayout = value;
            Parent?.ContentChanged();
            Invalidate();
        }
    }

    /// <summary>Multiplies the alpha of all that lies here and below. What can't be seen at all can't be hit either.</summary>
    public float Alpha { get; set => SetPainted(ref field, value); } = 1;

    /// <summary>It can be seen, but pointer and keys go to what lies below.</summary>
    public bool LetsThrough { get; set; }

    /// <summary>How many things lie over it that fill the view: nothing here and below is painted while there are any.</summary>
    public int Covers { get; set => SetPainted(ref field, value); }

    /// <summary>Scales what is painted here and below about its middle. Neither layout nor pointer notice.</summary>
    public float Zoom { get; set => SetPainted(ref field, value); } = 1;

    /// <summary>False makes all controls here and below grey and deaf.</summary>
    public bool Interactable { get; set => SetPainted(ref field, value); } = true;

    /// <summary>Grey and deaf for a moment, whatever <see cref="Interactable"/> says then or is set to meanwhile.</summary>
    public bool IsPaused { get; set => SetPainted(ref field, value); }

    /// <summary>Whether neither this nor anything above it is switched off for the player.</summary>
    public bool IsInteractable
    {
        get
        {
            for (var item = Object; item != null; item = item.Parent)
            {
                if (item.Placement is { Interactable: false } or { IsPaused: true })
                    return false;
            }
            return true;
        }
    }

    /// <summary>No width was set: the content or a layout group decides.</summary>
    internal bool HasFreeWidth => _fitWidth;

    internal bool HasFreeHeight => _fitHeight;

    internal Placement? Parent => Object.Parent?.Placement;

    internal LayoutGroup? Group
    {
        get => field is { Destroyed: false, Enabled: true } ? field : null;
        set;
    }

    /// <summary>Set by a canvas that fills the window itself.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>The size when <see cref="Widget.Resized"/> was last called.</summary>
    internal Vector2 ToldSize { get; set; } = new(float.NaN);

    internal float WindowScale => Canvas is { FillsWindow: true } canvas ? canvas.WindowScale : 1;

    /// <summary>Pixels a unit when it was last painted.</summary>
    internal float PaintedScale { get; set; } = float.NaN;

    /// <summary>How often it will be painted with stretched glyphs before its size counts as settled.</summary>
    internal int UnsettledPaints { get; set; }

    /// <summary>The pivot in the parent's space; what the object's local position is.</summary>
    internal Vector2 LocalPoint
    {
        get
        {
            Resolve();
            return _localPoint;
        }
        set
        {
            if (!IsArranged)
            {
                Position = value - AnchorPoint;
                return;
            }
            Resolve();
            _localPoint = value;
            Object.PoseChanged();
        }
    }

    private bool IsArranged => !_ignoresLayout && Parent?.Group != null;

    private Vector2 Span => (Parent?.Rect.Size ?? default) * (_anchorMax - _anchorMin);

    private Vector2 AnchorPoint => Parent?.Rect.At(Vector2.Lerp(_anchorMin, _anchorMax, _pivot)) ?? default;

    /// <summary>The four corners in window pixels: lower left, upper left, upper right, lower right, as this rectangle has them.</summary>
    public void GetCorners(Span<Vector2> corners)
    {
        var rect = Rect;
        var world = Object.World;
        corners[0] = To(rect.Min);
        corners[1] = To(new(rect.X, rect.Top));
        corners[2] = To(rect.Max);
        corners[3] = To(new(rect.Right, rect.Y));

        Vector2 To(Vector2 point) => Vector2.Transform(point, world);
    }

    /// <summary>The smallest upright rectangle in window pixels that holds this.</summary>
    public Rect GetBounds()
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        GetCorners(corners);
        var (min, max) = (corners[0], corners[0]);
        foreach (var corner in corners)
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
        return Rect.Between(min, max);
    }

    /// <summary>A point of the window in this rectangle's own space.</summary>
    public Vector2 ToLocal(Vector2 pixel)
    {
        var world = Object.World;
        var flat = new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
        return Matrix3x2.Invert(flat, out var inverse) ? Vector2.Transform(pixel, inverse) : new(float.NaN);
    }

    /// <summary>Where another widget lies, in this one's own space.</summary>
    public Rect Locate(Widget other)
    {
        var bounds = other.Placement.GetBounds();
        var (a, b) = (ToLocal(bounds.Min), ToLocal(bounds.Max));
        return Rect.Between(Vector2.Min(a, b), Vector2.Max(a, b));
    }

    public bool Contains(Vector2 pixel) => Rect.Contains(ToLocal(pixel));

    /// <summary>Sizes the rectangle about its pivot, whatever its anchors are.</summary>
    [Unused]
    public void Resize(Vector2 size) => Size = size - (IsArranged ? default : Span);

    /// <summary>Turns over about the middle what lies the other way round than all around it. Called for parents first.</summary>
    internal Matrix4x4? GetMirror()
    {
        Placement? above = null;
        for (var item = Object.Parent; item != null && above == null; item = item.Parent)
            above = item.Placement;
        _fromRight = above?._fromRight ?? Canvas?.FromRight ?? false;
        _isMirrored = _fromRight && !(KeepsSides ?? (above is { _isMirrored: false }));
        return _isMirrored == (above?._isMirrored ?? false)
            ? null
            : Matrix4x4.CreateScale(-1, 1, 1) * Matrix4x4.CreateTranslation(2 * Rect.Centre.X, 0, 0);
    }

    /// <summary>Takes over what was set on another.</summary>
    internal void Take(Placement other)
    {
        (_anchorMin, _anchorMax, _pivot, _position, _size) =
            (other._anchorMin, other._anchorMax, other._pivot, other._position, other._size);
        (_fitWidth, _fitHeight, _ignoresLayout, _grow) = (other._fitWidth, other._fitHeight, other._ignoresLayout, other._grow);
        (Alpha, Zoom, Interactable, KeepsSides) = (other.Alpha, other.Zoom, other.Interactable, other.KeepsSides);
        Invalidate();
    }

    /// <summary>The width that the content asks for, or the one that was set. Unlike <see cref="Width"/> it doesn't follow from the
    /// parent, so a widget can work out its own size by it.</summary>
    public float GetNaturalWidth()
    {
        if (!_fitWidth)
            return _size.X;
        if (!float.IsNaN(_naturalWidth))
            return _naturalWidth;
        return _naturalWidth = Measure(null);
    }

    public float GetNaturalHeight(float width)
    {
        if (!_fitHeight)
            return _size.Y;
        if (!float.IsNaN(_naturalHeight) && _naturalHeightAt == width)
            return _naturalHeight;
        _naturalHeightAt = width;
        return _naturalHeight = Measure(width);
    }

    /// <summary>The extent that the object's widgets ask for: their width, or their height at a width.</summary>
    private float Measure(float? width)
    {
        var extent = 0f;
        foreach (var component in Object.ComponentList)
        {
            if (component is not Widget widget)
                continue;
            try
            {
                extent = MathF.Max(extent, width == null ? widget.MeasureWidth() : widget.MeasureHeight(width.Value));
            }
            catch (Exception e)
            {
                Log.Error($"Error while measuring {widget}", e);
            }
        }
        return extent;
    }

    /// <summary>A layout group puts the rectangle (in the group's own space) here.</summary>
    internal void Arrange(Rect rect)
    {
        var point = rect.At(_pivot);
        if (_actualSize != rect.Size)
        {
            _actualSize = rect.Size;
            MarkStaleBelow();
        }
        _localPoint = point;
        _stale = false;
        Object.PoseChanged();
    }

    /// <summary>What it is laid out by changed: it and all below is worked out anew when next asked for.</summary>
    internal void Invalidate()
    {
        MarkStale();
        Repaint();
    }

    /// <summary>What the object shows, or the set of its children, needs another size.</summary>
    internal void ContentChanged()
    {
        var top = this;
        while (true)
        {
            top._naturalWidth = top._naturalHeight = float.NaN;
            if (!top.IsArranged)
                break;
            top = top.Parent!;
        }
        if (top.FitWidth || top.FitHeight || top.Group != null)
            top.Invalidate();
        else
            Repaint();
    }

    internal void ChildrenChanged()
    {
        if (Group != null)
            ContentChanged();
        else
            Repaint();
    }

    /// <summary>Has the canvas painted again in this frame.</summary>
    internal void Repaint() => Object.Repaint();

    internal void MarkStale()
    {
        if (_stale)
            return;
        _stale = true;
        Object.PoseChanged();
        MarkStaleBelow();
    }

    private void MarkStaleBelow()
    {
        foreach (var child in Object.ChildList)
            child.Placement?.MarkStale();
    }

    private void Resolve()
    {
        if (!_stale)
            return;
        if (Canvas is { FillsWindow: true } canvas)
        {
            _stale = false;
            (_actualSize, _localPoint) = canvas.GetWindowPlace();
            return;
        }
        if (IsArranged && Object.Active)
        {
            Parent!.Resolve();
            Parent.Group!.Arrange();
            if (!_stale)
                return;
        }
        var span = Span;
        _actualSize.X = FitWidth ? GetNaturalWidth() : span.X + _size.X;
        _actualSize.Y = FitHeight ? GetNaturalHeight(_actualSize.X) : span.Y + _size.Y;
        _localPoint = AnchorPoint + _position;
        _stale = false;
    }

    private void SetPainted<T>(ref T painted, T value)
    {
        if (EqualityComparer<T>.Default.Equals(painted, value))
            return;
        painted = value;
        Repaint();
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        Size = max - min;
        Position = min + ((max - min) * _pivot);
    }

    private void SizeChanged()
    {
        if (IsArranged || Group != null)
            ContentChanged();
        Invalidate();
    }

    private void Moved()
    {
        if (!_stale)
            _localPoint = AnchorPoint + _position;
        Object.PoseChanged();
    }
}
