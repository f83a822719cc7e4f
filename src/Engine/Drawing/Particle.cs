namespace Duskroll.Engine.Drawing;

/// <summary>State of one particle, in its effect's coordinates.</summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public float Age;
    public float Lifetime;
    public float Size;

    /// <summary>Rotation in degrees, and its change per second.</summary>
    public float Turn;
    public float Spin;

    /// <summary>Age from 0 at birth to 1 at the end.</summary>
    public readonly float Progress => Lifetime > 0 ? Maths.Clamp01(Age / Lifetime) : 1;
}
