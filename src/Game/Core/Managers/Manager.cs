namespace Duskroll.Core.Managers;

/// <summary>A singleton that survives scene changes. Creating a second one throws.</summary>
public abstract class Manager<T> : Singleton<T> where T : Component
{
    /// <summary>Overrides call the base method first.</summary>
    protected override void OnCreated() => InitializeManager();
}
