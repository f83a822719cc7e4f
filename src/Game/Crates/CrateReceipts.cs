using Duskroll.Players;
using Duskroll.Players.Records;
using Duskroll.Server;

namespace Duskroll.Crates;

/// <summary>Acknowledges opened crates once the player has seen their contents. Until then the account server stores them and sends them
/// again after a restart.</summary>
public sealed class CrateReceipts
{
    /// <summary>JSON key of the opened crates' ids in answers.</summary>
    public const string Key = "openedCrates";

    private readonly HashSet<UniqueId> _known = [];
    private readonly HashSet<UniqueId> _seen = [];
    private readonly HashSet<UniqueId> _unsent = [];

    /// <summary>Returns false for a crate that was received before in this run.</summary>
    public bool TryAdd(UniqueId id) => _known.Add(id);

    /// <summary>Called when the menus were loaded again: unseen crates will be shown once more, except for one that was bought in a battle
    /// and waits in the profile.</summary>
    public void ForgetUnseen()
    {
        _known.IntersectWith(_seen);
        if (App.UserProfile?.DailyChestRewardsData is { } bought)
            _known.Add(bought.id);
    }

    /// <summary>Marks a crate as seen. Crates without an id were created by the game and are unknown to the server.</summary>
    public void Acknowledge(ChestRewards crate)
    {
        if (crate.id == default || !_seen.Add(crate.id))
            return;
        _unsent.Add(crate.id);
        Send();
    }

    /// <summary>Sends all pending acknowledgements, also those lost with a former connection.</summary>
    public void Send()
    {
        var server = App.GetMetagameHandlerClient();
        if (_unsent.Count == 0 || server is not { IsConnected: true, User: not null })
            return;
        List<UniqueId> seen = [.. _unsent];
        server.SawCrates(seen).Then(_ => _unsent.ExceptWith(seen));
    }
}
