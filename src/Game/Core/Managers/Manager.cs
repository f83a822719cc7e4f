namespace Duskroll.Core.Managers;

/// <summary>A long-lived service found in the scenes: a second instance is refused, and a root object survives scene loads.</summary>
public abstract class Manager<T> : Singleton<T> where T : Component
{
    /// <summary>Derived classes call this first.</summary>
    protected override void OnCreated() => Settle();
}
