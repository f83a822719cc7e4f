namespace Duskroll.Garage;

/// <summary>Gives advice on tanks, based on the player's battle statistics.</summary>
public interface ITankAdvisor
{
    /// <summary>Called when the lifetime statistics have changed.</summary>
    void InjectBattleStats();
}
