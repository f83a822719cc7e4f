namespace Duskroll.Players;

/// <summary>Requests that the profile sends by itself. Answers are written to the signed-in player's profile.</summary>
public interface IProfileServer
{
    /// <summary>Reloads the consumable items.</summary>
    void GetInventory();

    void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos);

    /// <summary>Reloads the player's clan.</summary>
    void UpdatePlayerClan();

    /// <summary>Sends the activity logs. The callback runs after any answer, also a refusal.</summary>
    void SyncActivityLogs(Action answered);

    void SyncPacksStates();
}
