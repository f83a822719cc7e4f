using System.Collections;

namespace Duskroll.Engine.Routines;

/// <summary>Something that a routine waits for by stepping it, but that is not part of the routine: it lives on when the routine
/// ends, and whoever made it disposes it.</summary>
public interface IAwaited : IEnumerator
{
    /// <summary>The routine was stopped while it waited for this.</summary>
    void Abandon() { }
}
