using Duskroll.Battle.Net.Messages;

namespace Duskroll.Battle.Sim;

/// <summary>What can be driven: by a player, a bot or a script.</summary>
public interface Controllable
{
    /// <summary>Whether holding the fire button keeps firing.</summary>
    bool AllowFireHold { get; }

    int MaxScopeLevel { get; }

    /// <summary>The stick: x to the side, y ahead, as seen from the turret.</summary>
    void MoveDirection(Vector2 direction);

    /// <summary>The turret's turn against where it rests, in degrees.</summary>
    void TurretAngle(float angle);

    void FireButtonState(bool pressed);

    void ScopeButtonState(int level);

    void TouchedScreen(bool touched);

    /// <summary>Queues an input for the authority's next step.</summary>
    void RegisterNetworkInput(UserInput input);
}
