namespace Duskroll.Core.Managers;

/// <summary>A manager that is created from its template on first access.</summary>
public abstract class AutoLoadManager<T> : AutoLoadSingleton<T> where T : Component
{
    /// <summary>Overrides call the base method first.</summary>
    protected override void OnCreated() => InitializeManager();
}
