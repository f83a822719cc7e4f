using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// <summary>The camera that circles the local player's tank.</summary>
public interface IGameCamera
{
    /// <summary>The lowest pitch.</summary>
    float YMinLimit { get; }

    /// <summary>How fast the target drives, in metres a second: speed can be seen.</summary>
    float Speed { set; }

    /// <summary>Distances, pitches and offset of the tank that is followed.</summary>
    void SetLimits(TankData.CamDistance limits);

    void SetTarget(SceneObject target);

    /// <summary>Turns at once to a yaw and a pitch.</summary>
    void InstantRotation(float x, float y);

    /// <summary>Turns smoothly to a yaw and a pitch.</summary>
    void SetRotation(float x, float y);

    /// <summary>Looks at who has just destroyed the target, until it is to look ahead again.</summary>
    void Face(SceneObject killer);

    void LookAhead();

    /// <summary>Stays behind a gun, to look along its shot.</summary>
    void StandBehind(SceneObject gun);

    void EnableOrbit();

    void DisableOrbit();

    /// <summary>Switches the orbit and the camera itself on or off.</summary>
    void SetActive(bool active);

    void Scope(int level);

    /// <summary>The kick of the player's own shot.</summary>
    void ShotCamAnim();

    void Shake(float intensity, float force, int density, bool loop);
}
