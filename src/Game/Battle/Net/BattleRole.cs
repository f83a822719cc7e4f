using Duskroll.Engine.Multiplayer;

namespace Duskroll.Battle.Net;

/// Who this run is to a networked thing of a battle, and so what it may do with it. An offline match starts no network
/// role: the run decides and shows everything itself.
public readonly record struct BattleRole(bool IsServer, bool IsClient, bool IsOwner, bool IsOffline)
{
    public BattleRole(NetworkComponent thing, bool offline, bool offlineOwner = false)
        : this(thing.IsServer, thing.IsClient, thing.IsOwner || (offline && offlineOwner), offline && !thing.IsClient)
    {
    }

    /// Decides what happens: damage, deaths, shells, scores.
    public bool Decides => IsServer || IsOffline;

    /// Somebody may be watching here.
    public bool Presents => !IsServer || IsClient;

    /// Runs the player's inputs at once and is corrected by the authority later.
    public bool Predicts => IsOwner && IsClient && !IsServer;

    /// Does nothing but follow the state that it is told.
    public bool Follows => IsClient && !IsServer && !IsOwner;
}
