namespace Duskroll.Engine.Drawing;

/// So many particles at once, so many seconds after the effect (or its next round) began.
public readonly record struct ParticleBurst(float Time, int Count);
