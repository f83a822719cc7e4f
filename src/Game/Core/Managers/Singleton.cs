namespace Duskroll.Core.Managers;

/// <summary>A component of which a run has one instance, found among the objects of its scenes.</summary>
public abstract class Singleton<T> : Component where T : Component
{
    /// <summary>The recorded instance, else the first active one in the scenes.</summary>
    public static T? Instance
    {
        get => Slot.Instance.Exists() ? Slot.Instance : Slot.Instance = Host.Current.Scenes.Find<T>();
        protected set => Slot.Instance = value;
    }

    /// <summary>Whether an instance is recorded and alive. Does not search.</summary>
    public static bool IsValid => Slot.Instance.Exists();

    private static Recorded Slot => Host.Current.Get<Recorded>();

    /// <summary>Forgets the recorded instance.</summary>
    public static void Clear() => Slot.Instance = null;

    /// <summary>Destroys the recorded instance's object at once.</summary>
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

    /// <summary>Refuses a second instance, and lets a root object survive scene loads.</summary>
    private protected void Settle()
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
