namespace Duskroll.Career.Windows;

/// <summary>Opens the missions automatically when there is something new.</summary>
public sealed class MissionsEventProxy : Component
{
    private bool _isQueued;

    /// <summary>Missions stay new until the player has seen them. A battle may come first, after which they are queued again.</summary>
    protected override void OnFrame() =>
        _isQueued = MissionsManager.Instance is { HasNewMissionData: true } && (_isQueued || MissionsWindow.AutoShow());
}
