using System.Collections;

namespace Duskroll.Core;

/// <summary>Keeps a run signed in at the account server. One without it stays as it is: a battle or a window that is looked at
/// alone.</summary>
public interface IConnectionKeeper
{
    bool IsConnected { get; }

    /// <summary>The server has also told who the player is: it can be asked in his name.</summary>
    bool IsSignedIn => IsConnected;

    /// <summary>The server put this player out, and he has not asked to come back.</summary>
    bool IsKicked { get; }

    /// <summary>Has the connection made and the profile fetched anew: at once in the menus, after it in a battle.</summary>
    void Resync();

    /// <summary>Fetches what became of a battle, before anything of the menus is seen. Who doesn't answer keeps nobody from
    /// there.</summary>
    IEnumerator FetchResults()
    {
        yield break;
    }
}
