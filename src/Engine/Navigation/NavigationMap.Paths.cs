namespace Duskroll.Engine.Navigation;

// Pathfinding: A* over the grid cells, then smoothing by line of sight.
public sealed partial class NavigationMap
{
    private readonly PriorityQueue<int, ulong> _open = new();
    private readonly List<int> _cells = [];
    private float[] _cost = [];
    private int[] _from = [];
    private int[] _seen = [];
    private int _search;

    /// <summary>Finds a path between two points, each moved to the nearest free place within <see cref="SnapDistance"/> if a tank can't
    /// stand on it. Returns false and leaves <paramref name="path"/> unchanged if there is none.</summary>
    public bool FindPath(Vector3 start, Vector3 goal, NavigationPath path)
    {
        if (!start.IsFinite() || !goal.IsFinite())
            return false;
        Refresh();
        var first = Snap(start, 0);
        var last = first < 0 ? -1 : Snap(goal, _region[first]);
        // A tank can squeeze through gaps that are too narrow for paths. From behind one, the path begins on the goal's side.
        if (first >= 0 && last < 0 && Snap(goal, 0) is >= 0 and var end)
            (first, last) = (Snap(start, _region[end]), end);
        if (first < 0 || last < 0 || !Search(first, last))
            return false;
        path.Points.Clear();
        path.Points.Add(CellAt(start) == first ? start with { Y = 0 } : PointOf(first));
        AddCorners(path.Points, first, last);
        path.Points.Add(CellAt(goal) == last ? goal with { Y = 0 } : PointOf(last));
        return true;
    }

    /// <summary>Nearest place within <see cref="SnapDistance"/> to which a tank can drive from <paramref name="start"/>, or null.</summary>
    public Vector3? FindReachable(Vector3 point, Vector3 start)
    {
        Refresh();
        return Snap(start, 0) is >= 0 and var first && Snap(point, _region[first]) is >= 0 and var cell ? PointOf(cell) : null;
    }

    /// <summary>Nearest free cell within <see cref="SnapDistance"/>, or -1. A <paramref name="region"/> other than 0 limits the search to
    /// it.</summary>
    private int Snap(Vector3 point, int region)
    {
        var own = CellAt(point);
        if (own >= 0 && _region[own] != 0 && (region == 0 || _region[own] == region))
            return own;
        var best = -1;
        var least = SnapDistance * SnapDistance;
        var reach = (int)MathF.Ceiling(SnapDistance / _cell);
        var (column, row) = ((int)MathF.Floor((point.X - _corner.X) / _cell), (int)MathF.Floor((point.Z - _corner.Y) / _cell));
        for (var y = Math.Max(0, row - reach); y <= Math.Min(_height - 1, row + reach); y++)
        {
            for (var x = Math.Max(0, column - reach); x <= Math.Min(_width - 1, column + reach); x++)
            {
                var cell = (y * _width) + x;
                if (_region[cell] == 0 || (region != 0 && _region[cell] != region))
                    continue;
                var way = PointOf(cell) - point;
                var square = (way.X * way.X) + (way.Z * way.Z);
                // Prefer a place on the same side of the wall.
                if (square < least && CrossesWall(point, PointOf(cell)))
                    square += 60;
                if (square < least)
                    (best, least) = (cell, square);
            }
        }
        return best;
    }

    private bool CrossesWall(Vector3 start, Vector3 end)
    {
        // A point that touches a wall lies on a blocked cell, so the walls at the start don't count.
        var steps = (int)(Vector3.Distance(start with { Y = 0 }, end) / _cell * 2);
        var hasLeft = false;
        for (var i = 0; i <= steps; i++)
        {
            var cell = CellAt(Vector3.Lerp(start, end, (i + 0.5f) / (steps + 1)));
            var blocked = cell >= 0 && _room[cell] == 0;
            if (blocked && hasLeft)
                return true;
            hasLeft |= !blocked;
        }
        return false;
    }

    private bool Search(int start, int goal)
    {
        _search++;
        _open.Clear();
        _open.Enqueue(start, 0);
        (_cost[start], _from[start], _seen[start]) = (0, start, _search);
        while (_open.TryDequeue(out var cell, out var rank))
        {
            if (cell == goal)
                return true;
            if (rank > Rank(cell, _cost[cell] + Guess(cell, goal)))
                continue;
            for (var i = 0; i < 8; i++)
            {
                var next = Neighbour(cell, i);
                if (next < 0)
                    continue;
                var cost = _cost[cell] + (i < 4 ? 1 : 1.41421356f);
                if (_seen[next] == _search && cost >= _cost[next])
                    continue;
                (_cost[next], _from[next], _seen[next]) = (cost, cell, _search);
                _open.Enqueue(next, Rank(next, cost + Guess(next, goal)));
            }
        }
        return false;
    }

    /// <summary>Priority by cost, then by cell index, so that every machine finds the same path. Positive floats sort like their
    /// bits.</summary>
    private static ulong Rank(int cell, float cost) => ((ulong)BitConverter.SingleToUInt32Bits(cost) << 32) | (uint)cell;

    private float Guess(int cell, int goal)
    {
        var x = Math.Abs((cell % _width) - (goal % _width));
        var y = Math.Abs((cell / _width) - (goal / _width));
        return Math.Max(x, y) + (0.41421356f * Math.Min(x, y));
    }

    /// <summary>The free neighbour cell in one of eight directions, or -1. Diagonal steps don't cut corners.</summary>
    private int Neighbour(int cell, int side)
    {
        var (x, y) =
            side switch { 0 => (1, 0), 1 => (0, 1), 2 => (-1, 0), 3 => (0, -1), 4 => (1, 1), 5 => (-1, 1), 6 => (-1, -1), _ => (1, -1) };
        var (column, row) = ((cell % _width) + x, (cell / _width) + y);
        if (column < 0 || row < 0 || column >= _width || row >= _height)
            return -1;
        var next = (row * _width) + column;
        if (_region[next] == 0 || (side >= 4 && (_region[cell + x] == 0 || _region[cell + (y * _width)] == 0)))
            return -1;
        return next;
    }

    private void AddCorners(List<Vector3> corners, int start, int goal)
    {
        _cells.Clear();
        for (var cell = goal; cell != start; cell = _from[cell])
            _cells.Add(cell);
        _cells.Add(start);
        _cells.Reverse();
        var at = 0;
        while (at < _cells.Count - 1)
        {
            var next = at + 1;
            while (next + 1 < _cells.Count && CanSee(_cells[at], _cells[next + 1]))
                next++;
            at = next;
            if (at < _cells.Count - 1)
                corners.Add(PointOf(_cells[at]));
        }
    }

    /// <summary>Whether the straight line between two cell centres crosses free cells only.</summary>
    private bool CanSee(int from, int to)
    {
        var (x, y) = (from % _width, from / _width);
        var (endX, endY) = (to % _width, to / _width);
        var (wide, high) = (Math.Abs(endX - x), Math.Abs(endY - y));
        var (stepX, stepY) = (Math.Sign(endX - x), Math.Sign(endY - y));
        var balance = wide - high;
        for (var left = wide + high; left > 0; left--)
        {
            if (balance == 0)
            {
                // The line passes exactly through a corner: both adjacent cells must be free.
                if (_region[(y * _width) + x + stepX] == 0 || _region[((y + stepY) * _width) + x] == 0)
                    return false;
                x += stepX;
                y += stepY;
                left--;
                balance += (2 * wide) - (2 * high);
            }
            else if (balance > 0)
            {
                x += stepX;
                balance -= 2 * high;
            }
            else
            {
                y += stepY;
                balance += 2 * wide;
            }
            if (_region[(y * _width) + x] == 0)
                return false;
        }
        return true;
    }
}
