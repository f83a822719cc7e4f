namespace Duskroll.Players;

/// What the profile asks of the server by itself. The answers change the signed-in profile.
public interface IProfileServer
{
    /// Fetches the consumable items again.
    void GetInventory();

    void UpdateEquippedAmmos(IReadOnlyList<UniqueId> ammos);

    /// Fetches the player's clan again.
    void UpdatePlayerClan();

    /// Sends the activity logs; the call-back runs when the answer came, whatever it says.
    void SyncActivityLogs(Action answered);

    void SyncPacksStates();
}
