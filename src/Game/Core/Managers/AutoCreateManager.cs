namespace Duskroll.Core.Managers;

/// A manager that is made on first access.
public abstract class AutoCreateManager<T> : AutoCreateSingleton<T> where T : Component, new()
{
    /// Derived classes call this first.
    protected override void OnCreated() => Settle();
}
