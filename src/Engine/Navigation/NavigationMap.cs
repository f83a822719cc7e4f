using Duskroll.Engine.Drawing;
using Duskroll.Engine.Physics;

namespace Duskroll.Engine.Navigation;

/// <summary>Navigation grid of the loaded map: the cells where a tank can stand, at <see cref="Clearance"/> from the walls. Rebuilt
/// automatically when walls are added or removed.</summary>
public sealed partial class NavigationMap
{
    /// <summary>How far the ends of a path may be from the nearest free cell, in metres.</summary>
    public const float SnapDistance = 12;

    private const int MaxCells = 700;

    /// <summary>Smaller free areas are ignored, in square metres.</summary>
    private const float MinRegionArea = 20;

    private static readonly int _walls = Layers.Mask(Layers.Wall, Layers.ShortWall);

    private readonly PhysicsWorld _physics;
    private readonly List<Collider> _solids = [];
    private int _version = -1;
    private float _clearance = 3.2f;
    private float _cell = 1;
    private Vector2 _corner;
    private int _width;
    private int _height;
    private float[] _room = [];
    private int[] _region = [];

    public NavigationMap(Host host)
    {
        _physics = host.Get<PhysicsWorld>();
        // Otherwise the walls would keep the whole scene in memory.
        host.Scenes.Unloaded += _ => _solids.Clear();
    }

    /// <summary>Distance that paths keep from walls, in metres.</summary>
    public float Clearance
    {
        get => _clearance;
        set
        {
            _clearance = value;
            _version = -1;
        }
    }

    [ForTests]
    public bool IsFree(Vector3 point)
    {
        Refresh();
        var cell = CellAt(point);
        return cell >= 0 && _region[cell] != 0;
    }

    /// <summary>Whether a tank can drive from one point to the other.</summary>
    public bool AreJoined(Vector3 a, Vector3 b)
    {
        Refresh();
        var (from, to) = (CellAt(a), CellAt(b));
        return from >= 0 && to >= 0 && _region[from] != 0 && _region[from] == _region[to];
    }

    /// <summary>Increases when walls are added or removed.</summary>
    public int Version
    {
        get
        {
            Refresh();
            return _version;
        }
    }

    /// <summary>Finds free points at most <paramref name="near"/> metres from a wall and at least <paramref name="apart"/> metres from each
    /// other.</summary>
    public void FindBesideWalls(float near, float apart, List<Vector3> found)
    {
        found.Clear();
        Refresh();
        var step = Math.Max(1, (int)(apart / _cell));
        for (var row = 0; row < _height; row += step)
        {
            for (var column = 0; column < _width; column += step)
            {
                var cell = (row * _width) + column;
                if (_region[cell] != 0 && _room[cell] <= near)
                    found.Add(PointOf(cell));
            }
        }
    }

    private void Refresh()
    {
        if (_version == _physics.StaticVersion && !_solids.Exists(static s => !s.InPhysics))
            return;
        _version = _physics.StaticVersion;
        _physics.FindStatic(_solids);
        var area = new Bounds();
        var isFirst = true;
        foreach (var solid in _solids)
        {
            area = isFirst ? solid.Bounds : area.Around(solid.Bounds);
            isFirst = false;
        }
        _cell = MathF.Max(1, MathF.Max(area.Size.X, area.Size.Z) / MaxCells);
        _corner = new Vector2(area.Min.X, area.Min.Z);
        _width = isFirst ? 0 : Math.Max(1, (int)MathF.Ceiling(area.Size.X / _cell));
        _height = isFirst ? 0 : Math.Max(1, (int)MathF.Ceiling(area.Size.Z / _cell));
        _room = new float[_width * _height];
        _region = new int[_width * _height];
        _cost = new float[_width * _height];
        _from = new int[_width * _height];
        _seen = new int[_width * _height];
        Array.Fill(_room, float.PositiveInfinity);
        foreach (var solid in _solids)
        {
            if (!Layers.Has(_walls, solid.Object.Layer))
                continue;
            foreach (var part in solid.Shapes)
                Block(part);
        }
        SpreadRoom();
        NumberRegions();
    }

    /// <summary>Marks the cells that a wall covers at the height of a tank.</summary>
    private void Block(ColliderShape solid)
    {
        var bounds = solid.Bounds;
        if (bounds.Max.Y < 0.3f || bounds.Min.Y > 2)
            return;
        var (left, top) = (Column(bounds.Min.X), Row(bounds.Min.Z));
        var (right, bottom) = (Column(bounds.Max.X), Row(bounds.Max.Z));
        var size = new Vector3(_cell * 0.98f, 1.6f, _cell * 0.98f);
        for (var row = top; row <= bottom; row++)
        {
            for (var column = left; column <= right; column++)
            {
                var cell = (row * _width) + column;
                if (_room[cell] > 0 && PhysicsWorld.OverlapsBox(solid, PointOf(cell) + new Vector3(0, 1.1f, 0), size))
                    _room[cell] = 0;
            }
        }
    }

    /// <summary>Distance transform: sets each cell's distance to the nearest blocked cell, first along rows, then across them.</summary>
    private void SpreadRoom()
    {
        var across = new float[_width];
        for (var row = 0; row < _height; row++)
        {
            var line = _room.AsSpan(row * _width, _width);
            for (var i = 1; i < _width; i++)
                line[i] = MathF.Min(line[i], line[i - 1] + _cell);
            for (var i = _width - 2; i >= 0; i--)
                line[i] = MathF.Min(line[i], line[i + 1] + _cell);
        }
        var reach = (int)MathF.Ceiling(Clearance / _cell) + 1;
        var rows = (float[])_room.Clone();
        for (var row = 0; row < _height; row++)
        {
            Array.Fill(across, float.PositiveInfinity);
            for (var other = Math.Max(0, row - reach); other <= Math.Min(_height - 1, row + reach); other++)
            {
                var apart = (other - row) * _cell;
                for (var i = 0; i < _width; i++)
                {
                    var x = rows[(other * _width) + i];
                    across[i] = MathF.Min(across[i], (x * x) + (apart * apart));
                }
            }
            for (var i = 0; i < _width; i++)
                _room[(row * _width) + i] = MathF.Sqrt(across[i]);
        }
    }

    /// <summary>Numbers the connected regions (flood fill); 0 means not free. Regions smaller than <see cref="MinRegionArea"/> are dropped:
    /// a tank can be pushed into them, but not drive in or out.</summary>
    private void NumberRegions()
    {
        var open = new Stack<int>();
        var found = new List<int>();
        var number = 0;
        for (var first = 0; first < _region.Length; first++)
        {
            if (_region[first] != 0 || !HasRoom(first))
                continue;
            _region[first] = ++number;
            found.Clear();
            open.Push(first);
            while (open.TryPop(out var cell))
            {
                found.Add(cell);
                var (column, row) = (cell % _width, cell / _width);
                Visit(column > 0, cell - 1);
                Visit(column < _width - 1, cell + 1);
                Visit(row > 0, cell - _width);
                Visit(row < _height - 1, cell + _width);
            }
            if (found.Count * _cell * _cell >= MinRegionArea)
                continue;
            foreach (var cell in found)
                _region[cell] = 0;
        }

        // Distances are measured between cell centres, but the wall begins up to half a cell earlier.
        bool HasRoom(int cell) => _room[cell] - (_cell / 2) >= Clearance;

        void Visit(bool exists, int cell)
        {
            if (!exists || _region[cell] != 0 || !HasRoom(cell))
                return;
            _region[cell] = number;
            open.Push(cell);
        }
    }

    private int Column(float x) => Math.Clamp((int)MathF.Floor((x - _corner.X) / _cell), 0, _width - 1);

    private int Row(float z) => Math.Clamp((int)MathF.Floor((z - _corner.Y) / _cell), 0, _height - 1);

    private int CellAt(Vector3 point)
    {
        var (x, z) = ((point.X - _corner.X) / _cell, (point.Z - _corner.Y) / _cell);
        return x >= 0 && z >= 0 && x < _width && z < _height ? ((int)z * _width) + (int)x : -1;
    }

    private Vector3 PointOf(int cell) => new(
        _corner.X + (((cell % _width) + 0.5f) * _cell), 0, _corner.Y + (((cell / _width) + 0.5f) * _cell));
}
