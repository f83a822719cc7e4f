using System.Collections;

namespace Duskroll.Core;

/// Keeps a run signed in at the account server. One without it stays as it is: a battle or a window that is looked at alone.
public interface IConnectionKeeper
{
    bool IsConnected { get; }

    /// The server put this player out, and he has not asked to come back.
    bool IsKicked { get; }

    /// Has the connection made and the profile fetched anew: at once in the menus, after it in a battle.
    void Resync();

    /// Fetches what became of a battle, before anything of the menus is seen. Who doesn't answer keeps nobody from there.
    IEnumerator FetchResults()
    {
        yield break;
    }
}
