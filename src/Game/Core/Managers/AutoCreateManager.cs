namespace Duskroll.Core.Managers;

/// <summary>A manager that is made on first access.</summary>
public abstract class AutoCreateManager<T> : AutoCreateSingleton<T> where T : Component, new()
{
    /// <summary>Derived classes call this first.</summary>
    protected override void OnCreated() => Settle();
}
