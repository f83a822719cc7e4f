using Duskroll.Engine.Interface;
using Duskroll.Ui;

namespace Duskroll.Battle.Entry;

/// <summary>A diamond on its way from place to place: it hurries off and slows down where it arrives.</summary>
public sealed class FallingDiamond : Image
{
    private const float Tick = 1 / 60f;

    private PathNode[] _nodes = [];
    private int _node;
    private float _passed;
    private float _ahead;

    public FallingDiamond() : base(Icons.Get("gold")) => (Size, StopsPointer, Alpha) = (new(46), false, 0);

    /// <summary>It has reached the next place, or as good as.</summary>
    public event Action? DiamondArrived;

    public event Action? DiamondEndRoute;

    public void Init(Vector2 initialPosition, params PathNode[] targets) =>
        (Position, _nodes, _node, _passed, _ahead, Alpha) = (initialPosition, targets, 0, 0, 0, 0);

    protected override void OnFrame()
    {
        // Each step goes a part of the way that is left, so they all have to last equally long.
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
