namespace Duskroll.Core.Managers;

/// <summary>A manager that is made on first access from its template.</summary>
public abstract class AutoLoadManager<T> : AutoLoadSingleton<T> where T : Component
{
    /// <summary>Derived classes call this first.</summary>
    protected override void OnCreated() => Settle();
}
