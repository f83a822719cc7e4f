namespace Duskroll.Engine.Drawing;

/// <summary>So many particles at once, so many seconds after the effect (or its next round) began.</summary>
public readonly record struct ParticleBurst(float Time, int Count);
