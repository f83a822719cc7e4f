namespace Duskroll.Career.Windows;

/// <summary>Lets the missions come up by themselves on the home screen, when something new can be seen there.</summary>
public sealed class MissionsEventProxy : Component
{
    protected override void OnFrame()
    {
        if (MissionsManager.Instance is { HasNewMissionData: true })
            MissionsWindow.AutoShow();
    }
}
