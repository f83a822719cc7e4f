using System.Collections;

namespace Duskroll.Engine.Routines;

/// <summary>Something that a coroutine waits for by stepping it, but doesn't own: it outlives the coroutine, and its creator disposes
/// it.</summary>
public interface IAwaited : IEnumerator
{
    /// <summary>Called when the coroutine is stopped while it waits for this.</summary>
    void Abandon() { }
}
