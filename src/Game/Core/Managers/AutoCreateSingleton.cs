namespace Duskroll.Core.Managers;

/// <summary>A singleton that is created on first access.</summary>
public abstract class AutoCreateSingleton<T> : Singleton<T> where T : Component, new()
{
    /// <summary>Null only while the run ends.</summary>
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
