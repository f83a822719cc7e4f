namespace Duskroll.Battle.Sim;

/// Flies along the shot that ended a match.
public interface IKillCam
{
    void StartKillCam(Vector3 from, Vector3 to, bool showKill, Action onFinish);
}
