namespace Duskroll.Garage.Windows;

/// <summary>Windows of the garage lie over one another, and each looks at the tank in its own way. Whoever comes back to an earlier
/// one finds the tank as he had turned it there.</summary>
public sealed class GarageFocusManager(GarageCamera camera)
{
    private readonly Stack<State> _states = [];

    public void ChangeFocusTo(GarageCamera.Framing focus)
    {
        if (_states.TryPeek(out var top) && top.Focus == focus)
            return;
        if (_states.Any(state => state.Focus == focus))
        {
            while (_states.Peek().Focus != focus)
                _states.Pop();
            Recover(_states.Peek());
            return;
        }
        if (_states.TryPop(out var left))
            _states.Push(left with { Yaw = camera.Yaw, Pitch = camera.Pitch });
        _states.Push(new State(focus));
        camera.Framed = focus;
    }

    private void Recover(State state)
    {
        camera.Framed = state.Focus;
        camera.LookFrom(state.Yaw, state.Pitch);
    }

    /// <summary>From where the tank was seen when the player went on to another window.</summary>
    private readonly record struct State(GarageCamera.Framing Focus, float Yaw = 0, float Pitch = 0);
}
