using Duskroll.Battle.View.Cameras;

namespace Duskroll.Battle.View.Unused;

/// <summary>Starts a kill camera some seconds after its scene.</summary>
public sealed class StartKillCam(KillCam killCam, SceneObject start, SceneObject end) : Component
{
    private const float Delay = 5;

    protected override void OnStart() => After(Delay, () => killCam.Show(start, end, Vector3.Zero));
}
