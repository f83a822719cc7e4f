using System.Collections;

namespace Duskroll.Core;

/// <summary>Keeps the run connected and signed in to the account server. Runs without one stay offline, like a single window in a
/// test.</summary>
public interface IConnectionKeeper
{
    bool IsConnected { get; }

    /// <summary>True when requests can be sent in the player's name.</summary>
    bool IsSignedIn => IsConnected;

    /// <summary>True while the player is being signed in. A progress screen covers the game meanwhile.</summary>
    bool IsConnecting => false;

    /// <summary>True when the server has disconnected the player, until he reconnects.</summary>
    bool IsKicked { get; }

    /// <summary>Reconnects and reloads the profile: at once in the menus, after the battle otherwise.</summary>
    void Resync();

    /// <summary>Loads a battle's results before the menus appear. Ends also when the server doesn't answer.</summary>
    IEnumerator FetchResults()
    {
        yield break;
    }
}
