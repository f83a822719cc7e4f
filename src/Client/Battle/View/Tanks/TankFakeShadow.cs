namespace Duskroll.Battle.View.Tanks;

/// <summary>Keeps a simple shadow flat on the ground while its tank tilts.</summary>
public sealed class TankFakeShadow : Component
{
    private Vector3 _startEulerAngles;
    private Vector3 _startPosition;

    protected override void OnCreated() => (_startEulerAngles, _startPosition) = (Object.Angles, Object.Position);

    protected override void OnFrame()
    {
        Object.Angles = Object.Angles with { X = _startEulerAngles.X };
        Object.Position = Object.Position with { Y = _startPosition.Y };
    }
}
