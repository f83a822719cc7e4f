using Duskroll.Core.Helpers;

namespace Duskroll.Battle.Maps.Motion;

// The nodes and the spline through them.
public sealed partial class FlyPath
{
    private const float FirstStep = 5;

    private readonly List<PathNode> _controlPoints = [];

    /// <summary>Number of interpolated points between two nodes.</summary>
    public int Slices { get; init; } = 7;

    /// <summary>Parent object of the nodes; null for the scene.</summary>
    public SceneObject? Holder { get; init; }

    /// <summary>Points of the spline, from the first to the last node.</summary>
    [ForTests]
    public IReadOnlyList<Vector3> Points => _points;

    /// <summary>Recomputes the spline. Call it after nodes were added, removed or moved.</summary>
    public void GeneratePath()
    {
        while (_controlPoints.Count < 2)
            AddLast();
        _points = Smooth(node => node.Position);
        _forwards = Smooth(node => node.Forward);
        _ups = Smooth(node => node.Up);
        _speeds = new float[_points.Length];
        for (var i = 0; i < _speeds.Length; i++)
        {
            var (node, slice) = (i / (Slices + 1), i % (Slices + 1));
            var next = _controlPoints[Math.Min(node + 1, _controlPoints.Count - 1)];
            _speeds[i] = Maths.Lerp(_controlPoints[node].SpeedMultiplier, next.SpeedMultiplier, slice / (Slices + 1f));
        }
        _currentPoint = Math.Min(_currentPoint, _points.Length - 1);
    }

    /// <summary>The node at an index, which is clamped to the valid range; null without nodes.</summary>
    public PathNode? GetNode(int nodeIndex) =>
        _controlPoints.Count == 0 ? null : _controlPoints[Math.Clamp(nodeIndex, 0, _controlPoints.Count - 1)];

    /// <summary>Creates a node without adding it to the path.</summary>
    public PathNode CreateNode()
    {
        var node = new PathNode { Name = "Node", PathManager = this };
        if (Holder != null)
            Holder.AddChild(node.Object);
        else
            Host.Scenes.Current.Add(node);
        return node;
    }

    public void AddNodeFirst(PathNode node) => _controlPoints.Insert(0, node);

    public void AddNodeLast(PathNode node) => _controlPoints.Add(node);

    /// <summary>Adds a node at the end, in the direction and distance of the last segment.</summary>
    public PathNode AddLast()
    {
        var node = CreateNode();
        switch (_controlPoints)
        {
            case []:
                node.Object.SetPose(Object.Position, Object.Rotation);
                break;
            case [var only]:
                Place(node, Object.Position + (Object.Forward * FirstStep), only);
                break;
            case [.., var before, var last]:
                Place(node, (2 * last.Object.Position) - before.Object.Position, last);
                break;
        }
        AddNodeLast(node);
        return node;

        static void Place(PathNode node, Vector3 position, PathNode like)
        {
            node.Object.SetPose(position, like.Object.Rotation);
            node.SpeedMultiplier = like.SpeedMultiplier;
        }
    }

    /// <summary>Adds a node halfway to the next one, or at the end after the last one.</summary>
    [Unused]
    public PathNode AddAfterNode(PathNode node)
    {
        var index = _controlPoints.IndexOf(node);
        if (index < 0 || index == _controlPoints.Count - 1)
            return AddLast();
        var (made, middle) = (CreateNode(), (index * (Slices + 1)) + ((Slices + 1) / 2));
        made.Object.SetPose(_points[middle], Maths.LookRotation(_forwards[middle], _ups[middle]));
        made.SpeedMultiplier = _speeds[middle];
        _controlPoints.Insert(index + 1, made);
        return made;
    }

    [Unused]
    public void RemoveNode(PathNode node) => _controlPoints.Remove(node);

    private Vector3[] Smooth(Func<SceneObject, Vector3> read) =>
        [.. Interpolate.NewCatmullRom([.. _controlPoints.Select(node => read(node.Object))], Slices, false)];
}
