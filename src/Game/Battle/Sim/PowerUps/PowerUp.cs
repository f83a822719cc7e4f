using Duskroll.Data;

namespace Duskroll.Battle.Sim.PowerUps;

/// A card that was played, for whoever played it.
public sealed class PowerUp
{
    /// Seconds that the effect lasts.
    public required float Time { get; init; }

    public required PowerUpCardData CardData { get; init; }

    public required TankController Caster { get; init; }

    public required Vector3 CastPosition { get; init; }

    public PowerUpControllerBase? Controller { get; internal set; }

    public T As<T>() where T : PowerUpCardData => (T)CardData;
}
