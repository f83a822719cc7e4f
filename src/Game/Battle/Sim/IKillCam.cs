namespace Duskroll.Battle.Sim;

/// <summary>The camera that follows the last shot of a match.</summary>
public interface IKillCam
{
    void StartKillCam(Vector3 from, Vector3 to, bool showKill, Action onFinish);
}
