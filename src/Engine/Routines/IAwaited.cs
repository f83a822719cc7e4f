using System.Collections;

namespace Duskroll.Engine.Routines;

/// Something that a routine waits for by stepping it, but that is not part of the routine: it lives on when the routine
/// ends, and whoever made it disposes it.
public interface IAwaited : IEnumerator
{
    /// The routine was stopped while it waited for this.
    void Abandon() { }
}
