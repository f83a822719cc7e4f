namespace Duskroll.Players;

/// <summary>What the profile asks of the server by itself. The answers change the signed-in profile.</summary>
public interface IProfileServer
{
    /// <summary>Fetches the consumable items again.</summary>
    void GetInventory();

    void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos);

    /// <summary>Fetches the player's clan again.</summary>
    void UpdatePlayerClan();

    /// <summary>Sends the activity logs; the call-back runs when the answer came, whatever it says.</summary>
    void SyncActivityLogs(Action answered);

    void SyncPacksStates();
}
