using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Crates;

/// <summary>Acknowledges opened crates once the player has seen what was in them. Until then the account server keeps them, and tells them
/// to the next run of the game.</summary>
public sealed class CrateReceipts
{
    /// <summary>The ids of the crates that an answer tells of.</summary>
    public const string Key = "openedCrates";

    private readonly HashSet<UniqueId> _known = [];
    private readonly HashSet<UniqueId> _seen = [];
    private readonly HashSet<UniqueId> _unsent = [];

    /// <summary>Returns true for a crate of which this run hasn't heard before.</summary>
    public bool Hear(UniqueId id) => _known.Add(id);

    /// <summary>The menus are new: no window waits to show a crate any more, and those that the player hasn't seen are to be shown again.
    /// One that he bought in a battle waits in his profile.</summary>
    public void ForgetUnseen()
    {
        _known.IntersectWith(_seen);
        if (App.UserProfile?.DailyChestRewardsData is { } bought)
            _known.Add(bought.id);
    }

    /// <summary>The player has seen it. The server knows nothing of crates without an id, which the game itself has filled.</summary>
    public void Acknowledge(ChestRewards crate)
    {
        if (crate.id == default || !_seen.Add(crate.id))
            return;
        _unsent.Add(crate.id);
        Send();
    }

    /// <summary>Sends also what was lost with a former connection.</summary>
    public void Send()
    {
        var server = App.GetMetagameHandlerClient();
        if (_unsent.Count == 0 || server is not { IsConnected: true, User: not null })
            return;
        List<UniqueId> seen = [.. _unsent];
        server.SawCrates(seen).Then(_ => _unsent.ExceptWith(seen));
    }
}
