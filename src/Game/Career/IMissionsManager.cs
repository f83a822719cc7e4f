namespace Duskroll.Career;

public interface IMissionsManager
{
    /// <summary>Requests the daily missions again.</summary>
    void UpdateMission();
}
