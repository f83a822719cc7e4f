namespace Duskroll.Core.Helpers;

/// <summary>A value that raises an event when it changes.</summary>
public sealed class ObservableValue<T>(T first)
{
    public event Action<T>? Changed;

    public T Value
    {
        get;
        set
        {
            if (EqualityComparer<T>.Default.Equals(field, value))
                return;
            field = value;
            Changed?.Invoke(value);
        }
    } = first;
}
