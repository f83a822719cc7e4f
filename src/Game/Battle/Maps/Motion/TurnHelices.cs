namespace Duskroll.Battle.Maps.Motion;

/// <summary>Rotates a propeller; the speed is in degrees per second about each local axis.</summary>
public sealed class TurnHelices(Vector3 speed) : Component
{
    protected override void OnFrame()
    {
        var turn = speed * Clock.Delta;
        Object.LocalRotation = Object.LocalRotation * Maths.Euler(turn.X, 0, 0) * Maths.Euler(0, turn.Y, 0) * Maths.Euler(0, 0, turn.Z);
    }
}
