namespace Duskroll.Engine.Drawing;

/// <summary>One flake of smoke, spark or drop: where it is in its effect's space, and what it was given at its birth.</summary>
public struct Particle
{
    public Vector3 Position;
    public Vector3 Velocity;
    public float Age;
    public float Lifetime;
    public float Size;

    /// <summary>The turn of its picture in degrees, and its change a second.</summary>
    public float Turn;
    public float Spin;

    /// <summary>0 at birth, 1 at the end.</summary>
    public readonly float Progress => Lifetime > 0 ? Maths.Clamp01(Age / Lifetime) : 1;
}
