namespace Duskroll.Battle.Sim;

/// Drives something, once a frame. It is switched on by being bound.
public abstract class Controller : Component
{
    protected Controller() => Enabled = false;

    public Controllable? Controllable { get; private set; }

    public void RegisterControlable(Controllable controllable)
    {
        Controllable = controllable;
        Enabled = true;
    }

    protected override void OnFrame() => Process();

    protected abstract void Process();
}
