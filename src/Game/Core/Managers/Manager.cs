namespace Duskroll.Core.Managers;

/// A long-lived service found in the scenes: a second instance is refused, and a root object survives scene loads.
public abstract class Manager<T> : Singleton<T> where T : Component
{
    /// Derived classes call this first.
    protected override void OnCreated() => Settle();
}
