using Duskroll.Battle.Net.Messages;

namespace Duskroll.Battle.Sim;

/// What can be driven: by a player, a bot or a script.
public interface Controllable
{
    /// Whether holding the fire button keeps firing.
    bool AllowFireHold { get; }

    int MaxScopeLevel { get; }

    /// The stick: x to the side, y ahead, as seen from the turret.
    void MoveDirection(Vector2 direction);

    /// The turret's turn against where it rests, in degrees.
    void TurretAngle(float angle);

    void FireButtonState(bool pressed);

    void ScopeButtonState(int level);

    void TouchedScreen(bool touched);

    /// Queues an input for the authority's next step.
    void RegisterNetworkInput(UserInput input);
}
