namespace Duskroll.Engine.Drawing;

/// <summary>A band through space: a trail behind its object, or a line through given points.</summary>
public sealed class RibbonRenderer : Renderer
{
    private Point[] _points = new Point[16];
    private int _first;
    private int _count;

    public RibbonRenderer() => CastsShadow = false;

    public override AfterFramePlace AfterFramePlace => AfterFramePlace.Meshes;

    /// <summary>Width in metres at the newest point; <see cref="EndWidth"/> is that at the oldest.</summary>
    public float Width { get; set; } = 0.1f;

    public float EndWidth { get; set; }

    public Color Color { get; set; } = Color.White;

    public Color EndColor { get; set; } = Color.White.Fade(0);

    /// <summary>Whether points are added as the object moves.</summary>
    public bool IsTrail { get; set; } = true;

    /// <summary>Seconds until a trail's points vanish, 0 for never.</summary>
    public float Lifetime { get; set; } = 0.5f;

    /// <summary>Minimum distance between a trail's points, in metres.</summary>
    public float Spacing { get; set; } = 0.2f;

    /// <summary>Maximum number of points; the oldest are dropped.</summary>
    public int Capacity { get; set; } = 256;

    /// <summary>Direction that the band faces; null for towards the camera.</summary>
    public Vector3? Normal { get; set; }

    public int Count => _count;

    public override Bounds Bounds
    {
        get
        {
            if (_count == 0)
                return new Bounds(Object.Position, default);
            var (min, max) = (this[0], this[0]);
            for (var i = 1; i < _count; i++)
            {
                min = Vector3.Min(min, this[i]);
                max = Vector3.Max(max, this[i]);
            }
            var around = new Vector3(MathF.Max(Width, EndWidth));
            return Bounds.FromMinMax(min - around, max + around);
        }
    }

    /// <summary>The point at an index, in world coordinates; the oldest is first.</summary>
    public Vector3 this[int index] => _points[(_first + index) % _points.Length].Position;

    public void Clear() => _count = 0;

    public void Add(Vector3 point)
    {
        if (_count == _points.Length && _count < Capacity)
            Grow();
        if (_count == _points.Length)
        {
            _first = (_first + 1) % _points.Length;
            _count--;
        }
        _points[(_first + _count++) % _points.Length] = new Point { Position = point };
    }

    /// <summary>Replaces all points and stops the trail.</summary>
    public void SetPoints(ReadOnlySpan<Vector3> points)
    {
        IsTrail = false;
        Capacity = Math.Max(Capacity, points.Length);
        Clear();
        foreach (var point in points)
            Add(point);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (IsTrail)
            Clear();
    }

    protected override void OnAfterFrame()
    {
        if (!IsTrail)
            return;
        var delta = Clock.Delta;
        for (var i = 0; i < _count; i++)
            _points[(_first + i) % _points.Length].Age += delta;
        // The newest point moves with the object until it is Spacing metres away from the one before.
        var position = Object.Position;
        if (_count == 0)
            Add(position);
        else
            _points[(_first + _count - 1) % _points.Length] = new Point { Position = position };
        if (_count == 1 || Vector3.Distance(this[_count - 2], position) >= Spacing)
            Add(position);
        while (Lifetime > 0 && _count > 0 && _points[_first].Age >= Lifetime)
        {
            _first = (_first + 1) % _points.Length;
            _count--;
        }
    }

    private void Grow()
    {
        var larger = new Point[Math.Min(Capacity, _points.Length * 2)];
        for (var i = 0; i < _count; i++)
            larger[i] = _points[(_first + i) % _points.Length];
        (_points, _first) = (larger, 0);
    }

    private struct Point
    {
        public Vector3 Position;
        public float Age;
    }
}
