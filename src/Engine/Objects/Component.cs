using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Engine.Objects;

/// <summary>A behaviour on a scene object. A component that was created without an object creates one on first use, so that a layout can be
/// written as a tree of components.</summary>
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

    /// <summary>The object's own active flag, regardless of its parents.</summary>
    public bool Active
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    public bool ActiveInScene => _object is { ActiveInScene: true };

    /// <summary>Whether this component's steps run while its object is active in a scene.</summary>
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

    /// <summary>The first component of each child object. The setter adds children and removes none.</summary>
    public IReadOnlyList<Component> Children
    {
        get => [.. Object.Children.Where(c => c.Components.Count > 0).Select(c => c.Components[0])];
        set
        {
            foreach (var child in value)
                Object.AddChild(child.Object);
        }
    }

    /// <summary>All components of the object. In an initialiser, adds more components to the same object.</summary>
    public ComponentList Components => new(Object);

    public Host Host => _object?.Scene?.Host ?? Host.Current;

    public Clock Clock => Host.Clock;

    public virtual AfterFramePlace AfterFramePlace => AfterFramePlace.World;

    internal SceneObject? OwnObject => _object;

    internal bool Running { get; private set; }

    internal bool Started { get; set; }

    /// <summary>Running coroutines and pending delayed calls; managed by <see cref="RoutineRunner"/>.</summary>
    internal List<Routine>? Routines { get; set; }

    internal List<DelayedCall>? Calls { get; set; }

    public T? Get<T>() where T : class => Object.Get<T>();

    public T? GetBelow<T>(bool inactive = false) where T : class => Object.GetBelow<T>(inactive);

    public T? GetAbove<T>(bool inactive = false) where T : class => Object.GetAbove<T>(inactive);

    public List<T> GetAllBelow<T>(bool inactive = false) where T : class => Object.GetAllBelow<T>(inactive);

    /// <summary>Starts a coroutine; its first step runs within this call. On an inactive component it is stopped at once. With
    /// <paramref name="ended"/>, the caller handles its error; otherwise the error is logged.</summary>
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

    /// <summary>Calls <paramref name="action"/> once after some game time, even while the component is inactive.</summary>
    public DelayedCall After(float seconds, Action action) => AddCall(seconds, null, action);

    /// <summary>Calls <paramref name="action"/> repeatedly, at most once a frame, even while the component is inactive.</summary>
    public DelayedCall Every(float first, float interval, Action action) => AddCall(first, interval, action);

    /// <summary>Runs <see cref="OnStart"/> again if it has already run.</summary>
    [Unused]
    public void StartAgain()
    {
        if (Running && Started)
            Run(ComponentStep.Start);
    }

    /// <summary>Destroys this component, but not its object.</summary>
    public void Destroy()
    {
        if (Destroyed)
            return;
        var host = Host;
        Destroyed = true;
        RoutineRunner.StopAll(this);
        RoutineRunner.CancelAll(this);
        _object?.Remove(this);
        host.Steps.DestroyLater(this);
    }

    public override string ToString() => _object == null ? GetType().Name : $"{GetType().Name} ({_object.Path})";

    /// <summary>Called by the base constructor: creates the children, sets the fields and binds the component's own controls.</summary>
    protected virtual void Build() { }

    /// <summary>Called once, when the component is first active in a scene. All other objects of the scene already exist.</summary>
    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    /// <summary>Called once, before the first physics step or frame.</summary>
    protected virtual void OnStart() { }

    /// <summary>Called once in each frame, before its physics steps and with the input that has just arrived.</summary>
    protected virtual void OnInput() { }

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

    /// <summary>Called when the component is added to an object. <paramref name="former"/> is the object that it had created for
    /// itself.</summary>
    internal virtual void OnAttached(SceneObject? former) { }

    /// <summary>Called when <see cref="Enabled"/> changes, even outside a scene.</summary>
    internal virtual void OnSwitched() { }

    /// <summary>Runs the created, enabled or disabled step if the component's state has changed.</summary>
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

    /// <summary>Runs the last steps of a destroyed component.</summary>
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
                case ComponentStep.Input: OnInput(); break;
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

    /// <summary>Adds components to one object; the type behind <c>Components = { … }</c>.</summary>
    public sealed class ComponentList(SceneObject item) : IEnumerable<Component>
    {
        public void Add(Component component) => item.Add(component);

        public IEnumerator<Component> GetEnumerator() => item.Components.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
