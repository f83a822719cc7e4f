namespace Duskroll.Engine;

/// Raises events that outside input causes: a handler that throws is logged and does not silence the next.
public static class EventExtensions
{
    public static void Raise(this Action? handlers)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception e)
            {
                Log.Error($"Error in {handler.Method.DeclaringType?.Name}.{handler.Method.Name}", e);
            }
        }
    }

    public static void Raise<T>(this Action<T>? handlers, T value)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(value);
            }
            catch (Exception e)
            {
                Log.Error($"Error in {handler.Method.DeclaringType?.Name}.{handler.Method.Name}", e);
            }
        }
    }
}
