using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry;

/// <summary>A diamond that flies along a path, with ease-out on each part of it.</summary>
public sealed class FallingDiamond : Image
{
    private const float Tick = 1 / 60f;

    private PathNode[] _nodes = [];
    private int _node;
    private float _passed;
    private float _ahead;

    public FallingDiamond() : base(Icons.Get("gold")) => (Size, StopsPointer, Alpha) = (new(46), false, 0);

    /// <summary>Raised when a node of the path is reached.</summary>
    public event Action? DiamondArrived;

    public event Action? DiamondEndRoute;

    public void Init(Vector2 initialPosition, params PathNode[] targets) =>
        (Position, _nodes, _node, _passed, _ahead, Alpha) = (initialPosition, targets, 0, 0, 0, 0);

    protected override void OnFrame()
    {
        // Fixed time steps: each covers a fraction of the remaining distance.
        for (_ahead += Clock.UnscaledDelta; _ahead >= Tick && _node < _nodes.Length; _ahead -= Tick)
            Move(_nodes[_node]);
    }

    private void Move(PathNode node)
    {
        if (_passed >= node.FlightTime)
        {
            (_node, _passed) = (_node + 1, 0);
            DiamondArrived?.Invoke();
            if (_node == _nodes.Length)
                DiamondEndRoute?.Invoke();
            return;
        }
        Position += (node.Target - Position) * Maths.Clamp01(_passed / node.FlightTime);
        _passed += Tick;
        if (_node == 0)
            Alpha = Maths.Clamp01(_passed / (node.FlightTime * 0.8f));
        else if (_node == _nodes.Length - 1)
            Alpha = 1 - Maths.Clamp01(_passed / (node.FlightTime * 0.5f));
    }

    public readonly record struct PathNode(Vector2 Target, float FlightTime);
}
