/*
 * Each overload walks the invocation list itself instead of invoking the combined delegate, and
 * hands whatever a handler throws to one shared logging method, so the caller carries on after the
 * raise.
 */
namespace Duskroll.Engine;

/// <summary>Raises events that are caused by outside input: an exception in one handler is logged, and the next handlers still
/// run.</summary>
public static class EventExtensions
{
    public static void Raise(this Action? handlers)
    {
        // An event without subscribers is null and gives an empty list, so callers need no null
        // check. Delegates are immutable: a handler that is unsubscribed during the loop still
        // runs this time.
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception e)
            {
                Report(handler, e);
            }
        }
    }

    public static void Raise<T>(this Action<T>? handlers, T value)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            // Inside the loop, because around it the first exception would skip the remaining
            // handlers.
            try
            {
                handler(value);
            }
            catch (Exception e)
            {
                Report(handler, e);
            }
        }
    }

    public static void Raise<T1, T2>(this Action<T1, T2>? handlers, T1 first, T2 second)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(first, second);
            }
            catch (Exception e)
            {
                Report(handler, e);
            }
        }
    }

    /// <summary>
    /// A method without a declaring type, such as a dynamic one, leaves the part before the dot
    /// empty.
    /// </summary>
    private static void Report(Delegate handler, Exception error) =>
        Log.Error($"Error in {handler.Method.DeclaringType?.Name}.{handler.Method.Name}", error);
}
