namespace Duskroll.Core.Managers;

/// A singleton that is made on first access.
public abstract class AutoCreateSingleton<T> : Singleton<T> where T : Component, new()
{
    /// None only while the run ends.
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
        var made = new T { Name = typeof(T).FullName! };
        Host.Current.Scenes.Current.Add(made);
        Singleton<T>.Instance = made;
    }
}
