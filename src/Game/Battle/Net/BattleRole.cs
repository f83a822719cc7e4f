using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// <summary>Who this run is to a networked thing of a battle, and so what it may do with it. An offline match starts no network
/// role: the run decides and shows everything itself.</summary>
public readonly record struct BattleRole(bool IsServer, bool IsClient, bool IsOwner, bool IsOffline)
{
    public BattleRole(NetworkComponent thing, bool offline, bool offlineOwner = false)
        : this(thing.IsServer, thing.IsClient, thing.IsOwner || (offline && offlineOwner), offline && !thing.IsClient)
    {
    }

    /// <summary>Decides what happens: damage, deaths, shells, scores.</summary>
    public bool Decides => IsServer || IsOffline;

    /// <summary>Somebody may be watching here.</summary>
    public bool Presents => !IsServer || IsClient;

    /// <summary>Runs the player's inputs at once and is corrected by the authority later.</summary>
    public bool Predicts => IsOwner && IsClient && !IsServer;

    /// <summary>Does nothing but follow the state that it is told.</summary>
    public bool Follows => IsClient && !IsServer && !IsOwner;
}
