using Duskroll.Data;

namespace Duskroll.Battle.Sim;

/// <summary>The orbit camera of the local player's tank.</summary>
public interface IGameCamera
{
    /// <summary>Minimum pitch in degrees.</summary>
    float YMinLimit { get; }

    /// <summary>Speed of the tank in metres per second, for speed effects.</summary>
    float Speed { set; }

    /// <summary>Sets distances, pitch limits and offset for a tank.</summary>
    void SetLimits(TankData.CamDistance limits);

    void SetTarget(SceneObject target);

    /// <summary>Sets yaw and pitch at once.</summary>
    void InstantRotation(float x, float y);

    /// <summary>Rotates smoothly to a yaw and pitch.</summary>
    void SetRotation(float x, float y);

    /// <summary>Changes the yaw at once. What <see cref="SetRotation"/> hasn't reached yet is still turned smoothly.</summary>
    void TurnWithAim(float yaw);

    /// <summary>Looks at the killer of the target until <see cref="LookAhead"/>.</summary>
    void Face(SceneObject killer);

    void LookAhead();

    /// <summary>Moves behind a gun, to look along its shot.</summary>
    void StandBehind(SceneObject gun);

    void EnableOrbit();

    void DisableOrbit();

    /// <summary>Enables or disables the orbit and the camera itself.</summary>
    void SetActive(bool active);

    void Scope(int level);

    /// <summary>Plays the recoil of the player's own shot.</summary>
    void ShotCamAnim();

    void Shake(float intensity, float force, int density, bool loop);
}
