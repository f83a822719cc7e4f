namespace Duskroll.Core.Managers;

/// A manager that is made on first access from its template.
public abstract class AutoLoadManager<T> : AutoLoadSingleton<T> where T : Component
{
    /// Derived classes call this first.
    protected override void OnCreated() => Settle();
}
