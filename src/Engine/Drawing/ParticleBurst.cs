namespace Duskroll.Engine.Drawing;

/// <summary>Emits <paramref name="Count"/> particles at once, <paramref name="Time"/> seconds after each cycle of the effect
/// began.</summary>
public readonly record struct ParticleBurst(float Time, int Count);
