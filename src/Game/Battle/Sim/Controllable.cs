using Duskroll.Battle.Net.Messages;

namespace Duskroll.Battle.Sim;

/// <summary>Something that a player, a bot or a script can drive.</summary>
public interface Controllable
{
    /// <summary>True when holding the fire button keeps firing.</summary>
    bool AllowFireHold { get; }

    int MaxScopeLevel { get; }

    /// <summary>Movement input: x sideways, y forwards, relative to the turret.</summary>
    void MoveDirection(Vector2 direction);

    /// <summary>Angle of the turret relative to its resting position, in degrees.</summary>
    void TurretAngle(float angle);

    void FireButtonState(bool pressed);

    void ScopeButtonState(int level);

    void TouchedScreen(bool touched);

    /// <summary>Queues an input for the authority's next step.</summary>
    void RegisterNetworkInput(UserInput input);
}
