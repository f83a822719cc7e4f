namespace Duskroll.Core.Managers;

/// <summary>A singleton that is created on first access, from the template with its class's full name.</summary>
public abstract class AutoLoadSingleton<T> : Singleton<T> where T : Component
{
    /// <summary>Null when there is no such template, and while the run ends.</summary>
    public static new T? Instance
    {
        get
        {
            Create();
            return Singleton<T>.Instance;
        }
    }

    public static void Create()
    {
        if (Host.Current.IsQuitting || Singleton<T>.Instance != null)
            return;
        if (Host.Current.Get<Templates>().Find(typeof(T).FullName!)?.Make() is not { } made || made.Get<T>() is not { } instance)
            return;
        Host.Current.Scenes.Current.Add(made);
        Singleton<T>.Instance = instance;
    }
}
