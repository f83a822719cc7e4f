using Duskroll.Data;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Interface.Painting;

namespace Duskroll.Garage.Windows;

/// <summary>Graph of a tank's tech tree: it starts at the gun on the left and ends with the skills on the right, one per row.</summary>
public sealed class TechTreeBoard : Widget
{
    private const float Dash = 15;
    private const float DashesASecond = 2;
    private const float SkillColumn = 934;

    /// <summary>Space below the last step.</summary>
    private const float RoomForPrice = 30;

    /// <summary>Horizontal positions of the steps by depth.</summary>
    private static readonly float[] _columns = [387, 576, 750];

    private static readonly Color _steel = new(0x46555F);
    private static readonly Color _done = new(0x9C6828);

    private readonly Dictionary<TankData.TechTree.Node, TechTreeCell> _cells = [];
    private HashSet<TankData.TechTree.Node> _path = [];

    public Action<TechTreeCell>? Chosen { get; set; }

    public IEnumerable<TechTreeCell> Cells => _cells.Values;

    public TechTreeCell this[TankData.TechTree.Node node] => _cells[node];

    /// <summary>Lays out the tree: each skill has its own row, and each step is centred on the nodes that it leads to.</summary>
    public void Show(TankData.TechTree tree)
    {
        foreach (var cell in _cells.Values)
            cell.Object.Destroy();
        _cells.Clear();
        foreach (var node in tree.AllNodes)
        {
            var cell = new TechTreeCell(node);
            cell.Clicked = () => Chosen?.Invoke(cell);
            _cells[node] = cell;
            Object.AddChild(cell.Object);
        }
        var rows = tree.AllNodes.Count(node => node.IsLeaf);
        var height = Rect.Height - RoomForPrice;
        var row = 0;
        foreach (var root in tree.Roots)
            Place(root);

        float Place(TankData.TechTree.Node node)
        {
            var cell = _cells[node];
            var y = node.Children is { Count: > 0 } children ? children.Select(Place).ToList() is var below ? (below[0] + below[^1]) / 2 : 0
                : -height * (row++ + 0.5f) / rows;
            cell.Position = new(node.IsLeaf ? SkillColumn : _columns[Math.Min(node.Depth, _columns.Length - 1)], y);
            if (node.IsLeaf)
                cell.Height = MathF.Min(156, (height / rows) - 14);
            return y;
        }
    }

    /// <summary>Highlights the path to a node; null removes the highlight.</summary>
    public void HighlightPath(TankData.TechTree.Node? node)
    {
        _path = node?.Path.ToHashSet() ?? [];
        foreach (var cell in _cells.Values)
            cell.IsChosen = cell.TechNode == node;
        Repaint();
    }

    /// <summary>Animates the dashes on the path to the selected node.</summary>
    protected override void OnFrame()
    {
        if (_path.Count > 0)
            Repaint();
    }

    protected override void Paint(Painter painter)
    {
        // The highlighted path is drawn last.
        foreach (var isLit in (ReadOnlySpan<bool>)[false, true])
        {
            foreach (var cell in _cells.Values)
            {
                if (_path.Contains(cell.TechNode) == isLit)
                    PaintWay(painter, cell, isLit);
            }
        }
    }

    private void PaintWay(Painter painter, TechTreeCell cell, bool isLit)
    {
        var isDone = cell.CurrentState is TechTreeUtils.NodeState.Done or TechTreeUtils.NodeState.Equipped;
        var (width, color) = isLit ? (7f, Look.AmberLight) : (5f, isDone ? _done : _steel);
        var to = new Vector2(cell.Rect.X, cell.Rect.Centre.Y) + Offset(cell);
        var from = cell.TechNode.Parent is { } parent
            ? new Vector2(_cells[parent].Rect.Right, _cells[parent].Rect.Centre.Y) + Offset(_cells[parent])
            : to with { X = to.X - 36 };
        if (MathF.Abs(from.Y - to.Y) < 1)
        {
            Line(from, to);
            return;
        }
        // Horizontal, vertical and horizontal again, with cut corners.
        const float cut = 18;
        var (turn, way) = (from.X + 40, MathF.Sign(to.Y - from.Y));
        Line(from, new(turn - cut, from.Y));
        Line(new(turn - cut, from.Y), new(turn, from.Y + (way * cut)));
        Line(new(turn, from.Y + (way * cut)), new(turn, to.Y - (way * cut)));
        Line(new(turn, to.Y - (way * cut)), new(turn + cut, to.Y));
        Line(new(turn + cut, to.Y), to);

        void Line(Vector2 a, Vector2 b)
        {
            var length = Vector2.Distance(a, b);
            if (isDone || !isLit || length < 2 * Dash)
            {
                painter.Line(a, b, width, color);
                return;
            }
            var direction = (b - a) / length;
            var phase = (float)(Clock.UnscaledTime * DashesASecond % 1) * 2 * Dash;
            for (var at = phase - (2 * Dash); at < length; at += 2 * Dash)
                painter.Line(a + (direction * MathF.Max(0, at)), a + (direction * Math.Clamp(at + Dash, 0, length)), width, color);
        }
    }

    /// <summary>Offset from the cell's coordinates to those of the board.</summary>
    private Vector2 Offset(TechTreeCell cell) =>
        new Vector2(Rect.X, Rect.Top) + cell.Position - new Vector2(cell.Rect.X, cell.Rect.Centre.Y);
}
