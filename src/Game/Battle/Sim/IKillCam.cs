namespace Duskroll.Battle.Sim;

/// <summary>Flies along the shot that ended a match.</summary>
public interface IKillCam
{
    void StartKillCam(Vector3 from, Vector3 to, bool showKill, Action onFinish);
}
