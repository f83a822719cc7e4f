namespace Duskroll.Career;

public interface IMissionsManager
{
    /// <summary>Asks the server for the daily missions again.</summary>
    void UpdateMission();
}
