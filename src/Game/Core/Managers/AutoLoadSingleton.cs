namespace Duskroll.Core.Managers;

/// <summary>A singleton that is made on first access from the template registered under the full name of its class.</summary>
public abstract class AutoLoadSingleton<T> : Singleton<T> where T : Component
{
    /// <summary>None while there is no such template, and while the run ends.</summary>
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
