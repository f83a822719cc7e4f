namespace Duskroll.Core.Managers;

/// <summary>A manager that is created on first access.</summary>
public abstract class AutoCreateManager<T> : AutoCreateSingleton<T> where T : Component, new()
{
    /// <summary>Overrides call the base method first.</summary>
    protected override void OnCreated() => InitializeManager();
}
