using Duskroll.Data;

namespace Duskroll.Battle.Sim.PowerUps;

/// <summary>Result of playing a card: where it was played, for how long, and the controller of its effect.</summary>
public sealed class PowerUp
{
    /// <summary>Duration of the effect in seconds.</summary>
    public required float Time { get; init; }

    public required PowerUpCardData CardData { get; init; }

    public required TankController Caster { get; init; }

    public required Vector3 CastPosition { get; init; }

    public PowerUpControllerBase? Controller { get; internal set; }

    [Unused]
    public T As<T>() where T : PowerUpCardData => (T)CardData;
}
