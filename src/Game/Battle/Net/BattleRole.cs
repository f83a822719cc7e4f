using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>Role of this process for a networked object of a battle: it decides, presents, predicts or follows. An offline match has no
/// network role; the process does everything itself.</summary>
public readonly record struct BattleRole(bool IsServer, bool IsClient, bool IsOwner, bool IsOffline)
{
    public BattleRole(NetworkComponent thing, bool offline, bool offlineOwner = false)
        : this(thing.IsServer, thing.IsClient, thing.IsOwner || (offline && offlineOwner), offline && !thing.IsClient)
    {
    }

    /// <summary>True for the authority: it decides damage, deaths, shells and scores.</summary>
    public bool Decides => IsServer || IsOffline;

    /// <summary>True when a player may be watching on this process.</summary>
    public bool Presents => !IsServer || IsClient;

    /// <summary>True when the player's inputs are applied at once and corrected by the authority later.</summary>
    public bool Predicts => IsOwner && IsClient && !IsServer;

    /// <summary>True when the object only follows the received state.</summary>
    public bool Follows => IsClient && !IsServer && !IsOwner;
}
