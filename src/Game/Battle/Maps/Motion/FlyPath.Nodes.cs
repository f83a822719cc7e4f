using Duskroll.Core.Helpers;

namespace Duskroll.Battle.Maps.Motion;

// The nodes, and the curve that goes through them.
public sealed partial class FlyPath
{
    private const float FirstStep = 5;

    private readonly List<PathNode> _controlPoints = [];

    /// <summary>Points between two nodes.</summary>
    public int Slices { get; init; } = 7;

    /// <summary>Where the nodes' objects are; without one they are in the scene.</summary>
    public SceneObject? Holder { get; init; }

    /// <summary>The curve, from the first node to the last one.</summary>
    [ForTests]
    public IReadOnlyList<Vector3> Points => _points;

    /// <summary>Lays the curve anew, after nodes came, went or moved.</summary>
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

    /// <summary>The node of this number, else the first or the last one.</summary>
    public PathNode? GetNode(int nodeIndex) =>
        _controlPoints.Count == 0 ? null : _controlPoints[Math.Clamp(nodeIndex, 0, _controlPoints.Count - 1)];

    /// <summary>A node that isn't on the way yet.</summary>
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

    /// <summary>Goes on from the last node, as far as the way to that one was.</summary>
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

    /// <summary>Puts one half-way to the node that follows; after the last one it goes on.</summary>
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
