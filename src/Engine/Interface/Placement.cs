namespace Duskroll.Engine.Interface;

/// <summary>Layout of a scene object on a canvas, shared by all widgets on the object. In canvas units, y up.
///
/// Sizes and positions are computed on access and cached until something that they depend on changes, so that they are always up to
/// date.</summary>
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

    /// <summary>The point or area of the parent to which this is attached. Setting it also sets the pivot.</summary>
    public Anchor Anchor
    {
        get => new(_anchorMin, _anchorMax);
        set
        {
            (_anchorMin, _anchorMax, _pivot) = (value.Min, value.Max, value.Centred);
            Invalidate();
        }
    }

    /// <summary>The point of this rectangle, 0 to 1, that <see cref="Position"/> refers to, and around which it rotates and
    /// scales.</summary>
    public Vector2 Pivot
    {
        get => _pivot;
        set
        {
            _pivot = value;
            Invalidate();
        }
    }

    /// <summary>In right-to-left languages, the interface is mirrored after layout: rectangles, but not the texts and pictures in them.
    /// True excludes this subtree, as for a map; false includes it again.</summary>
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

    /// <summary>True when left and right are swapped here.</summary>
    public bool IsMirrored
    {
        get
        {
            _ = Object.World;
            return _isMirrored;
        }
    }

    /// <summary>Distance of the pivot from the anchor. In a layout group it is set by the group; another value lasts until the next
    /// layout.</summary>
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

    /// <summary>The size, or along a stretched axis the difference to the anchor's area. An axis without a set size takes it from the
    /// content.</summary>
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

    /// <summary>The actual width. Setting it doesn't change the height.</summary>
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

    /// <summary>Whether the width follows from the content. True until a size is set, unless the anchor stretches it.</summary>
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

    /// <summary>Insets from the anchor's area. Along an axis that isn't stretched, they move the rectangle away from its anchor and keep
    /// the size.</summary>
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

    /// <summary>Offset of the lower left corner from the anchor's.</summary>
    public Vector2 OffsetMin
    {
        get => Position - (Size * _pivot);
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>Offset of the upper right corner from the anchor's.</summary>
    public Vector2 OffsetMax
    {
        get => Position + (Size * (Vector2.One - _pivot));
        set => SetOffsets(OffsetMin, value);
    }

    /// <summary>The actual rectangle, relative to the pivot.</summary>
    public Rect Rect
    {
        get
        {
            Resolve();
            return new(-_pivot.X * _actualSize.X, -_pivot.Y * _actualSize.Y, _actualSize.X, _actualSize.Y);
        }
    }

    /// <summary>Share of the remaining space in a layout group; 0 for a fixed size.</summary>
    public float Grow
    {
        get => _grow;
        set
        {
            _grow = value;
            SizeChanged();
        }
    }

    /// <summary>Whether the parent's layout group skips this child.</summary>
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

    /// <summary>Opacity of the subtree. What is invisible can't be hit, either.</summary>
    public float Alpha { get; set => SetPainted(ref field, value); } = 1;

    /// <summary>Whether pointer and keys pass through the subtree to what is behind it.</summary>
    public bool LetsThrough { get; set; }

    /// <summary>Number of widgets that cover this completely. While there are any, the subtree isn't painted.</summary>
    public int Covers { get; set => SetPainted(ref field, value); }

    /// <summary>Visual scale of the subtree around its centre. Doesn't affect layout or hit testing.</summary>
    public float Zoom { get; set => SetPainted(ref field, value); } = 1;

    /// <summary>False disables all controls of the subtree and greys them out.</summary>
    public bool Interactable { get; set => SetPainted(ref field, value); } = true;

    /// <summary>Disables the subtree temporarily, without changing <see cref="Interactable"/>.</summary>
    public bool IsPaused { get; set => SetPainted(ref field, value); }

    /// <summary>True when neither this nor any parent is disabled.</summary>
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

    /// <summary>True when no width was set, so that the content or a layout group determines it.</summary>
    internal bool HasFreeWidth => _fitWidth;

    internal bool HasFreeHeight => _fitHeight;

    internal Placement? Parent => Object.Parent?.Placement;

    internal LayoutGroup? Group
    {
        get => field is { Destroyed: false, Enabled: true } ? field : null;
        set;
    }

    /// <summary>Set when the object itself is a canvas.</summary>
    internal Canvas? Canvas { get; set; }

    /// <summary>Size at the last call of <see cref="Widget.OnResized"/>.</summary>
    internal Vector2 NotifiedSize { get; set; } = new(float.NaN);

    internal float WindowScale => Canvas is { FillsWindow: true } canvas ? canvas.WindowScale : 1;

    /// <summary>Pixels per unit when it was last painted.</summary>
    internal float PaintedScale { get; set; } = float.NaN;

    /// <summary>Number of paints with stretched glyphs before the size counts as final.</summary>
    internal int UnsettledPaints { get; set; }

    /// <summary>The pivot in the parent's coordinates; equals the object's local position.</summary>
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

    /// <summary>The corners in window pixels: lower left, upper left, upper right, lower right in this rectangle's own
    /// orientation.</summary>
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

    /// <summary>Axis-aligned bounding box in window pixels.</summary>
    public Rect GetBounds()
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        GetCorners(corners);
        var (min, max) = (corners[0], corners[0]);
        foreach (var corner in corners)
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
        return Rect.Between(min, max);
    }

    /// <summary>Converts window pixels to this rectangle's coordinates.</summary>
    public Vector2 ToLocal(Vector2 pixel)
    {
        var world = Object.World;
        var flat = new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
        return Matrix3x2.Invert(flat, out var inverse) ? Vector2.Transform(pixel, inverse) : new(float.NaN);
    }

    /// <summary>Another widget's rectangle in this one's coordinates.</summary>
    public Rect Locate(Widget other)
    {
        var bounds = other.Placement.GetBounds();
        var (a, b) = (ToLocal(bounds.Min), ToLocal(bounds.Max));
        return Rect.Between(Vector2.Min(a, b), Vector2.Max(a, b));
    }

    public bool Contains(Vector2 pixel) => Rect.Contains(ToLocal(pixel));

    /// <summary>Sets the actual size, whatever the anchor is.</summary>
    [Unused]
    public void Resize(Vector2 size) => Size = size - (IsArranged ? default : Span);

    /// <summary>Returns the transformation that mirrors this rectangle, or null if it has the same direction as its parent. Called for
    /// parents first.</summary>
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

    /// <summary>Copies the settings of another placement.</summary>
    internal void CopyFrom(Placement other)
    {
        (_anchorMin, _anchorMax, _pivot, _position, _size) =
            (other._anchorMin, other._anchorMax, other._pivot, other._position, other._size);
        (_fitWidth, _fitHeight, _ignoresLayout, _grow) = (other._fitWidth, other._fitHeight, other._ignoresLayout, other._grow);
        (Alpha, Zoom, Interactable, KeepsSides) = (other.Alpha, other.Zoom, other.Interactable, other.KeepsSides);
        Invalidate();
    }

    /// <summary>The width that was set or that the content needs. Doesn't depend on the parent, so widgets can compute their own size from
    /// it.</summary>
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

    /// <summary>Measures the object's widgets: their width, or their height at a given width.</summary>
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

    /// <summary>Called by the layout group with this child's rectangle, in the group's coordinates.</summary>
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

    /// <summary>Discards the computed layout of the subtree; it is computed again on the next access.</summary>
    internal void Invalidate()
    {
        MarkStale();
        Repaint();
    }

    /// <summary>Called when the content or the children have changed, so that another size may be needed.</summary>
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

    /// <summary>Schedules painting the canvas in this frame.</summary>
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
