namespace Duskroll.Garage;

/// <summary>Gives the player advice on the tanks, from how the battles go.</summary>
public interface ITankAdvisor
{
    /// <summary>The lifetime statistics have changed.</summary>
    void InjectBattleStats();
}
