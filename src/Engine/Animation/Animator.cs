namespace Duskroll.Engine.Animation;

/// <summary>An animation state machine: bools and triggers cause transitions, and each state plays its clip. It starts in the first state
/// and keeps its state, time and parameters while its object is inactive.</summary>
public sealed class Animator : Animated
{
    private readonly HashSet<string> _bools = [];
    private readonly HashSet<string> _triggers = [];
    private AnimatorState? _state;

    public List<AnimatorState> States { get; } = [];

    /// <summary>Transitions, in the order in which they are checked.</summary>
    public List<AnimatorLink> Links { get; } = [];

    public float Speed { get; set; } = 1;

    /// <summary>Name of the current state; empty when there are no states.</summary>
    public string State => Current?.Name ?? "";

    /// <summary>Progress through the state: 0 at its start, 1 at its end, and more after that.</summary>
    public float NormalizedTime { get; private set; }

    private AnimatorState? Current => _state ??= States.Count > 0 ? States[0] : null;

    public bool IsIn(string state) => State == state;

    public void SetBool(string name, bool value)
    {
        if (value)
            _bools.Add(name);
        else
            _bools.Remove(name);
    }

    /// <summary>Sets a trigger until a transition consumes it.</summary>
    public void SetTrigger(string name) => _triggers.Add(name);

    /// <summary>Switches to a state without a transition.</summary>
    public void Play(string state, float normalizedTime = 0)
    {
        if (FindState(state) is not { } found)
        {
            Log.Warning($"{this} has no state {state}");
            return;
        }
        (_state, NormalizedTime) = (found, normalizedTime);
    }

    /// <summary>Applies the current pose without waiting for the animation phase.</summary>
    public void Evaluate() => Current?.Clip?.Apply(NormalizedTime * Current.Length);

    internal override void Advance(float seconds)
    {
        if (Current is not { } state)
            return;
        if (FindLink(state) is { } link && FindState(link.To) is { } next)
        {
            if (link.On != null)
                _triggers.Remove(link.On);
            (_state, NormalizedTime) = (state = next, 0);
        }
        var from = NormalizedTime;
        NormalizedTime += seconds * Speed * state.Speed / state.Length;
        if (state.Clip == null)
            return;
        state.Clip.Apply(NormalizedTime * state.Length);
        state.Clip.Call(from * state.Length, NormalizedTime * state.Length);
    }

    private AnimatorState? FindState(string name)
    {
        foreach (var state in States)
        {
            if (state.Name == name)
                return state;
        }
        return null;
    }

    private AnimatorLink? FindLink(AnimatorState state)
    {
        foreach (var link in Links)
        {
            if ((link.From == null ? link.To != state.Name : link.From == state.Name) && Holds(link))
                return link;
        }
        return null;
    }

    private bool Holds(AnimatorLink link)
    {
        if (NormalizedTime < link.After || (link.On != null && !_triggers.Contains(link.On)))
            return false;
        foreach (var name in link.When)
        {
            if (!_bools.Contains(name))
                return false;
        }
        foreach (var name in link.Unless)
        {
            if (_bools.Contains(name))
                return false;
        }
        return true;
    }
}
