using Duskroll.Battle.View.Cameras;

namespace Duskroll.Battle.View.Unused;

/// <summary>Shows a kill cam when its scene has run for a while.</summary>
public sealed class StartKillCam(KillCam killCam, SceneObject start, SceneObject end) : Component
{
    private const float Delay = 5;

    protected override void OnStart() => After(Delay, () => killCam.Show(start, end, Vector3.Zero));
}
