namespace Duskroll.Garage.Windows;

/// <summary>Stack of camera positions of the garage's windows. Returning to a window restores the angle that the player had chosen
/// there.</summary>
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

    /// <summary>Camera angles at the time when the player opened another window.</summary>
    private readonly record struct State(GarageCamera.Framing Focus, float Yaw = 0, float Pitch = 0);
}
