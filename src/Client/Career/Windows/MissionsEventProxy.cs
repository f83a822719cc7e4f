namespace Duskroll.Career.Windows;

/// <summary>Opens the missions automatically when there is something new.</summary>
public sealed class MissionsEventProxy : Component
{
    protected override void OnFrame()
    {
        if (MissionsManager.Instance is { HasNewMissionData: true })
            MissionsWindow.AutoShow();
    }
}
