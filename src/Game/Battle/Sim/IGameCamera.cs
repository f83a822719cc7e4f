using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// The camera that circles the local player's tank.
public interface IGameCamera
{
    /// The lowest pitch.
    float YMinLimit { get; }

    /// How fast the target drives, in metres a second: speed can be seen.
    float Speed { set; }

    /// Distances, pitches and offset of the tank that is followed.
    void SetLimits(TankData.CamDistance limits);

    void SetTarget(SceneObject target);

    /// Turns at once to a yaw and a pitch.
    void InstantRotation(float x, float y);

    /// Turns smoothly to a yaw and a pitch.
    void SetRotation(float x, float y);

    /// Looks at who has just destroyed the target, until it is to look ahead again.
    void Face(SceneObject killer);

    void LookAhead();

    /// Stays behind a gun, to look along its shot.
    void StandBehind(SceneObject gun);

    void EnableOrbit();

    void DisableOrbit();

    /// Switches the orbit and the camera itself on or off.
    void SetActive(bool active);

    void Scope(int level);

    /// The kick of the player's own shot.
    void ShotCamAnim();

    void Shake(float intensity, float force, int density, bool loop);
}
