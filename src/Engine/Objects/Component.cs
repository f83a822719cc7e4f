using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Engine.Objects;

/// <summary>A behaviour on a scene object. Made without an object, it gets one of its own when it first needs it, so that a
/// layout can be written as a tree of components.</summary>
public abstract class Component
{
    private SceneObject? _object;
    private bool _enabled = true;
    private bool _created;

    [SuppressMessage("Usage", "CA2214", Justification = "Build is meant to run inside new: field initialisers have run by then.")]
    protected Component()
    {
        Build();
        FieldNames.Apply(this);
    }

    public SceneObject Object
    {
        get
        {
            if (_object == null)
                new SceneObject(GetType().Name).Add(this);
            return _object!;
        }
    }

    public string Name
    {
        get => Object.Name;
        set => Object.Name = value;
    }

    /// <summary>The object's own active flag.</summary>
    public bool Active
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    public bool ActiveInScene => _object is { ActiveInScene: true };

    /// <summary>The component's own switch; its steps run while it is on and its object is active in a scene.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;
            _enabled = value;
            OnSwitched();
            _object?.Repaint();
            Sync();
        }
    }

    public bool Destroyed { get; internal set; }

    /// <summary>The first component of each child. Setting it adds children; it takes none away.</summary>
    public IReadOnlyList<Component> Children
    {
        get => [.. Object.Children.Where(c => c.Components.Count > 0).Select(c => c.Components[0])];
        set
        {
            foreach (var child in value)
                Object.AddChild(child.Object);
        }
    }

    /// <summary>The object's components; written in an initialiser, it puts more of them on the same object.</summary>
    public ComponentList Components => new(Object);

    public Host Host => _object?.Scene?.Host ?? Host.Current;

    public Clock Clock => Host.Clock;

    public virtual AfterFramePlace AfterFramePlace => AfterFramePlace.World;

    internal SceneObject? OwnObject => _object;

    internal bool Running { get; private set; }

    internal bool Started { get; set; }

    /// <summary>The routines and the delayed calls that it has now; their runner keeps them.</summary>
    internal List<Routine>? Routines { get; set; }

    internal List<DelayedCall>? Calls { get; set; }

    public T? Get<T>() where T : class => Object.Get<T>();

    public T? GetBelow<T>(bool inactive = false) where T : class => Object.GetBelow<T>(inactive);

    public T? GetAbove<T>(bool inactive = false) where T : class => Object.GetAbove<T>(inactive);

    public List<T> GetAllBelow<T>(bool inactive = false) where T : class => Object.GetAllBelow<T>(inactive);

    /// <summary>Runs a routine; its first step runs now. On an inactive owner it counts as stopped at once. Whoever asks to be
    /// told of its end takes care of its error, too; otherwise the error is logged.</summary>
    public Routine StartRoutine(IEnumerator steps, Action<Routine>? ended = null)
    {
        var routine = new Routine(this, steps, ended);
        if (!ActiveInScene || Destroyed)
            routine.Stop();
        else
            Host.Routines.Start(routine);
        return routine;
    }

    public void StopRoutines() => RoutineRunner.StopAll(this);

    /// <summary>Calls back after some game time, also while the object is off.</summary>
    public DelayedCall After(float seconds, Action action) => AddCall(seconds, null, action);

    /// <summary>The same again and again, at most once a frame.</summary>
    public DelayedCall Every(float first, float interval, Action action) => AddCall(first, interval, action);

    /// <summary>Runs the start step once more; one that has not started yet starts in its turn.</summary>
    [Unused]
    public void StartAgain()
    {
        if (Running && Started)
            Run(ComponentStep.Start);
    }

    /// <summary>Destroys this component alone.</summary>
    public void Destroy()
    {
        if (Destroyed)
            return;
        var host = Host;
        Destroyed = true;
        RoutineRunner.StopAll(this);
        RoutineRunner.CancelAll(this);
        _object?.Remove(this);
        host.Steps.Bury(this);
    }

    public override string ToString() => _object == null ? GetType().Name : $"{GetType().Name} ({_object.Path})";

    /// <summary>Runs inside new: makes the children, fills the fields, binds the component's own controls.</summary>
    protected virtual void Build() { }

    /// <summary>Once, when the component first is in a scene under active parents; all others of the scene can be found by then.</summary>
    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    /// <summary>Once, before the first physics step or frame.</summary>
    protected virtual void OnStart() { }

    protected virtual void OnPhysicsStep() { }

    protected virtual void OnFrame() { }

    protected virtual void OnAfterFrame() { }

    protected virtual void OnDisabled() { }

    protected virtual void OnDestroyed() { }

    protected virtual void OnPaused() { }

    protected virtual void OnResumed() { }

    protected virtual void OnFocus(bool focused) { }

    protected virtual void OnQuitting() { }

    internal void Attach(SceneObject item)
    {
        if (_object != null && _object != item)
        {
            if (_object.Components.Count > 1 || _object.Children.Count > 0 || _object.Parent != null || _object.Scene != null)
                throw new InvalidOperationException($"{this} has an object of its own already");
            _object.Remove(this);
        }
        var former = _object;
        _object = item;
        OnAttached(former);
    }

    /// <summary>Runs when the component gets its object, before anything else sees it there. The former one is the object of its
    /// own that it had until now.</summary>
    internal virtual void OnAttached(SceneObject? former) { }

    /// <summary>Runs when the component's own switch was turned, also outside a scene.</summary>
    internal virtual void OnSwitched() { }

    /// <summary>Brings created, enabled and disabled in line with the object and the switch.</summary>
    internal void Sync()
    {
        var active = ActiveInScene && !Destroyed;
        if (active && !_created)
        {
            _created = true;
            Run(ComponentStep.Created);
            active = ActiveInScene && !Destroyed;
        }
        var running = active && _enabled && _created;
        if (running == Running)
            return;
        Running = running;
        if (running)
        {
            Host.Steps.Add(this);
            Run(ComponentStep.Enabled);
        }
        else
        {
            Host.Steps.Remove(this);
            Run(ComponentStep.Disabled);
        }
    }

    /// <summary>The last steps of a destroyed component.</summary>
    internal void End()
    {
        if (Running)
        {
            Running = false;
            Host.Steps.Remove(this);
            Run(ComponentStep.Disabled);
        }
        if (_created)
        {
            _created = false;
            Run(ComponentStep.Destroyed);
        }
    }

    internal void Run(ComponentStep step)
    {
        try
        {
            switch (step)
            {
                case ComponentStep.Created: OnCreated(); break;
                case ComponentStep.Enabled: OnEnabled(); break;
                case ComponentStep.Start: OnStart(); break;
                case ComponentStep.PhysicsStep: OnPhysicsStep(); break;
                case ComponentStep.Frame: OnFrame(); break;
                case ComponentStep.AfterFrame: OnAfterFrame(); break;
                case ComponentStep.Disabled: OnDisabled(); break;
                case ComponentStep.Destroyed: OnDestroyed(); break;
                case ComponentStep.Paused: OnPaused(); break;
                case ComponentStep.Resumed: OnResumed(); break;
                case ComponentStep.Focused: OnFocus(true); break;
                case ComponentStep.Unfocused: OnFocus(false); break;
                case ComponentStep.Quitting: OnQuitting(); break;
            }
        }
        catch (Exception e)
        {
            Log.Error($"Error in step {step} of {this}", e);
        }
    }

    private DelayedCall AddCall(float delay, float? interval, Action action)
    {
        var call = new DelayedCall(this, action, interval);
        if (Destroyed)
            call.Cancel();
        else
            Host.Routines.Add(call, delay);
        return call;
    }

    /// <summary>Adds to the components of one object; what <c>Components = { … }</c> writes to.</summary>
    public sealed class ComponentList(SceneObject item) : IEnumerable<Component>
    {
        public void Add(Component component) => item.Add(component);

        public IEnumerator<Component> GetEnumerator() => item.Components.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
