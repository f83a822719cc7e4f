/*
 * Sorts each enabled component into lists for the per-frame steps that its class overrides, found
 * by reflection and cached per type. Add and Remove keep the lists current, and the Run methods
 * walk them. A new component also waits in _starting, and the step lists pass over it until
 * RunStarts has set its Started flag. Destroyed objects and components are queued by DestroyLater
 * and get their End call in RunDestructions.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Duskroll.Engine.Objects;

/// <summary>Runs the per-frame steps of enabled components, in the order in which they were enabled, and the last steps of destroyed ones.
/// Components that override no such step cost nothing.</summary>
internal sealed class Steps
{
    private static readonly ConcurrentDictionary<Type, Kinds> _kinds = new();

    private readonly List<Component> _starting = [];
    private readonly StepList _input = new(ComponentStep.Input);
    private readonly StepList _physics = new(ComponentStep.PhysicsStep);
    private readonly StepList _frame = new(ComponentStep.Frame);
    /// <summary>
    /// One list per place, indexed by the enum's value in Add and Remove, so the values of
    /// AfterFramePlace must run from 0 without gaps.
    /// </summary>
    private readonly StepList[] _after = [.. Enum.GetValues<AfterFramePlace>().Select(_ => new StepList(ComponentStep.AfterFrame))];
    private readonly List<SceneObject> _dying = [];
    private readonly List<Component> _dyingAlone = [];

    [Flags]
    private enum Kinds { None, Input = 1, PhysicsStep = 2, Frame = 4, AfterFrame = 8 }

    public void Add(Component component)
    {
        // A component that is disabled before its start and then enabled again is queued twice;
        // the check in RunStarts still starts it once.
        if (!component.Started)
            _starting.Add(component);
        var kinds = _kinds.GetOrAdd(component.GetType(), FindKinds);
        if (kinds.HasFlag(Kinds.Input))
            _input.Add(component);
        if (kinds.HasFlag(Kinds.PhysicsStep))
            _physics.Add(component);
        if (kinds.HasFlag(Kinds.Frame))
            _frame.Add(component);
        if (kinds.HasFlag(Kinds.AfterFrame))
            _after[(int)component.AfterFramePlace].Add(component);
    }

    public void Remove(Component component)
    {
        var kinds = _kinds.GetOrAdd(component.GetType(), FindKinds);
        if (kinds.HasFlag(Kinds.Input))
            _input.Remove(component);
        if (kinds.HasFlag(Kinds.PhysicsStep))
            _physics.Remove(component);
        if (kinds.HasFlag(Kinds.Frame))
            _frame.Remove(component);
        if (kinds.HasFlag(Kinds.AfterFrame))
            _after[(int)component.AfterFramePlace].Remove(component);
    }

    public void RunStarts()
    {
        // Count is read anew each round, so components that are enabled by another's start are
        // started in the same pass.
        for (var i = 0; i < _starting.Count; i++)
        {
            var component = _starting[i];
            if (component.Running && !component.Started && !component.Destroyed)
            {
                // Set before the call, so that a component re-enabled within its own start isn't
                // queued again.
                component.Started = true;
                component.Run(ComponentStep.Start);
            }
        }
        _starting.Clear();
    }

    public void RunInputs() => _input.Run();

    public void RunPhysicsSteps() => _physics.Run();

    public void RunFrames() => _frame.Run();

    public void RunAfterFrames()
    {
        foreach (var list in _after)
            list.Run();
    }

    public void DestroyLater(SceneObject item) => _dying.Add(item);

    public void DestroyLater(Component component) => _dyingAlone.Add(component);

    /// <summary>Runs the last steps of destroyed objects, including those that are destroyed meanwhile.</summary>
    public void RunDestructions()
    {
        // An End can queue further destructions in either list, so this repeats until both are
        // empty.
        while (_dying.Count + _dyingAlone.Count > 0)
        {
            for (var i = 0; i < _dyingAlone.Count; i++)
                _dyingAlone[i].End();
            _dyingAlone.Clear();
            for (var i = 0; i < _dying.Count; i++)
                _dying[i].End();
            _dying.Clear();
        }
    }

    private static Kinds FindKinds(Type type)
    {
        return Has("OnInput", Kinds.Input) | Has("OnPhysicsStep", Kinds.PhysicsStep) | Has("OnFrame", Kinds.Frame)
            | Has("OnAfterFrame", Kinds.AfterFrame);

        // The lookup finds the most derived version, so a step still declared by Component is one
        // that no subclass overrides.
        Kinds Has(string step, Kinds kind) =>
            type.GetMethod(
                step, BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.Public, [])!.DeclaringType == typeof(Component)
                ? Kinds.None
                : kind;
    }

    /// <summary>A list that can change while it is iterated: removed entries leave gaps, which are compacted between runs.</summary>
    private sealed class StepList(ComponentStep step)
    {
        private readonly List<Component?> _items = [];
        private readonly Dictionary<Component, int> _places = [];

        public void Add(Component component)
        {
            _places[component] = _items.Count;
            _items.Add(component);
        }

        public void Remove(Component component)
        {
            // The gap keeps the indices of the other entries valid, even in the middle of a run.
            if (_places.Remove(component, out var place))
                _items[place] = null;
        }

        public void Run()
        {
            // The count is fixed beforehand, so a component added during a run waits for the next
            // one.
            for (int i = 0, count = _items.Count; i < count; i++)
            {
                if (_items[i] is { Destroyed: false, Started: true } component)
                    component.Run(step);
            }
            // Compacting moves entries, so it waits until the loop is over. Of 20 entries, 9 live
            // ones trigger it and 10 don't.
            if (_items.Count > 16 && _places.Count < _items.Count / 2)
                CloseHoles();
        }

        private void CloseHoles()
        {
            _items.RemoveAll(static c => c == null);
            for (var i = 0; i < _items.Count; i++)
                _places[_items[i]!] = i;
        }
    }
}
