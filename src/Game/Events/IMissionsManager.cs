namespace Duskroll.Events;

public interface IMissionsManager
{
    /// Asks the server for the daily missions again.
    void UpdateMission();
}
