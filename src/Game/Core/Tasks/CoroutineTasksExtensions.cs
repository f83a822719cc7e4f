/*
 * Starts routines as tasks owned by a component. Until lets a routine return a value:
 * CoroutineTask wraps its routine in it and stores the found value as its result.
 */
using System.Collections;
using Duskroll.Core.Unused;

namespace Duskroll.Core.Tasks;

public static class CoroutineTasksExtensions
{
    public static CoroutineTask StartTask(this Component owner, IEnumerator routine) => new(owner, routine);

    public static CoroutineTask<T> StartTask<T>(this Component owner, IEnumerator routine) => new(owner, routine);

    [Unused]
    public static Coroutine<T> StartCoroutine<T>(this Component owner, IEnumerator routine) => new(owner, routine);

    /// <summary>Runs a routine until it yields the first T.</summary>
    internal static IEnumerator Until<T>(this IEnumerator routine, Action<T> found)
    {
        // Runs the routine's pending finally blocks when it is left early, at the first T.
        using var end = routine as IDisposable;
        while (routine.MoveNext())
        {
            // A yielded null never matches, so it is passed on as an ordinary wait.
            if (routine.Current is T value)
            {
                found(value);
                yield break;
            }
            yield return routine.Current;
        }
    }
}
