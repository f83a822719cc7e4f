namespace Duskroll.Garage;

/// Gives the player advice on the tanks, from how the battles go.
public interface ITankAdvisor
{
    /// The lifetime statistics have changed.
    void InjectBattleStats();
}
