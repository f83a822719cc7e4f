namespace Duskroll.Core.Managers;

/// <summary>A component with a single instance in a run.</summary>
public abstract class Singleton<T> : Component where T : Component
{
    /// <summary>The cached instance; otherwise searches the scenes for the first active one.</summary>
    public static T? Instance
    {
        get => Slot.Instance.Exists() ? Slot.Instance : Slot.Instance = Host.Current.Scenes.Find<T>();
        protected set => Slot.Instance = value;
    }

    /// <summary>True when there is a cached instance. Doesn't search the scenes.</summary>
    public static bool IsValid => Slot.Instance.Exists();

    private static Recorded Slot => Host.Current.Get<Recorded>();

    /// <summary>Clears the cached instance without destroying it.</summary>
    public static void Clear() => Slot.Instance = null;

    /// <summary>Destroys the cached instance's object.</summary>
    public static void Reset()
    {
        if (IsValid)
            Slot.Instance!.Object.DestroyNow();
    }

    protected override void OnDestroyed()
    {
        if (Slot.Instance == this)
            Clear();
    }

    /// <summary>Throws when there is another instance already. Lets a root object survive scene changes.</summary>
    private protected void InitializeManager()
    {
        if (IsValid && Slot.Instance != this)
            throw new InvalidOperationException("Duplicated manager");
        if (Object.Parent == null)
            Host.Scenes.Keep(Object);
    }

    private sealed class Recorded
    {
        public T? Instance;
    }
}
